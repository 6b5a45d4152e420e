import { Schedule } from './duty'
import type { CodeList, Refers } from './fields'
import { table } from './table'

/** The half of the day, for guests with an appointment. Others register for one of the organisation's shifts. */
export const RegisterTimeType: CodeList = { 0: '上午', 1: '下午' }
export const CallFlag: CodeList = { 0: '排号中', 1: '已叫号', 2: '就诊中', 3: '暂停排号', 4: '已就诊' }

/** `CallFlag`: the state of a number in the queue. */
export const callState = { waiting: 0, called: 1, arrived: 2, passed: 3, done: 4 } as const

/** A guest's registration in the front desk's queue. */
export const registration = {
  PatientID: 0,
  RegisterNo: 0,
  RegisterTimeType: 0,
  DepartmentID: 0,
  RegisterDoctorID: 0,
  RecordType: 0,
  ServiceID: 0,
  RegisterFee: 0,
  PayTypeSales: 0,
  CallFlag: 0,
  IsPredated: 0,
  PredateTime: '',
  PredateStartTime: '',
  PredateEndTime: '',
  Note: '',
}

// Guests without an appointment register for a shift.
export const refers = { RegisterTimeType: Schedule, RegisterDoctorID: 'users' } satisfies Refers

export const tables = {
  registrations: table('RegisterRecord', registration, {
    takes: { List: ['defaultregisterdate'] },
    adds: { RegisterDoctorName: '', PayType_Name: '' },
    lists: { DepartmentName: '' },
  }),
}

/** The number with three digits, e.g. 007. */
export const queueNumber = (RegisterNo?: number): string => (RegisterNo ? String(RegisterNo).padStart(3, '0') : '')

/** 0: morning, 1: afternoon. `time` contains a time of day: "2026-03-04 11:59:00" or "11:59". */
export const halfDay = (time: string): 0 | 1 => ((/\d\d:\d\d/.exec(time)?.[0] ?? '') < '12:00' ? 0 : 1)
