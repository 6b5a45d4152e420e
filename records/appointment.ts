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
