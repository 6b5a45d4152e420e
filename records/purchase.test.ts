/*
 * Checks how a purchase plan takes over newly selected goods and which of its items go into the
 * goods receipt.
 */
import { expect, test } from 'vitest'
import { boughtText, chosenPlan } from './purchase'

test('goods that are selected again keep their planned price and bought quantity', () => {
  // Product 7 keeps its price of 32 instead of 40 but takes the new quantity 5. Product 8 has no
  // earlier line and gets 9.
  const plan = [{ ProductID: 7, PlanNum: 2, FactNum: 1, Price: 32 }]
  const chosen = [{ ID: 7, SalePricePerSaleUnit: 40, submitNum: '5' }, { ID: 8, SalePricePerSaleUnit: 9, submitNum: '1' }]
  expect(chosenPlan(plan, chosen as unknown as Parameters<typeof chosenPlan>[1])).toMatchObject([
    { ProductID: 7, PlanNum: 5, FactNum: 1, Price: 32 }, { ProductID: 8, PlanNum: 1, Price: 9 },
  ])
})

test('only goods that were bought are added to the stock', () => {
  const lines = [{ ID: 3, ProductID: 7, PlanNum: 2, FactNum: 2, TotalPrice: 64 }, { ID: 4, ProductID: 8, PlanNum: 1, FactNum: 0 }]
  expect(JSON.parse(boughtText(lines))).toMatchObject([{ ProductID: 7, FactNum: 2, TotalPrice: 64 }])
})
