import { computed, shallowRef } from 'vue'
import { choiceFilter, daysFilter } from '../../config/filters'
import type { FilterItem } from '../../config/filter-types'
import type { PickerSource } from '../../config/form-types'
import type { Params } from '../../core/catalogue'
import { today } from '../../core/today'
import { oneDay, spanText } from '../../records/day-span'
import { withoutAll, type Conditions } from '../../records/patient-search'
import { pickConditions } from '../../ui/pick'

const staff = { dic_type: 'CustomDic', dic_name: 'GetUserList' } as const satisfies PickerSource
const receiver = choiceFilter('领用人', 'Receiver', '所有领用人', staff)
const issuer = choiceFilter('出库人', 'Outputer', '所有出库人', staff)

/** A class of goods, or one of its goods. */
const goods: FilterItem = {
  ...choiceFilter('库存类型', 'ProductID', '全部类别', {
    dic_type: 'Apidatalevel',
    dic_name: 'ProductList',
    isResetFliter: true,
    fliter: {},
    levelfield: [
      { valuefield: 'ProductTypeID', namefield: 'ProductTypeName', label: '类型' },
      { valuefield: 'ID', namefield: 'ProductName', label: '产品' },
    ],
  }),
  layer: 2,
  layerTopAll: true,
  levelparam: [
    { level: 1, field: 'ProductTypeID', fieldname: 'ProductTypeID_Name', defaultvalue: -1, defaulttext: '全部类别', refer: true },
    { level: 2, field: 'ProductID', fieldname: 'ProductID_Name', refer: true },
  ],
}

const lists = {
  orders: {
    title: '查询出库记录',
    day: 'Createtime',
    items: [
      choiceFilter('出库类型', 'OutputType', '所有类型', { dic_name: 'OutputType' }),
      choiceFilter('出库状态', 'OutputStatus', '所有状态', { dic_name: 'OutputStatus' }),
      { ...receiver, showlink: 'OutputType', showvalue: 4 },
      // Nobody has handed them out yet.
      { ...issuer, showlink: 'OutputStatus', showvalue: '0,1' },
      daysFilter('出库时间', 'Createtime'),
    ],
  },
  lines: { title: '查询出库明细', day: 'OutputTime', items: [daysFilter('出库时间', 'OutputTime'), goods, receiver, issuer] },
} as const satisfies Record<string, { title: string; day: string; items: readonly FilterItem[] }>

/** Which orders, or lines of orders, a list shows: those of today, until the user looks for others. */
export function useIssueFilter(of: keyof typeof lists) {
  const { title, day, items } = lists[of]
  const chosen = shallowRef<Conditions>()
  return {
    chosen,
    texts: computed(() => chosen.value?.texts ?? [`【${today.value} 至 ${today.value}】`]),
    params: (): Params => (chosen.value ? withoutAll(chosen.value.fliters) : { [day]: spanText(oneDay(today.value)) }),
    ask: () => pickConditions(title, items),
  }
}
