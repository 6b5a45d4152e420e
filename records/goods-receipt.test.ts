/*
 * Checks the expiry state of received goods, the warning that depends on it, and the grouping by
 * class.
 */
import { expect, test } from 'vitest'
import { byClass, expiryState, isWarnedOf } from './goods-receipt'

// The day of expiry itself still counts as soon, and a time after the date is ignored. The limit
// is one month ahead, inclusive, and is cut to the end of a shorter month: 2024-01-31 leads to
// 2024-02-29.
test.each([
  ['2024-03-10', '2024-03-09', 'expired'],
  ['2024-03-10', '2024-03-10 00:00:00', 'soon'],
  ['2024-03-10', '2024-04-10', 'soon'],
  ['2024-03-10', '2024-04-11', undefined],
  ['2024-01-31', '2024-02-29', 'soon'],
  ['2024-01-31', '2024-03-01', undefined],
  ['2024-03-10', '', undefined],
])('on %s, the state of goods with the expiry date "%s" is %s', (today, ExpireDate, state) => {
  expect(expiryState({ ExpireDate }, today)).toBe(state)
})

test('there is no warning for void receipts, or for goods whose warning is off', () => {
  const receipt = { ExpireDate: '2024-03-01', ExpiredDateFlag: 1, InStatus: 1 }
  const warned = [receipt, { ...receipt, InStatus: 2 }, { ...receipt, ExpiredDateFlag: 0 }].map((one) => isWarnedOf(one, '2024-03-10'))
  expect(warned).toEqual([true, false, false])
})

test('goods and their classes are sorted by the next expiry date', () => {
  const receipts = [['A', '2024-03-09'], ['B', '2024-03-02'], ['A', '2024-03-05'], ['C', '2024-03-09']]
    .map(([ProductTypeName, ExpireDate = '']) => ({ ProductTypeID: ProductTypeName?.charCodeAt(0), ProductTypeName, ExpireDate }))
  // Classes appear in the order of their earliest goods: B on the 2nd, A on the 5th, C on the 9th.
  expect(byClass(receipts).map(({ name, goods }) => [name, ...goods.map(({ ExpireDate }) => ExpireDate.slice(8))])).toEqual([['B', '02'], ['A', '05', '09'], ['C', '09']])
})
