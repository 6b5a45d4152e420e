import { expect, test } from 'vitest'
import { chosenPlan } from './purchase'

test('goods of a plan that are chosen anew keep their price and what was bought of them; others begin with that of today', () => {
  const plan = [{ ProductID: 7, PlanNum: 2, FactNum: 1, Price: 32 }]
  const chosen = [{ ID: 7, SalePricePerSaleUnit: 40, submitNum: '5' }, { ID: 8, SalePricePerSaleUnit: 9, submitNum: '1' }]
  expect(chosenPlan(plan, chosen as unknown as Parameters<typeof chosenPlan>[1])).toMatchObject([
    { ProductID: 7, PlanNum: 5, FactNum: 1, Price: 32 }, { ProductID: 8, PlanNum: 1, Price: 9 },
  ])
})
