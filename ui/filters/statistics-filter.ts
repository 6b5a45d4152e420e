import type { FilterAnswer } from '../../config/component-types'
import type { FilterItem } from '../../config/filter-types'
import { compareTime } from '../../lib/dates'
import type { Params } from '../../records/catalogue'
import type { FormData } from '../../screens/form-fields'
import { conditionsOf, fieldFault, isFilterShown } from './conditions'
import { filterKind } from './kind'

/** The maximum number of years in a statistic. */
const mostYears = 10

/** The answer of a statistic's filter panel, or a message about an invalid value. Hidden items are ignored. */
export function statisticsFilter(items: readonly FilterItem[], data: FormData): FilterAnswer | string {
  const shown = items.filter((item) => isFilterShown(item, data))
  const faults = [fieldFault, rangeFault].flatMap((find) => shown.flatMap((item) => find(item, data) ?? []))
  if (faults.length) return faults[0]!

  const { fliters, ...rest } = conditionsOf(shown, data)
  const { StartYear, EndYear } = fliters
  if (StartYear && EndYear) {
    if (Number(EndYear) - Number(StartYear) > mostYears) return `年份最多仅可筛选连续${mostYears}年的数据 !`
    if (Number(StartYear) > Number(EndYear)) return '筛选起始年份不可大于截至年份 !'
  }
  return { ...rest, fliters: withPeriod(fliters) }
}

/** Converts months and years from fields of their own to incomplete days, as the server expects them. */
function withPeriod({ StartEndMonthDate, StartYear, EndYear, ...fliters }: Params): Params {
  if (StartYear) return { ...fliters, StartEndDate: `${StartYear}-00-00 - ${EndYear}-00-00` }
  return StartEndMonthDate ? { ...fliters, StartEndDate: StartEndMonthDate } : fliters
}

function rangeFault(item: FilterItem, data: FormData): string | undefined {
  const word = item.FilterType === 'monthRangepicker' ? '月份' : item.FilterType === 'dateRangepicker' && (data.TimeStaticsChoice === 1 ? '日期' : '时间')
  if (!word) return filterKind(item.FilterType).fault?.(item, data)
  const [from = '', to = ''] = String(data[item.FieldName ?? '']).split(' - ')
  return compareTime(from, to) ? undefined : `筛选截止${word}不可小于起始${word} !`
}
