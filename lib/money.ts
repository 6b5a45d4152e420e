import { plainDigits } from './digits'
import { isGiven } from './values'

export type Amount = number | string | null | undefined

/** Converts texts to numbers. Undefined for other types. */
export function formatNumber(value: unknown): number | undefined {
  if (typeof value === 'number') return value
  if (typeof value === 'string') return Number(value)
}

const read = (value: unknown) => formatNumber(value) ?? NaN

/** The number of decimals in the shortest notation of the number. */
function decimals(value: number): number {
  const [digits = '', exponent = '0'] = String(value).split('e')
  return Math.min(Math.max((digits.split('.')[1]?.length ?? 0) - Number(exponent), 0), 100)
}

// The result of an addition, subtraction or multiplication has no more decimals than its operands allow. Rounding to these
// removes the errors of binary arithmetic.

/** Subtracts, with as many decimals as the longer operand: 12.5 − 0.5 gives "12.0". */
export function accSub(a: Amount, b: Amount): string {
  const [x, y] = [read(a), read(b)]
  return (x - y).toFixed(Math.max(decimals(x), decimals(y)))
}

export const add_sum = (a: Amount, b: Amount): number => Number(accSub(a, -read(b)))

export function accMul(a: number | string, b: number | string): number {
  const [x, y] = [Number(a), Number(b)]
  return Number((x * y).toFixed(Math.min(decimals(x) + decimals(y), 100)))
}

/** Converts a stored fraction to a percentage, and back. Missing values give an empty text. */
export const percentOf = (fraction: unknown): number | '' => (isGiven(fraction) ? accMul(fraction as number | string, 100) : '')
export const fractionOf = (percent: unknown): number | '' => (isGiven(percent) ? accMul(percent as number | string, 0.01) : '')

/** Divides and rounds or cuts to `digits` decimals. 0 if `b` is 0. */
export function NumberDiv(a: Amount, b: Amount, digits: number, rounded: boolean): number {
  const [x, y] = [read(a), read(b)]
  if (y === 0) return 0
  // With integers on both sides only the division itself rounds.
  const scale = 10 ** Math.max(decimals(x), decimals(y))
  const quotient = Math.round(x * scale) / Math.round(y * scale)
  return Number(rounded ? quotient.toFixed(digits) : formatDecimal(quotient, digits))
}

/** Rounds to `n` decimals: 12.50 becomes 12.5. 0 for empty values. */
export function formatPrice(price: Amount, n?: number): number
export function formatPrice<Other>(price: Other, n?: number): Other
export function formatPrice(price: unknown, n = 2): unknown {
  if (!price) return 0
  if (typeof price !== 'number' && typeof price !== 'string') return price
  return Number(parseFloat(String(price)).toFixed(n || 2))
}

/** Cuts to exactly `n` decimals without rounding. */
export function formatDecimal(value: number | string, n: number): string {
  const number = Number(value)
  const [whole, fraction = ''] = number.toFixed(decimals(number)).split('.')
  return Number(`${whole}.${fraction.slice(0, n)}`).toFixed(n)
}

/** Rounds to two decimals by the decimal value: 0.285 becomes 0.29 despite its binary form. */
export const roundMoney = (amount: number): number => Number(formatDecimal(add_sum(amount, 0.005), 2))

/**
 * Removes invalid characters while a number is typed. Keeps digits and a point with at most `places` decimals. Fields for
 * integers also accept decimals and report them later, because "1.5" must become neither 15 nor 1.
 */
export function typedNumber(text: string, places = 2): string {
  const digits = plainDigits(text).replace(/[^\d.]/g, '').replace(/^0+(?=\d)/, '').replace(/^\./, '0.')
  return new RegExp(`^\\d*(\\.\\d{0,${places}})?`).exec(digits)![0]
}
