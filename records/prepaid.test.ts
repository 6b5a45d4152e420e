/*
 * Checks which actions a balance movement offers and how entered amounts are validated. Movements
 * are built from one plain recharge by changing single fields, so a case shows what that field
 * decides. The amounts are strings, as they come from input fields.
 */
import { expect, test } from 'vitest'
import { movementActions, offerFault, refundFault, usedInAll } from './prepaid'

const recharge = { PrepayIO: 0, OrgID: 1, ReturnID: 0, ReturnPrepayID: 0 }
/**
 * `FeeRetund` is enough for cancelling; `FeeCancel` would do as well.
 */
const cashier = { orgID: 1, rights: { FeeRetund: 1 } }

// A foreign recharge loses 'edit' but can still be cancelled.
test.each([
  ['a recharge', recharge, cashier, ['edit', 'cancelRecharge']],
  ['a cancelled recharge', { ...recharge, ReturnID: 9 }, cashier, []],
  ['a recharge of another organisation', { ...recharge, OrgID: 2 }, cashier, ['cancelRecharge']],
  ['a recharge without the right to refund', recharge, { ...cashier, rights: {} }, ['edit']],
  ['a cancellation', { ...recharge, PrepayIO: 1, ReturnPrepayID: 3 }, cashier, ['cancelRefund']],
  ['a refund', { ...recharge, PrepayIO: 2 }, cashier, ['cancelRefund']],
  ['a refund without the right to refund', { ...recharge, PrepayIO: 2 }, { ...cashier, rights: {} }, []],
  ['a cancelled refund', { ...recharge, PrepayIO: 2, ReturnID: 9 }, cashier, []],
])('%s offers $3', (_case, movement, viewer, actions) => {
  expect(movementActions(movement, viewer)).toEqual(actions)
})

test.each([
  ['0', '100', '0', '充值金额'],
  ['', '100', '0', '充值金额'],
  ['100.123', '100', '0', '充值金额'],
  ['500', '101', '0', '收费折扣'],
  ['500', '', '0', '收费折扣'],
  ['500', '90', '', '赠送金额'],
  ['500', '0', '900', undefined],
])('the message for a custom recharge of $0 with the discount $1 and $2 free is about $3', (PrepayMoney, Discount, FreeMoney, about) => {
  // Compares the label before the ASCII colon. Price, discount and free amount are checked in this
  // order, and the first fault wins.
  expect(offerFault({ PrepayMoney, Discount, FreeMoney })?.split(':')[0]).toBe(about)
})

// The full balance of 100 may be refunded, but not 100.01.
test.each<[string, string | undefined]>([
  ...['0', '0.00', '012', '1.234', '-5', ''].map((amount): [string, string] => [amount, '退费金额：请输入大于0的数，最多两位小数']),
  ['100.01', '退费金额不可大于账户余额！'],
  ['100', undefined],
  ['0.5', undefined],
])('the message for a refund of "%s" from a balance of 100 is %s', (amount, fault) => {
  expect(refundFault(amount, 100)).toBe(fault)
})

test('the amount that was used is exact to the cent', () => {
  // 100.1 + 0 - 50.03, returned as a string.
  expect(usedInAll({ PrepayMoneyTotal: 100.1, SendMoneyTotal: 0, Balance: 50.03 })).toBe('50.07')
})
