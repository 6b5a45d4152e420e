/** A template tag that omits missing values. */
export const text = (parts: TemplateStringsArray, ...values: unknown[]): string =>
  String.raw({ raw: parts }, ...values.map((value) => value ?? ''))

/** Joins the non-empty parts with blanks. */
export const words = (...parts: unknown[]): string => parts.filter((part) => (part ?? '') !== '').join(' ')

/** The width in printer columns: two per character beyond Latin-1, otherwise one. */
export function getBLen(text: unknown): number {
  const units = String(text ?? '')
  return units.length + (units.match(/[\u0100-\uffff]/g)?.length ?? 0)
}

/** The longest beginning of the text that fits the width. Doesn't split characters. */
export function cutToWidth(text: string, width: number, measure: (character: string) => number = getBLen): string {
  let part = ''
  for (const character of text) {
    width -= measure(character)
    if (width < 0) break
    part += character
  }
  return part
}

/** Shortens a text to the width of eight Chinese characters. Latin letters are half as wide, so more of them fit. */
export const eightWide = (text = ''): string => (getBLen(text) > 16 ? `${cutToWidth(text, 16)}…` : text)

/** Shortens a text for printing. Reserves two columns for "^" and for all characters beyond ASCII. */
export function getBlenStr(text: unknown, limit: number): string {
  const whole = String(text ?? '')
  const measure = (character: string) => (character === '^' || character > '\x7f' ? 2 * character.length : 1)
  return cutToWidth(whole, Math.min(limit, getBLen(whole)), measure)
}
