import { isInFront, type PageWindow } from '../platform/page-window'
import { noteReturn, outdate } from './fresh'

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
    outdate()
  }
  // Nobody waits while the app is in the background.
  const open = typeof document !== 'undefined' && document.hidden ? [] : [...unanswered]
  void Promise.all(open.map(([key, { ask }]) => ask().then(() => unanswered.delete(key), () => (lastMiss = Date.now())))).then(() => {
    clearTimeout(next)
    delay = Math.min(2 * delay, longest)
    next = unanswered.size ? setTimeout(askAgain, delay) : undefined
    if (open.some(([key]) => !unanswered.has(key))) noteReturn()
  })
}
if (typeof document !== 'undefined') {
  const ask = () => unanswered.size && askAgain()
  addEventListener('online', ask)
  document.addEventListener('visibilitychange', ask)
}
