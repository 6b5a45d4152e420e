/*
 * Provides a range filter that starts with whole months.
 */
import { periodDays } from '../../../lib/pickers'
import type { FilterKind } from '../kind'
import { setPeriod } from '../values'
import Range from './dateRangepicker.vue'

/** A range of months. */
export default {
  component: Range,
  start(item) {
    // Cuts "2024-02-01" to "2024-02". Without a default period both ends are undefined.
    const [from, to] = (periodDays(item.Date_segment) ?? []).map((day) => day.slice(0, 7))
    return setPeriod(item, from, to)
  },
} satisfies FilterKind
