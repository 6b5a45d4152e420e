/*
 * Configures the recharges of members' balances: a list with totals, a form for a new recharge, a
 * form to change one, and a read-only refund. `payment` builds the fields that both forms share,
 * but under different names: the new form stores `PrepayMoney` and `PayType`, the other
 * `OriginalPrepayMoney` and `PayTypeID`. When a change is saved, `alsoSent` turns the latter back
 * into the former, so the field names and that mapping have to be changed together.
 */
import { minuteOf } from '../../lib/dates'
import { isCancelled } from '../../records/cards'
import { movementKinds, overpaid } from '../../records/prepaid'
import { hidden, withDefaults } from '../common'
import { choiceFilter, daysFilter } from '../filters'
import type { FormItem } from '../form-types'
import { aside, field, line, lines, small } from '../row-text'
import { total } from '../rows/sales'
import type { Area } from '../types'
import { buyer, paidAmount, seller, soldAt } from './sale-fields'

/**
 * Here `PayType` holds the code and `PayType_Name` the text. `PrepayType_edit` overrides both
 * names, so in that form the code is in `PayTypeID` and `PayType` is the text.
 */
const payType: FormItem = { label: '支付方式', field_value: 'PayType', field_text: 'PayType_Name', showtype: 'datapicker', dic_name: 'PayTypeSales', checktype: ['require'] }

/** The amount and method of a recharge's payment, and the seller. */
const payment = (amount: string, how = payType): FormItem[] => [
  paidAmount(amount),
  how,
  { label: '付款人', field_value: 'PayMoneyPerson', showtype: 'inputedit' },
  seller('StuffID'),
  soldAt('充值时间'),
  { label: '备注', field_value: 'Note', showtype: 'textedit', group_no: 1 },
]

/** Recharges of members' balances, and refunds. */
export const PrepaySale = {
  page_list: {
    title: '预付费充值',
    defaultMsg: '今日无充值记录',
    listApiname: 'PrepaySaleList',
    is_OrgID: true,
    defliters: [{ field_key: 'Createtime', field_value: 'currentDate', Date_segment: '1-1' }],
    fliterlist: [
      daysFilter('充值时间', 'Createtime'),
      choiceFilter('类别', 'PrepayIO', '所有类别', { dic_type: 'GetDictionary_Custom', choices: movementKinds }),
    ],
    // The second line names the seller if there is one and the type of prepayment otherwise. The
    // number 0, which the new form presets as `无`, is falsy and so leads to the type.
    draw: (row) => {
      // The same test decides in `PrepayType_edit` whether a recharge may be changed, so the red
      // mark and that rule agree.
      const isGone = isCancelled(row)
      return lines(
        line(field(row, 'CustomerName'), `${field(row, 'PrepayIO_Name')} ￥${row.OriginalPrepayMoney ?? 0}`),
        line(
          [small(minuteOf(row.Createtime)), isGone && small(' 已取消', 'red')],
          aside(row.StuffID ? `销售：${field(row, 'StuffID_Name')}` : field(row, 'PrepayTypeID_Name')),
        ),
      )
    },
    // The totals are taken from the reply and not added up from the rows. The second label begins
    // with a comma because the two texts are joined directly.
    footer: (reply) =>
      total('合计实收：', reply.TotalPrepayMoney) + total('，合计赠送：', reply.TotalFeeMoney),
    addstep: { steptemplate: 'app/otherlogics/PrepayType_List' },
    nextstep: { steptemplate: 'app/otherlogics/PrepaySale_info' },
  },

  PrepayType_Info: {
    title: '预付费充值',
    info_edit: true,
    updateApiname: 'PrepaySaleNew',
    form_item: [
      { ...buyer, defaulttext: '请选择会员' },
      ...withDefaults(payment('PrepayMoney'), { PayType: 'firstData', StuffID: [0, '无'], Createtime: 'currentTimes' }),
    ],
  },

  PrepayType_edit: {
    title: '修改充值',
    info_edit: true,
    getinfoApiname: 'PrepaySaleInfo',
    updateApiname: 'PrepaySaleUpdate',
    successMsg: '充值成功!',
    // Answers false for a cancelled recharge.
    mayChange: (record) => !isCancelled(record),
    form_item: [
      // Shown above the form.
      ...hidden('CustomerID', 'PrepayTypeID', 'PrepayMoney'),
      { label: '赠送金额(元)', field_value: 'FreeMoney', showtype: 'inputedit', isnumber: true, showlink: 'PrepayTypeID', linkShows: true, nulltext: '请输入赠送金额' },
      ...payment('OriginalPrepayMoney', { ...payType, field_value: 'PayTypeID', field_text: 'PayType' }),
    ],
    // The paid amount is compared with the price just for a recharge that has a `PrepayTypeID`;
    // with 0, null or undefined `overpaid` isn't called. The type and the price come from the
    // hidden fields of this form, the paid amount from the visible one.
    fault: ({ PrepayTypeID, PrepayMoney, OriginalPrepayMoney }) => {
      const fault = PrepayTypeID ? overpaid(OriginalPrepayMoney, PrepayMoney) : undefined
      // Besides the text, the result names the field that the fault belongs to. Undefined means
      // that there is none.
      return fault ? { fault, field: 'OriginalPrepayMoney' } : undefined
    },
    // The server expects the paid amount under the name of the price.
    alsoSent: ({ OriginalPrepayMoney: PrepayMoney, PayTypeID: PayType }, { CustomerID, FreeMoney }) =>
      ({ CustomerID, FreeMoney: FreeMoney || 0, PrepayMoney, PayType, OriginalPrepayMoney: undefined, PayTypeID: undefined }),
  },

  /** A refund to a member, read-only. */
  Customer_Prereturn: {
    title: '会员退费',
    getinfoApiname: 'PrepaySaleInfo',
    Explain_content: '注：退费后不再享有折扣优惠。',
    form_item: [
      { label: '会员：', showtype: 'CustomeLine', labelfield: ['CustomerName'], rightfield: ['Mobile'], rightbefore: [{ prefix: '电话：' }] },
      { label: '退费金额', field_value: 'PrepayMoney', showtype: 'justshow' },
      { label: '退费人', field_value: 'PayMoneyPerson', showtype: 'justshow' },
      { label: '退费时间', field_value: 'Createtime', showtype: 'justshow' },
      { label: '备注', field_value: 'Note', showtype: 'justshow', group_no: 1 },
    ],
  },
} satisfies Area
