import { toGBK } from '../platform/printer/gbk'
import { centre, feed } from '../platform/printer/serial-commands'

/** Encodes one command with its length prefix. */
function command(code: number, ...data: number[]): number[] {
  const length = data.length + 2
  return [0x1d, 0x28, 0x6b, length & 0xff, length >> 8, 0x31, code, ...data]
}

/** Prints a QR code at the line's position. */
export const qrCode = (text: string): number[] => [
  ...command(0x50, 0x30, ...toGBK(text)),
  ...command(0x45, 0x30),
  ...command(0x43, 8),
  ...command(0x51, 0x30),
]

/** Prints a centred QR code after `blankLines` of blank paper. */
export const printQr = (text: string, blankLines = 0): Uint8Array<ArrayBuffer> =>
  Uint8Array.from([...feed(blankLines), ...centre, ...qrCode(text)])
