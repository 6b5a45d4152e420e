/*
 * Exercises the two duty grids, the check of a leave's dates and the question whether a moment
 * falls in a leave. The grid cases use unsorted and repeated rows and unknown shift numbers. The
 * leave check reads the current day itself, so its cases set the clock first, while the absence
 * check gets day and time as arguments.
 */
import { expect, test, vi } from 'vitest'
import { dayRoster, dutyWeek, isAwayAt, leaveFault } from './duty'

test('the duties of a week are arranged by weekday and shift', () => {
  const weekdays = [{ value: 2, text: '周二' }, { value: 1, text: '周一' }]
  const shifts = [{ ScheduleNo: 0 }, { ScheduleNo: 2 }]
  const duty = (WeekNo: number, WeekScheduleNo: number, WorkMsg = '上班') => ({ WeekNo, WeekScheduleNo, WorkMsg })
  // If a cell has several duties, the last one counts.
  const duties = [duty(1, 0, '出差'), duty(1, 0), duty(2, 0, '休假'), duty(2, 2), duty(2, 9)]
  // Shift 9 isn't among the shifts, so its duty is dropped. Monday has no duty in shift 2, which
  // gives ''.
  expect(dutyWeek(weekdays, shifts, duties)).toEqual([
    { id: 1, name: '周一', shifts: ['上班', ''] },
    { id: 2, name: '周二', shifts: ['休假', '上班'] },
  ])
})

test('the roster of a day has one row for each employee', () => {
  const duty = (UserID: number, WeekScheduleNo: number, WorkMsg: string) => ({ UserID, UserID_Name: `员工${UserID}`, WeekScheduleNo, WorkMsg })
  // Employees keep the order of their first duty, so 2 comes before 1. Shift 7 has no column, and
  // an empty WorkMsg leaves its cell empty.
  expect(dayRoster([{ ScheduleNo: 0 }, { ScheduleNo: 1 }], [duty(2, 1, '上班'), duty(1, 0, '休假'), duty(2, 0, ''), duty(1, 7, '上班')])).toEqual([
    { UserID: 2, UserName: '员工2', shifts: ['', '上班'] },
    { UserID: 1, UserName: '员工1', shifts: ['休假', ''] },
  ])
})

// The changes are laid over a valid leave. The check stops at the first fault, so each refused
// case breaks just one rule.
test.each<[what: string, changed: object, isNew: boolean, field: string | undefined]>([
  ['leave from tomorrow is accepted', {}, true, undefined],
  ['new leave from yesterday is refused', { StartDate: '2026-03-03' }, true, 'StartDate'],
  ['leave that has already started can be changed', { StartDate: '2026-03-03' }, false, undefined],
  ['leave that ends before its start is refused', { EndDate: '2026-03-04' }, true, 'EndDate'],
  ['leave of one day that ends in an earlier shift is refused', { EndDate: '2026-03-05', FromScheduleNoOfStartDate: 2, ToScheduleNoOfEndDate: 0 }, true, 'ToScheduleNoOfEndDate'],
  ["the shifts of a leave aren't checked if they are hidden", { EndDate: '2026-03-05', FromScheduleNoOfStartDate: 2, ToScheduleNoOfEndDate: 0, DutyFunction: 0 }, false, undefined],
  ['an approval before today is refused', { AgreeTime: '2026-03-03' }, false, 'AgreeTime'],
])('%s', (_what, changed, isNew, field) => {
  // 10:00 at +08:00 is 02:00 UTC, so today is 4 March in both zones.
  vi.setSystemTime('2026-03-04T10:00:00+08:00')
  const leave = { StartDate: '2026-03-05', FromScheduleNoOfStartDate: 0, EndDate: '2026-03-09', ToScheduleNoOfEndDate: 2, AgreeTime: '2026-03-04', DutyFunction: 1 }
  expect(leaveFault({ ...leave, ...changed }, { isNew })?.field).toBe(field)
})

test.each([
  ['2026-03-04', '10:00', false],
  ['2026-03-04', '12:30', false],
  ['2026-03-04', '13:00', true],
  ['2026-03-05', '08:00', true],
  ['2026-03-06', '12:45', true],
  ['2026-03-06', '13:00', false],
  ['2026-03-07', '09:00', false],
])('leave from an afternoon to the morning two days later includes %s %s: %s', (day, time, isAway) => {
  // A shift counts until the next one starts, so 12:45 still belongs to shift 0 and lies within
  // the leave on its last day, while 13:00 doesn't.
  const shifts = [{ ScheduleNo: 0, StartTime: '08:30:00' }, { ScheduleNo: 1, StartTime: '13:00:00' }]
  const leave = { StopWorkType: 1, UserID: 3, StartDate: '2026-03-04 00:00:00', FromScheduleNoOfStartDate: 1, EndDate: '2026-03-06', ToScheduleNoOfEndDate: 0 }
  expect(isAwayAt([leave], shifts, day, time)).toBe(isAway)
})
