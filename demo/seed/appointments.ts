import dayjs from 'dayjs'
import { clockOf, minuteOf } from '../../lib/dates'
import type { Clinic } from '../clinic'
import { dateTime } from '../clock'

const reasons = ['洁牙', '补牙', '根管复诊', '种植咨询', '正畸复诊', '拆线', '儿童涂氟', '戴牙冠']
type Appointment = Clinic['appointments']['rows'][number]

/** Appointments from a week ago to a week ahead. Sundays are free, except for today. */
export function seedAppointments(clinic: Clinic): void {
  const today = dayjs(clinic.now()).startOf('day')
  const days = Array.from({ length: 15 }, (_, at) => at - 7).filter((day) => !day || today.add(day, 'day').day())
  const time = (day: number, minutes: number) => dateTime(today.add(day, 'day').add(minutes, 'minute').toDate())
  const add = (day: number, from: number, minutes: number, more: Partial<Appointment>) => clinic.appointments.add({
    DepartmentID: 1,
    PredateStartTime: time(day, from),
    PredateEndTime: time(day, from + minutes),
    CreateUser: 5,
    Createtime: time(Math.min(day, 0) - 2, 15 * 60),
    ...more,
  })

  // Six today, then fewer every day.
  for (const day of days.filter((day) => day >= 0 && day < 7)) {
    for (let at = 0; at < 6 - Math.ceil(day / 2); at++) {
      const came = day === 0 && at < 2
      add(day, [9, 10, 11, 14, 15, 16][at]! * 60, 30, {
        PatientID: 1 + ((day * 6 + at) % 40),
        DoctorID: [2, 3][at % 2],
        PredateCotent: reasons[(day + at) % reasons.length],
        PredateState: came ? 4 : day ? 1 : 2,
        PredateType: at % 2,
      })
    }
  }

  // One technician only works in the morning, one until the evening.
  const [morning, evening] = ['doctor4', 'doctor3'].map((name) => clinic.users.rows.find(({ LoginName }) => LoginName === name)!.ID)
  const hours = [
    { DoctorID: morning, from: 8.5, to: 12 },
    { DoctorID: evening, from: 13, to: 20.5 },
  ]
  const wholeDay = [{ DoctorID: 2, from: 9, to: 17 }, { DoctorID: 3, from: 10, to: 17 }]
  for (const day of days) {
    let count = (day + 7) * 9
    for (const { DoctorID, from, to } of day < 0 ? [...wholeDay, ...hours] : hours) {
      for (let at = from * 60; at < to * 60; count++) {
        const minutes = [30, 45, 60, 30, 90][count % 5]!
        add(day, at, minutes, {
          DoctorID,
          PatientID: 12 + ((count * 5) % 28),
          PredateCotent: count % 7 ? reasons[count % reasons.length] : '',
          ...standing(count, time(day, at) < dateTime(clinic.now())),
          ...(day < 0 && inOldForm(count, time(day, at), time(day, at + minutes))),
        })
        at += minutes + [0, 15, 45, 90][count % 4]!
      }
    }
  }
  // A cancelled appointment whose time was given to another guest.
  add(0, 9 * 60, 45, { DoctorID: 2, PatientID: 40, PredateCotent: '正畸复诊', PredateState: 6, PredateStateNote: '临时有事' })
}

/** The state of an appointment: most past guests came, future ones were notified or wait for a confirmation. */
function standing(count: number, isPast: boolean): Partial<Appointment> {
  if (isPast) return { PredateState: count % 5 === 3 ? 5 : 4 }
  return count % 4 === 1 ? { PredateStyle: 1, PredateState: 0, CreateUser: 0 } : { PredateState: [1, 2, 2, 3][count % 4] }
}

/** Gives some records an end in an old format: a text or a code. */
function inOldForm(count: number, start: string, end: string): Partial<Appointment> {
  if (count % 4 === 0) return { PredateEndTime: '', PredateStartEndTime: `${minuteOf(start)} ~ ${clockOf(end)}` }
  return count % 4 === 2 ? { PredateEndTime: '', PredateDuration: '1' } : {}
}
