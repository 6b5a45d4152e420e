/*
 * Checks which items of a settled sheet a refund sheet may still take, and which amounts it shows
 * for them.
 */
import { expect, test } from 'vitest'
import { refundables } from './fee-refund'

test('a refund sheet offers items that no other sheet has refunded', () => {
  const source = [
    { ID: 1, FeeItem: '洁牙', PayMoney: 198, ReturnFeeID: 0 },
    { ID: 2, FeeItem: '全景片', PayMoney: 120, ReturnFeeID: 30 },
    { ID: 3, FeeItem: 'CBCT', PayMoney: 380, ReturnFeeID: 40 },
    { ID: 4, FeeItem: '停车费', PayMoney: 0, ReturnFeeID: 40 },
  ]
  // `ReturnFeeID` holds an item's ID here, but a refund sheet's ID in `source`.
  const own = [{ ReturnFeeID: 3, PayMoney: 80 }, { ReturnFeeID: 4, PayMoney: 5 }]
  expect(refundables(source, own, 40)).toEqual([
    { ID: 1, FeeItem: '洁牙', PayMoney: 198, isRefunded: false, money: 0 },
    { ID: 3, FeeItem: 'CBCT', PayMoney: 380, isRefunded: true, money: 80 },
    { ID: 4, FeeItem: '停车费', PayMoney: 0, isRefunded: true, money: 5 },
  ])
  // Sheet 50 has refunded nothing, so the items taken by sheets 30 and 40 are both closed to it.
  expect(refundables(source, [], 50).map(({ ID }) => ID)).toEqual([1])
})
