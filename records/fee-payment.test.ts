/*
 * Checks how an amount due is split among payment methods and turned into the text that is sent.
 * `payRows` makes the starting rows, `withAmount` returns new rows for each typed amount, and
 * `paymentText` writes the result. Cash is the balancing row, so most cases follow what happens to
 * it when another method changes.
 */
import { describe, expect, test } from 'vitest'
import { mostOf, paid, paymentText, payRows, pointsPayAll, withAmount, worthOf, type PayRow } from './fee-payment'

/**
 * Type 100 never gets a row; 4 and 5 only get one if the sheet allots them more than 0.
 */
const payTypes = Object.entries({ 0: '现金', 1: '银行卡', 4: '预付费', 5: '积分', 9: '其他', 100: '优惠卡' }).map(([value, text]) => ({ value: Number(value), text }))
const amounts = (rows: readonly PayRow[]) => Object.fromEntries(rows.map(({ PayType, Money }) => [PayType, Money]))
const rowOf = (rows: readonly PayRow[], type: number) => rows.find(({ PayType }) => PayType === type)!

test('without a member account the whole amount starts as cash', () => {
  expect(amounts(payRows({ PayMoney: 12.5 }, payTypes))).toEqual({ 0: 12.5, 1: 0, 9: 0 })
})

describe('with a balance', () => {
  // Cash starts with 100 - 60.1 = 39.9. The entry for points allots 0, so no row for them appears.
  const sheet = { PayMoney: 100, PayTypeRows: [{ PayType: 4, Money: 60.1, Points: 0 }, { PayType: 5, Money: 0, Points: 0 }], TotalFeeForPrepayPoints: 60.1 }
  const start = payRows(sheet, payTypes)

  test('cash pays the rest, and decreases when other payments increase', () => {
    expect(amounts(start)).toEqual({ 0: 39.9, 1: 0, 4: 60.1, 9: 0 })
    // The cash row is ignored here, because it would give way: 100 - 60.1 leaves 39.9 for the bank
    // card.
    expect(mostOf(rowOf(start, 1), start, 100)).toBe(39.9)
    const rows = withAmount(start, 1, '30', 100)
    expect(amounts(rows)).toEqual({ 0: 9.9, 1: 30, 4: 60.1, 9: 0 })
    expect(mostOf(rowOf(rows, 0), rows, 100)).toBe(9.9)
    // A typed cash amount is overwritten while other methods pay something: 100 - 90.1 = 9.9
    // replaces the 5.
    expect(amounts(withAmount(rows, 0, '5', 100))[0]).toBe(9.9)
  })

  test('an overpayment stays in the total', () => {
    // Cash stops at 0 instead of falling to -30.1, so the sum is 70 + 60.1.
    expect(paid(withAmount(start, 1, '70', 100))).toBe(130.1)
  })

  test('cash stays as it is when the balance is no longer used', () => {
    // With nothing but cash left, `withAmount` returns before it recalculates the rest. Cash keeps
    // 39.9 and doesn't rise to 100, and a typed 50 then stands.
    const rows = withAmount(start, 4, '0', 100)
    expect(paid(rows)).toBe(39.9)
    expect(paid(withAmount(rows, 0, '50', 100))).toBe(50)
  })
})

describe('with points', () => {
  const sheet = { PayMoney: 50, PayTypeRows: [{ PayType: 5, Money: 50, Points: 500 }], TotalFeeForPrepayPoints: 50 }
  const start = payRows(sheet, payTypes)

  test('that pay everything, no other payment is possible', () => {
    expect(pointsPayAll(sheet, start)).toBe(true)
    expect(mostOf(rowOf(start, 0), start, 50)).toBe(0)
  })

  test('the most that can be paid is their share, and less money takes fewer points', () => {
    const wide = payRows({ ...sheet, PayMoney: 80 }, payTypes)
    // 80 is open, but points are capped at the 50 allotted to them.
    expect(mostOf(rowOf(wide, 5), wide, 80)).toBe(50)
    // 500 points cover 50, so 20.50 takes 500 × 20.5 / 50 = 205. Cash that covers the rest is sent
    // as a number, a typed amount as its text.
    expect(JSON.parse(paymentText(withAmount(start, 5, '20.50', 50)))).toEqual([
      { PayType: 0, PayTypeNote: '', Money: 29.5, Points: 0 },
      { PayType: 5, PayTypeNote: '', Money: '20.50', Points: '205.00' },
    ])
  })
})

test("points are worth the clinic's rate, or nothing if it accepts none", () => {
  expect(worthOf({ PointsLeft: 255, ScoreRatioFlag: 1, ScoreRatio: 0.01 })).toBe('2.55')
  expect(worthOf({ PointsLeft: 255, ScoreRatioFlag: 0, ScoreRatio: 0.01 })).toBe('0.00')
})

test('only a payment of the type "其他" is sent with the note', () => {
  const rows = withAmount(payRows({ PayMoney: 10 }, payTypes), 9, '4', 10)
  expect(JSON.parse(paymentText(rows, '代金券'))).toMatchObject([{ PayType: 0, PayTypeNote: '' }, { PayType: 9, PayTypeNote: '代金券', Money: '4' }])
  expect(paymentText(payRows({ PayMoney: 0 }, payTypes))).toBe('[]')
})
