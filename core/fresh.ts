import { computed, shallowRef, watch } from 'vue'
import { pause } from '../lib/pause'
import { isInFront, useWindow, type PageWindow } from '../platform/page-window'
import { today } from './today'

/** Rises when covered pages may be out of date: after a save, or when a record turns out to be changed or deleted. */
let saves = 0
/** Milliseconds in the background after which others may have changed the data. */
const longAway = 60_000

export const noteSave = (): void => void saves++

/** Rises when the record may differ from what the page shows: after a refused save, and when one without a reply may have counted. */
const refusals = shallowRef(0)
export function noteRefusal(): void {
  noteSave()
  refusals.value++
}

/** Rises when the user asks for the newest data. */
const wishes = shallowRef(0)
/** Reloads the page in front. */
export const readAnew = (): void => void wishes.value++

/** Rises when a new day begins, when the user returns to the app after some time, and when the connection is back. */
const returns = shallowRef(0)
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
let delay = shortest
let lastMiss = 0
let next: ReturnType<typeof setTimeout> | undefined

/** Repeats `ask` until there is a reply, as long as the user sees its page. Then pages reload. */
export function askLater(page: PageWindow, address: string, ask: () => Promise<unknown>): void {
  if (Date.now() - lastMiss > 2 * longest) delay = shortest
  lastMiss = Date.now()
  unanswered.set(`${page.key} ${address}`, { page, ask })
  next ??= setTimeout(askAgain, delay)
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
    delay = Math.min(2 * delay, longest)
    next = unanswered.size ? setTimeout(askAgain, delay) : undefined
    if (open.some(([key]) => !unanswered.has(key))) returns.value++
  })
}
if (typeof document !== 'undefined') {
  const ask = () => unanswered.size && askAgain()
  addEventListener('online', ask)
  document.addEventListener('visibilitychange', ask)
}

/**
 * Reloads a page's data after a refused save, after `readAnew`, and when the page returns to the front after a save. Reloads
 * that only time asks for (a new day, a long absence, a connection that is back; `always`: each return to the page) wait while
 * the user is working on the page, unless it `lacks` its data. The returned function announces that the page has loaded the
 * data by itself.
 */
export function freshOnReturn(read: () => unknown, { always, lacks }: { always?: boolean; lacks?: () => boolean } = {}): () => void {
  const window = useWindow()
  const seen = shallowRef({ saves, returns: returns.value })
  const begins = () => void (seen.value = { saves, returns: returns.value })
  const inFront = computed(() => isInFront(window))
  const isDue = () => seen.value.returns !== returns.value && (lacks?.() || !window.isInUse)
  let hasLeft = false
  // With a shallow ref in the list, Vue would run the callback even if no value has changed.
  watch([inFront, () => refusals.value, isDue], async ([isBack], [wasInFront]) => {
    if (always && hasLeft && isBack && !wasInFront) seen.value = { ...seen.value, returns: -1 }
    hasLeft ||= wasInFront
    // The page that waited for the result of the closed one handles it first, and may reload by itself.
    await pause()
    if (!inFront.value || (seen.value.saves === saves && !isDue())) return
    begins()
    await read()
  })
  watch(wishes, () => inFront.value && read())
  return begins
}
