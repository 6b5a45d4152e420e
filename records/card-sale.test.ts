/*
 * Checks how a sold card can be undone, how long it is valid, what a refund may be and how card
 * types are grouped. `cardUndoing` and `cardRefund` both build on `cardState`, and `returnFault`
 * takes its limit from `cardRefund`, so a changed state rule affects several tables. The day is
 * passed in as text, not read from the clock.
 */
import { describe, expect, test } from 'vitest'
import { cardRefund, cardShelves, cardUndoing, lastDayOfCard, returnFault } from './card-sale'

const today = '2026-03-04'
const fresh = { Flag: 0, LeftValue: 4, PreferValue: 4, Createtime: '2026-03-04 09:00:00' }
const cashier = { rights: { FeeCancel: 1 } }

// With 1 day, 23:59 on the day before is already too old: calendar days count, not 24 hours.
test.each([
  ['a card that was sold today can be deleted', fresh, 1, 'delete'],
  ['a card that was sold too long ago can only be returned', { ...fresh, Createtime: '2026-03-03 23:59:00' }, 1, 'return'],
  ['a card can only be returned if nothing may be deleted', fresh, 0, 'return'],
  ['a card in use can only be returned', { ...fresh, LeftValue: 1 }, 30, 'return'],
  ['a used-up card can be neither deleted nor returned', { ...fresh, LeftValue: 0 }, 30, undefined],
  ['a returned card can be neither deleted nor returned', { ...fresh, Flag: 1 }, 30, undefined],
  ['a card with more uses than were bought can be neither deleted nor returned', { ...fresh, LeftValue: 5 }, 30, undefined],
])('%s', (_case, card, CancelPayDays, how) => {
  expect(cardUndoing(card, cashier, { CancelPayDays, today })).toBe(how)
  expect(cardUndoing(card, { rights: {} }, { CancelPayDays, today })).toBeUndefined()
})

// Six months after 31 August is cut to the last day of February. Code 7 has no length and gives an
// empty date, like 0.
test.each([
  [1, '2025-08-31', '2026-02-28'],
  [2, '2024-02-29', '2025-02-28'],
  [5, today, '2031-03-04'],
  [0, today, ''],
  [9, today, '2026-12-31'],
  [7, today, ''],
])('a card with the validity %s, sold on %s, is valid until %s', (code, sold, until) => {
  expect(lastDayOfCard(code, sold, '2026-12-31')).toBe(until)
})

describe('the refund for a card', () => {
  const card = { Flag: 0, SaleMoney: 100, PreferValue: 3, LeftValue: 2 }

  test.each([
    ['that is unused is its whole price', { ...card, LeftValue: 3 }, { isFixed: true, most: '100' }],
    ['that is partly used is cut to the cent', card, { isFixed: false, most: '66.66' }],
    ['that is half used is half its price', { ...card, PreferValue: 4 }, { isFixed: false, most: '50.00' }],
    ['that was free is 0', { ...card, SaleMoney: 0 }, { isFixed: false, most: '0.00' }],
  ])('%s', (_case, sold, refund) => {
    expect(cardRefund(sold)).toEqual(refund)
  })

  // The card has 2 of 3 uses left, so 100 × 2 / 3 is cut to 66.66. Exactly that amount passes, and
  // the amount is checked before the reason.
  test.each([
    ['66.67', '搬家', '您最多只能退￥66.66!'],
    ['66.66', ' \n', '退卡原因: 请输入退卡原因，不可为空！'],
    ['50', '搬家', undefined],
  ])('of ￥%s with the reason "%s" has the message %s', (money, reason, fault) => {
    expect(returnFault(card, money, reason)).toBe(fault)
  })
})

// 1132 loses its leading digit and becomes 132, while `parentId` is compared with the category's
// whole ID.
test('card types are listed below their categories, with their own IDs', () => {
  expect(cardShelves([
    { id: 2, text: '牙周护理', parentId: 0 }, { id: 1132, text: '洁牙年卡', parentId: 2 }, { id: 6, text: '儿童齿科', parentId: 0 },
  ])).toEqual([
    { DepartmentID: 2, name: '牙周护理', types: [{ ID: 132, name: '洁牙年卡' }] },
    { DepartmentID: 6, name: '儿童齿科', types: [] },
  ])
})
