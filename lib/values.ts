/** A code from one of the clinic's lists: a number, or a text like "01" or "CHN". */
export type Code = number | string

/** Compares values that the server may send as a number or as its text. */
// eslint-disable-next-line eqeqeq
export const looseEq = (a: unknown, b: unknown): boolean => a == b

/** Converts texts to numbers. Other values and codes such as "01" and "CHN" stay as they are. */
export const asNumber = (value: unknown): unknown => (typeof value === 'string' && /^\s*-?(?!0\d)\d*\.?\d+\s*$/.test(value) ? Number(value) : value)

/** Whether there is a value. 0 counts as one; empty texts, null and false don't. */
export const isGiven = (value: unknown): boolean => Boolean(value) || value === 0

/** Whether a flag is set, as a number or its text. */
export const isOn = (value: unknown): boolean => Boolean(value) && !looseEq(value, 0)

/** The visible text of a value. Servers may trim texts and change line breaks. */
export const asRead = (value: unknown): string => (typeof value === 'object' && value ? JSON.stringify(value) : String(value ?? '')).replace(/\r\n?/g, '\n').trim()

const isTime = /^\d{4}-\d\d-\d\d([ T]\d\d:\d\d(:\d\d)?)?$/
/** What servers add to a day or a time: midnight, or the seconds. */
const isAdded = /^([ T]00:00)?(:\d\d)?(\.\d+)?$/
const isSameTime = (brief: string, full: string) => isTime.test(brief) && full.startsWith(brief) && isAdded.test(full.slice(brief.length))

/** Whether a typed and a stored value mean the same, e.g. 12.50 and 12.5, or times with and without seconds. */
export function saysSame(one: unknown, other: unknown): boolean {
  const [a, b] = [asRead(one), asRead(other)]
  if (a === b || !a || !b) return a === b
  if ([one, other].some((value) => typeof value === 'number')) return Number(a) === Number(b)
  return isSameTime(a, b) || isSameTime(b, a)
}

/** Whether `stored` is how the server stores `sent`. Empty values may be stored as 0 or be missing. */
export const isStored = (stored: unknown, sent: unknown): boolean => saysSame(stored, sent) || (!isOn(stored) && !isOn(sent))

/** Whether the record contains all sent values. */
export const holds = (record: object, sent: object): boolean =>
  Object.entries(sent).every(([name, value]) => isStored((record as Record<string, unknown>)[name], value))

/** Identifies a row: by its `ID`, or by its content if it has none. */
export const identityOf = (row: object & { ID?: unknown }): unknown => row.ID || JSON.stringify(row)

/**
 * A reviver for JSON that removes empty fields, so that missing and empty fields are the same. Arrays of figures keep their
 * gaps.
 */
export function withoutEmpty(_name: string, value: unknown): unknown {
  if (!Array.isArray(value)) return value ?? undefined
  const given = value.filter((one) => one !== undefined)
  return given.some((one) => typeof one !== 'object') ? Array.from(value) : given
}
