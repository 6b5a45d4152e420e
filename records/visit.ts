import type { CodeList } from './kept'
import { hasRight, type Rights } from './rights'
import { behindCounts, table } from './table'

export const RecordType: CodeList = { 0: '初诊', 1: '复诊' }

/** The parts of a visit record; each has phrases of its own under the same number. */
export const DetailType: CodeList = {
  4: '检查', 6: '主诉', 7: '现病史', 8: '既往史', 9: '辅助检查', 10: '诊断', 11: '计划', 12: '处置', 13: '医嘱',
}

/** By the kind of a new part: to which other parts its teeth can be copied. Kinds that are missing have no teeth. */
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

/** Who treated the guest or registered him, and everybody else with a part in his visit. */
const treated = ['DoctorID', 'AidNurse1ID', 'AidNurse2ID', 'CreateUser'] as const
const tookPart = [...treated, 'NegotiatorID', 'ReferralID'] as const
type Part = (typeof tookPart)[number]

type Seen = Readonly<{ OrgID: number; DoctorVerifyFlag?: number } & { [Name in Part]?: number }>
interface Viewer {
  orgID: number
  rights: Rights
  member: { UserID: number }
}

/** A visit of the own organisation belongs to whoever took part in it, and to those who look after all of them. */
const isHis = (visit: Seen, { orgID, rights, member }: Viewer, parts: readonly Part[]): boolean =>
  visit.OrgID === orgID
  && (hasRight(rights, 'ServiceRecordEditAndDelete') || parts.some((name) => visit[name] === member.UserID))

const readsAll = ({ rights }: Viewer) => hasRight(rights, 'ServiceRecordAllList')

/** Whether a visit leads to its guest from the lists of the day. */
export const mayOpenVisit = (visit: Seen, viewer: Viewer): boolean => readsAll(viewer) || isHis(visit, viewer, treated)

/** What a user may do on a visit's own page. Nobody changes what the technician has signed off. */
export const visitAccess = (visit: Seen, viewer: Viewer) => ({
  isOurs: visit.OrgID === viewer.orgID,
  mayRead: readsAll(viewer) || isHis(visit, viewer, tookPart),
  mayChange: isHis(visit, viewer, tookPart) && !visit.DoctorVerifyFlag,
})

/** The part that a user takes in a visit that he registers, by his rights. */
export function ownPart(rights: Rights): 'DoctorID' | 'AidNurse1ID' | 'NegotiatorID' | undefined {
  if (hasRight(rights, 'Doctor')) return 'DoctorID'
  if (hasRight(rights, 'Nurse')) return 'AidNurse1ID'
  return hasRight(rights, 'Talk') ? 'NegotiatorID' : undefined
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

export const tables = {
  visits: table('ServiceRecord', visit, { takes: { List: ['RecordStaticsChoice', 'MobileType', ...behindCounts] }, adds: { /** What the guest owes. */ LeftMoney: 0, Negotiator_Name: '' } }),
  visitDetails: table('ServiceRecordDetail', visitDetail, {
    takes: {
      New: ['CopyToDiagnoseFlag', 'CopyToPlanFlag', 'CopyToTreatmentFlag'],
      Update: ['CopyToDiagnoseFlag', 'CopyToPlanFlag', 'CopyToTreatmentFlag'],
    },
  }),
}
