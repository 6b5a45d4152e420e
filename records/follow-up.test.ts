/*
 * Checks which actions `followUpOffers` allows, depending on the state, the user and the age of
 * the record.
 */
import { expect, test } from 'vitest'
import { followUpOffers } from './follow-up'

/**
 * Today is 2026-04-01 in every case, so this record is two days old: 3 `CancelPayDays` still allow
 * its deletion, 2 don't.
 */
const open = { FeedbackState: 0, DoctorID: 2, CreateUser: 5, Createtime: '2026-03-30 23:59:00', Updatetime: '' }
/**
 * The age of a handled follow-up counts from `Updatetime`, not from `Createtime`.
 */
const done = { ...open, FeedbackState: 1, Updatetime: '2026-03-30 08:00:00' }

test.each([
  ['open, for the user who will handle it', open, 2, 3, 'change deletion handling'],
  ['open, for the user who planned it', open, 5, 3, 'change deletion handling'],
  ['open, for others', open, 7, 3, 'change handling'],
  ['open, planned too long ago', open, 2, 2, 'change handling'],
  ['not reached', { ...open, FeedbackState: 2 }, 7, 0, 'change handling'],
  ['handled recently', done, 2, 3, 'handling'],
  ['handled earlier', done, 2, 2, ''],
  ['handled, if nothing may be undone', { ...done, Updatetime: '2026-04-01 08:00:00' }, 2, 0, ''],
])('a follow-up (%s) offers $4', (_case, record, userID, CancelPayDays, offered) => {
  const offers = followUpOffers(record, userID, { today: '2026-04-01', CancelPayDays })
  // The names of the permitted actions are joined in the order in which the function returns them.
  expect(Object.entries(offers).filter(([, is]) => is).map(([name]) => name).join(' ')).toBe(offered)
})
