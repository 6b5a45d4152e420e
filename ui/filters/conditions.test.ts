/*
 * Tests which parameters and texts a filter panel answers with. The tests build items, take
 * initial values from startFilters or a choice from chooseFilter, lay changes over them as the
 * panel would, and pass the result to answer. Results are compared in part, so the tests look only
 * at fliters and flitersMsg_List and leave flitersAll and entered open. The items at the top are
 * shared: tests spread them into variants instead of changing them.
 */
import { describe, expect, test } from 'vitest'
import type { FilterItem } from '../../config/filter-types'
import { onDay, session } from '../../core/testing'
import type { ConditionText } from '../../lib/condition-text'
import { withAll } from '../../screens/picker-source'
import { answer, startFilters } from './conditions'
import { chooseFilter, setPeriod } from './values'

// Default periods count from this day. In the leap year 2024 the month ends on the 29th, and seven
// days on is the 17th.
onDay('2024-02-10')

const period: FilterItem = {
  label: '日期',
  FieldName: 'Createtime',
  FilterType: 'dateRangepicker',
  datetype: 'date',
  defaultvalue: 'currentDate',
  Date_segment: '0-2',
}

/**
 * Only the first level has a default. The second starts at -1 with an empty text, so the summary
 * names the first level alone although both levels are sent.
 */
const product: FilterItem = {
  label: '产品',
  FieldName: 'ProductID',
  FilterType: 'datapicker',
  layer: 2,
  dic_type: 'Apidatalevel',
  dic_name: 'StockList',
  levelfield: [],
  levelparam: [
    { field: 'ProductTypeID', fieldname: 'ProductTypeID_Name', defaultvalue: -1, defaulttext: '全部类别', refer: true },
    { field: 'ProductID', fieldname: 'ProductID_Name', refer: true },
  ],
}

const picker = (more: Partial<FilterItem>) =>
  ({ label: '类型', FieldName: 'Type', FilterType: 'datapicker', dic_name: 'OutputType', ...more }) as FilterItem

describe('an unchanged filter panel sends', () => {
  // Each row holds the case's name, the item, the expected parameters and the expected texts. In
  // the hidden case, showlink points to a Type that has no value, and the period is sent all the
  // same.
  test.each<[string, FilterItem, object, ConditionText[]]>([
    ['this month', period, { Createtime: '2024-02-01 - 2024-02-29' }, ['2024-02-01 至 2024-02-29']],
    ['the next seven days', { ...period, Date_segment: '1-days7' }, { Createtime: '2024-02-10 - 2024-02-17' }, ['2024-02-10 至 2024-02-17']],
    ['nothing for a period without a default', { ...period, defaultvalue: undefined }, {}, []],
    ['all of a list', picker({ defaultvalue: -1, defaulttext: '全部类型' }), { Type: -1 }, [{ all: '全部类型' }]],
    ['a default code, also 0', picker({ defaultvalue: 0, defaulttext: '领用' }), { Type: 0 }, ['领用']],
    ['all of a list that is given by its text alone', picker({ defaultvalue: '全部类型' }), { Type: -1 }, [{ all: '全部类型' }]],
    ['all of two levels', product, { ProductTypeID: -1, ProductID: -1 }, [{ all: '全部类别' }]],
    ['the user in a fixed field', { label: '收银人', FieldName: 'Checker', FilterType: 'justshow', defaultvalue: 'Member' }, { Checker: 5 }, ['李护士']],
    ['the value of a hidden item', { ...period, showlink: 'Type', showvalue: 0 }, { Createtime: '2024-02-01 - 2024-02-29' }, ['2024-02-01 至 2024-02-29']],
    ['nothing for an empty keyword', { label: '姓名', FieldName: 'KeyWord', FilterType: 'keywords' }, {}, []],
  ])('%s', (_case, item, fliters, flitersMsg_List) => {
    // The list of texts must match in length, so an empty list means that no condition is shown.
    expect(answer([item], startFilters([item], session()))).toMatchObject({ fliters, flitersMsg_List })
  })
})

test('a panel starts with the conditions to change, except for those that the user may no longer choose', () => {
  const items = [picker({ defaultvalue: -1, defaulttext: '全部类型' }), period, { ...period, FieldName: 'Day', earliest: '2024-02-01' }, { label: '收银人', FieldName: 'Checker', FilterType: 'justshow', defaultvalue: 'Member' } as const]
  // Day begins one day before its earliest day, so the default month replaces it. Createtime has
  // no earliest day and keeps its old period. Checker 9 gives way to the user's own 5 because the
  // item is fixed.
  const entered = { Type: 2, Type_text: '领用', ...setPeriod(items[1]!, '2023-12-01', '2023-12-31'), ...setPeriod(items[2]!, '2024-01-31', '2024-02-02'), Checker: 9 }
  expect(answer(items, startFilters(items, session(), entered))).toMatchObject({
    fliters: { Type: 2, Createtime: '2023-12-01 - 2023-12-31', Day: '2024-02-01 - 2024-02-29', Checker: 5 },
    flitersMsg_List: ['领用', '2023-12-01 至 2023-12-31', '2024-02-01 至 2024-02-29', '李护士'],
  })
})

test('a period that ends before it starts, or not at all, is refused', () => {
  const data = startFilters([period], session())
  expect(answer([period], { ...data, ...setPeriod(period, '2024-02-03', '2024-02-02') })).toBe('筛选起始日期不可大于截至日期 !')
  // A period of a single day is valid: only a start after the end is refused.
  expect(answer([period], { ...data, ...setPeriod(period, '2024-02-03', '2024-02-03') })).toHaveProperty('fliters')
  // The panel starts with a whole month, so this also expects setPeriod to drop the default end
  // when none is given.
  expect(answer([period], { ...data, ...setPeriod(period, '2024-02-03') })).toBe('请选择截止日期')
})

test('choosing all of a type sends the type, choosing all types sends -1', () => {
  const types = [{ value: 1, text: '耗材', children: [{ value: 11, text: '手套' }] }]
  // The first choice is the "all" of the top level, the second is the type 耗材, whose children now
  // begin with their own "all".
  const [top, type] = withAll(types, { layer: 2, selectall: true, selectall_text: '全部类别', layerTopAll: true })
  expect(answer([product], chooseFilter(product, [type!, type!.children![0]!]))).toMatchObject({
    fliters: { ProductTypeID: 1, ProductID: -1 },
    flitersMsg_List: [{ all: '全部耗材', of: '耗材' }],
  })
  // The top "all" has no second level to choose from, so an empty choice stands in for it and must
  // still give -1.
  expect(answer([product], chooseFilter(product, [top!, {}]))).toMatchObject({
    fliters: { ProductTypeID: -1, ProductID: -1 },
    flitersMsg_List: [{ all: '全部类别' }],
  })
  // The choices for "all" go into a copy: the given type still has just 手套.
  expect(types[0]!.children).toHaveLength(1)
})
