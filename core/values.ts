/** The server and stored records write the same value now as a number, now as its text. */
// eslint-disable-next-line eqeqeq
export const looseEq = (a: unknown, b: unknown): boolean => a == b

/** A number from its text. What isn't one stays as it is: "01" and "CHN" are codes. */
export const asNumber = (value: unknown): unknown => (typeof value === 'string' && /^\s*-?(?!0\d)\d*\.?\d+\s*$/.test(value) ? Number(value) : value)

/** 0 is a value; an empty text, null and false are none. */
export const isGiven = (value: unknown): boolean => Boolean(value) || value === 0

/** A flag of the server: set by anything but nothing, 0 and false, as a number or as its text. */
export const isOn = (value: unknown): boolean => Boolean(value) && !looseEq(value, 0)

/** A text as it reads. Servers trim what was typed, and end lines in their own way. */
export const asRead = (value: unknown): string => (typeof value === 'object' && value ? JSON.stringify(value) : String(value ?? '')).replace(/\r\n?/g, '\n').trim()

const isDay = /^\d{4}-\d\d-\d\d/

/** The same value, typed and stored: 12.50 and 12.5, a time with and without its seconds. */
export function saysSame(one: unknown, other: unknown): boolean {
  const [a, b] = [asRead(one), asRead(other)]
  if (a === b || !a || !b) return a === b
  if ([one, other].some((value) => typeof value === 'number')) return Number(a) === Number(b)
  return isDay.test(a) && isDay.test(b) && (a.startsWith(b) || b.startsWith(a))
}

/** Is this how the server keeps what was sent? Nothing may be stored as 0, and isn't there when the record is read. */
export const isStored = (stored: unknown, sent: unknown): boolean => saysSame(stored, sent) || (!isOn(stored) && !isOn(sent))

/** Every sent field stands in the record as it was sent. */
export const holds = (record: object, sent: object): boolean =>
  Object.entries(sent).every(([name, value]) => isStored((record as Record<string, unknown>)[name], value))

/** What tells one row from another: its `ID`, or all that it says where it has none of its own. */
export const identityOf = (row: object & { ID?: unknown }): unknown => row.ID || JSON.stringify(row)

/**
 * Reads JSON. The server may leave any field empty, and nobody needs to tell an empty one from one that isn't there.
 * Figures keep their places in a row of them.
 */
export function withoutEmpty(_name: string, value: unknown): unknown {
  if (!Array.isArray(value)) return value ?? undefined
  const given = value.filter((one) => one !== undefined)
  return given.some((one) => typeof one !== 'object') ? Array.from(value) : given
}
