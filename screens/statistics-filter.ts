import type { FilterAnswer } from '../config/component-types'
import type { FilterItem } from '../config/filter-types'
import type { Params } from '../core/catalogue'
import { compareTime } from '../core/dates'
import { faultOf } from '../core/verify'
import { conditionsOf, fieldFault, isFilterShown } from './filter-panel'
import type { FormData } from './form-fields'

/** Statistics look at ten years in a row at most. */
const mostYears = 10

/** The answer of a statistic's filter panel, or what the user has to put right. Only what is on show counts. */
export function statisticsFilter(items: readonly FilterItem[], data: FormData): FilterAnswer | string {
  const shown = items.filter((item) => isFilterShown(item, data))
  const numbers = Object.assign({}, ...shown.filter(({ FilterType }) => FilterType === 'numRange').map((item) => numberRange(item, data))) as FormData
  const faults = [fieldFault, rangeFault].flatMap((find) => shown.flatMap((item) => find(item, data) ?? []))
  if (faults.length) return faults[0]!

  const { fliters, ...told } = conditionsOf(shown, { ...data, ...numbers })
  const { StartYear, EndYear } = fliters
  if (StartYear && EndYear) {
    if (Number(EndYear) - Number(StartYear) > mostYears) return `年份最多仅可筛选连续${mostYears}年的数据 !`
    if (Number(StartYear) > Number(EndYear)) return '筛选起始年份不可大于截至年份 !'
  }
  return { ...told, fliters: withPeriod(fliters) }
}

/** Months and years are asked for in fields of their own, and travel as days that lack their parts. */
function withPeriod({ StartEndMonthDate, StartYear, EndYear, ...fliters }: Params): Params {
  if (StartYear) return { ...fliters, StartEndDate: `${StartYear}-00-00 - ${EndYear}-00-00` }
  return StartEndMonthDate ? { ...fliters, StartEndDate: StartEndMonthDate } : fliters
}

/** An end that was left empty counts as 0. */
const endsOf = ({ FieldName }: FilterItem, data: FormData) => ['min', 'max'].map((end) => String(data[`${FieldName}_${end}`] ?? '').trim() || '0') as [string, string]

const numberRange = (item: FilterItem, data: FormData): FormData => ({ [item.FieldName ?? '']: endsOf(item, data).join(' - ') })

function rangeFault(item: FilterItem, data: FormData): string | undefined {
  if (item.FilterType === 'numRange') return numberFault(item, endsOf(item, data))
  const word = item.FilterType === 'monthRangepicker' ? '月份' : item.FilterType === 'dateRangepicker' && (Number(data.TimeStaticsChoice) === 1 ? '日期' : '时间')
  if (!word) return
  const [from = '', to = ''] = String(data[item.FieldName ?? '']).split(' - ')
  return compareTime(from, to) ? undefined : `筛选截止${word}不可小于起始${word} !`
}

function numberFault({ label, min, max, verify }: FilterItem, ends: readonly [string, string]): string | undefined {
  const names = [min?.label ?? `最小${label}`, max?.label ?? `最大${label}`]
  for (const [at, name] of names.entries()) {
    const fault = faultOf(ends[at], verify?.checktype, `${name}:${verify?.errorMsg}`)
    if (fault) return fault
  }
  return Number(ends[0]) > Number(ends[1]) ? `${names[1]}不可小于${names[0]} !` : undefined
}
