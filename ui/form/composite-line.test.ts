/*
 * Passes field configurations and one member's record to `compositeLines`, and compares the left
 * and right text of each resulting line.
 */
import { expect, it } from 'vitest'
import type { Field } from '../../screens/form-fields'
import { compositeLines } from './composite-line'

/**
 * `FreeMoney` is 0 and `PrepayMoney` is 500, so a linked field can be tested both unset and set.
 */
const member = { CustomerName: '周敏', Mobile: '13900000000', FreeMoney: 0, PrepayMoney: 500, Note: '现金' }
const line = (item: Partial<Field>) => ({ label: '会员：', field_value: '', field_text: '', showtype: 'CustomeLine', ...item }) as Field

// In the last two cases `dynamic` selects the ending of the second line: 0 gives the fixed text
// '无赠送', while 500 gives the prefix and the value, '，充值500'.
it.each([
  [line({ field_label: 'CustomerName', rightfield: ['Mobile'], rightbefore: [{ prefix: '电话：' }] }), [['会员：周敏', '电话：13900000000']]],
  [line({ labelfield: ['PrepayMoney', 'Note'], leftbefore: [{ prefix: '￥', Suffix: '，' }] }), [['会员：￥500，现金', '']]],
  // A second line stands only where its field is set.
  [line({ linefield: ['FreeMoney'], line_dynamic: 'FreeMoney' }), [['会员：', '']]],
  [line({ line_label: '充值', linefield: ['PrepayMoney'], line_dynamic: 'PrepayMoney' }), [['会员：', ''], ['充值', '500']]],
  [line({ linefield: ['Note'], dynamic: 'FreeMoney', dynamic_text: '无赠送', line_prefix: '赠送', field_line: 'FreeMoney' }), [['会员：', ''], ['', '现金无赠送']]],
  [line({ linefield: ['Note'], dynamic: 'PrepayMoney', dynamic_text: '无', line_prefix: '，充值', field_line: 'PrepayMoney' }), [['会员：', ''], ['', '现金，充值500']]],
])('puts a line together from the record: %#', (item, expected) => {
  expect(compositeLines(item, member).map(({ left, right }) => [left, right])).toEqual(expected)
})
