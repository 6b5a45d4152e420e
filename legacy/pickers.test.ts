import { expect, test } from 'vitest'
import { getArraybykey, getPikerData2, getPikerData3, insertAllForPiker, IsInArray, pickerForFilter } from './pickers'

test('the item for all goes as deep as the picker', () => {
  const all = { value: -1, text: '所有科室' }
  expect(pickerForFilter([], 1, '科室')).toEqual([all])
  expect(pickerForFilter([], 3, '科室')).toEqual([{ ...all, children: [{ ...all, children: [all] }] }])
  expect(insertAllForPiker([{ value: 1, text: '口内' }], '科室')).toEqual([{ value: -1, text: '全部科室' }, { value: 1, text: '口内' }])
})

test('records become items with those below them', () => {
  const rows = [{ ID: 1, Name: '口内', ParentID: 0 }, { ID: 2, Name: '根管', ParentID: '1' }]
  expect(getPikerData2(rows)).toEqual([{ value: 1, text: '口内', children: [{ value: 2, text: '根管' }] }])
  expect(getPikerData3([{ ID: 2, ParentID: 1 }, { ID: 3, ParentID: 0 }], [{ ID: 9, Name: '前牙', ParentID: 2 }]))
    .toEqual([{ ID: 2, ParentID: 1, children: [{ value: 9, text: '前牙' }] }, { ID: 3, ParentID: 0 }])
})

test('what is 0 is never found, and a part of a number is none', () => {
  expect(getArraybykey([{ ID: 0 }, { ID: 3 }], 'ID', 0)).toEqual([])
  expect([IsInArray(['12', '3'], 3), IsInArray(['12', '3'], 2)]).toEqual([true, false])
})
