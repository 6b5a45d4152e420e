/*
 * Checks what untouched filter items tell a list, which periods are refused, and where choices for
 * "all" are added to a tree. The first group passes the result of startValues on to filterAnswer,
 * the second gives both ends straight to filterFault, and the third reduces the trees from withAll
 * to nested texts.
 */
import { describe, expect, it, test } from 'vitest'
import type { FilterItem } from '../../config/filter-types'
import type { Session } from '../../config/session'
import { withAll } from './kinds/datapicker'
import { filterAnswer, filterFault, startValues } from './filter-values'

/**
 * The fixed day keeps the expected periods independent of the clock.
 */
const session = {
  member: { UserID: 7, UserName: '王丽娜', CurrentOrgID: 2, OrgName: '滨江分院' },
  today: new Date('2024-02-10T09:00:00'),
} as Session

const period = (Date_segment: FilterItem['Date_segment']): FilterItem =>
  ({ FilterType: 'dateRangepicker', FieldName: 'Createtime', label: '登记时间', defaultvalue: 'currentDate', Date_segment })

/**
 * Only the first level has a default text, so the two levels are expected to show a single text.
 */
const product: FilterItem = {
  FilterType: 'datapicker', FieldName: 'ProductID', label: '库存品', layer: 2, selectall: true,
  levelparam: [
    { level: 1, field: 'ProductTypeID', fieldname: 'ProductTypeID_Name', defaultvalue: -1, defaulttext: '全部类别', refer: true },
    { level: 2, field: 'ProductID', fieldname: 'ProductID_Name', refer: true },
  ],
}

describe('an untouched filter panel', () => {
  test.each<[string, FilterItem, Record<string, unknown>, string[]]>([
    ['a month', period('0-2'), { Createtime: '2024-02-01 - 2024-02-29' }, ['2024-02-01 至 2024-02-29']],
    ['the coming week', period('1-days7'), { Createtime: '2024-02-10 - 2024-02-17' }, ['2024-02-10 至 2024-02-17']],
    ['a period without a preset', period(undefined), {}, []],
    ['all, by value and text', { FilterType: 'datapicker', FieldName: 'Status', label: '状态', defaultvalue: -1, defaulttext: '所有人' }, { Status: -1 }, ['所有人']],
    ['all, by its text alone', { FilterType: 'datapicker', FieldName: 'Type', label: '类型', defaultvalue: '全部类型' }, { Type: -1 }, ['全部类型']],
    ['zero', { FilterType: 'justshow', FieldName: 'Flag', label: '类型', defaultvalue: 0, defaulttext: '收入' }, { Flag: 0 }, ['收入']],
    ['the user himself', { FilterType: 'justshow', FieldName: 'Checker', label: '收银员', defaultvalue: 'Member' }, { Checker: 7 }, ['王丽娜']],
    ['his organisation', { FilterType: 'datapicker', FieldName: 'OrgID', label: '单位', defaultvalue: 'OrgID' }, { OrgID: 2 }, ['滨江分院']],
    ['nothing typed', { FilterType: 'keywords', FieldName: 'KeyWord', label: '姓名' }, {}, []],
    ['two levels', product, { ProductTypeID: -1, ProductID: -1 }, ['全部类别']],
    ['a hidden item', { FilterType: 'justshow', FieldName: 'A', label: 'A', defaultvalue: 1, defaulttext: '一', showtype: 'hidden' }, { A: 1 }, ['一']],
  ])('tells %s', (_what, item, fliters, flitersMsg_List) => {
    expect(filterAnswer([item], startValues([item], session))).toMatchObject({ fliters, flitersMsg_List })
  })
})

describe('a period', () => {
  // An untouched period is no fault, and neither is one of a single day. A begin without an end
  // is.
  test.each([
    ['2024-02-03', '2024-02-02', '筛选起始日期不可大于截至日期 !'],
    ['2024-02-03', '2024-02-03', undefined],
    ['2024-02-03', '', '请选择截止日期'],
    ['', '', undefined],
  ])('from "%s" to "%s"', (Createtime_begin, Createtime_end, fault) => {
    expect(filterFault([period('1-1')], { Createtime_begin, Createtime_end })).toBe(fault)
  })
})

describe('"all" choices', () => {
  // A choice with children becomes a pair of its text and its children's texts, any other just its
  // text.
  const texts = (items: readonly { text?: string; children?: unknown[] }[] = []): unknown[] =>
    items.map(({ text, children }) => (children ? [text, texts(children as { text?: string }[])] : text))
  // A function, so that each call gives a fresh tree to compare with. The choice 空 has no children
  // and must not get an "all" of its own.
  const tree = () => [{ value: 1, text: '护理', children: [{ value: 11, text: '牙刷', children: [{ value: 111, text: '软毛' }] }] }, { value: 2, text: '空' }]

  it('stand first in every level that has choices', () => {
    const own = tree()
    // With one level, the configured text replaces the default 全部.
    expect(texts(withAll(own, { ...product, layer: 1, selectall_text: '所有' }))[0]).toBe('所有')
    // With two levels, layerTopAll adds 全部 at the top, and the "all" below is named after its
    // parent: 全部护理.
    expect(texts(withAll([{ value: 1, text: '护理', children: [{ value: 11, text: '牙刷' }] }, own[1]!], { ...product, layerTopAll: true })))
      .toEqual(['全部', ['护理', ['全部护理', '牙刷']], '空'])
    // Without layerTopAll the top level gets no "all". With three levels, 全部护理 needs a child 全部
    // itself, so that the third level has something to choose.
    expect(texts(withAll(own, { ...product, layer: 3 })))
      .toEqual([['护理', [['全部护理', ['全部']], ['牙刷', ['全部牙刷', '软毛']]]], '空'])
    // The tree has been through withAll more than once by now and must still equal a fresh one.
    expect(own).toEqual(tree())
  })
})
