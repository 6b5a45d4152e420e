import { getBlenStr, getBLen } from './text'

/** Columns of the receipt printer's paper. */
export const paperWidth = 32

export interface LineOptions {
  /** Width of the left part. */
  leftmax: number
  /** Blanks before the left text. With 0 it stands at the right end of its part; below 0 the part is that much shorter. */
  leftspace: number
  /** Width of the centre part; 0 for none. */
  centermax: number
  /** Blanks before the centre text; with -1 it stands at the right end of its part. */
  centerspace: number
  item: { left?: string | number; center?: string | number; right?: string | number }
}

/** A number with or without the currency sign. It is printed whole or the receipt would lie. */
const isAmount = (text: string) => /^\s*[-+]?[￥¥]?[-+]?\d[\d,.]*$/.test(text)

/** Printers make everything beyond ASCII as wide as a Chinese character. */
export const printedWidth = (text: string) => getBLen(text.replace(/[^ -~]/g, '中'))

/** Lays a text into its part: `before` blanks in front, fewer where the text needs the room. */
function lay(text: string, width: number, before: number): string {
  const room = width - printedWidth(text)
  if (room < 0) return isAmount(text) ? text : lay(getBlenStr(text, width), width, 0)
  const indent = Math.min(before, room)
  return ' '.repeat(indent) + text + ' '.repeat(room - indent)
}

/**
 * One printed line of up to three parts. The last part ends at the paper's edge. An amount that is wider
 * than its part takes the columns from the blanks of the next one.
 */
export function formatline({ leftmax, leftspace, centermax, centerspace, item }: LineOptions): string {
  const { left = '', center = '', right } = item
  const leftWidth = Math.max(leftmax, 0)
  let line = leftspace > 0
    ? lay(String(left), leftWidth, leftspace)
    : lay(String(left), leftWidth, Infinity).replace(new RegExp(`^ {0,${-leftspace}}`), '')

  /** The next part starts where the line stands, at least one blank behind an amount that has run over. */
  const append = (text: string | number, start: number, end: number, before: number) => {
    const over = Math.max(printedWidth(line) - start, 0)
    line += lay((over ? ' ' : '') + text, end - start - over, before)
  }
  if (centermax > 0) append(center, leftWidth, leftWidth + centermax, centerspace < 0 ? Infinity : centerspace)
  if (right) append(right, leftWidth + centermax, paperWidth, Infinity)
  return line
}
