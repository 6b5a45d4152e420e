import dayjs from 'dayjs'

const dateForm = 'yyyy-MM-dd'

/**
 * Formats a date with the letters y, M, d, h (0 to 23), m, s, q (quarter) and S (milliseconds). Replaces the first run of
 * each letter; two or more letters pad with a zero. Invalid dates give an empty text.
 */
export function formatDate(date: Date, pattern: string): string {
  if (Number.isNaN(date.getTime())) return ''
  const month = date.getMonth() + 1
  const parts: [RegExp, number][] = [
    [/M+/, month],
    [/d+/, date.getDate()],
    [/h+/, date.getHours()],
    [/m+/, date.getMinutes()],
    [/s+/, date.getSeconds()],
    [/q+/, Math.ceil(month / 3)],
  ]
  const year = String(date.getFullYear()).padStart(4, '0')
  let text = pattern.replace(/y+/, (run) => year.slice(-Math.min(run.length, 4)))
  for (const [letters, value] of parts) {
    text = text.replace(letters, (run) => String(value).padStart(Math.min(run.length, 2), '0'))
  }
  return text.replace('S', String(date.getMilliseconds()))
}

/** The current time, to the second. For today use `get_currentDate()`. */
export const currentTimes = (): string => formatDate(new Date(), 'yyyy-MM-dd hh:mm:ss')

/** 1: today. 2: the same day of next month, or its last day if it is shorter. */
export const get_currentDate = (key: 1 | 2 = 1, today?: string): string =>
  formatDate(dayjs(today).add(key - 1, 'month').toDate(), dateForm)

export const get_currentMonthLastDay = (today?: string): string =>
  formatDate(dayjs(today).endOf('month').toDate(), dateForm)

/** The date `n` days after `from`, by default after today. Negative numbers go back. */
export const GetDateStr = (n: number, from?: string): string =>
  formatDate(dayjs(from || undefined).add(n, 'day').toDate(), dateForm)

/** The number of calendar days between two dates, ignoring the time of day. */
export const resultDate = (newDate: string, oldDate: string): number =>
  dayjs(dayOf(newDate)).diff(dayjs(dayOf(oldDate)), 'day')

const part = (from: number, to: number) => (time?: unknown): string => String(time ?? '').slice(from, to)

/** Parts of a time such as "2026-03-04 09:00:00": 2026-03-04, 2026-03-04 09:00 and 09:00. Empty if it is missing. */
export const dayOf = part(0, 10)
export const minuteOf = part(0, 16)
export const clockOf = part(11, 16)

export type Comparison = '<' | '<=' | '>' | '>='

export function compare<Value extends number | string>(a: Value, rule: Comparison | '=', b: Value): boolean {
  switch (rule) {
    case '<': return a < b
    case '<=': return a <= b
    case '>': return a > b
    case '>=': return a >= b
    case '=': return a === b
  }
}

export const digitText = (time: unknown): string => String(time ?? '').replace(/[-/:\s]/g, '')

/** 1 if `start` isn't later than `end` (strict: earlier), otherwise 0. Both need the same format. */
export const compareTime = (start: string, end: string, strict = false): 0 | 1 =>
  compare(digitText(start), strict ? '<' : '<=', digitText(end)) ? 1 : 0

/** Formats "2021-05-00 - 2021-07-00" as "2021-05 至 2021-07", without the missing parts of months and years. */
export const timesoltText = (range: string): string =>
  range.split(' - ').map((date) => date.replaceAll('-00', '')).join(' 至 ')

interface TimeSlot {
  time: string
  timeTo: string
}

/** The minutes since midnight of "09:30" or "09:30:00". */
export function minutesOf(time: string): number {
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  return hours * 60 + minutes
}

/** Slots of `interval` minutes. The last one starts at the end, or after it if the interval doesn't fit. */
export function timeSeg(start = '09:00', end = '14:00', interval = 15): TimeSlot[] {
  const timeOf = (minutes: number) =>
    [Math.floor(minutes / 60) % 24, minutes % 60].map((part) => String(part).padStart(2, '0')).join(':')

  const length = interval || 15
  const slots: TimeSlot[] = []
  const [first, last] = [minutesOf(start), minutesOf(end)]
  if (last < first) return slots
  for (let time = first; time < last + length; time += length) slots.push({ time: timeOf(time), timeTo: timeOf(time + length) })
  return slots
}
