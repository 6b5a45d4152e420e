import type { ReceiptLine } from '../../lib/receipt'
import { toGBK } from './gbk'

const [escape, group] = [0x1b, 0x1d]
const initialise = [escape, 0x40]
/** Blank lines at the end, so that the last line passes the tear-off edge. */
const margin = 5

/** Encodes a receipt for the printer. Skips lines without text. */
export function getPrintBuffer(lines: readonly ReceiptLine[]): Uint8Array<ArrayBuffer> {
  const printed = lines.filter(({ str }) => str)
  const missing = margin - (printed.length - 1 - printed.findLastIndex(({ str }) => str.trim()))
  return Uint8Array.from([...initialise, ...printed.flatMap(commandsOf), ...missing > 0 ? [escape, 0x64, missing] : []])
}

function commandsOf({ str, isStrong, align, fontsize = 1 }: ReceiptLine): number[] {
  return [
    escape, 0x61, align === 'center' ? 1 : 0,
    group, 0x21, (fontsize - 1) * 0x11,
    escape, 0x45, isStrong ? 1 : 0,
    ...toGBK(str), 0x0a,
  ]
}
