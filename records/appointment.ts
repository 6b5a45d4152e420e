import dayjs from 'dayjs'
import { clockOf, dayOf, minuteOf } from '../lib/dates'
import type { CodeList, Refers, Stamps } from './fields'
import { mayBeUndone, type Undoing } from './organisation'
import { behindCounts, table } from './table'
import { RecordType } from './visit'

export const PredateStatus: CodeList = { 0: '未确认', 1: '未通知', 2: '已通知', 3: '未联系上', 4: '应约', 5: '失约', 6: '取消' }
/** The codes of `PredateStatus` that have rules in the app. */
export const predateState = { came: 4, calledOff: 6 } as const
export const PredateLength: CodeList = { 0: '15分钟', 1: '30分钟', 2: '1小时', 3: '1.5小时', 4: '2小时' }

/** An appointment: a guest, a technician and a time within one day. */
export const appointment = {
  PatientID: 0,
  DoctorID: 0,
  DepartmentID: 0,
  PredateStartTime: '',
  PredateEndTime: '',
  /** Old records have this instead of an end: "2026-03-04 09:00 ~ 09:30", or a code of `PredateLength`. */
  PredateStartEndTime: '',
  PredateDuration: '',
  PredateType: 0,
  PredateCotent: '',
  Note: '',
  PredateState: 1,
  PredateStateNote: '',
  /** 1: booked online by the guest. */
  PredateStyle: 0,
  ServerRecordID: 0,
  MessageSendFlag: 0,
  UpdateUser: 0,
  Updatetime: '',
}

export const refers = { PredateState: PredateStatus, PredateType: RecordType } satisfies Refers

export const tables = {
  appointments: table('Predatep', appointment, {
    takes: { List: ['TimeCheckFlag', 'PredateStaticsChoice', ...behindCounts], New: ['PatientName'] },
    adds: { PredateDurationName: '', /** What the guest owes. */ LeftMoney: 0 },
    lists: { OrgID: '', DepartmentID: '', PredateType: '' },
    isCancelled: ({ PredateState }) => PredateState === predateState.calledOff,
  }),
}

/** An appointment as returned by the server. */
export type Appointment = typeof appointment & Stamps & Partial<Record<
  | 'PatientName' | 'Sex_Name' | 'Mobile' | 'Birthday' | 'DocumentCode'
  | 'DoctorID_Name' | 'DepartmentID_Name' | 'PredateDurationName' | 'PredateType_Name' | 'PredateState_Name' | 'UpdateUser_Name',
  string
>>

/** Old records have the end as text after " ~ ", or a duration ("30分钟", "1.5小时"). */
export interface AppointmentTimes {
  PredateStartTime: string
  PredateEndTime?: string
  PredateStartEndTime?: string
  PredateDurationName?: string
}

function getTotalMinutes({ PredateStartTime, PredateDurationName = '' }: AppointmentTimes): { minutes: number; PredateEndTime: string } {
  const count = (unit: string) => Number(new RegExp(`([\\d.]+)${unit}`).exec(PredateDurationName)?.[1] ?? 0)
  const minutes = count('小时') * 60 + count('分钟')
  return { minutes, PredateEndTime: dayjs(PredateStartTime).add(minutes, 'minute').format('YYYY-MM-DD HH:mm:ss') }
}

/** Adds the end to an old record. */
export function Predate_Compatible<Times extends AppointmentTimes>(record: Times): Times {
  if (record.PredateEndTime || !record.PredateStartTime) return record
  const end = record.PredateStartEndTime?.split(' ~ ')[1]
  record.PredateEndTime = end ? `${dayOf(record.PredateStartTime)} ${end}` : getTotalMinutes(record).PredateEndTime
  return record
}

export type Times = Pick<Appointment, 'PredateStartTime' | 'PredateEndTime'>

/** "2026-03-04 09:00-09:30" */
export const timeText = ({ PredateStartTime, PredateEndTime }: Times): string =>
  (PredateStartTime ? `${minuteOf(PredateStartTime)}-${clockOf(PredateEndTime)}` : '')

type State = Pick<Appointment, 'PredateState' | 'PredateStyle'>

/** Booked online and not confirmed yet. */
export const awaitsConfirmation = ({ PredateStyle, PredateState }: Partial<State>): boolean =>
  PredateStyle === 1 && PredateState === 0

type Standing = 'online' | 'open' | 'notified' | 'came' | 'over'

/** The state that an appointment's colour shows. */
export function standing(of: Partial<State>): Standing {
  if (awaitsConfirmation(of)) return 'online'
  return (['open', 'open', 'notified', 'open', 'came', 'over', 'over'] as const)[of.PredateState ?? 0] ?? 'open'
}

/** Whether the appointment occupies its time. Cancelled, missed and unconfirmed ones don't. */
export const holdsTime = (of: Partial<State>): boolean => !['online', 'over'].includes(standing(of))

/** The actions that are available for the appointment today. Deleting and contacting end some days after the last change. */
export function offers(
  { PredateState, DoctorID, CreateUser, Createtime, Updatetime, PredateStartTime }: Appointment,
  userID: number,
  undoing: Undoing,
) {
  const came = PredateState === predateState.came
  return {
    deletion: !came && mayBeUndone(Createtime, undoing) && [DoctorID, CreateUser].some((id) => id === userID),
    contact: !came || mayBeUndone(Updatetime, undoing),
    /** Only if the organisation registers guests. */
    registration: !came && dayOf(PredateStartTime) === undoing.today,
    /** Who handled the appointment, and when. */
    handler: PredateState > 1,
  }
}

export function messageText(appointment: Appointment): string {
  const { PatientName = '', PredateCotent } = appointment
  const purpose = PredateCotent ? `进行${PredateCotent}` : ''
  return `${PatientName}您好，您已预约于${timeText(appointment)}${purpose}，请及时前来，谢谢！`
}
