/*
 * Builds the front desk's operations from entity definitions for visits, appointments,
 * registrations and follow-ups. Operations written after a spread replace the generated one of the
 * same name and still call it through the entity's own object, adding messages or fees around it.
 * A new row is therefore stored before its guest is told or its fee is charged. Today's
 * registrations also serve as a queue per doctor, whose progress is kept in CallFlag.
 */
import { dayOf, GetDateStr, minuteOf } from '../../lib/dates'
import { PredateLength, Predate_Compatible } from '../../records/appointment'
import { PayTypeSales } from '../../records/fee'
import { FeedbackHandle } from '../../records/follow-up'
import { callState } from '../../records/registration'
import { rightRecords } from '../../records/right-groups'
import { visitAccess } from '../../records/visit'
import { arrearsOf } from '../books'
import type { Clinic } from '../clinic'
import { dateTime, day } from '../clock'
import { countFilters } from '../counting'
import { entity } from '../entity'
import { inWords } from '../names'
import { Refusal, type Call, type Operations } from '../operation'
import { cancelRegistrationFee, chargeRegistration } from '../registration-fee'
import { tellGuest } from '../sms'
import { holders } from './staff'
import { checkPresence } from './duty'

const isToday = ({ Createtime }: { Createtime: string }, clinic: Clinic) => Createtime.startsWith(day(clinic.now()))

const visits = entity('visits', {
  ownOrganisation: true,
  order: 'RecordTime desc',
  filters: countFilters('visits'),
  view: ({ PatientID }, { clinic }) => ({ LeftMoney: arrearsOf(clinic, PatientID) }),
  // visitAccess expects the user's ID under the name UserID, so the caller is wrapped anew here.
  mayChange: (visit, { orgID, rights, user }) => visitAccess(visit, { orgID, rights, user: { UserID: user.ID } }).mayChange,
})

/**
 * The TimeCheckFlag filter accepts every row, so sending it doesn't narrow the list.
 */
const appointments = entity('appointments', {
  ownOrganisation: true,
  order: 'PredateStartTime',
  filters: { TimeCheckFlag: () => true, ...countFilters('appointments', 'PredateStartTime') },
  // An empty or zero duration is passed on as it is instead of being looked up.
  view: ({ PredateDuration, PatientID }, { clinic }) => ({
    PredateDurationName: PredateDuration && PredateLength[Number(PredateDuration)],
    LeftMoney: arrearsOf(clinic, PatientID),
  }),
  listed: (row, { clinic }) => inWords(clinic, row, 'OrgID', 'DepartmentID', 'PredateType'),
  totals(_rows, { clinic, orgID }) {
    // The opening hours, for the appointment grid.
    const shifts = clinic.shifts.rows.filter(({ OrgID }) => OrgID === orgID)
    // Times are compared as text. Shifts of 09:00:00 to 17:00:00 and 13:00:00 to 21:00:00 give
    // 09:00:00 to 21:00:00; an organisation without shifts gets the default hours.
    const StartTime = shifts.map((shift) => shift.StartTime).sort()[0] ?? '08:00:00'
    const EndTime = shifts.map((shift) => shift.EndTime).sort().at(-1) ?? '20:00:00'
    return { WorkTimes: [{ StartTime, EndTime }] }
  },
  check(fields, call, before) {
    const { clinic, orgID } = call
    // Sent fields override the stored ones, so a partial update is checked as the complete
    // appointment it will become.
    const wanted = { DoctorID: 0, PredateStartTime: '', PredateEndTime: '', ...before, ...fields }
    // A new appointment counts as moved. An edit that leaves employee and times alone skips both
    // checks below, so it can't be refused for an old overlap.
    const moved = !before || (['DoctorID', 'PredateStartTime', 'PredateEndTime'] as const).some((field) => wanted[field] !== before[field])
    if (moved) checkPresence(call, wanted.DoctorID, wanted.PredateStartTime)
    if (!moved || !wanted.DoctorID || clinic.organisations.find(orgID)?.RepeatPredateFlag) return
    // Appointments that only touch don't clash: 10:00 to 11:00 leaves 11:00 to 12:00 free, but not
    // 10:30 to 11:30. The row being edited is left out, as it would clash with itself, and states
    // from 5 upwards don't block the time.
    const taken = clinic.appointments.rows.some((other) =>
      other !== before && other.DoctorID === wanted.DoctorID && other.PredateState < 5
      && other.PredateStartTime < wanted.PredateEndTime && Predate_Compatible({ ...other }).PredateEndTime > wanted.PredateStartTime)
    if (taken) throw new Refusal('该技师在此时间段已有预约！')
  },
})

/** Sends a confirmation immediately, or some days before the appointment. */
function confirmAppointment(call: Call, ID: unknown): void {
  const { clinic, orgID } = call
  const { PatientID, PredateStartTime } = clinic.appointments.find(ID)!
  const { DaysBeforePredateMessage: days = 0 } = clinic.organisations.find(orgID) ?? {}
  // With 2 days and an appointment on the 10th, this is the 8th at 09:00:00. The time is passed on
  // only if it is still ahead; for a booking made on the 9th it is dropped and the message goes
  // out immediately.
  const at = days && PredateStartTime ? `${GetDateStr(-days, dayOf(PredateStartTime))} 09:00:00` : ''
  tellGuest(call, 'SendMessageForPredate', PatientID, `您已预约${minuteOf(PredateStartTime)}到店。`, at > dateTime(clinic.now()) ? at : '')
}

const registrations = entity('registrations', {
  ownOrganisation: true,
  filters: { defaultregisterdate: (row, _asked, { clinic }) => isToday(row, clinic) },
  // Contains the payment method as text.
  view: (row) => ({ PayTypeSales: undefined, PayType_Name: PayTypeSales[row.PayTypeSales] }),
  // Numbers start again each day in each organisation. After 1, 2 and 4 the next is 5, and the 0
  // makes the first one 1 when there are none yet. Edits return early and keep their number.
  check(fields, { clinic, orgID }, before) {
    if (before) return
    const numbers = clinic.registrations.rows.filter((one) => one.OrgID === orgID && isToday(one, clinic)).map(({ RegisterNo }) => RegisterNo)
    fields.RegisterNo = Math.max(0, ...numbers) + 1
  },
})

/** Appointments, the front desk's queue, visits and follow-ups. */
export const operations: Operations = {
  ...appointments,
  PredatepNew(call) {
    const reply = appointments.PredatepNew!(call)
    confirmAppointment(call, reply.ID)
    return reply
  },

  ...registrations,
  RegisterRecordNew(call) {
    const answer = registrations.RegisterRecordNew!(call)
    chargeRegistration(call.clinic, call.clinic.registrations.find(answer.ID)!)
    return answer
  },
  RegisterRecordDelete(call) {
    // The row is fetched before the deletion, since its fee still has to be found afterwards. A
    // refused deletion throws before the fee is touched.
    const registration = call.clinic.registrations.find(call.params.ID)
    const answer = registrations.RegisterRecordDelete!(call)
    cancelRegistrationFee(call.clinic, registration!)
    return answer
  },
  /** Completes or skips the current number and calls the next one. */
  RegisterCall({ clinic, orgID, params }) {
    const queue = clinic.registrations.rows.filter((one) =>
      one.OrgID === orgID && one.RegisterDoctorID === Number(params.RegisterDoctorID) && isToday(one, clinic))
    const { waiting, called, arrived, passed, done } = callState
    // At most one guest is closed per call: one who was called but hasn't arrived is passed, one
    // who has arrived is done. The first waiting row in table order is called next. With nobody
    // waiting, the current guest is still closed.
    const current = queue.find(({ CallFlag }) => CallFlag === called || CallFlag === arrived)
    const next = queue.find(({ CallFlag }) => CallFlag === waiting)
    if (!current && !next) throw new Refusal('当前无未到店客人')
    if (current) current.CallFlag = current.CallFlag === called ? passed : done
    if (next) next.CallFlag = called
    return { msg: '操作成功!' }
  },

  /** The employees with whom guests can register. */
  RegisterStatusList: (call) => ({
    rows: holders(call, rightRecords.find(({ OperationCode }) => OperationCode === 'Doctor')!.ID)
      .map(({ ID, UserName }) => ({ RegisterDoctorID: ID, RegisterDoctorName: UserName })),
  }),

  ...visits,
  ...entity('followUps', {
    ownOrganisation: true,
    view: (row) => ({ FeedbackHandle_Name: FeedbackHandle[row.FeedbackHandle] }),
    listed: (row, { clinic }) => ({ ...inWords(clinic, row, 'OrgID'), FeedbackState: row.FeedbackState_Name }),
  }),
}
