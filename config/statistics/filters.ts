/*
 * Builds the filter items that the statistics share. The value of TimeStaticsChoice decides which
 * period is shown: 0 or 1 a range of days, 2 a range of months, 3 a first and a last year. It
 * starts at 0, so the days are shown first.
 */
import type { DateSegment } from '../../lib/pickers'
import type { FilterItem } from '../filter-types'

/** The type of figures. */
export const typeItem = (FieldName: string, defaulttext: string, label = '统计类型'): FilterItem =>
  ({ label, FieldName, FilterType: 'justshow', defaultvalue: 0, defaulttext })

/** Shows the item only for these groupings by time. */
const only = (...groupings: number[]) => ({ showlink: 'TimeStaticsChoice', showvalue: groupings, linkShows: true } as const)

/**
 * Returns a new item on each call, starting at the current date.
 */
export const days = (Date_segment: DateSegment = '1-1'): FilterItem => ({
  label: '日期', FieldName: 'StartEndDate', FilterType: 'dateRangepicker', defaultvalue: 'currentDate', Date_segment, ends: ['起始日期', '截至日期'],
})

/**
 * Shown only for grouping 3. The first and the last year are separate fields, each required.
 */
const year = (label: string, FieldName: string): FilterItem => ({
  label, FieldName, FilterType: 'inputedit', segment: true, suffix: '年', checktype: ['_int', 'require', 'Year'], errorMsg: '仅允许输入1949至2100之间的年度', ...only(3),
})

/** The grouping by time, with its period. */
export const timeItems: readonly FilterItem[] = [
  { label: '统计时间', FieldName: 'TimeStaticsChoice', FilterType: 'datapicker', dic_name: 'TimeStaticsChoice', defaultvalue: 0, defaulttext: '按时间统计' },
  { ...days(), ...only(0, 1) },
  { label: '月份', FieldName: 'StartEndMonthDate', FilterType: 'monthRangepicker', Date_segment: '1-1', ends: ['起始月份', '截至月份'], ...only(2) },
  year('起始年份', 'StartYear'),
  year('截至年份', 'EndYear'),
]
