import dayjs from 'dayjs'
import { GetDateStr } from '../lib/dates'

/** A range of days, inclusive. */
export interface DaySpan {
  from: string
  to: string
}

export const oneDay = (day: string): DaySpan => ({ from: day, to: day })
/** Today and the seven days after it. */
export const weekFrom = (today: string): DaySpan => ({ from: today, to: GetDateStr(7, today) })

export const spanText = ({ from, to }: DaySpan): string => `${from} - ${to}`

export function spanOf(text: string): DaySpan {
  const [from = '', to = from] = text.split(' - ')
  return { from, to }
}

/** The initial day for a new appointment while this range shows. */
export const dayToBook = ({ from }: DaySpan, today: string): string => (from > today ? from : today)

/** A short title for the range: "05-10(今)", "05-11", "05-10 至 05-17". */
export function spanTitle({ from, to }: DaySpan, today: string): string {
  const isThisYear = [from, to].every((day) => day.slice(0, 4) === today.slice(0, 4))
  const [first, last] = isThisYear ? [from.slice(5), to.slice(5)] : [from, to]
  if (from !== to) return `${first} 至 ${last}`
  return from === today ? `${first}(今)` : first
}

/** The previous and the next range, by day or by week. */
export const neighbourSpans = {
  previousDay: ({ to }: DaySpan) => oneDay(GetDateStr(-1, to)),
  nextDay: ({ to }: DaySpan) => oneDay(GetDateStr(1, to)),
  previousWeek: ({ from }: DaySpan) => ({ from: GetDateStr(-7, from), to: GetDateStr(-1, from) }),
  nextWeek: ({ to }: DaySpan) => ({ from: GetDateStr(1, to), to: GetDateStr(7, to) }),
}

export const weekday = (day: string): string => (day ? `周${'日一二三四五六'[dayjs(day).day()]}` : '')

/** The day's name next to its date: today or the weekday. */
export const dayName = (day: string, today: string): string => (day === today ? '今日' : weekday(day))
