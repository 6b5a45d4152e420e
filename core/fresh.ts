import { computed, shallowRef, watch } from 'vue'
import { isInFront, useWindow, type PageWindow } from '../platform/page-window'
import { today } from './today'

/** The number of saves, and of requests that covered pages have given up. */
let saves = 0
/** Milliseconds in the background after which others may have changed the data. */
const longAway = 60_000

export const noteSave = (): void => void saves++

/**
 * Rises when a new day begins, when the user returns to the app after some time, when the connection is back, and after a
 * refused change.
 */
const returns = shallowRef(0)
/** Announces a refused change. The record may differ from what the page shows. */
export const noteRefusal = (): void => void returns.value++
watch(today, () => returns.value++)
if (typeof document !== 'undefined') {
  let left = Date.now()
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) left = Date.now()
    else if (Date.now() - left > longAway) returns.value++
  })
}

/** Requests without a reply, by page and address. */
const unanswered = new Map<string, { page: PageWindow; ask: () => Promise<unknown> }>()
const [shortest, longest] = [2000, 60_000]
let pause = shortest
let lastMiss = 0
let next: ReturnType<typeof setTimeout> | undefined

/** Repeats `ask` until there is a reply, as long as the user sees its page. Then pages reload. */
export function askLater(page: PageWindow, address: string, ask: () => Promise<unknown>): void {
  if (Date.now() - lastMiss > 2 * longest) pause = shortest
  lastMiss = Date.now()
  unanswered.set(`${page.key} ${address}`, { page, ask })
  next ??= setTimeout(askAgain, pause)
}

function askAgain(): void {
  for (const [key, { page }] of unanswered) {
    if (isInFront(page)) continue
    unanswered.delete(key)
    // A covered page reloads when it returns to the front.
    saves++
  }
  // Nobody waits while the app is in the background.
  const open = typeof document !== 'undefined' && document.hidden ? [] : [...unanswered]
  void Promise.all(open.map(([key, { ask }]) => ask().then(() => unanswered.delete(key), () => (lastMiss = Date.now())))).then(() => {
    clearTimeout(next)
    pause = Math.min(2 * pause, longest)
    next = unanswered.size ? setTimeout(askAgain, pause) : undefined
    if (open.some(([key]) => !unanswered.has(key))) returns.value++
  })
}
if (typeof document !== 'undefined') {
  const ask = () => unanswered.size && askAgain()
  addEventListener('online', ask)
  document.addEventListener('visibilitychange', ask)
}

/**
 * Reloads a page's data when the page returns to the front after a save, when the user returns to the app, when a new day
 * begins, and when the connection is back. `always`: at each return to the page. The returned function announces that the page
 * has loaded the data by itself.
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
    // The page that waited for the result of the closed one handles it first, and may reload by itself.
    await new Promise((resolve) => setTimeout(resolve))
    if (!inFront.value || (seen.saves === saves && seen.returns === returns.value)) return
    begins()
    await read()
  })
  return begins
}
