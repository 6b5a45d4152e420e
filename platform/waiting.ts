import { shallowReactive, shallowRef } from 'vue'

interface Waiting {
  text: string
  /** Where the user needn't wait to the end: the back key does this. */
  callOff?: () => void
}

/** All who wait; the newest is shown. */
export const waiting = shallowReactive<Waiting[]>([])

/** Shows the waiting dialog. It stays until everybody who asked for it has called the function returned. */
export function showWaiting(text = '', callOff?: () => void): () => void {
  const mine = { text, callOff }
  waiting.push(mine)
  return () => {
    for (const among of [waiting, paused]) if (among.includes(mine)) among.splice(among.indexOf(mine), 1)
  }
}

const paused: Waiting[] = []

/** Until the returned function is called, nobody is shown to wait: the user has to do something first. */
export function pauseWaiting(): () => void {
  paused.push(...waiting.splice(0))
  return () => void waiting.unshift(...paused.splice(0))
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
