/*
 * Configures two forms for goods that leave the stock: one registers an order, the other changes
 * or deletes it. They share the field constants and `goods`. The first presets receiver, time and
 * type through `withDefaults`, the second loads its values and shows the status as well. The goods
 * are an array within the form and are converted by `alsoSent` for sending.
 */
import { text } from '../../lib/text'
import { newOrderText, orderText, type OrderLine } from '../../records/stock-issue'
import { withDefaults } from '../common'
import type { FormItem } from '../form-types'
import type { Area } from '../types'

const receiver: FormItem = { label: '领用人', field_value: 'Receiver', field_text: 'Receiver_Name', showtype: 'datapicker', dic_type: 'CustomDic', dic_name: 'GetUserList', checktype: ['require'] }
const registered: FormItem = { label: '登记时间', field_value: 'Createtime', showtype: 'datepicker', datetype: 'datetime', checktype: ['require', 'datetime'] }
const kind: FormItem = { label: '出库类型', field_value: 'OutputType', field_text: 'OutputType_Name', showtype: 'datapicker', dic_name: 'OutputType', checktype: ['require'] }
const note: FormItem = { label: '备注', field_value: 'Note', showtype: 'textedit', group_no: 2 }

/**
 * The two forms differ in the message alone, hence the parameter.
 */
const goods = (errorMsg: string): FormItem => ({
  label: '出库项目',
  field_value: 'OutStorageDetail',
  showtype: 'selectListShow',
  group_no: 1,
  checktype: ['require'],
  errorMsg,
  // Five packs of masks read `口罩 5包`, with one item per line. No items give an empty string.
  inWords: (lines) => (lines as OrderLine[]).map(({ ProductName, Num, SaleUnit }) => text`${ProductName} ${Num}${SaleUnit}`).join('\n'),
})

/** Orders of goods by employees. They can be changed until they are submitted. */
export const OutStorage = {
  OutStorage_add: {
    title: '出库单登记',
    info_edit: true,
    updateApiname: 'OutStorageNew',
    // New orders need `newOrderText`, existing ones `orderText`. Both forms return the result
    // under the field's own name.
    alsoSent: (_params, { OutStorageDetail }) => ({ OutStorageDetail: newOrderText(OutStorageDetail as OrderLine[]) }),
    form_item: [
      ...withDefaults([receiver, registered, kind], { Receiver: 'Member', Createtime: 'currentTimes', OutputType: 'firstData' }),
      goods('出库项目不能为空,请选择'),
      note,
    ],
  },
  OutStorage_edit: {
    title: '出库单编辑',
    info_edit: true,
    getinfoApiname: 'OutStorageInfo',
    updateApiname: 'OutStorageUpdate',
    delApiname: 'OutStorageDelete',
    // The cast checks nothing, so the value has to be an array already.
    alsoSent: (_params, { OutStorageDetail }) => ({ OutStorageDetail: orderText(OutStorageDetail as OrderLine[]) }),
    form_item: [
      receiver,
      registered,
      kind,
      { label: '出库状态', field_value: 'OutputStatus', field_text: 'OutputStatus_Name', showtype: 'justshow', color: 'var(--ink-3)' },
      goods('出库项目不能为空'),
      note,
    ],
  },
} satisfies Area
