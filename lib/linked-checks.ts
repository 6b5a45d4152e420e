import dayjs from 'dayjs'
import { compare, dayOf, digitText, get_currentDate } from './dates'
import { looseEq } from './values'
import { add_sum, formatNumber, type Amount } from './money'

/** A check that involves several fields. It runs after those of the single fields. */
export interface LinkCheck {
  Action: 'compare' | 'addCompare'
  nums: number
  type?: 'date' | 'datetime' | 'time' | 'Year' | 'number' | 'digit'
  /** The fields to compare. With `nums` 1 the second entry is currentDate, currentDateTime or a number. */
  pareValue: readonly (string | number)[]
  checktype: '=' | '<' | '<=' | '>' | '>='
  addResult?: number
  msg: string
  /** Skips the check if one of these fields is empty. */
  dynamic?: readonly string[]
}

/** A check with the form's values. */
export type LinkedCheck = LinkCheck & { info_data?: Record<string, unknown> }

const timeOfDay = (time: unknown) => dayjs(`${get_currentDate()} ${time}`).valueOf()

const fixedTerms: Record<string, string | undefined> = {
  currentDate: 'YYYY-MM-DD',
  currentDateTime: 'YYYY-MM-DD HH:mm:ss',
}

/** The field's value and the one to compare it with: another field, a number, today or now. */
function readSides({ nums, pareValue: [field = '', other = ''], info_data = {} }: LinkedCheck): [unknown, unknown] {
  const value = info_data[field]
  if (nums !== 1) return [value, info_data[other]]
  const pattern = fixedTerms[other]
  // Empty values count as now.
  return pattern ? [dayjs(value ? String(value) : undefined).format(pattern), dayjs().format(pattern)] : [value, other]
}

const isMissing = (value: unknown) => value == null || Number.isNaN(value)

function compareFields(check: LinkedCheck): boolean {
  const [x, y] = readSides(check)
  const { type, checktype: sign } = check
  if ((isMissing(x) || isMissing(y)) && !looseEq(x, 0) && !looseEq(y, 0)) return false
  if (sign === '=' && type !== 'number' && type !== 'digit') return true

  const asNumbers = (read: (value: unknown) => number) => compare(read(x), sign, read(y))
  const number = (value: unknown) => formatNumber(value) ?? NaN
  switch (type) {
    case 'time': return asNumbers(timeOfDay)
    case 'date': return asNumbers((value) => dayjs(dayOf(value)).valueOf())
    case 'datetime': return compare(digitText(x), sign, digitText(y))
    case 'Year':
    case 'number': return asNumbers(number)
    case 'digit': return compare(String(x ?? '').length, sign, number(y))
    default: return true
  }
}

/** Compares the sum of the fields with a number. Fails if a value is missing. */
function compareSum({ nums, pareValue, checktype, addResult = NaN, info_data = {} }: LinkedCheck): boolean {
  if (nums < 2) return true
  const sum = pareValue.reduce<number>((total, field) => add_sum(total, info_data[field] as Amount), 0)
  return compare(sum, checktype, addResult)
}

export function linkRule(check: LinkedCheck): boolean {
  if (check.Action === 'compare') return compareFields(check)
  if (check.Action === 'addCompare') return compareSum(check)
  return true
}
