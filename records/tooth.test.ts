/*
 * Checks the tooth map helpers and the printed chart against fixed examples. A map holds one text
 * per quadrant, so the cases follow it from record fields through tapping and typing to the three
 * printed lines. Expected strings are exact, blanks included, because the columns must line up.
 */
import { expect, it, test } from 'vitest'
import { addTooth, countTeeth, hasDeciduous, toggleTooth, toothFieldsOf, toothmapOf, wholeQuadrant, type ToothMap } from './tooth'
import { kztooth } from './tooth-print'

const blanks = (count: number) => ' '.repeat(count)
const rule = `${'-'.repeat(15)}╋${'-'.repeat(15)}`

// A quadrant is 15 columns wide, and Chinese characters and Roman numerals count as two. So
// '1右上第一二三四' fills 1 + 7 × 2 = 15 columns and the last character is cut off.
test.each<[string, ToothMap, string, string]>([
  ['blank quadrants', [' ', ' ', ' ', ' '], `${blanks(15)}┃${blanks(15)}`, `${blanks(15)}┃${blanks(15)}`],
  ['permanent teeth', ['87654321', '12345678', '', '8'], `${blanks(7)}87654321┃12345678${blanks(7)}`, `${blanks(15)}┃8${blanks(14)}`],
  ['deciduous teeth', ['Ⅴ Ⅳ Ⅲ Ⅱ Ⅰ', 'Ⅰ', '', ''], ` Ⅴ Ⅳ Ⅲ Ⅱ Ⅰ┃Ⅰ${blanks(13)}`, `${blanks(15)}┃${blanks(15)}`],
  ['typed texts that are too wide', ['12345678123456789', '1右上第一二三四五', '', ''], '123456781234567┃1右上第一二三四', `${blanks(15)}┃${blanks(15)}`],
])('a tooth map with %s is printed on three lines', (_, toothmap, top, bottom) => {
  expect(kztooth.pringttoothlocal(toothmap).map(({ str }) => str)).toEqual([top, rule, bottom])
})

it('a tooth map is read from the fields of a record and written to them', () => {
  const record = { TopRight: '87', TopLeft: null, BottomRight: 'Ⅱ Ⅰ' }
  const toothmap = toothmapOf(record)
  expect(toothmap).toEqual(['87', '', 'Ⅱ Ⅰ', ''])
  // The null and the absent field both come back as empty strings, so writing doesn't restore the
  // record exactly.
  expect(toothFieldsOf(toothmap)).toEqual({ TopRight: '87', TopLeft: '', BottomRight: 'Ⅱ Ⅰ', BottomLeft: '' })
  expect(countTeeth(toothmap)).toBe(4)
  // The leading 1 is the quadrant's number in both parts and is dropped, which leaves 6 and 7.
  expect(countTeeth(['16,17', '', '', ''])).toBe(2)
})

// Only the text before the first blank is compared with the numerals, so 'ⅤⅣ' without a separator
// doesn't count.
test.each<[ToothMap, boolean]>([
  [['8', '', '', 'Ⅴ'], true],
  [['', 'ⅤⅣ', '', ''], false],
  [['', '', '', ''], false],
])('the tooth map %o has deciduous teeth: %o', (toothmap, expected) => expect(hasDeciduous(toothmap)).toBe(expected))

it('a whole quadrant has its teeth in the order of the chart', () => {
  expect([0, 1].map((quadrant) => wholeQuadrant(quadrant, false))).toEqual(['87654321', '12345678'])
  expect([2, 3].map((quadrant) => wholeQuadrant(quadrant, true))).toEqual(['Ⅴ Ⅳ Ⅲ Ⅱ Ⅰ', 'Ⅰ Ⅱ Ⅲ Ⅳ Ⅴ'])
})

// Quadrant numbers are dropped before the tap is applied: '16，17' becomes '6，7', which has no 1,
// so a 1 is appended. '5,6,7' keeps its digits because 5 is no quadrant number.
test.each([
  ['', '6', '6'],
  ['6', '7', '67'],
  ['67', '6', '7'],
  ['336', '3', '6'],
  ['5,6,7', '6', '5,7'],
  ['16,17', '6', '7'],
  ['16，17', '1', '6，71'],
  // A tooth was added with the panel's keys.
  ['16,175', '7', '6,5'],
  ['', 'Ⅲ', 'Ⅲ'],
  ['Ⅲ', 'Ⅰ', 'Ⅲ Ⅰ'],
  ['Ⅴ Ⅲ Ⅰ', 'Ⅲ', 'Ⅴ Ⅰ'],
  ['Ⅲ Ⅰ', 'Ⅰ', 'Ⅲ'],
])('with %o selected, a tap on %s selects %o', (text, tooth, expected) => expect(toggleTooth(text, tooth)).toBe(expected))

it('typed teeth are added in the order in which they are typed', () => {
  // Toggling would give '6' here, as the second 3 would remove the first.
  expect(['3', '3', '6'].reduce(addTooth, '')).toBe('336')
})

it('each tooth is printed in its own column', () => {
  expect(kztooth.pringttoothlocal2(['8,1', '1 3', '', '8'], false).map(({ str }) => str))
    .toEqual([`8${blanks(13)}1┃1   3${blanks(10)}`, rule, '┃'])
  expect(kztooth.pringttoothlocal2(['Ⅴ Ⅰ', '', '', ''], true)[0]?.str).toBe(`Ⅴ${blanks(10)}Ⅰ┃`)
})
