import { looseEq } from '../core/lists'
import type { CodeList } from './kept'
import { hasRight, type Rights } from './rights'

export const RecordType: CodeList = { 0: '初诊', 1: '复诊' }
export const RegisterTimeType: CodeList = { 0: '上午', 1: '下午' }
export const CallFlag: CodeList = { 0: '排号中', 1: '已叫号', 2: '就诊中', 3: '暂停排号', 4: '已就诊' }
export const FeedbackState: CodeList = { 0: '未回访', 1: '已回访', 2: '未联系上', 3: '无需回访' }

/** The parts of a visit record; each has phrases of its own under the same number. */
export const DetailType: CodeList = {
  4: '检查', 6: '主诉', 7: '现病史', 8: '既往史', 9: '辅助检查', 10: '诊断', 11: '计划', 12: '处置', 13: '医嘱',
}

/** Where the teeth of a new part can be copied to, by the part's kind. Kinds that aren't here change nothing. */
export const toothCopies: Readonly<Record<number, readonly ToothCopy[]>> = {
  4: ['CopyToDiagnoseFlag', 'CopyToPlanFlag', 'CopyToTreatmentFlag'],
  9: [],
  10: ['CopyToPlanFlag', 'CopyToTreatmentFlag'],
  11: ['CopyToTreatmentFlag'],
  12: [],
}
export const toothCopyNames = { CopyToDiagnoseFlag: '诊断', CopyToPlanFlag: '方案', CopyToTreatmentFlag: '处置' } as const
export type ToothCopy = keyof typeof toothCopyNames

/** A guest's visit and who took part in it. */
export const visit = {
  PatientID: 0,
  RecordTime: '',
  RecordType: 0,
  DepartmentID: 0,
  DoctorID: 0,
  AidNurse1ID: 0,
  AidNurse2ID: 0,
  NegotiatorID: 0,
  ReferralID: 0,
  PredateID: 0,
  /** 1: the technician has signed the record off. */
  DoctorVerifyFlag: 0,
  Problem: '',
  Note: '',
}

type WhoWorked = Readonly<Record<'OrgID' | 'DoctorID' | 'AidNurse1ID' | 'AidNurse2ID' | 'CreateUser', unknown>>

/** A visit of the own organisation opens for whoever took part in it; any other asks for a right. */
export function mayOpenVisit(visit: WhoWorked, { orgID, rights, member }: { orgID: unknown; rights: Rights; member: { UserID: number } }): boolean {
  if (hasRight(rights, 'ServiceRecordAllList')) return true
  if (!looseEq(visit.OrgID, orgID)) return false
  const people = [visit.DoctorID, visit.AidNurse1ID, visit.AidNurse2ID, visit.CreateUser]
  return hasRight(rights, 'ServiceRecordEditAndDelete') || people.some((id) => looseEq(id, member.UserID))
}

/** What was seen or done at a visit, with the teeth it concerns. */
export const visitDetail = {
  ServerRecordID: 0,
  PatientID: 0,
  DetailType: 0,
  ServiceDetail: '',
  /** 1: milk teeth. */
  ChildFlag: 0,
  TopRight: '',
  TopLeft: '',
  BottomRight: '',
  BottomLeft: '',
}

/** A place in the front desk's queue. */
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

/** A call to a guest after a visit. */
export const followUp = {
  PatientID: 0,
  ServerRecordID: 0,
  DoctorID: 0,
  FeedbackDayofPlay: '',
  FeedbackContent: '',
  FeedbackState: 0,
  FeedbackTime: '',
  FeedbackUser: 0,
  Note: '',
}
