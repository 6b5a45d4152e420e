/*
 * Checks `memberFilter` against the configured member filters, without a page. Values typed in a
 * case are laid over the panel's starting values, and the answer is either a message or the
 * parameters with their texts.
 */
import { expect, test } from 'vitest'
import { memberFilters } from '../../config/otherlogics/member-filters'
import { session } from '../../core/testing'
import { isFilterShown, startFilters } from './conditions'
import { memberFilter } from './member-filter'

/**
 * The starting `QueryType` is 1, so cases that don't set a type test the keyword.
 */
const opened = startFilters(memberFilters, session())
const ask = (typed: object) => memberFilter(memberFilters, { ...opened, ...typed })

test('each query type asks for its own fields', () => {
  const fields = (QueryType: unknown) => memberFilters.filter((item) => isFilterShown(item, { ...opened, QueryType })).map(({ FieldName }) => FieldName).slice(1)
  expect(fields(opened.QueryType)).toEqual(['KeyWord'])
  // Type 1 isn't among the numbers because the line above covers it.
  expect([0, 2, 3, 4, 5, 6, 7, 8].map(fields)).toEqual([
    ['Createtime'], ['CustomSource'], ['PrepayType'], ['MinPoints', 'MaxPoints'], ['MinMoney', 'MaxMoney'], ['MinMoney', 'MaxMoney'], ['PreferTypeID'], ['PreferTypeID'],
  ])
})

// '12ab' parses to 12 and is judged as a mobile number, while '张' isn't numeric and is judged as a
// name. The fault in '1.5' is found before the two ends are compared.
test.each([
  [{}, '请输入至少3位手机号或两个汉字'],
  [{ QueryType: 1, KeyWord: '  ' }, '请输入至少3位手机号或两个汉字'],
  [{ KeyWord: '13' }, '手机号: 请输入至少3位,最长11位的数字'],
  [{ KeyWord: '12ab' }, '手机号: 请输入至少3位,最长11位的数字'],
  [{ KeyWord: '张' }, '会员姓名: 请至少输入两个汉字或8个英文字符'],
  [{ QueryType: 0, Createtime: '2026-03-02 - 2026-03-01' }, '查询日期: 起始时间不可大于终止时间 !'],
  [{ QueryType: 3 }, '预付费会员类型: 您当前还未选择'],
  [{ QueryType: 4, MinPoints: '1.5', MaxPoints: '2' }, '积分最小值: 请输入正整数'],
  [{ QueryType: 4, MinPoints: '50', MaxPoints: '20' }, '提示: 积分最小值不能大于最大值 !'],
  [{ QueryType: 5, MinMoney: '12.345', MaxMoney: '20' }, '金额最小值: 请输入最多2位小数或者为0'],
])('the query %j is refused: %s', (typed, fault) => {
  expect(ask(typed)).toBe(fault)
})

test('only visible fields are sent, and a range is shown as one condition', () => {
  expect(ask({ KeyWord: '138', CustomSource: 2 })).toMatchObject({ fliters: { QueryType: 1, KeyWord: '138' }, flitersMsg_List: ['姓名手机号查询', '姓名/手机号:138'] })
  // Arrays must match in full, so a text for the hidden `KeyWord` would fail here.
  expect(ask({ QueryType: 4, QueryType_text: '按积分查询', MinPoints: '10', MaxPoints: '100', KeyWord: '138' })).toMatchObject({
    fliters: { QueryType: 4, MinPoints: '10', MaxPoints: '100' }, flitersMsg_List: ['按积分查询', '10分 - 100分'],
  })
  // The text '0' counts as a value, and equal ends aren't reversed.
  expect(ask({ QueryType: 5, MinMoney: '0', MaxMoney: '0' })).toMatchObject({ fliters: { MinMoney: '0', MaxMoney: '0' } })
})
