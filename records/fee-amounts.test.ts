/*
 * Tests the money arithmetic of a fee sheet, from one item's amount through the price before the
 * discount to a payment. The payment cases form a chain: withPaid limits the paid amount and
 * derives the arrears, then the discount, the display of arrears and the fault check are read from
 * its result. Amounts are compared exactly, so a stray binary fraction fails a case.
 */
import { describe, expect, test } from 'vitest'
import { chargeFault, discountOf, fullPrice, showsArrears, subtotal, withPaid } from './fee-amounts'

// Half cents round up: 0.3 × 0.95 = 0.285 gives 0.29, and 3.45 × 0.9 = 3.105 gives 3.11. A missing
// rate counts as 1, but 0 is a real rate.
test.each([
  [{ UnitPrice: 0.3, Num: 1, PreferentialYesOrNo: 1 }, 0.95, 0.29],
  [{ UnitPrice: 1.15, Num: 3, PreferentialYesOrNo: 1 }, 0.9, 3.11],
  [{ UnitPrice: '100', Num: '2', PreferentialYesOrNo: true }, 0.9, 180],
  [{ UnitPrice: 100, Num: 2, PreferentialYesOrNo: 0 }, 0.9, 200],
  [{ UnitPrice: 100, Num: 2, PreferentialYesOrNo: 1 }, undefined, 200],
  [{ UnitPrice: 100, Num: 2, PreferentialYesOrNo: 1 }, 0, 0],
  [{ UnitPrice: '', Num: 2 }, 1, 0],
])('the subtotal of %j with the discount rate %s is %s', (line, rate, total) => {
  expect(subtotal(line, rate)).toBe(total)
})

describe('the price before the discount', () => {
  // Unit prices give 3 × 0.1 + 99.9 = 100.2, typed amounts 0.2 + 50 = 50.2. The sheet's 70 equals
  // neither, so each result reveals its source.
  const items = [{ Num: 3, UnitPrice: 0.1, TotalFee: 0.2 }, { Num: 1, UnitPrice: 99.9, TotalFee: 50 }]
  const sheet = { TotalFee: 70, NonStandartPayFlag: 0, PayIO: 0, IsPayLeftMoney: 0, FeeSheetType: 0 }

  test.each([
    ['items from the catalogue is the sum of their unit prices', sheet, 100.2],
    ['typed amounts is their sum', { ...sheet, NonStandartPayFlag: 1 }, 50.2],
    ['arrears is the total of the sheet', { ...sheet, IsPayLeftMoney: 1 }, 70],
    ['a refund is the total of the sheet', { ...sheet, PayIO: 1 }, 70],
  ])('of %s', (_case, of, total) => {
    expect(fullPrice(of, items)).toBe(total)
  })
})

describe('a payment', () => {
  const guest = { PatientID: 1 }
  const walkIn = { PatientID: 0 }
  // The discount is 120 − 100.1 = 19.9 as long as the unpaid rest is owed. A walk-in who pays 30.2
  // owes nothing, so the rest joins the discount: 120 − 30.2 = 89.8.
  const start = { TotalFeeOver: 120, TotalFee: 100.1, PayMoney: 100.1, LeftMoney: 0 }

  test.each([
    ["of a part leaves the rest as a guest's arrears", guest, 30.2, { PayMoney: 30.2, LeftMoney: 69.9 }, 19.9],
    ['of a part leaves no arrears for a walk-in', walkIn, 30.2, { PayMoney: 30.2, LeftMoney: 0 }, 89.8],
    ["of a part of a walk-in's arrears leaves the rest as arrears", { ...walkIn, IsPayLeftMoney: 1 }, 30.2, { PayMoney: 30.2, LeftMoney: 69.9 }, 19.9],
    ['of more than the total is reduced to it', guest, 200, { PayMoney: 100.1, LeftMoney: 0 }, 19.9],
  ])('%s', (_case, sheet, paid, amounts, discount) => {
    // withPaid returns only the two changed amounts, and the functions below also need the totals.
    const now = { ...start, ...withPaid(start, paid, sheet) }
    expect(now).toMatchObject(amounts)
    expect(discountOf(now)).toBe(discount)
    expect(showsArrears(now, sheet)).toBe(amounts.LeftMoney > 0)
    expect(chargeFault(now, sheet)).toBeUndefined()
  })

  test.each([
    [{ PayMoney: 60, LeftMoney: 40.11 }, guest, '实付和欠款相加不能超过合计值!'],
    [{ PayMoney: 100.11, LeftMoney: 0 }, walkIn, '实付不能超过合计'],
    [{ PayMoney: NaN, LeftMoney: 0 }, guest, '实付: 请输入0~9999999的小数或整数，小数点后最多2位！'],
    [{ PayMoney: 1, LeftMoney: 0.001 }, guest, '欠款: 请输入0~9999999的小数或整数，小数点后最多2位！'],
  ])('with %j is refused', (amounts, sheet, why) => {
    // 60 + 40.11 exceeds the total of 100.1 by one cent. The format of both amounts is checked
    // before they are compared with the total.
    expect(chargeFault({ ...start, ...amounts }, sheet)).toBe(why)
  })
})
