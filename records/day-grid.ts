import dayjs from 'dayjs'
import { clockOf, dayOf, GetDateStr, minutesOf, timeSeg } from '../lib/dates'
import type { Appointment, Times } from './appointment'
import { roundTime } from './booking'
import { weekday } from './day-span'
import { closingTime, type Hours } from './duty'

/** The appointments of one column. */
interface DayColumn<A> {
  key: string
  title: string
  appointments: A[]
}

/** An appointment's position in its column. Simultaneous ones are side by side in lanes. */
interface Place<A> {
  appointment: A
  lane: number
  /** The number of lanes that it covers. It extends to the right where there is space. */
  span: number
  /** Minutes since midnight. */
  start: number
  minutes: number
}

export interface Column<A> extends DayColumn<A> {
  lanes: number
  places: Place<A>[]
}

/** `touching`: appointments that follow each other directly are side by side, too. */
export function layOut<A extends Times>(groups: readonly DayColumn<A>[], { touching = false } = {}): Column<A>[] {
  const meet = (a: Place<A>, b: Place<A>) => {
    const gap = Math.max(a.start, b.start) - Math.min(a.start + a.minutes, b.start + b.minutes)
    return touching ? gap <= 0 : gap < 0
  }
  return groups.map((group) => {
    const places = group.appointments.map(place).sort((a, b) => a.start - b.start)
    const lanes: Place<A>[][] = []
    for (const one of places) {
      const free = lanes.findIndex((lane) => !lane.some((other) => meet(one, other)))
      one.lane = free < 0 ? lanes.length : free
      ;(lanes[one.lane] ??= []).push(one)
    }
    for (const one of places) {
      while (lanes[one.lane + one.span]?.every((other) => !meet(one, other))) one.span++
    }
    return { ...group, lanes: Math.max(lanes.length, 1), places }
  })
}

function place<A extends Times>(appointment: A): Place<A> {
  const { PredateStartTime, PredateEndTime } = appointment
  // Old records may have no duration. They still need a visible height.
  const minutes = Math.max(dayjs(PredateEndTime).diff(PredateStartTime, 'minute'), 0) || 15
  return { appointment, lane: 0, span: 1, start: minutesOf(clockOf(PredateStartTime)), minutes }
}

/** A column per technician with appointments, in order of appearance, or a single column if there are none. */
export function byTechnician<A extends Times & Pick<Appointment, 'DoctorID' | 'DoctorID_Name'>>(appointments: readonly A[]): DayColumn<A>[] {
  if (!appointments.length) return [{ key: '', title: '无预约', appointments: [] }]
  return group(appointments, ({ DoctorID, DoctorID_Name = '' }) => [`${DoctorID} ${DoctorID_Name}`, DoctorID_Name || '无'])
}

/** A column per day. */
export function byDay<A extends Times>(appointments: readonly A[], first: string, last: string): DayColumn<A>[] {
  const groups = group(appointments, ({ PredateStartTime }) => [dayOf(PredateStartTime), dayTitle(PredateStartTime)])
  for (let day = first; day <= last; day = GetDateStr(1, day)) {
    if (!groups.some(({ key }) => key === day)) groups.push({ key: day, title: dayTitle(day), appointments: [] })
  }
  return groups.sort((a, b) => (a.key < b.key ? -1 : 1))
}

function group<A>(appointments: readonly A[], columnOf: (appointment: A) => [key: string, title: string]): DayColumn<A>[] {
  const groups = new Map<string, DayColumn<A>>()
  for (const one of appointments) {
    const [key, title] = columnOf(one)
    const known = groups.get(key)
    if (known) known.appointments.push(one)
    else groups.set(key, { key, title, appointments: [one] })
  }
  return [...groups.values()]
}

const dayTitle = (time: string) => `${dayOf(time)} ${weekday(time)}`

/** The displayed part of the day in minutes, including appointments outside the grid lines. */
export function dayExtent(columns: readonly Pick<Column<unknown>, 'places'>[], lines: readonly string[], interval: number): { from: number; to: number } {
  const first = minutesOf(lines[0] ?? '00:00')
  const places = columns.flatMap((column) => column.places)
  return {
    from: Math.min(first, ...places.map(({ start }) => start)),
    to: Math.max(first + lines.length * interval, ...places.map(({ start, minutes }) => start + minutes)),
  }
}

/** The times of the grid lines, from the half hour of the opening to that of the closing, or to midnight. */
export function dayLines(hours: Partial<Hours> = {}, interval: number): string[] {
  const { StartTime = '07:00' } = hours
  const lines = timeSeg(roundTime(StartTime, 30, 'floor'), roundTime(closingTime(hours) ?? '21:00', 30, 'ceil'), interval).map(({ time }) => time)
  return lines.filter((time, at) => !at || time > lines[0]!)
}
