import type { ReceiptLine } from '../../lib/receipt'
import { toGBK } from './gbk'

/** A line for serial printers. `fontsize` 2: double width, 4: double height, other values but 0: both. */
export interface SerialLine extends Omit<ReceiptLine, 'fontsize'> {
  fontsize?: number
}

const [escape, group] = [0x1b, 0x1d]
const sizes: Readonly<Record<number, number>> = { 2: 0x10, 4: 0x01 }

const feed = (lines: number): number[] => (lines > 0 ? [escape, 0x64, lines] : [])
const centre = [escape, 0x61, 1]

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

/** Encodes one QR code command with its length prefix. */
function qrCommand(code: number, ...data: number[]): number[] {
  const length = data.length + 2
  return [group, 0x28, 0x6b, length & 0xff, length >> 8, 0x31, code, ...data]
}

/** Prints a QR code at the line's position. */
export const qrCode = (text: string): number[] => [
  ...qrCommand(0x50, 0x30, ...toGBK(text)),
  ...qrCommand(0x45, 0x30),
  ...qrCommand(0x43, 8),
  ...qrCommand(0x51, 0x30),
]

export const printQr = (text: string, blankLines = 0): Uint8Array<ArrayBuffer> =>
  Uint8Array.from([...feed(blankLines), ...centre, ...qrCode(text)])
