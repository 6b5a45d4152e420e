import dayjs from 'dayjs'
import { clockOf, GetDateStr, minutesOf, timeSeg } from '../core/dates'
import type { Times } from './appointment'
import { closingTime, type Hours } from './duty'

/** A time within one day, as "09:00" and "09:30". The end is empty until it is chosen, and before that the start. */
export interface TimeRange {
  start: string
  end: string
  /** The end is a proposal: the next tap chooses another. */
  isProposed?: boolean
}

/** What the user fills in to book somebody. */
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

/** A day and a time as the server keeps them. Who stays until midnight leaves on the next day. */
export const timesOn = (day: string, { start, end }: TimeRange): Times => ({
  PredateStartTime: `${day} ${start}:00`,
  PredateEndTime: `${end === '00:00' ? GetDateStr(1, day) : day} ${end}:00`,
})

/** What is saved of it. Whoever saves it has seen it: from then on it isn't the guest's own online booking any more. */
export const savedBooking = ({ DoctorID, PredateCotent, Note, PredateDate, PredateTime }: Booking) =>
  ({ DoctorID, PredateCotent, Note, PredateStyle: 0, ...timesOn(PredateDate, rangeOf(PredateTime)) })

/**
 * The first tap chooses the start, for which an end may be proposed; the second chooses the end, in whichever order they
 * lie; a third begins anew. Undefined: no end.
 */
export function tapTime({ start, end, isProposed }: TimeRange, time: string, proposed = ''): TimeRange | undefined {
  if (!start || (end && !isProposed)) return { start: time, end: proposed, isProposed: true }
  if (time === start) return undefined
  return time > start ? { start, end: time } : { start: time, end: start }
}

/** The end proposed for a start: half an hour later or as long as it took before, but not into the next guest's time. */
export function proposedEnd(start: string, times: readonly string[], booked: readonly Times[], minutes = 30): string {
  const next = booked.map(({ PredateStartTime }) => minutesOf(clockOf(PredateStartTime))).filter((time) => time > minutesOf(start))
  const latest = Math.min(minutesOf(start) + minutes, ...next)
  return times.findLast((time) => time > start && minutesOf(time) <= latest) ?? ''
}

/** How one of the times on show takes part in the range. A range whose ends aren't among them marks none. */
export function markOf(time: string, { start, end }: TimeRange, times: readonly string[]): 'start' | 'end' | 'between' | undefined {
  if (time === start && !end) return 'start'
  if (!end || !times.includes(start) || !times.includes(end)) return undefined
  if (time === start) return 'start'
  if (time === end) return 'end'
  return start < time && time < end ? 'between' : undefined
}

/** From the first shift's start to the last one's end, in the order of the shifts. Nobody may have set them. */
const openingHours = (shifts: readonly Partial<Hours>[]): Partial<TimeRange> =>
  ({ start: shifts[0]?.StartTime?.slice(0, 5), end: closingTime(shifts.at(-1) ?? {})?.slice(0, 5) })

export function isWithinShifts({ start, end }: TimeRange, shifts: readonly Partial<Hours>[]): boolean {
  const { start: opening = start, end: closing = end } = openingHours(shifts)
  return [start, end].every((time) => time >= opening && time <= closing)
}

/** The appointments that share time with these hours, earliest first. One that only touches them doesn't. */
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

/** "08:10" in whole steps of so many minutes: down to 08:00, or up to 08:30. */
export function toStep(time: string, step: number, round: 'floor' | 'ceil'): string {
  const whole = Math[round](minutesOf(time) / step) * step
  return [Math.floor(whole / 60), whole % 60].map((part) => String(part).padStart(2, '0')).join(':')
}

/** When an appointment can begin or end: each quarter of an hour, and the clinic's opening and closing. */
export function bookableTimes(shifts: readonly Partial<Hours>[]): string[] {
  const { start = '07:00', end = '21:00' } = openingHours(shifts)
  const quarters = timeSeg(toStep(start, 15, 'ceil'), toStep(end, 15, 'floor')).map(({ time }) => time)
  return [...new Set([start, ...quarters, end])]
}

/** In minutes, once both ends are known. */
export const lengthOf = ({ start, end }: TimeRange): number | undefined => (end ? minutesOf(end) - minutesOf(start) : undefined)

/** "45分", "1小时30分", "2小时" */
export function durationText(range: TimeRange): string {
  const total = lengthOf(range)
  if (total === undefined) return ''
  const [hours, minutes] = [Math.floor(total / 60), total % 60]
  return `${hours ? `${hours}小时` : ''}${minutes || !hours ? `${minutes}分` : ''}`
}
