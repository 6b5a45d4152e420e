/*
 * Checks which shift a moment falls into and which account statuses are let in, using plain values
 * without any request or signed-in user.
 */
import { expect, test, vi } from 'vitest'
import { get_userStatus, shiftAt } from './gate'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('../platform/dialogs', () => ({ toast: vi.fn() }))

/**
 * Shift 1 stands before shift 0, so 12:30:00 gives 0 only because `shiftAt` sorts by `ScheduleNo`.
 */
const shifts = [
  { ScheduleNo: 1, StartTime: '13:00:00', EndTime: '17:30:00' },
  { ScheduleNo: 0, StartTime: '08:00:00', EndTime: '12:00:00' },
  { ScheduleNo: 2, StartTime: '22:00:00', EndTime: '06:00:00' },
]
/**
 * Shift 0 thus counts from 07:00:00 to 12:30:00 and shift 1 from 12:00:00 to 18:00:00, both ends
 * included.
 */
const margins = { UseHourBeforeWork: 1, UseHourAfterWork: 0.5 }

test.each<[string, number | undefined]>([
  ['06:59:59', undefined],
  ['07:00:00', 0],
  // During overlapping shifts the first one counts.
  ['12:30:00', 0],
  ['12:30:01', 1],
  ['18:00:00', 1],
  ['18:00:01', undefined],
  // Shifts across midnight have no hours.
  ['23:00:00', undefined],
])('at %s the shift is %s', (time, ScheduleNo) => {
  expect(shiftAt(`2026-03-04 ${time}`, shifts, margins)?.ScheduleNo).toBe(ScheduleNo)
})

test('an organisation without margins lets its staff in during the shift', () => {
  // Both values are falsy, so `|| 0` turns them into zero hours.
  const none = { UseHourBeforeWork: '', UseHourAfterWork: null } as never
  expect(shiftAt('2026-03-04 08:00:00', shifts, none)?.ScheduleNo).toBe(0)
  expect(shiftAt('2026-03-04 07:59:59', shifts, none)).toBeUndefined()
})

test('only an active account is let in, and an unknown status has no message', () => {
  // `toEqual` ignores undefined properties, so the result's `text: undefined` still matches.
  expect(get_userStatus({ Status: 1 })).toEqual({ active: true })
  expect(get_userStatus({ Status: 2 })).toEqual(get_userStatus({ Status: 0 }))
  expect(get_userStatus({ Status: 9 }).text).toContain('停用')
  expect(get_userStatus({ Status: 5 })).toEqual({ active: false })
})
