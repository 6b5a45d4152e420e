import type { Row, RowContent, RowLine, RowText } from './row-types'

type TextPart = string | RowText | false | undefined

const texts = (parts: TextPart | TextPart[]): RowText[] =>
  [parts].flat().flatMap((part) => (typeof part === 'string' ? { text: part } : part || [])).filter(({ text }) => text)

export const line = (left: TextPart | TextPart[], right: TextPart | TextPart[] = []): RowLine => ({ left: texts(left), right: texts(right) })

export const small = (text: string, tone?: RowText['tone']): RowText => ({ text, small: true, ...(tone && { tone }) })

/** A field of the row as text. Empty if it is missing. */
export const field = (row: Row, name: string): string => String(row[name] ?? '')

/** A number from the row. 0 if it is missing. */
export const amount = (row: Row, name: string): number => Number(row[name] ?? 0)

/** A small text after the main one. Shortened with an ellipsis if needed. */
export const aside = (text: string): RowText => ({ text, small: true, cut: true })

/** The technician who treats the guest. */
export const technicianText = (name: unknown, label = '技师：'): RowText => aside(label + (name || '无'))

/** The non-empty lines of a row. */
export const lines = (...all: (RowLine | false | undefined)[]): RowContent => ({
  lines: all.filter((one): one is RowLine => Boolean(one && one.left.length + one.right.length)),
})
