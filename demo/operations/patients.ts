import { PredateStatus } from '../../records/appointment'
import type { patient } from '../../records/patient'
import { RecordType } from '../../records/visit'
import { day } from '../clock'
import { entity, list, type EntityRules } from '../entity'
import { initials } from '../initials'
import { sum } from '../money'
import { Refusal, type Call, type Operations } from '../operation'

const rules: EntityRules<typeof patient> = {
  search: ['PatientName', 'Mobile', 'DocumentCode', 'CardCode'],
  order: 'Createtime desc',
  filters: {
    KeyWord: ({ PatientName, Mobile, DocumentCode, CardCode }, asked) =>
      [PatientName, initials(PatientName), Mobile, DocumentCode, CardCode].some((text) => text.toLowerCase().includes(asked.trim().toLowerCase())),
    BirthdayFlag: (patient, _asked, { clinic }) => hasBirthday(patient.Birthday, clinic.now()),
  },
  view({ ID, Birthday, PatientSource, RegAge }, { clinic }) {
    const fees = clinic.fees.rows.filter(({ PatientID, PayFlag }) => PatientID === ID && PayFlag === 3)
    // A record counts as complete once the desk has asked for more than name and number.
    const EditFlag = Boolean(Birthday || PatientSource || RegAge)
    return { PatientID: ID, EditFlag, TotalPayMoney: sum(fees, ({ PayMoney }) => PayMoney), LeftMoney: sum(fees, ({ LeftMoney }) => LeftMoney) }
  },
  check(fields, _call, before) {
    // A masked number comes back from a form whose user may not see it.
    if (before && fields.Mobile?.includes('*')) fields.Mobile = before.Mobile
  },
  usedBy: [['fees', 'PatientID', '该客人已有收费记录，不能删除！'], ['visits', 'PatientID', '该客人已有到店记录，不能删除！']],
}
const general = entity('Patient', (clinic) => clinic.patients, rules)

export function hasBirthday(birthday: string, today: Date): boolean {
  return birthday.slice(5, 10) === day(today).slice(5)
}

/** The next file number of the organisation, in the form that it has chosen. */
function nextDocumentCode({ clinic, orgID, params }: Call): string {
  const org = clinic.organisations.find(orgID)
  if (!org || org.DocumentCodeType === 3) return params.DocumentCode ?? ''
  const next = Number(org.CurrentDocumentCode) + 1
  org.CurrentDocumentCode = String(next)
  const date = day(clinic.now()).replaceAll('-', '')
  const form = [date + String(next).padStart(4, '0'), date.slice(0, 6) + String(next).padStart(4, '0'), String(next).padStart(org.DocumentCodeNum, '0')]
  return org.ExDocumentCode + form[org.DocumentCodeType]
}

/** Who came, is booked or was registered in the span of days, one row for each guest. */
function relatedToday(call: Call) {
  const { clinic, orgID, params } = call
  const [from = day(clinic.now()), to = from] = (params.CreateTime || undefined)?.split(/ (?:-|至) /) ?? []
  const within = (time: string) => time.slice(0, 10) >= from && time.slice(0, 10) <= to
  const visits = clinic.visits.rows.filter(({ OrgID, RecordTime }) => OrgID === orgID && within(RecordTime))
  const booked = clinic.appointments.rows.filter(({ OrgID, PredateStartTime, PredateState }) => OrgID === orgID && PredateState !== 6 && within(PredateStartTime))
  const registered = clinic.patients.rows.filter(({ OrgID, Createtime }) => OrgID === orgID && within(Createtime))
  const nameOf = (user = 0) => clinic.users.find(user)?.UserName ?? ''
  const categoryOf = (department = 0) => clinic.departments.find(department)?.DepartmentName ?? ''

  const ids = new Set([...visits.map(({ PatientID }) => PatientID), ...booked.map(({ PatientID }) => PatientID), ...registered.map(({ ID }) => ID)])
  const guests = [...ids].flatMap((id) => clinic.patients.find(id) ?? [])
  const items = list({ ...call, params: {} }, guests, { ...rules, order: undefined }).data.items.map((guest) => {
    const visit = visits.find(({ PatientID }) => PatientID === guest.ID)
    const appointment = booked.find(({ PatientID }) => PatientID === guest.ID)
    return {
      ...guest,
      ServiceRecordID: visit?.ID ?? 0,
      RecordDepartment_Name: categoryOf(visit?.DepartmentID),
      DoctorName: nameOf(visit?.DoctorID),
      PredateID: appointment?.ID ?? 0,
      PredateState: appointment?.PredateState,
      PredateState_Name: appointment && PredateStatus[appointment.PredateState],
      PredateStartTime: appointment?.PredateStartTime,
      PredateType: appointment && RecordType[appointment.PredateType],
      PredateDoctorName: nameOf(appointment?.DoctorID),
      PredateDepartment_Name: categoryOf(appointment?.DepartmentID),
    }
  })
  return { data: { items }, records: items.length }
}

export const patients: Operations = {
  ...general,
  RelatePatientList: relatedToday,
  PatientNew(call) {
    const { clinic, params } = call
    const same = clinic.patients.rows.filter(({ PatientName, Mobile }) => PatientName === params.PatientName || Mobile === params.Mobile)
    if (params.IsCheckRepeat === '1' && same.length) {
      return { code: '108', msg: '已存在相关客人', data: list({ ...call, params: {} }, same).data }
    }
    const DocumentCode = nextDocumentCode(call)
    if (DocumentCode && clinic.patients.rows.some((other) => other.DocumentCode === DocumentCode)) {
      throw new Refusal('该档案号已被使用！', '120')
    }
    return general.PatientNew!({ ...call, params: { ...params, DocumentCode } })
  },

  ...entity('PatientTips', (clinic) => clinic.patientTips, {
    listed: ({ OrgID_Name, CreateUser_Name }) => ({ OrgID: OrgID_Name, CreateUser: CreateUser_Name }),
  }),
}
