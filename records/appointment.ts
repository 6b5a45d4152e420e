import dayjs from 'dayjs'
import type { CodeList } from './kept'

export const PredateStatus: CodeList = { 0: '未确认', 1: '未通知', 2: '已通知', 3: '未联系上', 4: '应约', 5: '失约', 6: '取消' }
export const PredateLength: CodeList = { 0: '15分钟', 1: '30分钟', 2: '1小时', 3: '1.5小时', 4: '2小时' }

/** A guest booked with a technician for a time within one day. */
export const appointment = {
  PatientID: 0,
  DoctorID: 0,
  DepartmentID: 0,
  PredateStartTime: '',
  PredateEndTime: '',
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

/** Old records tell the end as the text behind " ~ ", or as a duration ("30分钟", "1.5小时"). */
export interface AppointmentTimes {
  PredateStartTime: string
  PredateEndTime?: string
  PredateStartEndTime?: string
  PredateDurationName?: string
}

export function getTotalMinutes({ PredateStartTime, PredateDurationName = '' }: AppointmentTimes): { minutes: number; PredateEndTime: string } {
  const count = (unit: string) => Number(new RegExp(`([\\d.]+)${unit}`).exec(PredateDurationName)?.[1] ?? 0)
  const minutes = count('小时') * 60 + count('分钟')
  return { minutes, PredateEndTime: dayjs(PredateStartTime).add(minutes, 'minute').format('YYYY-MM-DD HH:mm:ss') }
}

/** Fills in the end of an old record. */
export function Predate_Compatible<Times extends AppointmentTimes>(record: Times): Times {
  if (record.PredateEndTime) return record
  const end = record.PredateStartEndTime?.split(' ~ ')[1]
  record.PredateEndTime = end ? `${record.PredateStartTime.slice(0, 10)} ${end}` : getTotalMinutes(record).PredateEndTime
  return record
}
