import { shallowReactive } from 'vue'

/** The texts of all who wait; the newest is shown. */
export const waiting = shallowReactive<{ text: string }[]>([])

/** Shows the waiting dialog. It stays until everybody who asked for it has called the function returned. */
export function showWaiting(text = ''): () => void {
  const mine = { text }
  waiting.push(mine)
  return () => {
    const at = waiting.indexOf(mine)
    if (at >= 0) waiting.splice(at, 1)
  }
}
