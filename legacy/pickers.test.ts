/*
 * Calls the helpers that build and search picker lists with small literal records and compares
 * what they return; no picker opens and no request is sent.
 */
import { expect, test } from 'vitest'
import { getArraybykey, getPikerData2, getPikerData3, insertAllForPiker, IsInArray, pickerForFilter } from './pickers'

test('the choice for all has as many levels as the picker', () => {
  const all = { value: -1, text: '所有科室' }
  expect(pickerForFilter([], 1, '科室')).toEqual([all])
  expect(pickerForFilter([], 3, '科室')).toEqual([{ ...all, children: [{ ...all, children: [all] }] }])
  expect(insertAllForPiker([{ value: 1, text: '口内' }], '科室')).toEqual([{ value: -1, text: '全部科室' }, { value: 1, text: '口内' }])
})

// Parents are compared loosely, so the text '1' finds the record with ID 1. Record 3 gets no
// `children`, because its ParentID 0 counts as no parent.
test('records become choices with their children', () => {
  const rows = [{ ID: 1, Name: '口内', ParentID: 0 }, { ID: 2, Name: '根管', ParentID: '1' }]
  expect(getPikerData2(rows)).toEqual([{ value: 1, text: '口内', children: [{ value: 2, text: '根管' }] }])
  expect(getPikerData3([{ ID: 2, ParentID: 1 }, { ID: 3, ParentID: 0 }], [{ ID: 9, Name: '前牙', ParentID: 2 }]))
    .toEqual([{ ID: 2, ParentID: 1, children: [{ value: 9, text: '前牙' }] }, { ID: 3, ParentID: 0 }])
})

// 2 is not found in '12', because the list is joined, split at commas and compared by whole
// entries.
test('getArraybykey never finds 0, and IsInArray compares whole values', () => {
  expect(getArraybykey([{ ID: 0 }, { ID: 3 }], 'ID', 0)).toEqual([])
  expect([IsInArray(['12', '3'], 3), IsInArray(['12', '3'], 2)]).toEqual([true, false])
})
