import { computed, inject, shallowRef, watch } from 'vue'
import { pause } from '../lib/pause'
import { overlayKey } from '../platform/overlay'
import { isInFront, useWindow } from '../platform/page-window'
import { today } from './today'

/** Rises after a save, and when a record turns out to be changed or deleted. */
let saves = 0
/** Milliseconds in the background after which others may have changed the data. */
const longAway = 60_000

/** Lets covered pages reload when they return to the front. */
export const outdate = (): void => void saves++

/** Rises when the page in front has to reload at once. */
const wishes = shallowRef(0)
/**
 * Reloads the page in front, and covered ones when they return to the front: the user asks for the newest data, a save was
 * refused, or one without a reply may have counted.
 */
export function readAnew(): void {
  outdate()
  wishes.value++
}

/** Rises when a new day begins, when the user returns to the app after some time, and when the connection is back. */
const returns = shallowRef(0)
export const noteReturn = (): void => void returns.value++
watch(today, noteReturn)
if (typeof document !== 'undefined') {
  let left = Date.now()
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) left = Date.now()
    else if (Date.now() - left > longAway) noteReturn()
  })
}

/**
 * Reloads a page's data after `readAnew`, and when the page returns to the front after a save. Reloads that only time asks for
 * (a new day, a long absence, a connection that is back; `always`: each return to the page) wait while the user is working on
 * the page, unless it `lacks` its data. The returned function announces that the page has loaded the data by itself.
 */
export function freshOnReturn(read: () => unknown, { always, lacks }: { always?: boolean; lacks?: () => boolean } = {}): () => void {
  const window = useWindow()
  const overlay = inject(overlayKey, undefined)
  const seen = shallowRef({ saves, returns: returns.value })
  const begins = () => void (seen.value = { saves, returns: returns.value })
  const inFront = computed(() => isInFront(window))
  const isDue = () => seen.value.returns !== returns.value && (lacks?.() || !window.isInUse(overlay))
  let hasLeft = false
  // With a shallow ref in the list, Vue would run the callback even if no value has changed.
  watch([inFront, () => wishes.value, isDue], async ([isBack], [wasInFront]) => {
    if (always && hasLeft && isBack && !wasInFront) seen.value = { ...seen.value, returns: -1 }
    hasLeft ||= wasInFront
    // The page that waited for the result of the closed one handles it first, and may reload by itself.
    await pause()
    if (!inFront.value || (seen.value.saves === saves && !isDue())) return
    begins()
    await read()
  })
  return begins
}
