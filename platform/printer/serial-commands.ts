import type { ReceiptLine } from '../../lib/receipt'
import { toGBK } from './gbk'

/** A line for serial printers. `fontsize` 2: double width, 4: double height, other values but 0: both. */
export interface SerialLine extends Omit<ReceiptLine, 'fontsize'> {
  fontsize?: number
}

const [escape, group] = [0x1b, 0x1d]
const sizes: Readonly<Record<number, number>> = { 2: 0x10, 4: 0x01 }

export const feed = (lines: number): number[] => (lines > 0 ? [escape, 0x64, lines] : [])
export const centre = [escape, 0x61, 1]

/** Encodes lines for the printer, after `blankLines` of blank paper. */
export function printStr(lines: readonly SerialLine[], blankLines = 0): Uint8Array<ArrayBuffer> {
  return Uint8Array.from([...feed(blankLines), ...lines.flatMap(({ str, isStrong, align, fontsize }) => [
    escape, 0x40,
    ...fontsize ? [group, 0x21, sizes[fontsize] ?? 0x11] : [],
    group, 0x50, 180, 100,
    escape, 0x33, 15,
    group, 0x56, 1,
    ...align === 'center' ? centre : [escape, 0x61, 0],
    ...isStrong ? [escape, 0x45, 1] : [],
    ...toGBK(str), 0x0d, 0x0a,
    0x0d,
  ])])
}
