import { everybody } from '../common'
import type { FormItem } from '../form-types'
import { Customer_PreferBuy_List, RechargeRecord_List } from '../rows/member'
import { membersCardSale, membersPrepaidSale } from '../rows/sales'
import type { Area } from '../types'

const member: FormItem[] = [
  {
    label: '会员姓名',
    field_value: 'CustomerName',
    showtype: 'inputedit',
    checktype: ['require', 'StrMaxLength:30'],
    errorMsg: '会员姓名: 请最多输入30个字符，不可为空！',
  },
  {
    label: '手机号码',
    field_value: 'Mobile',
    showtype: 'inputedit',
    checktype: ['require', 'phone'],
    errorMsg: '手机号码: 请输入11位数字手机号码，不可为空！',
  },
  {
    label: 'Email',
    field_value: 'Email',
    showtype: 'inputedit',
    checktype: ['StrMaxLength:100', 'email'],
    errorMsg: 'Email: 请输入最多100个字符或者为空！',
  },
  {
    label: '会员折扣 (%)',
    field_value: 'Discount',
    showtype: 'inputedit',
    isnumber: true,
    checktype: ['require', 'int', 'numberRange:0-100'],
    errorMsg: '会员折扣: 请输入0~100之间的整数，不可为空！',
    defaultvalue: '100',
  },
  {
    label: '其他联系方式',
    field_value: 'OtherContactWay',
    showtype: 'inputedit',
    checktype: ['StrMaxLength:100'],
    errorMsg: '其他联系方式: 请输入最多100个字符或者为空！',
  },
  {
    label: '备注',
    field_value: 'Note',
    showtype: 'textedit',
    group_no: 1,
    checktype: ['StrMaxLength:200'],
    errorMsg: '备注: 请输入最多200个字符或者为空！',
  },
]

/** The clinic's members. */
export const Customer = {
  Customer_add: {
    title: '会员登记',
    info_edit: true,
    btn_del: false,
    updateType: 'altogether',
    updateApiname: 'CustomerNew',
    DiscountNum: 'Discount',
    form_item: member,
  },

  // Of one member, in all organisations
  RechargeRecord_List: {
    title: '预付费充值记录',
    defaultMsg: '该会员暂无充值记录',
    list_tap: true,
    authset: everybody('list_tap'),
    listApiname: 'PrepaySaleList',
    isOrgID_1: true,
    draw: RechargeRecord_List,
    prepare: membersPrepaidSale,
    nextstep: { steptemplate: 'app/otherlogics/PrepaySale_info' },
  },
  PreferBuy_records: {
    title: '优惠卡购买记录',
    defaultMsg: '该会员暂无购买记录',
    list_tap: true,
    authset: everybody('list_tap'),
    listApiname: 'PreferList',
    isOrgID_1: true,
    draw: Customer_PreferBuy_List,
    prepare: membersCardSale,
    nextstep: { steptemplate: 'app/otherlogics/preferInfo' },
  },
} satisfies Area
