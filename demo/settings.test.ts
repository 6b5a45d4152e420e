/*
 * Checks how the organisation's rules act on its users: the days of visible fee sheets, the time
 * of appointment messages and the rights to change settings. Each test signs in to a fresh clinic
 * and speaks to it through operations, as the app does.
 */
import { expect, test } from 'vitest'
import { notAllowed } from './rights'
import { signInTo, testClinic } from './testing'

test('the organisation can limit for how many days users see fee sheets, except administrators', () => {
  const clinic = testClinic()
  const [admin, frontDesk] = [signInTo(clinic), signInTo(clinic, 'doctor')]
  // Replaces the seeded fees, so the counts below depend on these three days alone.
  clinic.fees.replace(() => true, ['2026-03-04', '2026-03-01', '2026-02-28'].map((day) => ({ PayFlag: 3, PayMoney: 1, PayTime: `${day} 09:00:00` })))
  // The administrator sets the limit, then both ask for the same period.
  const found = (days: number) => {
    admin.ask('OrgUpdate', { ID: 1, StuffQueryFeeDays: days })
    return [frontDesk, admin].map(({ ask }) => ask('FeeList', { StartEndPayTime: '2026-01-01 - 2026-03-04' }).records)
  }
  // With a limit of 3, the sheet of 28 February drops out and that of 1 March stays. Zero means no
  // limit.
  expect([365, 3, 0].map(found)).toEqual([[3, 3], [2, 3], [3, 3]])
})

test.each([
  ['at once', { SendMessageForPredate: 1, DaysBeforePredateMessage: 0 }, ['2026-03-04 10:00:00']],
  ['two days ahead', { SendMessageForPredate: 1, DaysBeforePredateMessage: 2 }, ['2026-03-08 09:00:00']],
  ['not at all', { SendMessageForPredate: 0 }, []],
])('a guest gets the SMS about an appointment %s', (_when, rules, expected) => {
  const clinic = testClinic()
  const { ask } = signInTo(clinic)
  // Removes the seeded messages, so what remains comes from the new appointment.
  clinic.messages.replace(() => true, [])
  ask('OrgUpdate', { ID: 1, ...rules })
  ask('PredatepNew', { PatientID: 1, PredateStartTime: '2026-03-10 10:00:00', PredateEndTime: '2026-03-10 10:30:00' })
  // Two days before 10 March is 8 March, and the message goes out at nine, not at the hour of the
  // appointment.
  expect(clinic.messages.rows.map(({ SendTime }) => SendTime)).toEqual(expected)
})

test('only administrators change business settings and the positions of employees', () => {
  const { send } = signInTo(testClinic(), 'reception')
  expect(send('SettingUpdate', { RecommendPoint: 5 }).msg).toBe(notAllowed)
  expect(send('SettingUpdate', { BirthdayMessageSale: '生日快乐' }).code).toBe('001')
  // User 5 is the receptionist who is signed in: the position is refused even on their own record,
  // while the address is accepted.
  expect(send('UserUpdate', { ID: 5, ProfessionalPost: '院长' }).msg).toBe(notAllowed)
  expect(send('UserUpdate', { ID: 5, Address: '梧桐路18号' }).code).toBe('001')
})
