/*
 * Describes the pages of a cash book as data: one to add an entry, one to view, change or delete
 * it, and one to maintain the categories. The first two are built from the same field list, so a
 * changed check or label applies to both. The add page fills in defaults such as today's date and
 * payment in cash, while the detail page rearranges the fields. Changing a stored entry is open to
 * holders of KeepAccountsEdit and to its handler, approver or creator, whose ids are compared
 * strictly with the user's.
 */
import type { Session } from '../../core/session'
import { hasRight } from '../../records/rights'
import { onePhoto, withDefaults } from '../common'
import type { FormItem } from '../form-types'
import type { Row } from '../row-types'
import type { Area } from '../types'

/**
 * The order matters, because the first four fields are taken out by position below: category, day,
 * amount, note. The detail page puts them back as category, amount, note, day, followed by the
 * rest. A field inserted among these four would shift the names and scramble that page, so add new
 * ones after the note. The category picker has two levels, with levelparam and levelfield in the
 * same order: first income or expense, then the category within it. An amount of 12.5 passes the
 * checks, 0 fails noZero and 12.345 fails Maxpoint:2.
 */
const entry: FormItem[] = [
  {
    label: '记账类型',
    field_value: 'Type',
    field_text: 'Type_Name',
    showtype: 'datapicker',
    layer: 2,
    dic_type: 'Apidatalevel',
    dic_name: 'KeepAccountsTypeList',
    levelparam: [
      { field: 'InComeOrExpensesFlag', fieldname: 'InComeOrExpensesFlag_Name', refer: true },
      { field: 'Type', fieldname: 'Type_Name', refer: true },
    ],
    levelfield: [
      { valuefield: 'InComeOrExpensesFlag', namefield: 'InComeOrExpensesFlag_Name', label: '记账类型' },
      { valuefield: 'ID', namefield: 'KeepAccountsName', label: '记账类别' },
    ],
    checktype: ['require'],
    errorMsg: '请选择记账类型',
  },
  { label: '收支日期', field_value: 'DailyDate', showtype: 'datepicker', checktype: ['date', 'require'] },
  {
    label: '金额',
    field_value: 'TotalMoney',
    showtype: 'inputedit',
    isnumber: true,
    checktype: ['require', 'price', 'numberRange:0-9999999', 'Maxpoint:2', 'noZero'],
    errorMsg: '金额: 请输入0~9999999的小数或整数（不含0），小数点后最多2位！',
  },
  { label: '说明', field_value: 'InOrExNote', showtype: 'textedit' },
  { label: '支付方式', field_value: 'PayType', field_text: 'PayType_Name', showtype: 'datapicker', dic_name: 'PayTypeSales', checktype: ['require'] },
  { label: '经手人', field_value: 'Operator', field_text: 'Operator_Name', showtype: 'datapicker', dic_type: 'CustomDic', dic_name: 'GetUserList', checktype: ['require'] },
  { label: '批准人', field_value: 'ChargePerson', field_text: 'ChargePerson_Name', showtype: 'datapicker', dic_type: 'CustomDic', dic_name: 'GetUserList', checktype: ['require'] },
  { label: '凭证', field_value: 'CertificateFile', showtype: 'Photo', group_no: 1, upsetting: onePhoto },
]

/** Stored entries show the purpose before the day. */
const [type, day, amount, what, ...others] = entry

/** Whether the user wrote, handled or approved the entry, or may see all of them. */
const mayChangeEntry = (entry: Row, { rights, user }: Session): boolean =>
  hasRight(rights, 'KeepAccountsEdit') ||
  [entry.Operator, entry.ChargePerson, entry.CreateUser].includes(user.UserID)

/** The book of daily income and expenses, and the categories of its entries. */
export const KeepAccount = {
  page_add: {
    title: '账务登记',
    info_edit: true,
    updateApiname: 'KeepAccountsNew',
    imgType: '_m',
    form_item: withDefaults(entry, {
      DailyDate: 'currentDate', TotalMoney: 1, PayType: [0, '现金'], Operator: 'Member', ChargePerson: 'Member',
    }),
  },

  page_info: {
    title: '账务详情',
    info_edit: true,
    btn_del: true,
    authset: { info_edit: 'KeepAccountsEdit', btn_del: 'KeepAccountsEdit' },
    getinfoApiname: 'KeepAccountsInfo',
    updateApiname: 'KeepAccountsUpdate',
    delApiname: 'KeepAccountsDelete',
    imgType: '_m',
    form_item: [type!, amount!, what!, day!, ...others],
    mayChange: mayChangeEntry,
  },

  KeepType_set: {
    title: '收支类别设置',
    infotitle_add: '记账类型',
    setstep: { field_value: { left: '收支类别', right: '' } },
    listApiname: 'KeepAccountsTypeList',
    list_item: { label: { type: 'field', value: 'KeepAccountsName' }, label_value: { type: 'text', value: '详情' } },
    addstep: {
      Inlayer: true,
      field_value: 'KeepAccountsName',
      boxtitle: '添加类型',
      boxmsg: '请输入',
      checktype: ['require', 'StrMaxLength:30'],
      errorMsg: '请最多输入30个字符，不可为空',
    },
    NewApiname: 'KeepAccountsTypeNew',
    nextstep: {
      isEdit: true,
      label: '收支类别设置',
      field_value: 'KeepAccountsName',
      checktype: ['require', 'StrMaxLength:30'],
      errorMsg: '请最多输入30个字符，不可为空！',
      extras_fields: ['ID'],
      btn_del: true,
      delOpt: { delApiname: 'KeepAccountsTypeDelete' },
    },
    editApiname: 'KeepAccountsTypeUpdate',
  },
} satisfies Area
