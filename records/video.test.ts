/*
 * Checks that the first of 1 and 0.5 within the duration wins, else 0.1.
 */
import { expect, test } from 'vitest'
import { tellingMoment } from './video'

test.each([[10, 1], [1, 1], [0.7, 0.5], [0.4, 0.1]])('the preview of a video of %s s is its picture at %s s', (duration, moment) => {
  expect(tellingMoment(duration)).toBe(moment)
})
