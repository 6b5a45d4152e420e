/*
 * Describes the list of goods receipts, the form for a new one and the page of a stored one. Both
 * forms share the item fields and recalculate the total through totalOf. Its first run on a loaded
 * receipt only remembers quantity and price, so a stored total stays until one of them changes.
 */
import { dayOf, get_currentDate } from '../../lib/dates'
import { isVoid, receiptStates } from '../../records/goods-receipt'
import { withDefaults } from '../common'
import { choiceFilter, daysFilter } from '../filters'
import type { FormItem } from '../form-types'
import { field, line, lines, small } from '../row-text'
import { fromPurchase, stockTotal } from '../rows/stock'
import type { Area } from '../types'
import { cost, origin, totalOf } from './goods-fields'

/**
 * Num and InPrice must match the names given to totalOf in both forms, or the total no longer
 * follows its factors. The least quantity is 0.01, which rules out 0 but allows goods by weight.
 */
const items: FormItem[] = [...cost(['入库数量', 'Num', 0.01], 'InPrice'), ...origin]

/** Goods receipts. */
export const InStorage = {
  page_list: {
    title: '入库',
    defaultMsg: '无入库记录',
    authset: { btn_add: 'InStorage' },
    listApiname: 'InStorageList',
    is_OrgID: true,
    filterPage_title: '入库查询',
    fliterlist: [
      choiceFilter('库存类别', 'ProductTypeID', '全部类别', { dic_type: 'Apidata', dic_name: 'ProductTypeList', dic_field: 'ProductTypeName' }),
      choiceFilter('状态', 'InStatus', '全部状态', { dic_type: 'GetDictionary_Custom', choices: receiptStates }),
      daysFilter('入库时间', 'Createtime'),
    ],
    // Voided receipts stay in the list, marked in red.
    draw: (row) =>
      lines(
        line(
          [`${field(row, 'ProductID_Name')} `, small(field(row, 'style'), 'grey')],
          `数量:${field(row, 'Num')}`,
        ),
        line(
          [isVoid(row) && small('【作废】', 'red'), small(dayOf(row.Createtime)), fromPurchase(row)],
          small(`入库人：${field(row, 'CreateUser')}`),
        ),
      ),
    footer: (reply) => `合计记录数: ${reply.records || 0}，${stockTotal(reply)}`,
    addstep: { steptemplate: 'app/otherlogics/InStorage_add' },
    nextstep: { steptemplate: 'app/otherlogics/InStorage_info' },
  },

  InStorage_add: {
    title: '产品入库',
    info_edit: true,
    updateApiname: 'InStorageNew',
    selectProduct: { label: '入库产品', field_value: 'ProductID', field_text: 'ProductName', nulltext: '选择产品' },
    form_item: withDefaults(items, { ExpiredDateFlag: 1 }),
    derive: totalOf('Num', 'InPrice'),
    // Compares the dates as text, which follows the calendar because year, month and day come in
    // that order with leading zeros: '2026-03-09' sorts before '2026-03-10'. Today is refused, an
    // empty date passes.
    fault: ({ ExpireDate }) => (ExpireDate && String(ExpireDate) <= get_currentDate() ? { fault: '有效期: 请选择今天以后的日期！', field: 'ExpireDate' } : undefined),
  },

  InStorage_edit: {
    title: '入库详情',
    info_edit: true,
    getinfoApiname: 'InStorageInfo',
    updateApiname: 'InStorageUpdate',
    // A voided receipt can still be opened, but no longer changed.
    mayChange: (receipt) => !isVoid(receipt),
    form_item: [
      // The page adds `packing` to the record.
      { label: '入库产品', showtype: 'CustomeLine', rightfield: ['ProductID_Name', 'packing'] },
      ...items,
      { label: '状态', field_value: 'InStatus', field_text: 'InStatus_Name', showtype: 'justshow', marginTop: true },
      { label: '入库人', field_value: 'CreateUser', field_text: 'CreateUser_Name', showtype: 'justshow' },
      { label: '入库时间', field_value: 'Createtime', showtype: 'justshow' },
    ],
    derive: totalOf('Num', 'InPrice'),
  },
} satisfies Area
