import { shallowReactive, shallowRef } from 'vue'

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

/** How many keep taps away. */
export const heldTaps = shallowRef(0)

/**
 * Until the returned function is called, taps do nothing: the second one of a hasty finger belongs to what the
 * first one began, not to what lies there by then.
 */
export function holdTaps(): () => void {
  heldTaps.value++
  return () => heldTaps.value--
}
