/*
 * Checks the older date helpers for invalid input, the first of the month, comparisons and time
 * zones. Fake time and the TZ variable are undone after each test, as they would otherwise leak
 * into the next.
 */
import { afterEach, expect, it, test, vi } from 'vitest'
import type { Comparison } from '../lib/dates'
import { CompareDate, formatTime, get_currentMonthDay, utcformat } from './dates'

afterEach(() => vi.unstubAllEnvs().useRealTimers())

it('formatTime returns an empty text for an invalid date', () => expect(formatTime('无')).toBe(''))

it('older pages get the first day of the month with 1', () => {
  vi.useFakeTimers({ now: new Date('2020-02-09T23:59') })
  // The type matters here: a function without parameters must still be accepted where callers pass
  // 1.
  const firstDay: (key: 1) => string = get_currentMonthDay
  expect(firstDay(1)).toBe('2020-02-01')
})

test.each<[Comparison, boolean[]]>([
  ['<', [true, false, false]],
  ['<=', [true, true, false]],
  ['>', [false, false, true]],
  ['>=', [false, true, true]],
])('CompareDate with "%s" is %j for an earlier, an equal and a later date', (sign, expected) => {
  const days = ['2020-03-31', '2020-04-01', '2020-04-02']
  expect(days.map((day) => CompareDate(day, '2020-04-01', sign))).toEqual(expected)
  // An invalid date has the value NaN, for which no comparison holds, not even "<=" or ">=".
  expect(CompareDate('无', '2020-04-01', sign)).toBe(false)
})

test.each([
  ['Asia/Shanghai', '2020-05-07 20:03:09'],
  ['America/New_York', '2020-05-07 08:03:09'],
])('a phone in %s reads a UTC text as the same instant', (zone, local) => {
  vi.stubEnv('TZ', zone)
  // The half second survives: the result is 1588852989.5 in either zone.
  expect(utcformat('2020-05-07T12:03:09.5Z')).toBe(Date.UTC(2020, 4, 7, 12, 3, 9, 500) / 1000)
  expect(utcformat('2020-05-07T12:03:09Z', 2)).toBe(local)
})
