/*
 * Checks that `feeFigures` labels the totals of a payment list and splits them from the takings by
 * method.
 */
import { expect, test } from 'vitest'
import { feeFigures } from './fee-totals'

test('sums of 0 are left out, and each payment type has its amount', () => {
  expect(feeFigures({ TotalPayMoney: 0, TotalPayTypeMoney: [] })).toEqual({ sums: [], ways: [] })
  // The filter for amounts above 0 applies to `sums` only, so the -80 stays among the payment
  // types.
  expect(feeFigures({
    TotalPayMoney: 1200.5, TotalLeftMoney: 0, TotalReturnMoney: 80, TotaPreferPay: 124.5,
    TotalPayTypeMoney: [{ PayTypeName: '现金', TotalMoney: 1200.5 }, { PayTypeName: '微信', TotalMoney: -80 }],
  })).toEqual({
    sums: [{ label: '实付', money: 1200.5 }, { label: '退费', money: 80 }, { label: '优惠卡', money: 124.5 }],
    ways: [{ label: '现金', money: 1200.5 }, { label: '微信', money: -80 }],
  })
})
