import { expect, test } from 'vitest'
import { Predate_Compatible, type AppointmentTimes } from './appointment'

const PredateStartTime = '2023-07-21 23:45:00'

test.each([
  ['its own end', { PredateEndTime: '2023-07-21 23:50:00', PredateStartEndTime: '2023-07-21 23:45 ~ 23:55' }, '2023-07-21 23:50:00'],
  ['the end in its text', { PredateEndTime: '', PredateStartEndTime: '2023-07-21 23:45 ~ 23:55' }, '2023-07-21 23:55'],
  ['minutes, past midnight', { PredateDurationName: '30分钟' }, '2023-07-22 00:15:00'],
  ['part of an hour', { PredateDurationName: '1.5小时' }, '2023-07-22 01:15:00'],
  ['hours and minutes', { PredateDurationName: '1小时30分钟' }, '2023-07-22 01:15:00'],
  ['nothing', {}, PredateStartTime],
])('an appointment with %s', (_, times, end) => {
  const record: AppointmentTimes = { PredateStartTime, ...times }
  expect(Predate_Compatible(record).PredateEndTime).toBe(end)
})
