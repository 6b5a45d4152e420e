import { expect, test } from 'vitest'
import { followUpOffers } from './follow-up'

const open = { FeedbackState: 0, DoctorID: 2, CreateUser: 5, Createtime: '2026-03-30 23:59:00', Updatetime: '' }
const done = { ...open, FeedbackState: 1, Updatetime: '2026-03-30 08:00:00' }

test.each([
  ['an open one, to whoever is to call', open, 2, 3, 'change deletion handling'],
  ['an open one, to whoever planned it', open, 5, 3, 'change deletion handling'],
  ['an open one, to somebody else', open, 7, 3, 'change handling'],
  ['an open one that was planned too long ago', open, 2, 2, 'change handling'],
  ['one that nobody could be reached for', { ...open, FeedbackState: 2 }, 7, 0, 'change handling'],
  ['a call of the last days', done, 2, 3, 'handling'],
  ['an older call', done, 2, 2, ''],
  ['a call where nothing may be undone', { ...done, Updatetime: '2026-04-01 08:00:00' }, 2, 0, ''],
])('what a follow-up offers: %s', (_case, record, userID, CancelPayDays, offered) => {
  const offers = followUpOffers(record, userID, { today: '2026-04-01', CancelPayDays })
  expect(Object.entries(offers).filter(([, is]) => is).map(([name]) => name).join(' ')).toBe(offered)
})
