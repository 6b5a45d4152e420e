/*
 * Describes the screens around a member as configuration: the list with its search, three
 * registration forms, the editable details, and the lists of recharges, payments and card
 * purchases. The form fields are constants that the forms share. A form takes a constant as it is
 * or spreads it into a new object with overrides, so a change to a constant reaches the forms that
 * don't override that property. The list screens pair an API name with a `draw` function that
 * turns one row into lines of text.
 */
import { dayOf } from '../../lib/dates'
import type { FormItem } from '../form-types'
import { aside, field, line, lines, small } from '../row-text'
import type { DrawRow } from '../row-types'
import { feeSheet, listedSheetPage } from '../rows/fees'
import { Customer_useList_List, RechargeRecord_List } from '../rows/member'
import { elsewhere } from '../rows/organisation-line'
import { cardName } from '../rows/sales'
import type { Area } from '../types'
import { memberFilters } from './member-filters'

/**
 * The limit of 30 characters holds in the registration forms. `Customer_message` replaces
 * `checktype` as a whole and keeps just `require`.
 */
const name: FormItem = {
  label: '会员姓名',
  field_value: 'CustomerName',
  showtype: 'inputedit',
  checktype: ['require', 'StrMaxLength:30'],
  errorMsg: '会员姓名: 请最多输入30个字符，不可为空！',
}
/**
 * `Customer_message` changes the label and the message and adds `isAuth_edit`, but keeps both
 * checks from here.
 */
const mobile: FormItem = {
  label: '手机号码',
  field_value: 'Mobile',
  showtype: 'inputedit',
  checktype: ['require', 'phone'],
  errorMsg: '手机号码: 请输入11位数字手机号码，不可为空！',
}
/**
 * Without `require` among the checks the field may stay empty, as the message says.
 */
const email: FormItem = {
  label: 'Email',
  field_value: 'Email',
  showtype: 'inputedit',
  checktype: ['StrMaxLength:100', 'email'],
  errorMsg: 'Email: 请输入最多100个字符或者为空！',
}
/**
 * The forms with this field also set `DiscountNum` to its name; `Customer_add2` has neither. The
 * preset of 100 suits a new member. `Customer_message` loads an existing one and therefore sets
 * `defaultvalue` to undefined, which overrides the spread.
 */
const discount: FormItem = {
  label: '会员折扣 (%)',
  field_value: 'Discount',
  showtype: 'inputedit',
  isnumber: true,
  checktype: ['require', 'int', 'numberRange:0-100'],
  errorMsg: '会员折扣: 请输入0~100之间的整数，不可为空！',
  defaultvalue: '100',
}
/**
 * `Customer_message` sets `checktype` to undefined on purpose of the spread: leaving the property
 * out there would keep the length check.
 */
const otherContact: FormItem = {
  label: '其他联系方式',
  field_value: 'OtherContactWay',
  showtype: 'inputedit',
  checktype: ['StrMaxLength:100'],
  errorMsg: '其他联系方式: 请输入最多100个字符或者为空！',
}
/**
 * Carries no check of its own. `Customer_add` adds a limit of 200 characters by spreading, while
 * the other forms take it unchanged.
 */
const note: FormItem = {
  label: '备注',
  field_value: 'Note',
  showtype: 'textedit',
  group_no: 1,
}

/**
 * Draws one purchase of a discount card. `Flag` 1 marks a return, which changes both the prefix of
 * the card's name and the amount beside it.
 */
const Customer_PreferBuy_List: DrawRow = (row, { session }) => {
  const isReturned = row.Flag === 1
  // A return shows the money given back, such as `退: 50元`. A purchase shows the price, then what
  // is left of the card's total: `PayMoney` 300, `LeftValue` 7 and `PreferValue` 10 give `300元
  // (7/10次)`.
  const money = isReturned
    ? `退: ${field(row, 'ReturnMoney')}元`
    : `${field(row, 'PayMoney')}元 (${field(row, 'LeftValue')}/${field(row, 'PreferValue')}次)`
  // `SaleStuffID` decides whether a seller is named, so an ID of 0, null or undefined gives `无销售`,
  // whatever the name field holds.
  return lines(
    line((isReturned ? '【退】' : '') + cardName(row), money),
    line(
      small(dayOf(row.Createtime)),
      aside(row.SaleStuffID ? `销售: ${field(row, 'SaleStuffID_Name')}` : '无销售'),
    ),
    elsewhere(row, session),
  )
}

/** The clinic's members. */
export const Customer = {
  page_list: {
    title: '会员中心',
    defaultMsg: '今日无登记会员',
    listApiname: 'CustomerList',
    defliters: [
      { field_key: 'QueryType', field_value: 0, msgText: '按登记时间查询' },
      { field_key: 'Createtime', field_value: 'currentDate', Date_segment: '1-1' },
    ],
    fliterlist: memberFilters,
    filterPage_title: '会员查询',
    // The source is drawn from `CustomSource_Name`, its readable text, while the search filters by
    // the code in `CustomSource`.
    draw: (row) => lines(
      line(field(row, 'CustomerName'), small(field(row, 'Mobile'), 'grey')),
      line(small(dayOf(row.Createtime), 'grey'), small(field(row, 'CustomSource_Name'), 'grey')),
    ),
    addstep: { steptemplate: 'app/common/comm_add', screen: 'otherlogics.Customer.Customer_add' },
    nextstep: { steptemplate: 'app/otherlogics/Customer_info' },
  },

  Customer_add: {
    title: '会员登记',
    info_edit: true,
    updateApiname: 'CustomerNew',
    DiscountNum: 'Discount',
    form_item: [
      name, mobile, email, discount, otherContact,
      { ...note, checktype: ['StrMaxLength:200'], errorMsg: '备注: 请输入最多200个字符或者为空！' },
    ],
  },

  /** Creates a member account for a guest. */
  bindingMe: {
    title: '会员登记',
    info_edit: true,
    updateApiname: 'CustomerNew',
    DiscountNum: 'Discount',
    tellsReply: true,
    form_item: [name, mobile, email, { ...discount, nulltext: '请输入0-100的整数' }, otherContact, note],
  },

  /** Opened with the recommending member. */
  Customer_add2: {
    title: '推荐新会员',
    info_edit: true,
    updateApiname: 'CustomerNew',
    form_item: [
      name, mobile, email, otherContact,
      { label: '推荐会员', field_value: 'FromMember', field_text: 'FromMember_Name', showtype: 'justshow', isSubmit: true },
      note,
    ],
  },

  Customer_message: {
    title: '会员基本信息',
    info_edit: true,
    authset: { info_edit: 'CustomerEditAndDelete' },
    getinfoApiname: 'CustomerInfo',
    updateApiname: 'CustomerUpdate',
    DiscountNum: 'Discount',
    form_item: [
      { ...name, checktype: ['require'], errorMsg: '请输入会员姓名，不可为空' },
      { ...mobile, isAuth_edit: 'ViewMobile', label: '绑定手机号', errorMsg: '请输入正确的手机号码，不可为空' },
      { label: '会员编号', field_value: 'CustomerCode', showtype: 'justshow' },
      email,
      { ...otherContact, checktype: undefined },
      { ...discount, defaultvalue: undefined },
      { label: '创建方式', field_value: 'CustomSource_Name', showtype: 'justshow' },
      { label: '该会员的推荐人', field_value: 'FromMember', field_text: 'FromMember_Name', showtype: 'justshow' },
      note,
    ],
  },

  // The records of one member in all organisations
  RechargeRecord_List: {
    title: '预付费充值记录',
    defaultMsg: '该会员暂无充值记录',
    listApiname: 'PrepaySaleList',
    isOrgID_1: true,
    draw: RechargeRecord_List,
    nextstep: { steptemplate: 'app/otherlogics/PrepaySale_info' },
  },
  /** Payments from the balance. */
  useList: {
    title: '预付费使用记录',
    defaultMsg: '该会员暂无使用记录',
    listApiname: 'FeeList',
    listfliter: { PrepayFlag: 1 },
    isOrgID_1: true,
    draw: Customer_useList_List,
    prepare: feeSheet,
    open: listedSheetPage,
  },
  /** Payments with points. */
  FeePayUse_List: {
    title: '会员积分使用记录',
    defaultMsg: '无使用记录',
    listApiname: 'FeeList',
    listfliter: { UsePointsFlag: 1 },
    isOrgID_1: true,
    // Null or undefined counts as 0 here, so the line never reads `undefined分`. A row with
    // `Points` 200 and `Money` 20 gives `使用：200分` and `兑换：20元`. The rows come from the same
    // `FeeList` as those of `useList`; the flag in `listfliter` tells the two lists apart.
    draw: (row, { session }) =>
      lines(
        line(dayOf(row.Createtime), field(row, 'PatientName')),
        line(small(`使用：${row.Points ?? 0}分`), small(`兑换：${row.Money ?? 0}元`)),
        elsewhere(row, session),
      ),
  },
  PreferBuy_records: {
    title: '优惠卡购买记录',
    defaultMsg: '该会员暂无购买记录',
    listApiname: 'PreferList',
    isOrgID_1: true,
    draw: Customer_PreferBuy_List,
    nextstep: { steptemplate: 'app/otherlogics/preferInfo' },
  },
} satisfies Area
