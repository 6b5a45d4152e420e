/*
 * Counts the figures for the home page from the clinic's tables on each request and stores
 * nothing. Rows are first narrowed to the current organisation and mostly to today, and `mine`
 * then picks those that involve the user.
 */
import { takings } from '../books'
import { day } from '../clock'
import type { Operations } from '../operation'
import { hasBirthday } from './patient-lists'

export const operations: Operations = {
  /** Today's figures of the current organisation. Those with "My" are the user's own. */
  HomePageStatics({ clinic, user, orgID }) {
    const today = day(clinic.now())
    const here = (row: { OrgID: number }) => row.OrgID === orgID
    // By time of payment, while the sheets below go by creation, so a sheet made yesterday and
    // paid today counts only here. The times are text that starts with the day.
    const paid = clinic.fees.rows.filter((fee) => here(fee) && fee.PayTime.startsWith(today))
    const sheets = clinic.fees.rows.filter((fee) => here(fee) && fee.Createtime.startsWith(today))
    const visits = clinic.visits.rows.filter((visit) => here(visit) && visit.RecordTime.startsWith(today))
    const booked = clinic.appointments.rows.filter((one) => here(one) && one.PredateStartTime.startsWith(today))
    // Looks at staff fields only, as another field such as PatientID could hold the same number by
    // chance.
    const mine = (row: object) => Object.entries(row).some(([field, value]) => value === user.ID && staffFields.has(field))
    // Counts guests, not visits: two visits by one guest give 1.
    const guests = (rows: readonly { PatientID: number }[]) => new Set(rows.map(({ PatientID }) => PatientID)).size
    return {
      data: {
        items: {
          TotalMoney: takings(paid),
          TotalMyFeeNum: sheets.filter(mine).length,
          TotalPatientNum: guests(visits),
          TotalMyPatientNum: guests(visits.filter(mine)),
          TotalPredateNum: booked.length,
          TotalMyPredateNum: booked.filter(mine).length,
          TotalWarningNum: clinic.stocks.rows.filter((one) => here(one) && one.WarningNumber > one.Quantity).length,
          TotaMyOutStorageNum: clinic.issues.rows.filter((one) => here(one) && one.OutputStatus < 2 && mine(one)).length,
          TotalBirthdayNum: clinic.patients.rows.filter((one) => here(one) && hasBirthday(one.Birthday, clinic.now())).length,
        },
      },
    }
  },
}

const staffFields = new Set(['DoctorID', 'Nurse1ID', 'Nurse2ID', 'AidNurse1ID', 'AidNurse2ID', 'NegotiatorID', 'Receiver', 'CreateUser'])
