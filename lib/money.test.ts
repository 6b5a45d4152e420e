/*
 * Tests the amount functions in two ways: a loop over generated pairs looks for binary rounding
 * errors, and tables of single cases fix the results for texts, empty values, zero divisors and
 * ties. The loop takes its expected values from integer arithmetic on cents. The tables use toBe,
 * so 0.30000000000000004 would not pass for 0.3, while NaN matches NaN.
 */
import { describe, expect, it, test } from 'vitest'
import { accMul, accSub, add_sum, formatDecimal, formatPrice, NumberDiv, typedNumber } from './money'

/** Reproducible pairs of amounts in whole cents, with small and large ones in equal numbers. */
function* centPairs(pairs: number): Generator<[number, number]> {
  let state = 20200507
  // The product stays below 2 ** 53, so the remainder is exact and each run yields the same pairs.
  // The state never reaches 0, which keeps the fraction strictly between 0 and 1.
  const random = () => (state = (state * 48271) % 2147483647) / 2147483647
  for (let i = 0; i < pairs; i++) {
    const limit = 10 ** (1 + (i % 9))
    yield [Math.floor(random() * limit), Math.floor(random() * limit)]
  }
}

it('amounts are added, subtracted, multiplied and divided exactly to the cent', () => {
  for (const [a, b] of centPairs(30_000)) {
    const [x, y] = [a / 100, b / 100]
    const pair = `${x} and ${y}`
    // a + b is an exact integer, so dividing it by 100 gives the number closest to the true sum.
    if (add_sum(x, y) !== (a + b) / 100) expect.fail(`${pair} give the sum ${add_sum(x, y)}`)
    if (Number(accSub(x, y)) !== (a - b) / 100) expect.fail(`${pair} give the difference ${accSub(x, y)}`)
    // Ranges from 1 to 1000, because NumberDiv returns 0 for a zero divisor and could not give x
    // back.
    const count = 1 + (b % 1000)
    const total = accMul(x, count)
    if (total !== (a * count) / 100) expect.fail(`${x} × ${count} give ${total}`)
    // Cutting exposes a quotient that is slightly too small: 0.7 / 10 is just below 0.07 in binary
    // and would be cut to 0.06.
    if (NumberDiv(total, count, 2, false) !== x) expect.fail(`${total} ÷ ${count} give ${NumberDiv(total, count, 2, false)}`)
  }
})

test.each<[string, unknown, unknown]>([
  ['sum', add_sum(0.1, 0.2), 0.3],
  ['sum of texts', add_sum('69.29', '9945.79'), 10015.08],
  ['sum with an empty text', add_sum('', '5.5'), 5.5],
  ['sum with an invalid text', add_sum('5元', 1), NaN],
  ['sum with a missing value', add_sum(undefined, 1), NaN],
  ['sum of very small numbers', add_sum(1e-7, 0.1), 0.1000001],
  ['difference', accSub(5, 2.25), '2.75'],
  ['difference with the decimals of its operands', accSub('12.5', 0.5), '12.0'],
  ['difference with an invalid text', accSub('x', 3), 'NaN'],
  ['product', accMul(0.07, 100), 7],
  ['product of texts', accMul('1.10', '3'), 3.3],
  ['quotient, cut', NumberDiv(2, 3, 2, false), 0.66],
  ['quotient, rounded', NumberDiv(2, 3, 2, true), 0.67],
  ['quotient by a fraction', NumberDiv(1, 0.3, 2, false), 3.33],
  ['quotient without a remainder', NumberDiv(1.5, 0.5, 2, false), 3],
  ['quotient that binary arithmetic makes too small', NumberDiv(0.7, 10, 2, false), 0.07],
  ['quotient of less than a cent', NumberDiv(1, 10_000_000, 2, false), 0],
  ['quotient by 0', NumberDiv(5, 0, 2, true), 0],
  ['quotient by the text 0', NumberDiv(5, '0', 2, true), 0],
  ['quotient by an empty text', NumberDiv(5, '', 2, true), 0],
])('the %s is $2', (_, result, expected) => expect(result).toBe(expected))

describe('formatPrice', () => {
  // 0.125 is exact in binary, so toFixed rounds the tie away from zero; 2.675 is stored slightly
  // below its decimal value and gives 2.67. 0 decimals fall back to 2. NaN is falsy and gives 0,
  // whereas '元' is truthy and parses to NaN.
  test.each<[unknown, number | undefined, unknown]>([
    [0.125, undefined, 0.13],
    [-0.125, undefined, -0.13],
    [2.675, undefined, 2.67],
    [12.5, undefined, 12.5],
    [12.345, 0, 12.35],
    [12.345, 1, 12.3],
    ['12.345元', undefined, 12.35],
    ['元', undefined, NaN],
    ['', undefined, 0],
    [null, undefined, 0],
    [NaN, undefined, 0],
    [true, undefined, true],
  ])('%o with %o decimals gives %o', (price, n, expected) => expect(formatPrice(price, n)).toBe(expected))
})

// 0.0000001 prints as 1e-7, so it must be written out with all its decimals before the cut.
test.each<[number | string, number, string]>([
  [2.679, 2, '2.67'],
  [3, 2, '3.00'],
  [-1.239, 2, '-1.23'],
  ['66.666', 2, '66.66'],
  [12, 0, '12'],
  [0.0000001, 2, '0.00'],
])('formatDecimal cuts %o to %i decimals: %s', (value, n, expected) => expect(formatDecimal(value, n)).toBe(expected))

// A trailing point stays so that typing can go on, and a second point ends the number.
test.each([
  ['12.345', '12.34'], ['.5', '0.5'], ['05', '5'], ['0', '0'], ['0.', '0.'], ['1。5元', '1.5'], ['１２．５', '12.5'], ['1.2.3', '1.2'], ['-3', '3'], ['abc', ''],
])('"%s" typed into a number field becomes "%s"', (typed, shown) => expect(typedNumber(typed)).toBe(shown))
