import { shallowRef } from 'vue'
import { get_currentDate } from '../lib/dates'

/** Today's date, for pages: it updates if they stay open overnight. Other code uses `get_currentDate()`. */
export const today = shallowRef(get_currentDate())

const clock = () => new Date().toTimeString().slice(0, 5)
/** The current time, e.g. "09:41". */
export const timeOfDay = shallowRef(clock())

/** Whether this minute of the day has passed. */
export const hasPassed = (day: string, time: string): boolean => `${day} ${time}` < `${today.value} ${timeOfDay.value}`

function look() {
  today.value = get_currentDate()
  timeOfDay.value = clock()
}
if (typeof document !== 'undefined') {
  // Checked every minute, because a timer for midnight would be late after the phone has slept.
  setInterval(look, 60_000)
  document.addEventListener('visibilitychange', look)
}
