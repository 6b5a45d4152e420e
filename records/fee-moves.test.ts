import { expect, test } from 'vitest'
import { feeMoves, hasMoved, type FeeMove, type Moved } from './fee-moves'
import { sheetState } from './fee'

const { open, submitted, paying, settled } = sheetState
const [me, colleague] = [1, 2]
const cash = { PayTypeJSON: '[{"PayType":0,"Money":"450.00"}]' }
const paid = (PayType: number) => ({ payments: [{ PayType, Money: 450 }] })

test.each<[what: string, move: FeeMove, now: Moved, hasCounted: boolean, sent?: Record<string, unknown>]>([
  ['paid', 'settle', { PayFlag: settled, ...paid(0) }, true, cash],
  ['paid, with nothing more to be learnt', 'settle', { PayFlag: settled }, true, cash],
  ['a colleague took the sheet back from the cashier\'s', 'settle', { PayFlag: submitted }, false, cash],
  ['a colleague was paid otherwise', 'settle', { PayFlag: settled, ...paid(2) }, false, cash],
  ['taken back from the cashier\'s', 'stopPaying', { PayFlag: submitted }, true],
  ['and then withdrawn by a colleague', 'stopPaying', { PayFlag: open }, true],
  ['a colleague settled it', 'stopPaying', { PayFlag: settled }, false],
  ['opened again, and submitted by a colleague', 'reopen', { PayFlag: submitted }, true],
  ['submitted', 'submit', { PayFlag: submitted, PayMoney: 80 }, true, { PayMoney: 80, LeftMoney: 0 }],
  ['and gone on to the cashier\'s with another amount', 'submit', { PayFlag: paying, PayMoney: 100 }, true, { PayMoney: 80 }],
  ['a colleague submitted it with another amount', 'submit', { PayFlag: submitted, PayMoney: 100 }, false, { PayMoney: 80 }],
  ['at the cashier\'s', 'checkOut', { PayFlag: paying, Checker: me }, true],
  ['at a colleague\'s', 'checkOut', { PayFlag: paying, Checker: colleague }, false],
])('%s: did my "%s" count?', (_what, move, now, hasCounted, sent = {}) => {
  expect(hasMoved(move, sent, now, me)).toBe(hasCounted)
  expect(hasMoved(move, sent, { ...now, PayFlag: feeMoves[move].from }, me), 'before it').toBe(false)
})
