import { PredateLength, Predate_Compatible } from '../../records/appointment'
import { arrearsOf } from '../books'
import { day } from '../clock'
import { entity } from '../entity'
import { Refusal, type Operations } from '../operation'

/** Appointments, the front desk's queue, visits and the calls after them. */
export const reception: Operations = {
  ...entity('Predatep', (clinic) => clinic.appointments, {
    ownOrganisation: true,
    order: 'PredateStartTime',
    filters: { TimeCheckFlag: () => true },
    view: ({ PredateDuration, PatientID }, { clinic }) => ({
      PredateDurationName: PredateDuration && PredateLength[Number(PredateDuration)],
      LeftMoney: arrearsOf(clinic, PatientID),
    }),
    // Lists show these as they come.
    listed: ({ OrgID_Name, DepartmentID_Name, PredateType_Name }) => ({
      OrgID: OrgID_Name, DepartmentID: DepartmentID_Name, PredateType: PredateType_Name,
    }),
    totals(_rows, { clinic, orgID }) {
      // The day grid reaches from the first to the last hour of work.
      const shifts = clinic.shifts.rows.filter(({ OrgID }) => OrgID === orgID)
      const StartTime = shifts.map((shift) => shift.StartTime).sort()[0] ?? '08:00:00'
      const EndTime = shifts.map((shift) => shift.EndTime).sort().at(-1) ?? '20:00:00'
      return { WorkTimes: [{ StartTime, EndTime }] }
    },
    check(fields, { clinic, orgID }, before) {
      const wanted = { DoctorID: 0, PredateStartTime: '', PredateEndTime: '', ...before, ...fields }
      const moved = !before || (['DoctorID', 'PredateStartTime', 'PredateEndTime'] as const).some((field) => wanted[field] !== before[field])
      if (!moved || !wanted.DoctorID || clinic.organisations.find(orgID)?.RepeatPredateFlag) return
      const taken = clinic.appointments.rows.some((other) =>
        other !== before && other.DoctorID === wanted.DoctorID && other.PredateState < 5
        && other.PredateStartTime < wanted.PredateEndTime && Predate_Compatible({ ...other }).PredateEndTime > wanted.PredateStartTime)
      if (taken) throw new Refusal('该技师在此时间段已有预约！')
    },
  }),

  ...entity('RegisterRecord', (clinic) => clinic.registrations, {
    ownOrganisation: true,
    check(fields, { clinic, orgID }, before) {
      if (before) return
      const today = clinic.registrations.rows.filter((one) => one.OrgID === orgID && one.Createtime.startsWith(day(clinic.now())))
      fields.RegisterNo = today.length + 1
    },
  }),

  ...entity('ServiceRecord', (clinic) => clinic.visits, {
    ownOrganisation: true,
    order: 'RecordTime desc',
    view: ({ PatientID }, { clinic }) => ({ LeftMoney: arrearsOf(clinic, PatientID) }),
  }),
  ...entity('ServiceRecordDetail', (clinic) => clinic.visitDetails),
  ...entity('ReturnRecord', (clinic) => clinic.followUps, { ownOrganisation: true }),
}
