/*
 * Compares whole receipt lines, blank by blank, with what formatline returns for 32 columns. The
 * first table keeps the layout and varies the texts; the second keeps the texts and varies the
 * layout.
 */
import { expect, test } from 'vitest'
import { formatline, type LineOptions } from './receipt'
import { getBLen } from './text'

/**
 * The left part takes columns 1 to 9, the centre 10 to 16 and the right text the remaining 16.
 */
const feeItem = { leftmax: 9, leftspace: 2, centermax: 7, centerspace: -1 }
const blanks = (count: number) => ' '.repeat(count)

// ￥12800.00 is 10 columns wide, so the centre shrinks from 7 to 6 columns, one of them a
// separating blank. The right part stays in place.
test.each<[string, LineOptions['item'], string]>([
  ['price, quantity and total', { left: '￥12.00', center: 3, right: '￥36.00' }, `  ￥12.00${blanks(6)}3${blanks(9)}￥36.00`],
  ['no right text', { left: '￥12.00', center: 3, right: '' }, `  ￥12.00${blanks(6)}3`],
  ['a price that needs the indent', { left: '￥1280.00', center: 1, right: '￥1280.00' }, `￥1280.00${blanks(6)}1${blanks(7)}￥1280.00`],
  ['a price that needs the blanks behind it', { left: '￥12800.00', center: 1, right: '￥12800.00' }, `￥12800.00${blanks(5)}1${blanks(6)}￥12800.00`],
  ['a price that needs more than the next part has', { left: '￥1234567.00', center: 1000, right: '￥12345670.00' }, '￥1234567.00 1000  ￥12345670.00'],
  ['a name that needs the indent', { left: '牙周治疗', center: '', right: '￥80' }, ` 牙周治疗${blanks(7 + 12)}￥80`],
  ['a name with a sign that is wide on paper only', { left: '1.5×3', center: '', right: '￥80' }, `  1.5×3${blanks(7 + 13)}￥80`],
  ['a name that is cut', { left: '牙周基础治疗', center: '', right: '￥80' }, `牙周基础${blanks(8 + 12)}￥80`],
])('a receipt line with %s fits 32 columns', (_, item, line) => {
  expect(formatline({ ...feeItem, item })).toBe(line)
  // Not exactly 32: the line without a right text ends after 16 columns, and getBLen counts × as
  // one column though it prints as two.
  expect(getBLen(line)).toBeLessThanOrEqual(32)
})

// With leftspace -3, "ab" is first right-aligned in 6 columns, then loses three of its four
// blanks.
test.each<[string, Omit<LineOptions, 'item'>, string]>([
  ['a left text at the end of its part', { leftmax: 4, leftspace: 0, centermax: 0, centerspace: 0 }, `  ab${blanks(26)}ef`],
  ['a left text as wide as its part', { leftmax: 2, leftspace: 0, centermax: 0, centerspace: 0 }, `ab${blanks(28)}ef`],
  ['a shorter left part', { leftmax: 6, leftspace: -3, centermax: 0, centerspace: 0 }, ` ab${blanks(24)}ef`],
  ['an indented centre text', { leftmax: 4, leftspace: 1, centermax: 6, centerspace: 2 }, ` ab   cd  ${blanks(20)}ef`],
])('a receipt line with %s keeps its columns', (_, layout, line) => expect(formatline({ ...layout, item: { left: 'ab', center: 'cd', right: 'ef' } })).toBe(line))
