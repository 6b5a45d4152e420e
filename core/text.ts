/** A text in which a missing value leaves nothing. */
export const text = (parts: TemplateStringsArray, ...values: unknown[]): string =>
  String.raw({ raw: parts }, ...values.map((value) => value ?? ''))

/** What there is of them, side by side. */
export const words = (...parts: unknown[]): string => parts.filter((part) => (part ?? '') !== '').join(' ')

/** Printer columns: two for every character beyond Latin-1, one for the others. */
export function getBLen(text: unknown): number {
  const units = String(text ?? '')
  return units.length + (units.match(/[\u0100-\uffff]/g)?.length ?? 0)
}

/** The longest leading part that fits the width. No character is cut in half. */
export function cutToWidth(text: string, width: number, measure: (character: string) => number = getBLen): string {
  let part = ''
  for (const character of text) {
    width -= measure(character)
    if (width < 0) break
    part += character
  }
  return part
}

/** Cuts a text for a printed line. It leaves two columns for "^" and for everything beyond ASCII. */
export function getBlenStr(text: unknown, limit: number): string {
  const whole = String(text ?? '')
  const measure = (character: string) => (character === '^' || character > '\x7f' ? 2 * character.length : 1)
  return cutToWidth(whole, Math.min(limit, getBLen(whole)), measure)
}
