import { everybody } from '../common'
import type { FormItem } from '../form-types'
import { field, line, lines, small } from '../row-text'
import { cardTotals } from '../rows/sales'
import type { Area } from '../types'

/** A sold card's own fields, below what it is good for. */
export const cardSale: FormItem[] = [
  { label: '有效期', field_value: 'IsHaveExpire', field_text: 'IsHaveExpire_Name', showtype: 'datapicker', dic_name: 'PreferLength' },
  {
    label: '付款金额(￥)',
    field_value: 'PayMoney',
    showtype: 'inputedit',
    isnumber: true,
    nulltext: '请输入付款金额',
    checktype: ['require', 'price', 'numberRange:0-9999999', 'Maxpoint:2', 'noZero'],
    errorMsg: '付款金额: 请输入0~9999999的小数或整数（不含0），小数点后最多2位！',
  },
  { label: '支付方式', field_value: 'PayType', field_text: 'PayTypeName', showtype: 'datapicker', dic_name: 'PayTypeSales' },
  {
    label: '销售人',
    field_value: 'SaleStuffID',
    field_text: 'SaleStuffID_Name',
    showtype: 'datapicker',
    dic_type: 'CustomDic',
    dic_name: 'GetUserList',
    haveNulldata: 'asZero',
  },
  {
    label: '登记时间',
    field_value: 'Createtime',
    showtype: 'datepicker',
    datetype: 'datetime',
    checktype: ['datetime', 'require'],
    errorMsg: '请选择正确的登记时间！',
    isAuth_edit: 'SetPayMoneyTime',
    isSubmit: true,
  },
  { label: '备注', field_value: 'Note', showtype: 'textedit' },
]

/** Discount cards that members bought. */
export const PreferType = {
  page_list: {
    title: '优惠卡销售',
    defaultMsg: '今日无优惠卡销售',
    btn_add: true,
    btn_seach: true,
    list_tap: true,
    authset: everybody('btn_add', 'btn_seach', 'list_tap'),
    listApiname: 'PreferList',
    is_OrgID: true,
    defliters: [{ field_key: 'Createtime', field_value: 'currentDate', Date_segment: '1-1' }],
    fliterlist: [
      { label: '销售时间', FieldName: 'Createtime', FilterType: 'dateRangepicker', datetype: 'date', defaultvalue: 'currentDate', Date_segment: '1-1' },
    ],
    draw: (row, show) => {
      const isReturned = Number(row.Flag) === 1
      const uses = `${row.PayMoney ?? 0}元 (${row.LeftValue ?? 0}/${row.PreferValue ?? 0}次)`
      return lines(
        line(
          [(isReturned ? '【退】' : '') + show.ellipsis_small(row.PreferTypeName || row.PreferName), small(`（${field(row, 'CustomerName')}）`, 'grey')],
          small(isReturned ? `退：${row.ReturnMoney ?? 0}元` : uses, 'grey'),
        ),
        line(show.getdate(row.Createtime), row.SaleStuffID ? `销售：${field(row, 'SaleStuffID_Name')}` : ''),
      )
    },
    footer: cardTotals,
    addstep: { steptemplate: 'app/otherlogics/PreferTypeSale_New' },
    nextstep: { steptemplate: 'app/otherlogics/preferInfo' },
  },

  PreferTypeSale_New: {
    title: '新增优惠卡',
    info_edit: true,
    updateApiname: 'PreferNew',
    tellsReply: true,
    form_item: cardSale,
  },
} satisfies Area
