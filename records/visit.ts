import type { CodeList, Refers } from './fields'
import { hasRight, type Rights, type Viewer } from './rights'
import { behindCounts, table } from './table'

export const RecordType: CodeList = { 0: '初诊', 1: '复诊' }

/** The parts of a visit's record. Phrases use the same numbers. */
export const DetailType: CodeList = {
  4: '检查', 6: '主诉', 7: '现病史', 8: '既往史', 9: '辅助检查', 10: '诊断', 11: '计划', 12: '处置', 13: '医嘱',
}

/** The parts to which a new part's teeth can be copied, by its type. Types without teeth are missing. */
export const toothCopies: Readonly<Record<number, readonly ToothCopy[]>> = {
  4: ['CopyToDiagnoseFlag', 'CopyToPlanFlag', 'CopyToTreatmentFlag'],
  9: [],
  10: ['CopyToPlanFlag', 'CopyToTreatmentFlag'],
  11: ['CopyToTreatmentFlag'],
  12: [],
}
export const toothCopyNames = { CopyToDiagnoseFlag: '诊断', CopyToPlanFlag: '方案', CopyToTreatmentFlag: '处置' } as const
export type ToothCopy = keyof typeof toothCopyNames

/** A guest's visit and the employees involved. */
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
  /** 1: signed off by the technician. */
  DoctorVerifyFlag: 0,
  Problem: '',
  Note: '',
}

/** The fields with the employees of a visit. */
const treated = ['DoctorID', 'AidNurse1ID', 'AidNurse2ID', 'CreateUser'] as const
const involved = [...treated, 'NegotiatorID', 'ReferralID'] as const
type Role = (typeof involved)[number]

type Seen = Readonly<{ OrgID: number; DoctorVerifyFlag?: number } & { [Name in Role]?: number }>

/** Whether the user took part in the visit or has the right to see all visits of the organisation. */
const isAccessible = (visit: Seen, { orgID, rights, user }: Viewer, roles: readonly Role[]): boolean =>
  visit.OrgID === orgID
  && (hasRight(rights, 'ServiceRecordEditAndDelete') || roles.some((name) => visit[name] === user.UserID))

const readsAll = ({ rights }: Viewer) => hasRight(rights, 'ServiceRecordAllList')

/** Whether the user may open the guest's file from a visit in the lists of the day. */
export const mayOpenVisit = (visit: Seen, viewer: Viewer): boolean => readsAll(viewer) || isAccessible(visit, viewer, treated)

/** The actions that are available for a visit. Nobody can change it after the technician has signed it off. */
export const visitAccess = (visit: Seen, viewer: Viewer) => ({
  isOurs: visit.OrgID === viewer.orgID,
  mayRead: readsAll(viewer) || isAccessible(visit, viewer, involved),
  mayChange: isAccessible(visit, viewer, involved) && !visit.DoctorVerifyFlag,
})

/** The user's role in a visit that they register, according to their rights. */
export function ownRole(rights: Rights): 'DoctorID' | 'AidNurse1ID' | 'NegotiatorID' | undefined {
  if (hasRight(rights, 'Doctor')) return 'DoctorID'
  if (hasRight(rights, 'Nurse')) return 'AidNurse1ID'
  return hasRight(rights, 'Talk') ? 'NegotiatorID' : undefined
}

/** A finding or treatment at a visit, with the teeth concerned. */
export const visitDetail = {
  ServerRecordID: 0,
  PatientID: 0,
  DetailType: 0,
  ServiceDetail: '',
  /** 1: deciduous teeth. */
  ChildFlag: 0,
  TopRight: '',
  TopLeft: '',
  BottomRight: '',
  BottomLeft: '',
}

export const refers = { DoctorID: 'users', AidNurse1ID: 'users', AidNurse2ID: 'users' } satisfies Refers

export const tables = {
  visits: table('ServiceRecord', visit, { takes: { List: ['RecordStaticsChoice', 'MobileType', ...behindCounts] }, adds: { /** What the guest owes. */ LeftMoney: 0, Negotiator_Name: '' } }),
  visitDetails: table('ServiceRecordDetail', visitDetail, {
    whole: true,
    takes: {
      New: ['CopyToDiagnoseFlag', 'CopyToPlanFlag', 'CopyToTreatmentFlag'],
      Update: ['CopyToDiagnoseFlag', 'CopyToPlanFlag', 'CopyToTreatmentFlag'],
    },
  }),
}
