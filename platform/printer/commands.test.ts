/*
 * Checks the exact bytes that receipts turn into, first for the text encoding alone, then for
 * whole receipts with their control commands.
 */
import { expect, test } from 'vitest'
import type { ReceiptLine } from '../../lib/receipt'
import { getPrintBuffer } from './commands'
import { toGBK } from './gbk'

const hex = (bytes: Iterable<number>) => Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join(' ')

// The emoji consists of two UTF-16 units, each replaced by `a3 bf`. Tab and escape become spaces,
// hence `20 20` before the `@`.
test.each([
  ['你好 A1', 'c4 e3 ba c3 20 41 31'],
  ['￥━─┃╋Ⅳ·', 'a3 a4 a9 a5 a9 a4 a9 a7 a9 ef a2 f4 a1 a4'],
  ['¥5', 'a3 a4 35'],
  ['好😀', 'ba c3 a3 bf a3 bf'],
  ['𬌗面', 'd1 c0 ba cf c3 e6'],
  ['备注\r\n第二行\t\x1b@', 'b1 b8 d7 a2 0a b5 da b6 fe d0 d0 20 20 40'],
])("the printer's encoding of %j is %s", (text, bytes) => expect(hex(toGBK(text))).toBe(bytes))

// The margin is 5 lines: the trailing blank line in the first case leaves 4 to feed (`1b 64 04`),
// the second case feeds all 5.
test.each<[string, ReceiptLine[], string]>([
  ['a title is large and centred, and a blank line at the end is part of the margin', [{ str: 'A', isStrong: true, align: 'center', fontsize: 2 }, { str: ' ' }],
    '1b 40 1b 61 01 1d 21 11 1b 45 01 41 0a 1b 61 00 1d 21 00 1b 45 00 20 0a 1b 64 04'],
  ['an empty line is left out, and the paper moves on after the last line', [{ str: '' }, { str: 'B' }],
    '1b 40 1b 61 00 1d 21 00 1b 45 00 42 0a 1b 64 05'],
])('%s', (_, lines, bytes) => expect(hex(getPrintBuffer(lines))).toBe(bytes))
