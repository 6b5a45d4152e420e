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

const hex = (code: number, digits: number) => code.toString(16).toUpperCase().padStart(digits, '0')

/** The percent form in which the single-field editor hands over a text. */
export function escapeText(text: string): string {
  return text.replace(/[^A-Za-z0-9@*_+\-./]/g, (unit) => {
    const code = unit.charCodeAt(0)
    return code < 256 ? `%${hex(code, 2)}` : `%u${hex(code, 4)}`
  })
}

/** What isn't a well-formed sequence stays as it is. */
export function unescapeText(text: string): string {
  return text.replace(/%u([0-9A-F]{4})|%([0-9A-F]{2})/g, (_, wide: string, narrow: string) =>
    String.fromCharCode(parseInt(wide ?? narrow, 16)))
}

/** Exactly `length` characters: padded in front, or cut. */
export const _padStart = (text: string, length: number, pad: string | number = ' '): string =>
  text.slice(0, length).padStart(length, String(pad))

/** `length` pad characters more. */
export const _padEnd = (text: string, length: number, pad: string | number = ' '): string =>
  text + String(pad).repeat(length)

export const ultZeroize = (value: string | number, width = 2): string => String(value).padStart(width, '0')

/** Random digits from 0 to 8. */
export const getMessageCode = (length: number): string =>
  Array.from({ length }, () => Math.floor(Math.random() * 9)).join('')

export const b64DecodeUnicode = (text: string): string =>
  new TextDecoder().decode(Uint8Array.from(atob(text), (byte) => byte.charCodeAt(0)))
