/*
 * Lets the user pick a moment and keeps it as both the item's value and its text.
 */
import { get_currentDate } from '../../../lib/dates'
import { pickMoment } from '../../../platform/pickers'
import type { FilterKind } from '../kind'
import { nameOf, write } from '../values'

/** A day, or a day with a time. */
export default {
  start(item) {
    // Returning nothing leaves the item empty.
    if (item.defaultvalue !== 'currentDate' || !item.date) return
    const day = get_currentDate(item.date)
    return write(item, day, day)
  },
  async tap(item, panel) {
    const moment = await pickMoment(item.datetype, String(panel.values[nameOf(item)] || ''))
    // Without a picked moment the old value stays.
    if (moment) panel.write(write(item, moment, moment))
  },
} satisfies FilterKind
