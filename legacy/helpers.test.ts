/*
 * Checks the older helpers mostly through tables that pair a call's result with the expected
 * value. Uploads, filters and grouping have tests of their own, because they need callbacks,
 * shared rows or a check of object identity.
 */
import { expect, test, vi } from 'vitest'
import { _dateformatFun } from './date-filters'
import * as older from './helpers'
import { kzcomUntil } from './kzcomUntil'
import { checktask, type Batch } from './uploader'
import { ArrayNoRepeat_ToAll, ArrayNoRepeat_ToKey } from './form-folder'

/**
 * One parent with one child. A child is matched by value and text together, so 2 with "根管" finds
 * the parent and 2 with "洗牙" finds nothing.
 */
const tree = [{ value: 1, text: '口内', children: [{ value: 2, text: '根管' }] }]

// The calls run while this table is built, before any test starts. Several rows mark an edge: 47
// hours are 1 whole day, two days after 28 February 2020 is 1 March because of the leap day, and
// `_padEnd` adds two zeros instead of padding to a length of two.
test.each([
  [older.dateToStr(new Date(2020, 4, 7, 8, 3, 9).getTime()), '2020-5-7 8:3:9'],
  [older.fmtcndate('十二月 7, 2020'), '2020-12-07'],
  [older.datemonth('2020-11-30', '2021-02-01'), 3],
  [older.getNextDate('2020-02-28', 2), '2020-03-01'],
  [older.timecount('hour', '2020-12-31 23:30:00', 1, '+'), '2021-01-01 00:30:00'],
  [['2020-01-02', '2020-01-04'].map((day) => older.isDuringDate('2020-01-01', '2020-01-03', day)), [true, false]],
  [older.diffDate('2020-01-01 12:00', '2020-01-03 11:00', 'days'), 1],
  [older._padEnd('牙', 2, 0), '牙00'],
  [[older.myDate(2020), older.myDate(1969)], [366, '年份有误']],
  [[older.NumFormat(0), older.NumFormat(9876.5), older.NumFormat(1000)], ['0.00', '9,876.50', '1,000.00']],
  [older.arrMerge([{ ID: 1, of: 'new' }], [{ ID: 1, of: 'old' }, { ID: 2, of: 'old' }], 'ID'), [{ ID: 1, of: 'new' }, { ID: 2, of: 'old' }]],
  [older.b64DecodeUnicode('54mZ56eR'), '牙科'],
  [[older.getParentTree_value(tree, 2, '根管'), older.getParentTree_value(tree, 2, '洗牙')], [{ text: '口内', value: 1 }, undefined]],
  [[older.getFilename('img/a.b.jpg'), older.getFilename('a.jpg')], [{ fullpath: 'a.b.jpg', suffix: 'jpg', filename: 'a' }, false]],
  [older.get_thumImg('牙|http://x/123.png'), { filepath_thumb: 'http://x/123_s.jpg', filepath_org: 'http://x/123.png' }],
  [[kzcomUntil.GetDateDiff('2020-05-07'), kzcomUntil.numDev(88, 100), kzcomUntil.inputkeyupNumber('123.456', 1, { max: 100 })], ['2020-05-07 周四', 0.88, '100']],
  [ArrayNoRepeat_ToKey([{ a: 1, b: 1 }, { a: 1, b: 2 }], 'a'), [{ a: 1, b: 1 }]],
  [ArrayNoRepeat_ToAll([{ a: [1] }, { a: [1] }, { a: [2] }]), [{ a: [1] }, { a: [2] }]],
])('an older helper returns $1', (result, expected) => {
  expect(result).toEqual(expected)
})

// "slow-2g" is cut to its last two characters and becomes "2G". A phone without `connection`
// counts as unknown, and a type that has no name in the helper's table, such as bluetooth, gives
// undefined.
test.each([
  [{ onLine: false }, '未连接网络'],
  [{ onLine: true }, '未知'],
  [{ onLine: true, connection: { type: 'cellular', effectiveType: 'slow-2g' } }, '2G蜂窝网络'],
  [{ onLine: true, connection: { type: 'ethernet' } }, '有线网络'],
  [{ onLine: true, connection: { type: 'bluetooth' } }, undefined],
])('the network of a phone with %j is %s', (phone, name) => expect(older.getNetWorkState(phone as Navigator)).toBe(name))

test('the filters of older pages leave an empty time as it is', () => {
  const shown: Record<string, string[]> = {}
  // Stands in for the registration of filters: each filter is run at once on a time and on an
  // empty text, and both results are kept under its name.
  _dateformatFun((name, filter) => (shown[name] = ['2020-05-07 08:03:09', ''].map(filter)))
  expect(shown).toMatchObject({ date: ['2020-05-07', ''], date_CH_minute: ['2020年5月7日 08:03', ''], date_Calendar: ['2020年4月27日 08:03', ''], date_Week: ['星期四', ''] })
})

test('an upload is over once all its pictures have arrived', () => {
  const batch: Batch = { planNumber: 2, upproObj: { a: {}, b: {} } }
  const done = vi.fn()
  // The second task carries an error and the third delivers the same picture, so `done` is due
  // only after the third.
  for (const task of [{ localname: 'a' }, { localname: 'b', error: 'gone' }, { localname: 'b' }]) checktask(batch, task, done)
  expect(done).toHaveBeenCalledTimes(1)
})

/**
 * The ids 1 and "1" differ in type but give the same key. The types 10 and 9 appear in descending
 * order, so a sorted result can't come from the order of the rows.
 */
const rows = [
  { id: 1, doctor: '李', type: 10 },
  { id: '1', doctor: '李', type: 9 },
  { id: 2, doctor: '王', type: 10 },
]

test('groupByor groups by several fields, with their values as texts and copies of the items', () => {
  // The first two rows share the key "1 - 李", which is split again to fill `DoctorID` and
  // `DoctorName`.
  const groups = older.groupByor(rows, ['id', 'doctor'], ['DoctorID', 'DoctorName'], 'items')
  expect(groups).toEqual([
    { DoctorID: '1', DoctorName: '李', items: [rows[0], rows[1]] },
    { DoctorID: '2', DoctorName: '王', items: [rows[2]] },
  ])
  // `toEqual` accepts the original rows as well as copies, so identity is checked separately.
  expect((groups[0]?.items as unknown[])[0]).not.toBe(rows[0])
})

test('groupBy sorts groups of whole numbers in ascending order', () => {
  // Object keys that look like whole numbers are listed in ascending numeric order, so "9"
  // precedes "10", although it appears later and would sort after it as text.
  expect(older.groupBy(rows, 'type', 'type', 'items').map(({ type }) => type)).toEqual(['9', '10'])
})
