/*
 * Checks how `hasMoved` judges from a sheet's current state whether a move got through. Each case
 * pairs a move with the state found afterwards, and with the fields that were sent if they matter.
 * The case then runs a second time with the sheet still in the state the move starts from, which
 * must not count as success.
 */
import { expect, test } from 'vitest'
import { feeMoves, hasMoved, type FeeMove, type Moved } from './fee-moves'
import { sheetState } from './fee'

const { open, submitted, paying, settled } = sheetState
const [me, colleague] = [1, 2]
/**
 * Amounts are sent as texts but compared as numbers, so "450.00" matches a payment of 450.
 */
const cash = { PayTypeJSON: '[{"PayType":0,"Money":"450.00"}]' }
const paid = (PayType: number) => ({ payments: [{ PayType, Money: 450 }] })

// Amounts, payments and cashier only matter while the sheet is exactly in the target state. A
// submitted sheet that is already `paying` (2 instead of 1) counts, although its amount is now 100
// and not 80.
test.each<[what: string, move: FeeMove, now: Moved, hasCounted: boolean, sent?: Record<string, unknown>]>([
  ['the sheet is settled with the payment that was sent', 'settle', { PayFlag: settled, ...paid(0) }, true, cash],
  ['the sheet is settled, and its payments are unknown', 'settle', { PayFlag: settled }, true, cash],
  ['a colleague has taken the sheet back', 'settle', { PayFlag: submitted }, false, cash],
  ['a colleague has settled the sheet with another payment', 'settle', { PayFlag: settled, ...paid(2) }, false, cash],
  ['the sheet is submitted again', 'stopPaying', { PayFlag: submitted }, true],
  ['a colleague has withdrawn the sheet afterwards', 'stopPaying', { PayFlag: open }, true],
  ['a colleague has settled the sheet', 'stopPaying', { PayFlag: settled }, false],
  ['a colleague has submitted the sheet afterwards', 'reopen', { PayFlag: submitted }, true],
  ['the sheet is submitted with the amount that was sent', 'submit', { PayFlag: submitted, PayMoney: 80 }, true, { PayMoney: 80, LeftMoney: 0 }],
  ['the cashier has changed the amount afterwards', 'submit', { PayFlag: paying, PayMoney: 100 }, true, { PayMoney: 80 }],
  ['a colleague has submitted another amount', 'submit', { PayFlag: submitted, PayMoney: 100 }, false, { PayMoney: 80 }],
  ['the user is the cashier', 'checkOut', { PayFlag: paying, Checker: me }, true],
  ['a colleague is the cashier', 'checkOut', { PayFlag: paying, Checker: colleague }, false],
])('the move $1 has succeeded if %s: $3', (_what, move, now, hasCounted, sent = {}) => {
  expect(hasMoved(move, sent, now, me)).toBe(hasCounted)
  // Moves run both ways: `settle` fails here because 2 is below 3, `stopPaying` because 2 hasn't
  // dropped below 2.
  expect(hasMoved(move, sent, { ...now, PayFlag: feeMoves[move].from }, me), 'before it').toBe(false)
})
