import type { CodeList, Refers, Stamps } from './fields'
import { hasRight, type Right, type Rights } from './rights'
import { behindCounts, table } from './table'

export const PatientSource: CodeList = { 0: '自然到店', 1: '朋友介绍', 2: '网络', 3: '员工介绍', 4: '合作平台', 9: '其他' }
export const CardType: CodeList = { 0: '无', 1: '身份证', 2: '护照', 3: '港澳台通行证', 9: '其他' }

/** A guest (patient). All organisations of the clinic share them. */
export const patient = {
  PatientName: '',
  Sex: 1,
  Mobile: '',
  Birthday: '',
  DocumentCode: '',
  nationality: '汉族',
  Address: '',
  /** Labelled as the tool number. */
  Email: '',
  /** The age at registration, for guests without a birthday. */
  RegAge: 0,
  FirstDoctor: 0,
  CardType: 0,
  CardCode: '',
  PatientSource: 0,
  /** Who referred the guest: an employee, a platform or a note, depending on the source. */
  RecommendUser: 0,
  RecommendPlatform: 0,
  SourceNote: '',
  OriginalHistory: '',
  AllergyDrugs: '',
  FamilyHistory: '',
  Note: '',
  PhotoThumbnailFile: '',
  FileDirectory: '',
  /** False: the record contains little more than a name and a number. */
  EditFlag: false,
  /** The linked member account. */
  CustomerID: 0,
}

/** A note about a guest. */
const patientTip = { PatientID: 0, TipTitle: '', TipDetail: '' }

export const refers = { RecommendPlatform: 'platforms', RecommendUser: 'users', FirstDoctor: 'users' } satisfies Refers

export const tables = {
  patients: table('Patient', patient, {
    title: 'PatientName',
    takes: {
      List: [
        'BirthdayFlag', 'QueryFlag', 'NameWords', 'AddressWords', 'NoteQuery', 'BirthdayWords', 'PatientSourceFlag', 'CardTypeFlag', 'SexFlag', 'AgeStartEnd',
        'PatientStaticsChoice', 'MobileType', ...behindCounts,
      ],
      New: ['IsCheckRepeat'],
    },
    adds: {
      PatientID: 0, CustomerMobile: '', TotalPayMoney: 0, LeftMoney: 0, FirstDoctorName: '', RecommendUserName: '', RecommendPlatformName: '',
    },
  }),
  patientTips: table('PatientTips', patientTip, { whole: true, lists: { OrgID: '', CreateUser: '' } }),
}

type Fields = typeof patient

/** A guest in lists. */
export interface PatientRow extends Partial<Omit<Fields & Stamps, 'ID' | 'PatientName'>> {
  ID: number
  /** Set if `ID` belongs to another record. */
  PatientID?: number
  PatientName: string
  Sex_Name?: string
  /** The guest's arrears. */
  LeftMoney?: number
}

/** A guest with the day's visit and appointment. */
export interface DayPatient extends PatientRow {
  ServiceRecordID?: number
  RecordDepartment_Name?: string
  DoctorName?: string
  PredateID?: number
  PredateState?: number
  PredateState_Name?: string
  PredateStartTime?: string
  PredateType?: string
  PredateDoctorName?: string
  PredateDepartment_Name?: string
}

export const patientID = ({ PatientID, ID }: PatientRow): number => PatientID || ID

/** A selected guest. `PatientID` is always set. */
export type PickedPatient = PatientRow & { PatientID: number }
export const picked = (patient: PatientRow): PickedPatient => ({ ...patient, PatientID: patientID(patient) })

const oneOf = (...some: Right[]) => (rights: Rights): boolean => some.some((right) => hasRight(rights, right))

export const mayAddPatients = oneOf('Doctor', 'CaseCenter', 'PatientNewOnly')
export const mayReadCaseFiles = oneOf('Doctor', 'CaseCenter')
/** Whether case files can be opened from the front desk's queue. */
export const mayLookUpCaseFiles = oneOf('ServiceRecordAllList', 'ServiceRecordEditAndDelete', 'Doctor', 'CaseCenter')
