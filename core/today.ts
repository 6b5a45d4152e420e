import { shallowRef } from 'vue'
import { get_currentDate } from './dates'

/** Today, also on a page that stays open overnight. */
export const today = shallowRef(get_currentDate())

const look = () => void (today.value = get_currentDate())
if (typeof document !== 'undefined') {
  // A timer set for midnight would oversleep with the phone.
  setInterval(look, 60_000)
  document.addEventListener('visibilitychange', look)
}
