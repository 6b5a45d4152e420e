/*
 * Checks how lists are filtered, sorted and cut into pages, with tables of cases.
 */
import { expect, test } from 'vitest'
import { matches, page, sort } from './query'

// A range includes its whole last day, doesn't fit an empty field, and needs dates on both sides.
// Other texts with a dash are compared as they are.
test.each([
  [3, '3', true],
  ['2026-03-01 08:30:00', '2026-03-01 - 2026-03-31', true],
  ['2026-03-31 23:59:59', '2026-03-01 至 2026-03-31', true],
  ['2026-04-01 00:00:00', '2026-03-01 - 2026-03-31', false],
  ['', '2026-03-01 - 2026-03-31', false],
  ['洗牙 - 超声', '洗牙 - 超声', true],
])('the value %j matches the condition "%s": %s', (field, asked, fits) => {
  expect(matches(field, asked)).toBe(fits)
})

const rows = [
  { ID: 1, BuiltIn: 0, Createtime: '2026-01-02' },
  { ID: 2, BuiltIn: 1, Createtime: '2026-01-03' },
  { ID: 3, BuiltIn: 0, Createtime: '2026-01-01' },
  { ID: 4, BuiltIn: 0, Createtime: '2026-01-02' },
  { ID: 10, BuiltIn: 0, Createtime: '2026-01-02' },
]

// Rows 1, 4 and 10 share a time, so their IDs decide, in the direction of the last column.
test.each([
  ['BuiltIn desc,Createtime', '', [2, 3, 1, 4, 10]],
  ['Createtime', 'desc', [2, 10, 4, 1, 3]],
  ['id', 'desc', [10, 4, 3, 2, 1]],
  ['', '', [1, 2, 3, 4, 10]],
])('rows sorted by "%s" and "%s" are %j', (sidx, sord, ids) => {
  expect(sort(rows, sidx, sord).map(({ ID }) => ID)).toEqual(ids)
})

// A page of -1 or none at all gives all rows.
test.each([
  ['2', '2', [3, 4]],
  ['3', '2', [10]],
  ['-1', '-1', [1, 2, 3, 4, 10]],
  ['', '', [1, 2, 3, 4, 10]],
  [undefined, undefined, [1, 2, 3, 4, 10]],
])('page %s of %s rows is %j', (number, size, ids) => {
  expect(page(rows, number, size).map(({ ID }) => ID)).toEqual(ids)
})
