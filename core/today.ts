import { shallowRef } from 'vue'
import { get_currentDate } from './dates'

/** Today, also on a page that stays open overnight. */
export const today = shallowRef(get_currentDate())

const clock = () => new Date().toTimeString().slice(0, 5)
/** "09:41" */
export const timeOfDay = shallowRef(clock())

/** Has that minute of the day gone by? */
export const hasPassed = (day: string, time: string): boolean => `${day} ${time}` < `${today.value} ${timeOfDay.value}`

function look() {
  today.value = get_currentDate()
  timeOfDay.value = clock()
}
if (typeof document !== 'undefined') {
  // A timer set for midnight would oversleep with the phone.
  setInterval(look, 60_000)
  document.addEventListener('visibilitychange', look)
}
