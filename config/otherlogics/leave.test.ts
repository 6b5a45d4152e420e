/*
 * Finds a field of the detail page by name, calls its follows with a picked value and the leave as
 * it was before, and compares the returned changes.
 */
import { expect, test } from 'vitest'
import { StopWork } from './leave'

const follows = (name: string) => StopWork.page_info.form_item.find(({ field_value }) => field_value === name)!.follows!

test('a leave that would end before it starts ends with its first shift', () => {
  const leave = { StartDate: '2026-03-04', FromScheduleNoOfStartDate: 1, FromScheduleNoOfStartDate_Name: '下午', EndDate: '2026-03-06', ToScheduleNoOfEndDate: 0 }
  const begin = (value: string) => follows('StartDate')([{ value, text: value }], leave)
  expect(begin('2026-03-05')).toEqual({})
  const sameShift = { ToScheduleNoOfEndDate: 1, ToScheduleNoOfEndDate_Name: '下午' }
  // On equal days the shifts decide: starting with shift 1 and ending with shift 0 is impossible,
  // so the end moves to shift 1.
  expect(begin('2026-03-06')).toEqual({ EndDate: '2026-03-06', ...sameShift })
  expect(begin('2026-03-09')).toEqual({ EndDate: '2026-03-09', ...sameShift })
  expect(follows('FromScheduleNoOfStartDate')([{ value: 2, text: '晚班' }], leave)).toEqual({})
})
