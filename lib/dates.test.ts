/*
 * Checks the date helpers against tables of fixed inputs and expected texts. Fake timers replace
 * the clock around every test and `setNow` picks the moment, so results that depend on today are
 * repeatable. The moments carry no zone and are read as local time, so the expected dates hold in
 * whichever zone the tests run.
 */
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest'
import {
  compareTime, currentTimes, formatDate, get_currentDate, get_currentMonthLastDay, GetDateStr, resultDate, timeSeg,
  timesoltText,
} from './dates'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())
const setNow = (now: string) => vi.setSystemTime(new Date(now))

// Only the first run of a letter is replaced, and a single y keeps one digit of the year: 'y yyyy'
// gives '6 yyyy'. Milliseconds are not padded, so 40 stays 40.
test.each([
  ['yyyy-MM-dd hh:mm:ss', '2006-07-02 15:05:09'],
  ['yyyy-M-d h:m:s.S', '2006-7-2 15:5:9.40'],
  ['yy/MM, 第q季度', '06/07, 第3季度'],
  ['hh:mm:00', '15:05:00'],
  ['y yyyy', '6 yyyy'],
])('formatDate writes %s as %s', (pattern, expected) => {
  expect(formatDate(new Date(2006, 6, 2, 15, 5, 9, 40), pattern)).toBe(expected)
})

it('formatDate returns an empty text for an invalid date', () => expect(formatDate(new Date('无'), 'yyyy')).toBe(''))

// A month after 31 January is cut to 28 February instead of running over into March.
test.each<[now: string, next: string, last: string]>([
  ['2020-12-15T10:00', '2021-01-15', '2020-12-31'],
  ['2021-01-31T10:00', '2021-02-28', '2021-01-31'],
  ['2020-02-09T23:59', '2020-03-09', '2020-02-29'],
])('on %s, a month later is %s, and the last day of the month is %s', (now, next, last) => {
  setNow(now)
  expect([get_currentDate(2), get_currentMonthLastDay()]).toEqual([next, last])
  expect(get_currentDate(1)).toBe(now.slice(0, 10))
})

it('the current date and time are those of the phone', () => {
  setNow('2020-05-07T08:03:09')
  expect([get_currentDate(), currentTimes()]).toEqual(['2020-05-07', '2020-05-07 08:03:09'])
  expect(GetDateStr(1)).toBe('2020-05-08')
})

// These calls run while the table is built, before the hook fakes the clock, so a row has to pass
// its own dates and can't rely on `setNow`.
test.each<[string, unknown, unknown]>([
  ['GetDateStr goes back to a leap day', GetDateStr(-1, '2020-03-01'), '2020-02-29'],
  ['resultDate ignores the time of day', resultDate('2020-02-01 00:10:00', '2020-01-31 23:50:00'), 1],
  ['resultDate counts a leap day', resultDate('2020-03-01', '2020-02-28'), 2],
  ['resultDate is negative for an earlier date', resultDate('2020-01-31', '2020-02-01'), -1],
  ['compareTime accepts equal times in any format', compareTime('2020-04-01 10:00', '2020/04/01 10:00'), 1],
  ['compareTime refuses equal times if it is strict', compareTime('2020-04-01', '2020-04-01', true), 0],
  ['compareTime refuses a later start', compareTime('2020-04-02', '2020-04-01'), 0],
  ['timesoltText writes a range of months', timesoltText('2021-05-00 - 2021-07-00'), '2021-05 至 2021-07'],
  ['timesoltText writes a range of years', timesoltText('2021-00-00 - 2022-00-00'), '2021 至 2022'],
  ['timesoltText writes a range of days', timesoltText('2021-05-10 - 2021-05-30'), '2021-05-10 至 2021-05-30'],
])('%s', (_, result, expected) => expect(result).toBe(expected))

describe('with the phone in another time zone', () => {
  // New York's clocks went forward on 8 March 2020, so only 23 hours lie between the two
  // midnights. Dividing elapsed hours by 24 and rounding down would give 0 days.
  it('counts calendar days over a clock change', () => {
    vi.stubEnv('TZ', 'America/New_York')
    expect(resultDate('2020-03-09', '2020-03-08')).toBe(1)
    expect(GetDateStr(1, '2020-03-08')).toBe('2020-03-09')
  })
})

// A slot is added while its start is before the end plus one interval. From 09:00 to 09:50 by 15,
// starts run up to 10:00, which makes 5 slots. An interval of 0 falls back to 15, and hours wrap
// at midnight. The end 08:55 needs the early return: 08:55 plus 15 minutes is 09:10, so the loop
// alone would still add a slot at 09:00.
test.each<[string | undefined, string | undefined, number | undefined, number, string]>([
  [undefined, undefined, undefined, 21, '14:00 14:15'],
  ['07:00', '21:00', 15, 57, '21:00 21:15'],
  ['09:00', '09:50', 15, 5, '10:00 10:15'],
  ['09:00', '09:00', 0, 1, '09:00 09:15'],
  ['23:00', '23:50', 30, 3, '00:00 00:30'],
  ['09:00', '08:55', 15, 0, ''],
])('timeSeg from %s to %s by %s gives %i slots, the last %s', (start, end, interval, count, last) => {
  const slots = timeSeg(start, end, interval)
  expect(slots).toHaveLength(count)
  // An empty list joins to an empty text, which is what the last row expects.
  expect(slots.slice(-1).map(({ time, timeTo }) => `${time} ${timeTo}`).join()).toBe(last)
})
