/*
 * Supplies form fields for sales, with the stored name or the label as a parameter where the forms
 * differ. A change here reaches the forms that use them, unless they override the property.
 */
import type { FormItem } from '../form-types'

// The common fields of recharges, discount cards and fee sheets.

/** The member who buys. */
export const buyer: FormItem = {
  label: '会员',
  field_value: 'CustomerID',
  field_text: 'CustomerName',
  showtype: 'Customerselect',
  showfield: ['Mobile'],
  defaulttext: '请选择',
  checktype: ['require'],
  errorMsg: '您还没有选择会员',
}

/**
 * The range includes 0, so `noZero` is what keeps it out.
 */
export const paidAmount = (field_value: string): FormItem => ({
  label: '付款金额(￥)',
  field_value,
  showtype: 'inputedit',
  isnumber: true,
  isMoney: true,
  checktype: ['require', 'price', 'numberRange:0-9999999', 'Maxpoint:2', 'noZero'],
  errorMsg: '付款金额: 请输入0~9999999的小数或整数（不含0），小数点后最多2位！',
})

/**
 * The text's name is derived: `seller('StuffID')` shows `StuffID_Name`.
 */
export const seller = (field_value: string): FormItem => ({
  label: '销售人',
  field_value,
  field_text: `${field_value}_Name`,
  showtype: 'datapicker',
  dic_type: 'CustomDic',
  dic_name: 'GetUserList',
  haveNulldata: true,
})

/**
 * Just the label varies; the time is stored as `Createtime` regardless.
 */
export const soldAt = (label: string): FormItem => ({
  label,
  field_value: 'Createtime',
  showtype: 'datepicker',
  datetype: 'datetime',
  checktype: ['datetime', 'require'],
  isAuth_edit: 'SetPayMoneyTime',
  isSubmit: true,
})
