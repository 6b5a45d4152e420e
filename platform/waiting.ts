import { shallowReactive, shallowRef } from 'vue'

interface Waiting {
  text: string
  /** Cancels the operation on the back key, where that is allowed. */
  callOff?: () => void
}

/** The open waiting notices. The newest one shows. */
export const waiting = shallowReactive<Waiting[]>([])

/** Shows a waiting notice until the returned function is called. Several callers share one notice. */
export function showWaiting(text = '', callOff?: () => void): () => void {
  const mine = { text, callOff }
  waiting.push(mine)
  return () => {
    for (const among of [waiting, paused]) if (among.includes(mine)) among.splice(among.indexOf(mine), 1)
  }
}

const paused: Waiting[] = []

/** Hides waiting notices until the returned function is called, e.g. while the user answers a question. */
export function pauseWaiting(): () => void {
  paused.push(...waiting.splice(0))
  return () => void waiting.unshift(...paused.splice(0))
}

/** The number of callers that block taps. */
export const heldTaps = shallowRef(0)

/**
 * Ignores taps until the returned function is called. Prevents the second tap of a double tap from hitting a button on
 * the page that the first one opened.
 */
export function holdTaps(): () => void {
  heldTaps.value++
  return () => heldTaps.value--
}
