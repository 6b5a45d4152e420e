import { expect, test } from 'vitest'
import { dutyWeek } from './duty'

test('a week of duties stands by weekday and shift; leave leaves its cell free', () => {
  const weekdays = [{ id: 1, name: '周一' }, { id: 2, name: '周二' }]
  const shifts = [{ ScheduleNo: 0 }, { ScheduleNo: '2' }]
  const duty = (WeekNo: number, WeekScheduleNo: number, WorkMsg = '上班') => ({ WeekNo, WeekScheduleNo, WorkMsg })
  // The last of several for one cell counts.
  const duties = [duty(1, 0, '出差'), duty(1, 0), duty(2, 0, '休假'), duty(2, 2), duty(2, 9)]
  expect(dutyWeek(weekdays, shifts, duties)).toEqual([
    { name: '周一', shifts: ['上班', ''] },
    { name: '周二', shifts: ['', '上班'] },
  ])
})
