/*
 * Sets up the filter conditions for four views of issued stock: orders, order items and two kinds
 * of figures. Each view is an entry in one table with its title, date field and filter items, and
 * `useIssueFilter` passes the chosen entry on to `useConditions`. The `day` of an entry is also
 * the field of one of its date filters, so the initial span of one day lands on a condition that
 * the user can change.
 */
import { choiceFilter, daysFilter } from '../../config/filters'
import type { FilterItem } from '../../config/filter-types'
import type { PickerSource } from '../../config/form-types'
import { today } from '../../core/today'
import { oneDay, spanText } from '../../records/day-span'
import { useConditions } from '../../ui/conditions'

const staff = { dic_type: 'CustomDic', dic_name: 'GetUserList' } as const satisfies PickerSource
const receiver = choiceFilter('领用人', 'Receiver', '所有领用人', staff)
const issuer = choiceFilter('出库人', 'Outputer', '所有出库人', staff)

/** A filter by class of goods or by product. */
const goodsFilter = (label: string, dic_name: 'ProductList' | 'StockList', namefield: string, levels: readonly [string, string]): FilterItem => ({
  ...choiceFilter(label, 'ProductID', '全部类别', {
    dic_type: 'Apidatalevel',
    dic_name,
    isResetFliter: true,
    fliter: {},
    levelfield: [
      { valuefield: 'ProductTypeID', namefield: 'ProductTypeName', label: levels[0] },
      { valuefield: 'ID', namefield, label: levels[1] },
    ],
  }),
  layer: 2,
  layerTopAll: true,
  levelparam: [
    { field: 'ProductTypeID', fieldname: 'ProductTypeID_Name', defaultvalue: -1, defaulttext: '全部类别', refer: true },
    { field: 'ProductID', fieldname: 'ProductID_Name', refer: true },
  ],
})

/**
 * The text for all types is a parameter because the orders say 所有类型 and the figures 所有出库类型.
 */
const kind = (all: string) => choiceFilter('出库类型', 'OutputType', all, { dic_name: 'OutputType' })
const issuedOn = daysFilter('出库时间', 'OutputTime')
// The statistics use the name of the stock item.
const stockItem = goodsFilter('库存类别', 'StockList', 'ProductID_Name', ['大类', '小类'])

interface List {
  title: string
  /** The date field, whose initial value is today. */
  day: string
  items: readonly FilterItem[]
  /** The text for all entries. */
  all?: string
}

/**
 * `satisfies` checks the entries against `List` but keeps their keys, so `useIssueFilter` accepts
 * just these names.
 */
const lists = {
  orders: {
    title: '查询出库记录',
    day: 'Createtime',
    items: [
      kind('所有类型'),
      choiceFilter('出库状态', 'OutputStatus', '所有状态', { dic_name: 'OutputStatus' }),
      { ...receiver, showlink: 'OutputType', showvalue: 4 },
      // Orders in these states have no issuer yet.
      { ...issuer, showlink: 'OutputStatus', showvalue: [0, 1] },
      daysFilter('出库时间', 'Createtime'),
    ],
  },
  lines: { title: '查询出库明细', day: 'OutputTime', items: [issuedOn, goodsFilter('库存类型', 'ProductList', 'ProductName', ['类型', '产品']), receiver, issuer] },
  used: { title: '领用查询', day: 'OutputTime', all: '全部类别', items: [stockItem, kind('所有出库类型'), issuedOn] },
  sold: { title: '销售出库查询', day: 'OutputTime', all: '全部类别', items: [stockItem, issuedOn] },
} as const satisfies Record<string, List>

/** The filter for orders, items or figures, initially today's. */
export function useIssueFilter(of: keyof typeof lists) {
  // Widens the entry to `List`, because `all` can't be read from the union of the literal types:
  // `orders` and `lines` don't have it.
  const { title, day, items, all }: List = lists[of]
  return useConditions({
    title,
    items: () => items,
    // Reads `today` at each call, so a reset after midnight uses the new day. On day D, `used`
    // starts with the texts 【全部类别】 and 【D 至 D】, `orders` with the second one only.
    initial: () => ({ fliters: { [day]: spanText(oneDay(today.value)) }, texts: [...all ? [{ all: `【${all}】` }] : [], `【${today.value} 至 ${today.value}】`] }),
  })
}
