/*
 * Checks the loose matching that lookup and grouping share, on rows where the id 1 appears once as
 * a number and once as a text.
 */
import { expect, it } from 'vitest'
import { getArraybykey, group_list } from './lists'

const rows = [
  { id: 1, doctor: '李', type: 10 },
  { id: '1', doctor: '李', type: 9 },
  { id: 2, doctor: '王', type: 10 },
]

it('getArraybykey finds items by a number or its text, but none with an empty value', () => {
  expect(getArraybykey(rows, 'id', '1')).toEqual([rows[0], rows[1]])
  const items = [{ v: 0 }, { v: '' }, { v: null }, { v: false }, { v: '0' }]
  expect(getArraybykey(items, 'v', 0)).toEqual([{ v: 0 }, { v: '0' }])
  // Only the item's field is tested for emptiness, so an empty search value still finds 0, which
  // loosely equals '', but not '0'.
  expect(getArraybykey(items, 'v', '')).toEqual([{ v: 0 }])
})

it('group_list groups by loosely equal values, and takes extra fields from the first item', () => {
  expect(group_list(rows, 'id')).toEqual([{ id: 1, data: [rows[0], rows[1]] }, { id: 2, data: [rows[2]] }])
  const expected = [{ id: 1, doctor: '李', type: 10 }, { id: 2, doctor: '王', type: 10 }]
  // An object names the fields by its values; its keys a and b play no part.
  for (const extra of [['doctor', 'type'], { a: 'doctor', b: 'type' }] as const) {
    expect(group_list(rows, 'id', extra)).toMatchObject(expected)
  }
  expect(group_list(rows, 'id', 'doctor')[1]).toEqual({ id: 2, doctor: '王', data: [rows[2]] })
})
