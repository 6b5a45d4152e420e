/*
 * Checks `timeToStr` around a full minute, beyond 99 hours and without a length.
 */
import { expect, test } from 'vitest'
import { timeToStr } from './recorder'

test('the length of a recording is shown in hours, minutes and seconds', () => {
  expect([59, 60, 3605, 360_000, NaN].map(timeToStr)).toEqual(['00:00:59', '00:01:00', '01:00:05', '100:00:00', '--:--:--'])
})
