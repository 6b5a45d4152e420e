/*
 * Checks how chat messages and conversations are merged, matched with their echoes and given
 * times. The cases build small lists with fixed times, pass them to the functions of `./chat` and
 * compare the order and the surviving versions.
 */
import { expect, test } from 'vitest'
import { withUnread, joined, joinedRows, showsTime, messageTime, unanswered, type ChatMessage, type ConversationRow, type Unsent } from './chat'

/**
 * By default a guest's message whose content is its ID, so that the expected order can be read
 * from the contents. `more` comes last and can override any field.
 */
const message = (id: number, minute: number, more: Partial<ChatMessage> = {}): ChatMessage =>
  ({ id, type: 1, content: `${id}`, sendtime: `2026-03-04 10:${String(minute).padStart(2, '0')}:00`, ...more })

// Message 4 arrives twice and is kept once. Messages 3 and 4 share a time, so their IDs decide the
// order.
test('messages are shown once and in order, however often and late they arrive', () => {
  const shown = joined([message(1, 1), message(4, 4)], [message(4, 4), message(3, 4), message(2, 2)])
  expect(shown.map(({ content }) => content)).toEqual(['1', '2', '3', '4'])

  // Live messages may lack the `id` of the history, and two may have the same second.
  const live = ['在吗', '有人吗'].map((content) => ({ type: 1, content, sendtime: '2026-03-04 10:09:00' }))
  const read = live.map((one, at) => ({ ...one, id: 5 + at }))
  // In both orders the numbered versions must remain: they replace live ones, and a live one that
  // arrives later is ignored.
  for (const [first, then] of [[live, read], [read, live]] as const) expect(joined(joined([], first), then)).toEqual(read)
})

// Mark `a` comes back only on a guest's message, so it stays unsent. `b` comes back from the
// clinic and is removed.
test('a message counts as sent only when the server returns it with its mark', () => {
  const unsent = ['a', 'b'].map((msgsign): Unsent => ({ type: 0, content: msgsign, msgsign, sendtime: '', state: 'sending' }))
  const arrived = [message(1, 1, { type: 0, msgsign: 'b' }), message(2, 1, { msgsign: 'a' }), message(3, 1, { type: 0, msgsign: 'zelvo' })]
  expect(unanswered(unsent, arrived).map(({ msgsign }) => msgsign)).toEqual(['a'])
})

// The ID repeats the minute, so `a5` proves that the newer row replaced `a1`. Rows `c` and `d` are
// dropped, since a missing `orgid` counts as 0. A count of 0 sets the status to 1.
test('the list of conversations has each guest of the organisation once, the latest first', () => {
  const row = (visitorid: string, orgid: number | undefined, minute: number): ConversationRow => ({ id: minute, visitorid, orgid, status: 0, updatetime: `2026-03-04 10:0${minute}:00` })
  const rows = joinedRows([row('a', 1, 1), row('b', 1, 2)], [row('a', 1, 5), row('c', 2, 6), row('d', undefined, 7)], 1)
  expect(rows.map(({ visitorid, id }) => `${visitorid}${id}`)).toEqual(['a5', 'b2'])
  expect(withUnread(rows, { 'a~1': { readnum: 0 }, 'b~1': { readnum: 3 }, 'x~1': { readnum: 1 } }, 1).map(({ status, readnum }) => [status, readnum])).toEqual([[1, 0], [0, 3]])
})

// Exactly one minute isn't enough, two are. An empty time gives `NaN`, which is never greater.
test('a message shows its time if it follows after more than a minute', () => {
  expect(showsTime(message(1, 1), undefined)).toBe(false)
  expect(showsTime(message(2, 2), message(1, 1))).toBe(false)
  expect(showsTime(message(3, 3), message(1, 1))).toBe(true)
  expect(showsTime(message(3, 3, { sendtime: '' }), message(1, 1))).toBe(false)
})

// With the present fixed at noon on 4 March, 25 February is 6 full days back and shows its
// weekday, while 20 February is 12 days back and shows its date.
test.each([
  ['2026-03-04 00:05:00', '今天 00:05'], ['2026-03-03 23:59:00', '昨天 23:59'], ['2026-02-25 18:00:00', '星期三 18:00'],
  ['2026-02-20 10:00:00', '2月20日 10:00'], ['2025-12-31 10:00:00', '2025年12月31日 10:00'], [undefined, ''], ['', ''],
])('the time %s is shown as %s', (time, text) => expect(messageTime(time, '2026-03-04 12:00:00')).toBe(text))
