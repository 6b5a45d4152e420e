/*
 * Decides whether form values are acceptable, through a table of predicates that are looked up by
 * name. Many are made by `form`, which lets falsy values pass, so a mandatory field needs
 * `require` as well. Rules with an argument get it as text in `extra` and convert it themselves.
 * The union at the end is derived from the table, so a new rule without an argument is available
 * to typed callers at once.
 */
import { formatNumber } from './money'
import { getBLen } from './text'
import { compareTime } from './dates'

/** The field's value and the rule's argument. */
export interface RuleInput {
  value: unknown
  /**
   * The text after the colon, e.g. "30" for StrMaxLength:30; true if there is none.
   */
  extra?: string | true
  min?: number
  max?: number
}

type Rule = (field: RuleInput) => boolean

/** A rule for the value's text. Empty values pass. */
const form = (pattern: RegExp): Rule => ({ value }) => !value || pattern.test(String(value))

/** At most `whole` digits before the point and `places` after it, without a leading zero. */
const decimal = (whole: number | '', places: number) =>
  form(new RegExp(`^(0|[1-9]\\d{0,${whole && whole - 1}})(\\.\\d{1,${places}})?$`))

/**
 * Counts the characters after the first point: 1.255 gives 5 - 1 - 1 = 3. Without a point the
 * result is 0.
 */
const getNumberPoint = (value: unknown): number => {
  const text = String(value ?? '')
  return text.includes('.') ? text.length - text.indexOf('.') - 1 : 0
}

/**
 * A plain pattern instead of a `form` rule, so that an empty entry in phoneList fails.
 */
const mobile = /^1[3-9]\d{9}$/
const landline = /^0\d{2,3}-?\d{7,8}$/
const alphanumeric = form(/^[A-Za-z0-9]+$/)
/**
 * An empty `whole` leaves the upper limit in {0,} open, so the digits before the point are
 * unlimited.
 */
const amount = decimal('', 2)
const fraction = form(/^(0(\.\d{1,2})?|1(\.0{1,2})?)$/)

/** Validates an identity number: the older 15 digits, or 18 characters with a check character at the end. */
function isIdentityNumber(text: string): boolean {
  if (/^[1-9]\d{7}(0\d|1[0-2])([0-2]\d|3[01])\d{3}$/.test(text)) return true
  // Ensures 17 digits before the check character, so the sum below can't become NaN.
  if (!/^[1-9]\d{5}[1-9]\d{3}(0\d|1[0-2])([0-2]\d|3[01])\d{3}[\dXx]$/.test(text)) return false
  const weights = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]
  const sum = weights.reduce((total, weight, i) => total + weight * Number(text[i]), 0)
  // For 11010519491231002X the sum is 167, and 167 % 11 = 2 selects X.
  return text.at(-1)?.toUpperCase() === '10X98765432'[sum % 11]
}

function isInRange({ value, extra }: RuleInput): boolean {
  const number = formatNumber(value)
  // Bounds can't be negative, as the hyphen separates them. A missing one stays NaN, which fails
  // every comparison.
  const [from = NaN, to = NaN] = String(extra).split('-').map(Number)
  return number !== undefined && from <= number && number <= to
}

function isDateRange(value: unknown): boolean {
  // The blanks around the separator keep the hyphens within the days from splitting.
  const [start = '', end] = String(value).split(' - ')
  return end !== undefined && compareTime(start, end) === 1
}

/** The rules for form fields, by name. */
export const rule = {
  require: ({ value }) => String(value ?? '').trim() !== '',
  // Empty and blank texts convert to 0 and are refused too; undefined passes.
  noZero: ({ value }) => value !== 0 && !(typeof value === 'string' && Number(value) === 0),
  emptyArr: ({ value }) => value !== '[]',
  checkPicker: ({ value }) => !String(value ?? '').includes('请选择'),

  // Length and size. Missing values have no length.
  StrMaxLength: ({ value, extra }) => value != null && getBLen(value) <= Number(extra),
  StrMinLength: ({ value, extra }) => value != null && getBLen(value) >= Number(extra),
  length: ({ value, min = 0, max = Infinity }) => !value || (String(value).length >= min && String(value).length <= max),
  Maxpoint: ({ value, extra }) => getNumberPoint(value) <= Number(extra),
  numberRange: isInRange,

  // Numbers and amounts
  int: form(/^(0|[1-9]\d*)$/),
  _int: form(/^[1-9]\d*$/),
  price: amount,
  _price: amount,
  percentage: fraction,
  discount: fraction,
  StockPrice: form(/^(?!0\.0+$)(0|[1-9]\d{0,13})(\.\d{1,2})?$/),
  decimal_0_2: amount,
  decimal_2_2: decimal(2, 2),
  decimal_4_2: decimal(4, 2),
  decimal_5_2: decimal(5, 2),
  decimal_6_2: decimal(6, 2),
  decimal_7_2: decimal(7, 2),
  decimal_9_2: decimal(9, 2),
  decimal_18_2: decimal(18, 2),
  decimal_6_4: decimal(6, 4),

  // Dates and times
  Year: ({ value }) => !value || (/^\d{4}$/.test(String(value)) && Number(value) >= 1949 && Number(value) <= 2100),
  date: form(/^\d{4}-\d{2}-\d{2}$/),
  datetime: form(/^\d{1,4}([-/])\d{1,2}\1\d{1,2} \d{1,2}:\d{1,2}:\d{1,2}$/),
  time: form(/^([01]\d|2[0-3]):[0-5]\d:[0-5]\d$/),
  dateRange: ({ value }) => !value || isDateRange(value),

  // People
  phone: form(mobile),
  // A single text fails even if it is a valid number; an empty array passes.
  phoneList: ({ value }) => !value || (Array.isArray(value) && value.every((item) => mobile.test(item) || landline.test(item))),
  validateTelephone: form(/^(\(\d{3,4}\)|\d{3,4}-|\s)?\d{7,14}$/),
  email: form(/\w+([-+.]\w+)*@\w+([-.]\w+)*\.\w+([-.]\w+)*/),
  realName: form(/^[\u4e00-\u9fa5]{2,4}$/),
  // Only '' passes as empty. Null becomes "null" and fails the patterns.
  idCard18: ({ value }) => value === '' || isIdentityNumber(String(value)),
  officer: form(/^[A-Za-z0-9]{7,21}$/),
  passport: form(/^(P\d{7}|G\d{8}|S\d{7,8}|D\d+|1[45]\d{7})$/),
  password: form(/^\w{6,20}$/),
  random_password: form(/^[A-Za-z0-9]{6,}$/),

  // Texts
  Chinese: form(/[\u4e00-\u9fff]/),
  special: form(/^[^@#$%^&*]*$/),
  title_name: form(/^(?![A-Za-z0-9]+$)[\u4e00-\u9fa5A-Za-z0-9]{1,20}$/),
  titleType_name: form(/^(?![A-Za-z0-9]+$)[\u4e00-\u9fa5A-Za-z0-9]{1,10}$/),
  procode: alphanumeric,
  business: alphanumeric,
  prefix: form(/^[A-Za-z]+$/),
} satisfies Record<string, Rule>

/**
 * Excluded from the plain names below, so that these rules don't compile without their number.
 */
type Measured = 'StrMaxLength' | 'StrMinLength' | 'Maxpoint'

/** A rule, with its argument if it needs one. */
export type CheckRule =
  | Exclude<keyof typeof rule, Measured | 'numberRange'>
  | `${Measured}:${number}`
  | `numberRange:${number}-${number}`
