/*
 * Checks the rules for appointments: how old records get an end time, which actions are offered to
 * whom and when, which state the colour shows, and how the message to the guest reads. `made`
 * builds a complete record from the defaults, so each case names only the fields that matter to
 * it.
 */
import { expect, test } from 'vitest'
import { appointment, messageText, offers, Predate_Compatible, standing, type Appointment, type AppointmentTimes } from './appointment'

/**
 * So close to midnight, a duration of 30 minutes already ends on the next day.
 */
const PredateStartTime = '2023-07-21 23:45:00'

test.each([
  ['its own field', { PredateEndTime: '2023-07-21 23:50:00', PredateStartEndTime: '2023-07-21 23:45 ~ 23:55' }, '2023-07-21 23:50:00'],
  ['its text', { PredateEndTime: '', PredateStartEndTime: '2023-07-21 23:45 ~ 23:55' }, '2023-07-21 23:55'],
  ['a duration in minutes, past midnight', { PredateDurationName: '30分钟' }, '2023-07-22 00:15:00'],
  ['a duration with a part of an hour', { PredateDurationName: '1.5小时' }, '2023-07-22 01:15:00'],
  ['a duration in hours and minutes', { PredateDurationName: '1小时30分钟' }, '2023-07-22 01:15:00'],
  ['its start if there is no duration', {}, PredateStartTime],
])('the end of an appointment comes from %s', (_, times, end) => {
  const record: AppointmentTimes = { PredateStartTime, ...times }
  expect(Predate_Compatible(record).PredateEndTime).toBe(end)
})

const today = '2026-03-01'
const made = (more: Partial<Appointment>): Appointment => ({
  ...appointment, ID: 1, OrgID: 1, CreateUser: 5, DoctorID: 2, PatientName: '王芳',
  Createtime: '2026-02-28 23:00:00', Updatetime: '2026-02-28 08:00:00',
  PredateStartTime: `${today} 09:00:00`, PredateEndTime: `${today} 09:30:00`, ...more,
})

// The user is 5, who created the record, unless a case says otherwise; user 3 is neither its
// creator nor its technician 2. The last change was the day before `today`, which 2 days still
// allow and 1 doesn't.
test.each<[string, Partial<Appointment>, { userID?: number; CancelPayDays?: number }, string]>([
  ['just booked', { PredateState: 1 }, {}, 'deletion contact registration'],
  ['notified', { PredateState: 2 }, {}, 'deletion contact registration handler'],
  ['of tomorrow', { PredateStartTime: '2026-03-02 09:00:00' }, {}, 'deletion contact'],
  ['of a colleague', {}, { userID: 3 }, 'contact registration'],
  ['too old to be deleted', {}, { CancelPayDays: 1 }, 'contact registration'],
  ['completed yesterday', { PredateState: 4 }, {}, 'contact handler'],
  ['completed long ago', { PredateState: 4 }, { CancelPayDays: 1 }, 'handler'],
])('an appointment %s offers $3', (_, record, { userID = 5, CancelPayDays = 2 }, expected) => {
  const offered = offers(made(record), userID, { today, CancelPayDays })
  // The names appear in the order in which `offers` returns them, so the expected texts must keep
  // it.
  expect(Object.entries(offered).filter(([, on]) => on).map(([name]) => name).join(' ')).toBe(expected)
})

test('an online booking has its own colour only until it is confirmed', () => {
  const of = (PredateStyle: number, PredateState: number) => standing({ PredateStyle, PredateState })
  expect([of(1, 0), of(0, 0), of(1, 3), of(1, 2), of(0, 4), of(0, 6)]).toEqual(['online', 'open', 'open', 'notified', 'came', 'over'])
})

test('the message contains the reason for the appointment if it is known', () => {
  expect(messageText(made({}))).toBe('王芳您好，您已预约于2026-03-01 09:00-09:30，请及时前来，谢谢！')
  // An empty and an undefined reason both drop the whole clause.
  expect(messageText(made({ PredateCotent: undefined }))).toBe('王芳您好，您已预约于2026-03-01 09:00-09:30，请及时前来，谢谢！')
  expect(messageText(made({ PredateCotent: '洁牙' }))).toBe('王芳您好，您已预约于2026-03-01 09:00-09:30进行洁牙，请及时前来，谢谢！')
})
