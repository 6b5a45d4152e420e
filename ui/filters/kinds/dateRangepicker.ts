import { compareTime } from '../../../core/dates'
import { periodDays } from '../../../core/pickers'
import { ends, range, readEnd } from '../date-range'
import type { FilterKind } from '../kind'
import DateRange from './DateRange.vue'

/** A period, from one day to another. */
export const dateRangepicker: FilterKind = {
  component: DateRange,
  start(item, { today }) {
    const days = item.defaultvalue === 'currentDate' ? periodDays(item.Date_segment, today) : undefined
    return range(item, ...(days ?? ['', '']))
  },
  fault(item, values) {
    const [begin, end] = [readEnd(item, 'begin', values), readEnd(item, 'end', values)]
    if (!begin && !end) return undefined
    if (!begin) return ends.begin
    if (!end) return ends.end
    const word = (item.datetype ?? 'date') === 'date' ? '日期' : '时间'
    return compareTime(begin, end) ? undefined : `筛选起始${word}不可大于截至${word} !`
  },
}
