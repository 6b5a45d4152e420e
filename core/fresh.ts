import { computed, shallowRef, watch } from 'vue'
import { isInFront, useWindow } from '../platform/page-window'
import { today } from './today'

/** Rises with everything that is saved. */
let saves = 0
/** Who comes back after that long may have missed what others saved. */
const longAway = 60_000

export const noteSave = (): void => void saves++

/**
 * How often a new day has begun, the user has come back to the app after having been away for long, or the line has, or
 * the server has refused a change.
 */
const returns = shallowRef(0)
/** After a refused change: the record may differ from what the page shows. */
export const noteRefusal = (): void => void returns.value++
watch(today, () => returns.value++)
if (typeof document !== 'undefined') {
  let left = Date.now()
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) left = Date.now()
    else if (Date.now() - left > longAway) returns.value++
  })
}

/** Questions that got no answer, by their addresses. */
const unanswered = new Map<string, () => Promise<unknown>>()
const [shortest, longest] = [2000, 60_000]
let pause = shortest
let lastMiss = 0
let next: ReturnType<typeof setTimeout> | undefined

/** `ask` is tried again, quietly, until there is an answer: then the line is back, and pages read anew what they show. */
export function askLater(address: string, ask: () => Promise<unknown>): void {
  if (Date.now() - lastMiss > 2 * longest) pause = shortest
  lastMiss = Date.now()
  unanswered.set(address, ask)
  next ??= setTimeout(askAgain, pause)
}

function askAgain(): void {
  const open = [...unanswered]
  void Promise.all(open.map(([address, ask]) => ask().then(() => unanswered.delete(address), () => {}))).then(() => {
    clearTimeout(next)
    pause = Math.min(2 * pause, longest)
    next = unanswered.size ? setTimeout(askAgain, pause) : undefined
    if (unanswered.size < open.length) returns.value++
  })
}
if (typeof document !== 'undefined') addEventListener('online', () => unanswered.size && askAgain())

/**
 * Reads anew what a page shows, by itself: when the page comes back to the front after anything was saved, when the user
 * comes back to the app, when a new day begins, and when the line is back. `always`: at each return to the page. What the
 * page reads at other times it announces by calling the function returned.
 */
export function freshOnReturn(read: () => unknown, { always = false } = {}): () => void {
  const window = useWindow()
  let seen = { saves, returns: returns.value }
  const begins = () => void (seen = { saves, returns: returns.value })
  const inFront = computed(() => isInFront(window))
  let hasLeft = false
  watch([inFront, returns], async ([isBack], [wasInFront]) => {
    if (always && hasLeft && isBack && !wasInFront) seen.saves = -1
    hasLeft ||= wasInFront
    // The page that waited for the answer of the one just closed deals with it first. It may read anew by itself: then
    // this needn't.
    await new Promise((resolve) => setTimeout(resolve))
    if (!inFront.value || (seen.saves === saves && seen.returns === returns.value)) return
    begins()
    await read()
  })
  return begins
}
