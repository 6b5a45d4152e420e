import type { Row, RowContent, RowLine, RowText } from './row-types'

type Part = string | RowText | false | undefined

const texts = (parts: Part | Part[]): RowText[] =>
  [parts].flat().flatMap((part) => (typeof part === 'string' ? { text: part } : part || [])).filter(({ text }) => text)

export const line = (left: Part | Part[], right: Part | Part[] = []): RowLine => ({ left: texts(left), right: texts(right) })

export const small = (text: string, tone?: RowText['tone']): RowText => ({ text, small: true, ...(tone && { tone }) })

/** A row's field as text; nothing where the row has none. */
export const field = (row: Row, name: string): string => String(row[name] ?? '')

/** A row's figure; 0 where the row has none. */
export const amount = (row: Row, name: string): number => Number(row[name] ?? 0)

/** Stands small beside what leads its line, and ends in an ellipsis mark where that leaves no room. */
export const aside = (text: string): RowText => ({ text, small: true, cut: true })

/** Who treats the guest. */
export const technicianText = (name: unknown): RowText => aside(`技师：${name || '无'}`)

/** The lines of a row that hold anything. */
export const lines = (...all: (RowLine | false | undefined)[]): RowContent => ({
  lines: all.filter((one): one is RowLine => Boolean(one && one.left.length + one.right.length)),
})
