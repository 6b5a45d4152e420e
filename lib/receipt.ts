import { getBlenStr, getBLen } from './text'

/** The number of columns on the receipt printer's paper. */
export const paperWidth = 32

/** A line of a receipt, formatted for 32 columns. */
export interface ReceiptLine {
  str: string
  isStrong?: boolean
  align?: 'left' | 'center'
  /** 2: double width and height. */
  fontsize?: 1 | 2
}

export interface LineOptions {
  /** The width of the left part. */
  leftmax: number
  /** Blanks before the left text. 0: right-aligned. Negative: right-aligned in a narrower part. */
  leftspace: number
  /** The width of the centre part; 0 if there is none. */
  centermax: number
  /** Blanks before the centre text. -1: right-aligned. */
  centerspace: number
  item: { left?: string | number; center?: string | number; right?: string | number }
}

/** Whether the text is a number, with or without a currency sign. Shortened numbers would be wrong. */
const isAmount = (text: string) => /^\s*[-+]?[￥¥]?[-+]?\d[\d,.]*$/.test(text)

/** The printed width. Printers make all characters beyond ASCII as wide as Chinese ones. */
export const printedWidth = (text: string) => getBLen(text.replace(/[^ -~]/g, '中'))

/** Pads or cuts a text to a width, with up to `before` blanks in front. */
function lay(text: string, width: number, before: number): string {
  const room = width - printedWidth(text)
  if (room < 0) return isAmount(text) ? text : lay(getBlenStr(text, width), width, 0)
  const indent = Math.min(before, room)
  return ' '.repeat(indent) + text + ' '.repeat(room - indent)
}

/**
 * Formats a printed line of up to three parts. The last part is aligned with the paper's edge. Amounts that exceed their
 * part use the blanks of the next one.
 */
export function formatline({ leftmax, leftspace, centermax, centerspace, item }: LineOptions): string {
  const { left = '', center = '', right } = item
  const leftWidth = Math.max(leftmax, 0)
  let line = leftspace > 0
    ? lay(String(left), leftWidth, leftspace)
    : lay(String(left), leftWidth, Infinity).replace(new RegExp(`^ {0,${-leftspace}}`), '')

  /** Appends a part, with at least one blank after an amount that exceeded the previous one. */
  const append = (text: string | number, start: number, end: number, before: number) => {
    const over = Math.max(printedWidth(line) - start, 0)
    line += lay((over ? ' ' : '') + text, end - start - over, before)
  }
  if (centermax > 0) append(center, leftWidth, leftWidth + centermax, centerspace < 0 ? Infinity : centerspace)
  if (right) append(right, leftWidth + centermax, paperWidth, Infinity)
  return line
}
