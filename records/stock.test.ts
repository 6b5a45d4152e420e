/*
 * Checks the rounding of item totals and the text in which purchase plans are sent.
 */
import { expect, test } from 'vitest'
import { newPlanText, planText } from './purchase'
import { lineTotal } from './stock'

// 3 × 0.3333 is 0.9999, which rounds to 1 at three decimals. An empty quantity counts as 0, and
// one that isn't a number also gives 0.
test.each([
  [3, '12.345', 3, 37.035],
  ['3', '0.3333', 3, 1],
  [1.23, 4.56, 3, 5.609],
  ['', 4, 3, 0],
  ['abc', 4, 3, 0],
  [3, 32.5, 2, 97.5],
] as const)('%s pieces at ￥%s cost ￥$3, with %s decimals', (quantity, price, decimals, total) => {
  expect(lineTotal(quantity, price, decimals)).toBe(total)
})

// `PlanNum` is sent as `Num`. An item that was never stored gets ID 0 and empty defaults.
test('a changed plan keeps what was bought so far', () => {
  const line = { ID: 7, ProductID: 3, PlanNum: 5, FactNum: 2, Price: 1.5, TotalPrice: 3, Manufactor: 4, Provider: 6, ExpiredDateFlag: 1, ExpireDate: '2027-01-01', ProductCode: 'B12' }
  const { PlanNum: Num, ...stored } = line
  expect(JSON.parse(planText([line, { ProductID: 9, PlanNum: 1 }]))).toEqual([
    { ...stored, Num, Select: 1 },
    { ID: 0, ProductID: 9, Num: 1, FactNum: 0, TotalPrice: 0, Price: 0, Manufactor: 0, Provider: 0, ExpiredDateFlag: 0, ExpireDate: '', ProductCode: '', Select: 1 },
  ])
  expect([newPlanText([]), planText([])]).toEqual(['', ''])
})
