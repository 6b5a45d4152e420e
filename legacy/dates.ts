import dayjs from 'dayjs'
import { compare, formatDate, type Comparison } from '../lib/dates'

export const formatTime = (value: number | string | Date): string => formatDate(dayjs(value).toDate(), 'yyyy-MM-dd hh:mm:ss')

/** The first day of this month. Older pages call it with 1. */
export const get_currentMonthDay = (): string => formatDate(new Date(), 'yyyy-MM-01')

/** Converts a UTC text (date, "T", time, "Z") to epoch seconds, or with type 2 to local time. */
export function utcformat(text: string, type?: 1): number
export function utcformat(text: string, type: 2): string
export function utcformat(text: string, type: 1 | 2 = 1): number | string {
  const instant = Date.parse(text)
  return type === 1 ? instant / 1000 : formatTime(instant)
}

/** Compares two dates or times. */
export const CompareDate = (a: string, b: string, rule: Comparison): boolean =>
  compare(dayjs(a).valueOf(), rule, dayjs(b).valueOf())
