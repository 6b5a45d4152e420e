import dayjs from 'dayjs'
import { GetDateStr, minutesOf, timeSeg } from '../lib/dates'
import type { Times } from './appointment'
import { closingTime, type Hours } from './duty'

/** A time span within a day, e.g. "09:00" and "09:30". Both are empty until the user selects them. */
export interface TimeRange {
  start: string
  end: string
}

/** The fields of the booking form. */
export interface Booking {
  DoctorID: number
  DoctorID_Name: string
  PredateDate: string
  /** "09:00 - 09:30" */
  PredateTime: string
  PredateCotent: string
  Note: string
}

/** "09:00 - 09:30" */
export const rangeText = ({ start, end }: TimeRange): string => (end ? `${start} - ${end}` : '')

export function rangeOf(text = ''): TimeRange {
  const [start = '', end = ''] = text.split(' - ')
  return { start, end }
}

/** Converts a day and a time span to the server's format. An end before the start, i.e. at midnight, belongs to the next day. */
export const timesOn = (day: string, { start, end }: TimeRange): Times => ({
  PredateStartTime: `${day} ${start}:00`,
  PredateEndTime: `${end < start ? GetDateStr(1, day) : day} ${end}:00`,
})

/** The fields to save. A saved appointment no longer counts as an unconfirmed online booking. */
export const savedBooking = ({ DoctorID, PredateCotent, Note, PredateDate, PredateTime }: Booking) =>
  ({ DoctorID, PredateCotent, Note, PredateStyle: 0, ...timesOn(PredateDate, rangeOf(PredateTime)) })

/**
 * Applies a tap on a time. The first tap selects the start, the second the end, earlier or later than the start, and a third
 * starts again. Undefined if start and end are the same.
 */
export function tapTime({ start, end }: TimeRange, time: string): TimeRange | undefined {
  if (!start || end) return { start: time, end: '' }
  if (time === start) return undefined
  return time > start ? { start, end: time } : { start: time, end: start }
}

/** The position of a displayed time in the selected span. Undefined if the span's ends aren't displayed. */
export function markOf(time: string, { start, end }: TimeRange, times: readonly string[]): 'start' | 'end' | 'between' | undefined {
  if (time === start && !end) return 'start'
  if (!end || !times.includes(start) || !times.includes(end)) return undefined
  if (time === start) return 'start'
  if (time === end) return 'end'
  return start < time && time < end ? 'between' : undefined
}

/** The clinic's opening hours, from the first shift's start to the last one's end. Empty without shifts. */
const openingHours = (shifts: readonly Partial<Hours>[]): Partial<TimeRange> =>
  ({ start: shifts[0]?.StartTime?.slice(0, 5), end: closingTime(shifts.at(-1) ?? {})?.slice(0, 5) })

export function isWithinShifts({ start, end }: TimeRange, shifts: readonly Partial<Hours>[]): boolean {
  const { start: opening = start, end: closing = end } = openingHours(shifts)
  return [start, end].every((time) => time >= opening && time <= closing)
}

/** The appointments that overlap the given time, earliest first. Adjacent ones don't overlap. */
export function overlapping<A extends Times>(wanted: Times, appointments: readonly A[]): A[] {
  const instant = (time: string) => dayjs(time).valueOf()
  const [from, to] = [instant(wanted.PredateStartTime), instant(wanted.PredateEndTime)]
  return appointments
    .filter(({ PredateStartTime, PredateEndTime }) => {
      const end = instant(PredateEndTime)
      return end > from && (end <= to || instant(PredateStartTime) < to)
    })
    .toSorted((a, b) => instant(a.PredateStartTime) - instant(b.PredateStartTime))
}

/** Rounds a time down or up to a multiple of `interval` minutes, e.g. "08:10" to 08:00 or 08:30. */
export function roundTime(time: string, interval: number, round: 'floor' | 'ceil'): string {
  const whole = Math[round](minutesOf(time) / interval) * interval
  return [Math.floor(whole / 60), whole % 60].map((part) => String(part).padStart(2, '0')).join(':')
}

/** The times at which appointments can start or end: every quarter of an hour, and opening and closing time. */
export function bookableTimes(shifts: readonly Partial<Hours>[]): string[] {
  const { start = '07:00', end = '21:00' } = openingHours(shifts)
  const quarters = timeSeg(roundTime(start, 15, 'ceil'), roundTime(end, 15, 'floor')).map(({ time }) => time)
  return [...new Set([start, ...quarters, end])]
}

/** "45分", "1小时30分", "2小时". Empty without an end. */
export function durationText({ start, end }: TimeRange): string {
  if (!end) return ''
  const total = minutesOf(end) - minutesOf(start)
  const [hours, minutes] = [Math.floor(total / 60), total % 60]
  return `${hours ? `${hours}小时` : ''}${minutes || !hours ? `${minutes}分` : ''}`
}
