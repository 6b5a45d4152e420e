import { expect, test } from 'vitest'
import * as older from './helpers'
import { ArrayNoRepeat_ToAll, ArrayNoRepeat_ToKey } from './form-folder'

const tree = [{ value: 1, text: '口内', children: [{ value: 2, text: '根管' }] }]

test.each([
  [older.dateToStr(new Date(2020, 4, 7, 8, 3, 9).getTime()), '2020-5-7 8:3:9'],
  [older.fmtcndate('十二月 7, 2020'), '2020-12-07'],
  [older.datemonth('2020-11-30', '2021-02-01'), 3],
  [older.getNextDate('2020-02-28', 2), '2020-03-01'],
  [[older.myDate(2020), older.myDate(1969)], [366, '年份有误']],
  [[older.NumFormat(0), older.NumFormat(9876.5), older.NumFormat(1000)], ['0.00', '9,876.50', '1,000.00']],
  [older.arrMerge([{ ID: 1, of: 'new' }], [{ ID: 1, of: 'old' }, { ID: 2, of: 'old' }], 'ID'), [{ ID: 1, of: 'new' }, { ID: 2, of: 'old' }]],
  [older.b64DecodeUnicode('54mZ56eR'), '牙科'],
  [[older.getParentTree_value(tree, 2, '根管'), older.getParentTree_value(tree, 2, '洗牙')], [{ text: '口内', value: 1 }, undefined]],
  [[older.getFilename('img/a.b.jpg'), older.getFilename('a.jpg')], [{ fullpath: 'a.b.jpg', suffix: 'jpg', filename: 'a' }, false]],
  [older.get_thumImg('牙|http://x/123.png'), { filepath_thumb: 'http://x/123_s.jpg', filepath_org: 'http://x/123.png' }],
  [ArrayNoRepeat_ToKey([{ a: 1, b: 1 }, { a: 1, b: 2 }], 'a'), [{ a: 1, b: 1 }]],
  [ArrayNoRepeat_ToAll([{ a: [1] }, { a: [1] }, { a: [2] }]), [{ a: [1] }, { a: [2] }]],
])('%j', (result, expected) => {
  expect(result).toEqual(expected)
})
