import { plainDigits } from '../platform/digits'

export type Amount = number | string | null | undefined

/** A number as it is, a text read as a number; nothing for anything else. */
export function formatNumber(value: unknown): number | undefined {
  if (typeof value === 'number') return value
  if (typeof value === 'string') return Number(value)
}

const read = (value: unknown) => formatNumber(value) ?? NaN

/** Digits after the point of the number's shortest decimal text. */
function decimals(value: number): number {
  const [digits = '', exponent = '0'] = String(value).split('e')
  return Math.min(Math.max((digits.split('.')[1]?.length ?? 0) - Number(exponent), 0), 100)
}

// A sum, difference or product of decimals has no more decimals than its operands allow. Rounding to
// them takes away what binary arithmetic adds behind the last one.

/** A text with as many decimals as the operand that has more: 12.5 − 0.5 gives "12.0". */
export function accSub(a: Amount, b: Amount): string {
  const [x, y] = [read(a), read(b)]
  return (x - y).toFixed(Math.max(decimals(x), decimals(y)))
}

export const add_sum = (a: Amount, b: Amount): number => Number(accSub(a, -read(b)))

export function accMul(a: number | string, b: number | string): number {
  const [x, y] = [Number(a), Number(b)]
  return Number((x * y).toFixed(Math.min(decimals(x) + decimals(y), 100)))
}

/** a ÷ b, rounded or cut to `digits` decimals; 0 when b is 0. */
export function NumberDiv(a: Amount, b: Amount, digits: number, rounded: boolean): number {
  const [x, y] = [read(a), read(b)]
  if (y === 0) return 0
  // Whole numbers on both sides: the only rounding is the division's own.
  const scale = 10 ** Math.max(decimals(x), decimals(y))
  const quotient = Math.round(x * scale) / Math.round(y * scale)
  return Number(rounded ? quotient.toFixed(digits) : formatDecimal(quotient, digits))
}

/** Rounded to `n` decimals, as a number: 12.50 becomes 12.5. 0 for nothing. */
export function formatPrice(price: Amount, n?: number): number
export function formatPrice<Other>(price: Other, n?: number): Other
export function formatPrice(price: unknown, n = 2): unknown {
  if (!price) return 0
  if (typeof price !== 'number' && typeof price !== 'string') return price
  return Number(parseFloat(String(price)).toFixed(n || 2))
}

/** Cut, not rounded, to a text with exactly `n` decimals. */
export function formatDecimal(value: number | string, n: number): string {
  const number = Number(value)
  const [whole, fraction = ''] = number.toFixed(decimals(number)).split('.')
  return Number(`${whole}.${fraction.slice(0, n)}`).toFixed(n)
}

/** An amount rounded to two decimals by its decimal value: 0.285 becomes 0.29, whatever its binary form. */
export const roundMoney = (amount: number): number => Number(formatDecimal(add_sum(amount, 0.005), 2))

/**
 * What may stand in a number field while it is typed: digits, and a point with at most `places` behind it. Fields for whole
 * numbers take two as well, and say what is wrong when they are checked: "1.5" must turn neither into 15 nor into 1.
 */
export function typedNumber(text: string, places = 2): string {
  const digits = plainDigits(text).replace(/[^\d.]/g, '').replace(/^0+(?=\d)/, '').replace(/^\./, '0.')
  return new RegExp(`^\\d*(\\.\\d{0,${places}})?`).exec(digits)![0]
}
