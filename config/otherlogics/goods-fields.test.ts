/*
 * Exercises the shared goods fields: when totalOf replaces a total, and which quantities pass the
 * checks. The first test is one continuous session, as each step builds on the data and the
 * remembered factors of the steps before, so its lines can't be reordered.
 */
import { expect, test } from 'vitest'
import { faultOf } from '../../lib/verify'
import type { FormItem } from '../form-types'
import { cost, totalOf } from './goods-fields'

test('a total is recalculated when the quantity or the price changes, and otherwise stays as typed', () => {
  const derive = totalOf('Num', 'InPrice')
  const data: Record<string, unknown> = {}
  const enter = (values: object) => {
    Object.assign(data, values)
    Object.assign(data, derive(data))
    return data.TotalPrice
  }
  expect(enter({})).toBeUndefined()
  expect(enter({ Num: 4, InPrice: 2.5, TotalPrice: 9 })).toBe(9)
  expect(enter({ Num: '6' })).toBe(15)
  expect(enter({ TotalPrice: '14' })).toBe('14')
  expect(enter({ InPrice: '' })).toBe(0)
  // The price is still empty from the step before, so the new quantity has nothing to multiply and
  // the typed 20 stays.
  expect(enter({ TotalPrice: '20', Num: '8' })).toBe('20')
  // 8 × 0.3333 is 2.6664, kept to three decimals.
  expect(enter({ InPrice: '0.3333' })).toBe(2.666)
  expect(enter({ InPrice: '12.50' })).toBe(100)
  expect(enter({ TotalPrice: '99' })).toBe('99')
  expect(enter({ InPrice: 12.5 }), 'the stored price is the typed one').toBe('99')
})

// Both orders matter: with the price first, the unchanged factor is 0, which is easily mistaken
// for an empty one.
test.each([['Num', 'InPrice'], ['InPrice', 'Num']])('free goods have a total of 0 as soon as quantity and price are entered, first %s', (...order) => {
  const data: Record<string, unknown> = { Num: '', InPrice: '', TotalPrice: '' }
  const typed = { Num: '3', InPrice: '0' }
  const totals = [undefined, ...order].map((name) => {
    if (name) data[name] = typed[name as keyof typeof typed]
    return Object.assign(data, totalOf('Num', 'InPrice')(data)).TotalPrice
  })
  expect(totals).toEqual(['', '', 0])
})

test.each([['2.5', true], ['0.5', true], ['12', true], ['0', false], ['2.555', false], ['', false]])('%s pieces can be received: %s', (quantity, fits) => {
  const [{ checktype, errorMsg }] = cost(['入库数量', 'Num', 0.01], 'InPrice') as [FormItem]
  expect(faultOf(quantity, checktype!, errorMsg!) === undefined).toBe(fits)
})
