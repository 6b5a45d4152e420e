/*
 * Checks which actions a settled sheet offers, depending on its amounts, its organisation, the
 * time since payment and the user's rights. Each case changes the base sheet or the circumstances
 * in one respect, or two for the refund sheet. It runs once with both rights and once with none.
 */
import { expect, test } from 'vitest'
import { settledActions } from './fee-settled'

/**
 * Paid half an hour before midnight, so the next calendar day is reached after very little time.
 */
const sheet = { OrgID: 7, FeeSheetType: 0, PayIO: 0, IsPayLeftMoney: 0, LeftMoney: 20, PayLeftMoneySheetID: 0, PayTime: '2026-03-31 23:30:00' }
const all = ['makeUp', 'reopen', 'refund']

// Unless a case says otherwise, today is the day of payment, one day is allowed and the second
// item isn't refunded.
test.each<[string, Partial<typeof sheet>, { today?: string; days?: number; returned?: number }, string[]]>([
  ['on the day of payment', {}, {}, all],
  ['a day later', {}, { today: '2026-04-01' }, ['makeUp', 'refund']],
  ['a day later, if two days are allowed', {}, { today: '2026-04-01', days: 2 }, all],
  ['if nothing may be undone', {}, { days: 0 }, ['makeUp', 'refund']],
  ['if nothing may be undone, on a phone whose clock is a day behind', {}, { today: '2026-03-30', days: 0 }, ['makeUp', 'refund']],
  ['without arrears', { LeftMoney: 0 }, {}, ['reopen', 'refund']],
  ['with a sheet that pays its arrears', { PayLeftMoneySheetID: 9 }, {}, ['reopen', 'refund']],
  ['with all items refunded', {}, { returned: 8 }, ['makeUp', 'reopen']],
  ['of a refund', { PayIO: 1, LeftMoney: 0 }, {}, ['reopen']],
  ['of another organisation', { OrgID: 8 }, {}, ['makeUp']],
  ['of a registration fee', { FeeSheetType: 3 }, {}, []],
])('a settled sheet %s offers $3', (_case, change, { today = '2026-03-31', days: CancelPayDays = 1, returned = 0 }, actions) => {
  const viewer = { user: { UserID: 5 }, orgID: 7, rights: { FeeCancel: 1, FeeRetund: 1 } }
  // The first item is already refunded, so the second alone decides whether `refund` is offered.
  const items = [{ ReturnFeeID: 3 }, { ReturnFeeID: returned }]
  expect(settledActions({ ...sheet, ...change }, items, viewer, { CancelPayDays, today })).toEqual(actions)
  // Paying arrears needs no right, so it is the one action that remains.
  expect(settledActions({ ...sheet, ...change }, items, { ...viewer, rights: {} }, { CancelPayDays, today })).toEqual(actions.filter((one) => one === 'makeUp'))
})
