import { describe, expect, test } from 'vitest'
import { cardRefund, cardShelves, cardUndoing, lastDayOfCard, returnFault } from './card-sale'

const today = '2026-03-04'
const fresh = { Flag: 0, LeftValue: 4, PreferValue: 4, Createtime: '2026-03-04 09:00:00' }
const cashier = { rights: { FeeCancel: 1 } }

test.each([
  ['sold today, within the window', fresh, 1, 'delete'],
  ['sold yesterday, just out of the window', { ...fresh, Createtime: '2026-03-03 23:59:00' }, 1, 'return'],
  ['where nothing may be deleted', fresh, 0, 'return'],
  ['in use', { ...fresh, LeftValue: 1 }, 30, 'return'],
  ['used up', { ...fresh, LeftValue: 0 }, 30, undefined],
  ['given back', { ...fresh, Flag: 1 }, 30, undefined],
  ['with more uses than were bought', { ...fresh, LeftValue: 5 }, 30, undefined],
])('how a card is undone: %s', (_case, card, CancelPayDays, how) => {
  expect(cardUndoing(card, cashier, { CancelPayDays, today })).toBe(how)
  expect(cardUndoing(card, { rights: {} }, { CancelPayDays, today })).toBeUndefined()
})

test.each([
  [1, '2025-08-31', '2026-02-28'],
  [2, '2024-02-29', '2025-02-28'],
  [5, today, '2031-03-04'],
  [0, today, ''],
  [9, today, '2026-12-31'],
  [7, today, ''],
])('a card of validity %s, sold on %s, holds until %s', (code, sold, until) => {
  expect(lastDayOfCard(code, sold, '2026-12-31')).toBe(until)
})

describe('what goes back for a card', () => {
  const card = { Flag: 0, SaleMoney: 100, PreferValue: 3, LeftValue: 2 }

  test.each([
    ['unused', { ...card, LeftValue: 3 }, { isFixed: true, most: '100' }],
    ['cut to the cent', card, { isFixed: false, most: '66.66' }],
    ['even', { ...card, PreferValue: 4 }, { isFixed: false, most: '50.00' }],
    ['free of charge', { ...card, SaleMoney: 0 }, { isFixed: false, most: '0.00' }],
  ])('%s', (_case, sold, refund) => {
    expect(cardRefund(sold)).toEqual(refund)
  })

  test.each([
    ['66.67', '搬家', '您最多只能退￥66.66!'],
    ['66.66', ' \n', '退卡原因: 请输入退卡原因，不可为空！'],
    ['50', '搬家', undefined],
  ])('%s because of "%s"', (money, reason, fault) => {
    expect(returnFault(card, money, reason)).toBe(fault)
  })
})

test('card types stand below their categories, under their own numbers', () => {
  expect(cardShelves([
    { id: 2, text: '牙周护理', parentId: 0 }, { id: 1132, text: '洁牙年卡', parentId: 2 }, { id: 6, text: '儿童齿科', parentId: 0 },
  ])).toEqual([
    { DepartmentID: 2, name: '牙周护理', types: [{ ID: 132, name: '洁牙年卡' }] },
    { DepartmentID: 6, name: '儿童齿科', types: [] },
  ])
})
