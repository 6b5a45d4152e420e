/*
 * Checks the time arithmetic of the booking form: limits set by shifts, overlaps with other
 * appointments, selection by taps, the list of bookable times and the duration text. Ranges are
 * written as "09:00 - 09:30" and go through `rangeOf`, so the tests also depend on its parsing.
 */
import { expect, test } from 'vitest'
import { bookableTimes, durationText, isWithinShifts, markOf, overlapping, rangeOf, tapTime, timesOn } from './booking'

/**
 * The break from 12:00 to 14:00 doesn't count. Only the first start and the last end limit a
 * booking, so 12:30 is accepted.
 */
const shifts = [{ StartTime: '08:00:00', EndTime: '12:00:00' }, { StartTime: '14:00:00', EndTime: '20:00:00' }]

test.each([
  ['12:30 - 13:00', true],
  ['08:00 - 20:00', true],
  ['07:45 - 08:30', false],
  ['19:45 - 20:15', false],
])('%s lies within the shifts: %s', (range, expected) => {
  expect(isWithinShifts(rangeOf(range), shifts)).toBe(expected)
  // Without shifts the range serves as its own limits, so it fits.
  expect(isWithinShifts(rangeOf(range), [])).toBe(true)
})

test.each([
  ['09:30 - 10:00', false],
  ['08:30 - 09:00', false],
  ['09:15 - 09:45', true],
  ['09:10 - 09:20', true],
  ['08:00 - 12:00', true],
  ['09:00 - 09:30', true],
])('%s overlaps an appointment from 9:00 to 9:30: %s', (range, expected) => {
  const day = '2026-03-04'
  const guest = timesOn(day, rangeOf('09:00 - 09:30'))
  // Ends in old records have no seconds.
  for (const one of [guest, { ...guest, PredateEndTime: `${day} 09:30` }]) {
    // Times are compared as instants, so "09:30" and "09:30:00" are equal and a booking from 9:30
    // merely adjoins.
    expect(overlapping(timesOn(day, rangeOf(range)), [one])).toEqual(expected ? [one] : [])
  }
})

test('two taps select a period in either order, and the third starts a new one', () => {
  // `tapTime` returns undefined for a second tap on the same time, which leaves the selection as
  // it was.
  const tap = (...times: string[]) => times.reduce((range, time) => tapTime(range, time) ?? range, { start: '', end: '' })
  expect(tap('10:00')).toEqual({ start: '10:00', end: '' })
  expect(tap('10:00', '10:00')).toEqual({ start: '10:00', end: '' })
  expect(tap('10:00', '09:00')).toEqual({ start: '09:00', end: '10:00' })
  expect(tap('10:00', '11:00', '09:00')).toEqual({ start: '09:00', end: '' })
})

test("a shift without an end doesn't limit the bookable times", () => {
  const shifts = [{ StartTime: '08:00:00', EndTime: '12:00:00' }, { StartTime: '14:00:00' }]
  // The missing end falls back to 21:00, while the first shift's start still applies.
  expect([bookableTimes(shifts)[0], bookableTimes(shifts).at(-1)]).toEqual(['08:00', '21:00'])
  expect(isWithinShifts(rangeOf('19:00 - 19:30'), shifts)).toBe(true)
  expect(isWithinShifts(rangeOf('07:00 - 08:30'), shifts)).toBe(false)
})

test('a clinic that closes at midnight can be booked until then', () => {
  const shifts = [{ StartTime: '18:00:00', EndTime: '00:00:00' }]
  // Midnight as closing time becomes 23:59, since "00:00" would sort before every other time of
  // the day.
  expect(bookableTimes(shifts).slice(-2)).toEqual(['23:45', '23:59'])
  expect(['23:30 - 23:59', '17:30 - 18:30'].map((range) => isWithinShifts(rangeOf(range), shifts))).toEqual([true, false])
  // "00:00" is less than "23:30", so the end moves to the next day, here across the end of a
  // month. Equal times, as below, don't move it.
  expect(timesOn('2026-03-31', rangeOf('23:30 - 00:00'))).toEqual({ PredateStartTime: '2026-03-31 23:30:00', PredateEndTime: '2026-04-01 00:00:00' })
  // A booking for a day without a time stays on its day.
  expect(timesOn('2026-03-31', rangeOf('00:00 - 00:00')).PredateEndTime).toBe('2026-03-31 00:00:00')
})

test('a period is marked only if it starts and ends at times that are shown', () => {
  const times = ['09:00', '09:15', '09:30', '09:45']
  const marks = (range: string) => times.map((time) => markOf(time, rangeOf(range), times))
  expect(marks('09:00 - 09:30')).toEqual(['start', 'between', 'end', undefined])
  expect(marks('09:15')).toEqual([undefined, 'start', undefined, undefined])
  // 09:05 isn't among the displayed times, so even 09:45 stays unmarked.
  expect(marks('09:05 - 09:45')).toEqual([undefined, undefined, undefined, undefined])
})

// Opening and closing times are added as they are, and quarters fill the space between: 08:10
// rounds up to 08:15, and 20:50 down to 20:45. An opening at 08:00 is itself a quarter and must
// appear once.
test.each([
  ['08:10:00', '20:50:00', ['08:10', '08:15', '08:30'], ['20:45', '20:50']],
  ['07:50:00', '12:00:00', ['07:50', '08:00', '08:15'], ['11:45', '12:00']],
  ['08:00:00', '18:00:00', ['08:00', '08:15', '08:30'], ['17:45', '18:00']],
])('shifts from %s to %s can be booked every quarter of an hour', (StartTime, EndTime, first, last) => {
  const times = bookableTimes([{ StartTime, EndTime }])
  expect([times.slice(0, 3), times.slice(-2)]).toEqual([first, last])
  // The default hours from 07:00 to 21:00 have 14 × 4 quarters, plus the last time: 57.
  expect(bookableTimes([])).toHaveLength(57)
})

// Zero parts are left out: 120 minutes give only hours, and 45 only minutes.
test.each([['09:00 - 09:45', '45分'], ['09:00 - 10:30', '1小时30分'], ['09:00 - 11:00', '2小时']])('%s takes %s', (range, text) => {
  expect(durationText(rangeOf(range))).toBe(text)
})
