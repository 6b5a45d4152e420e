/*
 * Checks the titles of day ranges and the steps to neighbouring ranges, with the current day
 * passed in so that the clock has no influence.
 */
import { expect, test } from 'vitest'
import { neighbourSpans, oneDay, spanTitle } from './day-span'

const today = '2026-05-10'

test.each([
  [today, today, '05-10(今)'],
  ['2026-05-11', '2026-05-11', '05-11'],
  [today, '2026-05-17', '05-10 至 05-17'],
  ['2025-05-10', '2025-05-10', '2025-05-10'],
  ['2025-12-30', '2026-01-02', '2025-12-30 至 2026-01-02'],
])('the period from %s to %s is shown as %s', (from, to, title) => {
  expect(spanTitle({ from, to }, today)).toBe(title)
})

test('the next span starts after this one, and the previous one ends before it', () => {
  const week = { from: today, to: '2026-05-17' }
  expect(neighbourSpans.nextDay(week)).toEqual(oneDay('2026-05-18'))
  expect(neighbourSpans.previousDay(week)).toEqual(oneDay('2026-05-16'))
  // Seven days that end right before `from`: 05-10 minus 7 is 05-03, minus 1 is 05-09.
  expect(neighbourSpans.previousWeek(week)).toEqual({ from: '2026-05-03', to: '2026-05-09' })
  expect(neighbourSpans.nextWeek(week)).toEqual({ from: '2026-05-18', to: '2026-05-24' })
})
