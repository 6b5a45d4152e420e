/*
 * Checks the padding of queue numbers, including 0 for none, and the border between morning and
 * afternoon.
 */
import { expect, test } from 'vitest'
import { halfDay, queueNumber } from './registration'

test('queue numbers have three digits', () => {
  expect([7, 123, 1234, 0].map(queueNumber)).toEqual(['007', '123', '1234', ''])
})

test('the afternoon starts at 12:00', () => {
  // In a range the first time decides, so 09:30-12:30 is morning.
  expect(['2026-03-04 11:59:59', '2026-03-04 12:00:00', '2026-03-04 09:30-12:30'].map(halfDay)).toEqual([0, 1, 0])
})
