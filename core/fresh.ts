import { computed, shallowRef, watch } from 'vue'
import { isInFront, useWindow } from '../platform/page-window'
import { today } from './today'

/** Rises with everything that is saved. */
let saves = 0
/** Who comes back after that long may have missed what others saved. */
const longAway = 60_000

export const noteSave = (): void => void saves++

/** How often a new day has begun, or the user has come back to the app after having been away for long. */
const returns = shallowRef(0)
watch(today, () => returns.value++)
if (typeof document !== 'undefined') {
  let left = Date.now()
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) left = Date.now()
    else if (Date.now() - left > longAway) returns.value++
  })
}

/**
 * Reads anew what a page shows, by itself, when the page comes back to the front after anything was saved, or the
 * user comes back to the app, or a new day begins. `always`: at each return. What the page reads at other times it announces by calling
 * the function returned.
 */
export function freshOnReturn(read: () => unknown, { always = false } = {}): () => void {
  const window = useWindow()
  let seen = { saves, returns: returns.value }
  const begins = () => void (seen = { saves, returns: returns.value })
  const inFront = computed(() => isInFront(window))
  let hasLeft = false
  watch([inFront, returns], async ([isBack], [wasInFront]) => {
    hasLeft ||= wasInFront
    // The page that waited for the answer of the one just closed deals with it first. It may read anew by itself: then
    // this needn't.
    await new Promise((resolve) => setTimeout(resolve))
    const missed = seen.saves < saves || seen.returns < returns.value || (always && hasLeft && isBack && !wasInFront)
    if (!inFront.value || !missed) return
    begins()
    await read()
  })
  return begins
}
