/*
 * Defines how guests are searched, shown, checked and protected from deletion, and builds two
 * larger lists on top of that. relatedToday collects guests from visits, appointments and
 * registrations, and passes them through the same rules before adding the details of the day.
 * allVisits lists one guest's visits and nests the related fees, appointments and files in each.
 * Both nested uses of list get empty parameters, because the request's own parameters are meant
 * for the outer query.
 */
import dayjs from 'dayjs'
import { dayOf } from '../../lib/dates'
import { initials } from '../../lib/initials'
import { predateState, PredateStatus } from '../../records/appointment'
import type { patient } from '../../records/patient'
import { RecordType } from '../../records/visit'
import { arrearsOf, takings } from '../books'
import { day } from '../clock'
import { countFilters } from '../counting'
import { list, type EntityRules } from '../entity'
import { Refusal, type Call } from '../operation'
import { matches, span } from '../query'
import type { Row } from '../table'

/**
 * Looks for the keyword anywhere in the name, its initials, the mobile number or either code,
 * ignoring case. After trimming, a blank keyword matches everyone.
 */
function isMeant({ PatientName, Mobile, DocumentCode, CardCode }: Row<typeof patient>, asked: string): boolean {
  const keyword = asked.trim().toLowerCase()
  return [PatientName, initials(PatientName), Mobile, DocumentCode, CardCode].some((text) => text.toLowerCase().includes(keyword))
}

export const patientRules: EntityRules<typeof patient> = {
  search: ['PatientName', 'Mobile', 'OriginalHistory', 'FamilyHistory', 'AllergyDrugs'],
  order: 'Createtime desc',
  filters: {
    ...countFilters('patients'),
    KeyWord: isMeant,
    // The value asked for is ignored, and the filter compares with the clinic's current day.
    BirthdayFlag: ({ Birthday }, _asked, { clinic }) => hasBirthday(Birthday, clinic.now()),
    // For the detailed search.
    QueryFlag: () => true,
    NameWords: isMeant,
    AddressWords: ({ Address }, asked) => Address.includes(asked),
    NoteQuery: ({ Note }, asked) => Note.includes(asked),
    BirthdayWords: ({ Birthday }, asked) => matches(Birthday, asked),
    PatientSourceFlag: ({ PatientSource }, asked) => PatientSource === Number(asked),
    CardTypeFlag: ({ CardType }, asked) => CardType === Number(asked),
    SexFlag: ({ Sex }, asked) => Sex === Number(asked),
    AgeStartEnd({ Birthday }, asked, { clinic }) {
      // '20-30' keeps guests aged 20 to 30, both ends included, counted in completed years. Guests
      // without a birthday never match.
      const [youngest = 0, oldest = 0] = asked.split('-').map(Number)
      const age = dayjs(clinic.now()).diff(Birthday, 'year')
      return Boolean(Birthday) && age >= youngest && age <= oldest
    },
  },
  view({ ID, CustomerID }, { clinic }) {
    const fees = clinic.fees.rows.filter(({ PatientID }) => PatientID === ID)
    const CustomerMobile = clinic.members.find(CustomerID)?.Mobile ?? ''
    // The amounts are worked out from the fees whenever a guest is shown, so they aren't stored
    // with the guest.
    return { PatientID: ID, CustomerMobile, TotalPayMoney: takings(fees), LeftMoney: arrearsOf(clinic, ID) }
  },
  check(fields, { clinic }, before) {
    // The record being edited is excluded by identity, so saving it with its own number isn't a
    // conflict. Empty numbers are never refused, so several guests may have none.
    const isTaken = clinic.patients.rows.some((other) => other !== before && other.DocumentCode === fields.DocumentCode)
    if (fields.DocumentCode && isTaken) throw new Refusal('该档案号已被使用！', '120')
    // Keeps the number if a form sends the masked one back.
    if (before && fields.Mobile?.includes('*')) fields.Mobile = before.Mobile
    if (before) fields.EditFlag = true
  },
  usedBy: [['fees', 'PatientID', '该客人已有收费记录，不能删除！'], ['visits', 'PatientID', '该客人已有到店记录，不能删除！']],
}

export function hasBirthday(birthday: string, today: Date): boolean {
  // Compares only month and day, and cuts off a time if there is one. An empty birthday never
  // matches, and one on 29 February matches only in leap years.
  return birthday.slice(5, 10) === day(today).slice(5)
}

/** Guests with a visit, an appointment or a registration within the period, one row each. */
export function relatedToday(call: Call) {
  const { clinic, orgID, params } = call
  // Without a period the current day is used.
  const [from, to] = span(params.CreateTime || day(clinic.now()))
  // Comparing days rather than times keeps the whole last day within the period.
  const within = (time: string) => dayOf(time) >= from && dayOf(time) <= to
  const visits = clinic.visits.rows.filter(({ OrgID, RecordTime }) => OrgID === orgID && within(RecordTime))
  // Appointments that were called off don't bring a guest into the list, nor do they appear in a
  // row.
  const booked = clinic.appointments.rows.filter(({ OrgID, PredateStartTime, PredateState }) => OrgID === orgID && PredateState !== predateState.calledOff && within(PredateStartTime))
  const registered = clinic.patients.rows.filter(({ OrgID, Createtime }) => OrgID === orgID && within(Createtime))
  const nameOf = (user = 0) => clinic.users.find(user)?.UserName ?? ''
  const categoryOf = (department = 0) => clinic.departments.find(department)?.DepartmentName ?? ''

  // The set gives a guest with both a visit and an appointment one row. Guests with visits come
  // first, then those with appointments, then the newly registered.
  const ids = new Set([...visits.map(({ PatientID }) => PatientID), ...booked.map(({ PatientID }) => PatientID), ...registered.map(({ ID }) => ID)])
  // IDs whose guest no longer exists turn into an empty array and vanish from the result.
  const guests = [...ids].flatMap((id) => clinic.patients.find(id) ?? [])
  // Clearing the parameters keeps the period from being applied again as a filter on guests.
  // Clearing the order drops the sort by Createtime, which would undo the sequence built above.
  const items = list({ ...call, params: {} }, guests, { ...patientRules, order: undefined }).data.items.map((guest) => {
    // If a guest has several visits or appointments in the period, only the first of each is
    // shown. Without any, the IDs are 0 and the names are empty.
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

/** A guest's visits with their charges, appointments and files. */
export function allVisits(call: Call) {
  const { clinic, params } = call
  // A missing PatientID becomes NaN, which equals no ID, so the list is empty rather than covering
  // all guests.
  const visits = clinic.visits.rows.filter(({ PatientID }) => PatientID === Number(params.PatientID))
  return list(call, visits, {
    order: 'RecordTime desc',
    listed({ ID, ReferralID_Name }) {
      // Selects the rows that point to this visit through ServerRecordID, whichever table they
      // come from.
      const ofVisit = <Fields extends { ServerRecordID: number }>(rows: readonly Row<Fields>[]) =>
        list({ ...call, params: {} }, rows.filter(({ ServerRecordID }) => ServerRecordID === ID)).data.items
      return {
        Referral_Name: ReferralID_Name,
        FeeList: ofVisit(clinic.fees.rows),
        Predatep: ofVisit(clinic.appointments.rows),
        ServiceRecordImage: ofVisit(clinic.archiveFiles.rows),
      }
    },
  })
}
