/*
 * Describes the settings screens for kinds of recharge and kinds of discount card. The steps are
 * mostly data: titles, the names of server calls and form fields. A list leads to its add and info
 * pages by screen name, so these names must match the keys of the areas below. The add and info
 * pages of an area build their forms with the same function, so a changed field or check reaches
 * both; new entries also get starting values from `withDefaults`.
 */
import type { LinkCheck } from '../../lib/linked-checks'
import { withDefaults } from '../common'
import type { ComponentStep } from '../component-types'
import type { FormItem } from '../form-types'
import type { Row } from '../row-types'
import type { Area } from '../types'

/**
 * Only the discount's label differs between the two pages. Each call builds new items, so the
 * defaults of the add page stay out of the info page. The payment has its range here, from 1 to
 * 9999999, but the bonus has no upper limit of its own, because that depends on the payment
 * entered.
 */
function prepayType(discountLabel: string): FormItem[] {
  return [
    {
      label: '类型',
      field_value: 'PrepayTypeName',
      showtype: 'inputedit',
      checktype: ['require', 'StrMaxLength:30'],
      errorMsg: '预付费名称: 请最多输入30个字符，不可为空！',
    },
    { label: '类型说明', field_value: 'Note', showtype: 'textedit' },
    {
      label: '要求充值 (元)',
      field_value: 'PrepayMoney',
      showtype: 'inputedit',
      isnumber: true,
      checktype: ['require', 'int', 'numberRange:1-9999999'],
      errorMsg: '充值金额: 请输入1~9999999的整数，不可为空',
    },
    {
      label: discountLabel,
      field_value: 'Discount',
      showtype: 'inputedit',
      isnumber: true,
      checktype: ['require', 'int', 'numberRange:0-100'],
      errorMsg: '折扣: 请输入0~100之间的整数，不可为空！',
    },
    {
      label: '赠送金额 (元)',
      field_value: 'FreeMoney',
      showtype: 'inputedit',
      isnumber: true,
      checktype: ['require', 'int'],
      errorMsg: '赠送金额: 请输入0~充值金额之间的整数！',
    },
    { label: '启用状态', field_value: 'CanBeSale', showtype: 'kzswitch' },
  ]
}

/**
 * Limits the bonus by the payment: for a payment of 100, a bonus of 100 passes and 101 does not.
 * The order of `pareValue` matters, since the first field is the one that must not be larger.
 */
const giftWithinPayment: LinkCheck = {
  Action: 'compare',
  nums: 2,
  type: 'number',
  pareValue: ['FreeMoney', 'PrepayMoney'],
  checktype: '<=',
  msg: '赠送金额: 请输入0~充值金额之间的整数！',
}

/** Kinds of recharge: the amount, the bonus and the discount. */
export const PrepayType = {
  page_list: {
    title: '预付费类型',
    listApiname: 'PrepayTypeList',
    addSign: { judgeParam: 'CanBeSale', judgeValue: 0, signParam: 'PrepayTypeName', signValue: '【停用】' },
    list_item: {
      label: { type: 'field', value: 'PrepayTypeName_sign', Filter: 'ellipsis' },
      label_value: { type: 'field', value: 'PrepayMoney', prefix: '￥' },
    },
    addstep: { steptemplate: 'app/common/comm_add', screen: 'settings.PrepayType.page_add' },
    nextstep: { steptemplate: 'app/common/comm_info', screen: 'settings.PrepayType.page_info' },
  },

  page_info: {
    title: '预付费设置',
    info_edit: true,
    btn_del: true,
    getinfoApiname: 'PrepayTypeInfo',
    updateApiname: 'PrepayTypeUpdate',
    delApiname: 'PrepayTypeDelete',
    DiscountNum: 'Discount',
    form_item: prepayType('收费折扣 (%)'),
    linkcheck: giftWithinPayment,
  },

  page_add: {
    title: '新增预付费类型',
    info_edit: true,
    updateApiname: 'PrepayTypeNew',
    DiscountNum: 'Discount',
    form_item: withDefaults(prepayType('享有折扣 (%)'), { PrepayMoney: 1, Discount: '100', FreeMoney: 0, CanBeSale: 1 }),
    linkcheck: giftWithinPayment,
  },
} satisfies Area

/**
 * One picker with two levels fills both DepartmentID and ServiceTypeNameID. The field with the
 * subcategory's name differs between the add and the info page, so the caller gives it. `follows`
 * is passed only for new cards; on the info page a changed category therefore leaves the card's
 * name alone.
 */
function cardType(subCategoryName: string, follows?: FormItem['follows']): FormItem[] {
  return [
    {
      label: '收费大类-收费小类',
      field_value: 'DepartmentID',
      field_text: 'Depart_Service_Name',
      showtype: 'datapicker',
      layer: 2,
      dic_type: 'CustomDic',
      dic_name: 'GetDepartment_ServiceType',
      levelparam: [
        { field: 'DepartmentID', fieldname: 'DepartmentID_Name', refer: true },
        { field: 'ServiceTypeNameID', fieldname: subCategoryName, refer: true },
      ],
      follows,
    },
    {
      label: '优惠卡名称',
      field_value: 'PreferName',
      showtype: 'inputedit',
      checktype: ['require'],
      errorMsg: '请输入优惠卡名称！',
    },
    {
      label: '可用次数',
      field_value: 'PreferValue',
      showtype: 'inputedit',
      checktype: ['require', 'int'],
      errorMsg: '可用次数: 请输入整数！',
    },
    {
      label: '售价',
      field_value: 'SaleMoney',
      showtype: 'inputedit',
      checktype: ['require', 'price'],
      errorMsg: '售价: 请输入正确格式！',
    },
    {
      label: '有效期',
      field_value: 'ExpiredDateFlag',
      field_text: 'ExpiredDateFlag_Name',
      showtype: 'datapicker',
      dic_name: 'PreferLength',
      nulltext: '无有效期',
    },
    { label: '优惠卡明细', field_value: 'PreferTypeDetail', showtype: 'textedit', isCurrentPageEdit: true },
    {
      label: '设置人',
      field_value: 'CreateUser',
      field_text: 'CreateUser_Name',
      showtype: 'datapicker',
      dic_type: 'CustomDic',
      dic_name: 'GetUserList',
    },
    {
      label: '适用范围',
      field_value: 'PreferScope',
      field_text: 'PreferScope_Name',
      showtype: 'datapicker',
      dic_name: 'PreferScope',
    },
    { label: '正在销售', field_value: 'CanBeSale', showtype: 'kzswitch' },
    { label: '备注', field_value: 'Note', showtype: 'textedit', marginTop: true },
  ]
}

/** Names a new card after its subcategory, unless the user has entered a name. */
const ownName: FormItem['follows'] = ([, subCategory], { PreferName }) =>
  (subCategory && !PreferName ? { PreferName: `${subCategory.text ?? ''}优惠卡` } : {})

/**
 * The codes 0 and 9 have fixed texts, and other codes are described by their name from the server.
 * The comparisons are strict, so these codes must be numbers: the text '0' would be treated as a
 * named period.
 */
function validity(row: Row): string {
  if (row.ExpiredDateFlag === 0) return '无有效期'
  return row.ExpiredDateFlag === 9 ? '自定义有效期' : `有效期${row.ExpiredDateFlag_Name ?? ''}`
}

/**
 * Unlike the recharge list, this one is described by functions that give its filter, its rows and
 * the pages to open.
 */
const cardTypes: ComponentStep = {
  title: '优惠卡设置',
  isHasPading: true,
  rows: 15,
  listApiname: 'PrefertypeList',
  // The list offers no filter of its own, so there are no texts to show for one and
  // `listFilterFun` adds no conditions.
  listFilterMsgFun: () => [],
  // The list is asked for with the organisation of the session.
  listDefaultFun: ({ session }) => ({ OrgID: session.orgID }),
  listFilterFun: () => ({}),
  toAddFun: () => ({ url: 'app/setting/Prefertype_add', extras: { screen: 'settings.Prefertype.Prefertype_add' } }),
  // A row has the card and its category on top, and below them the price with the number of uses,
  // such as '售价:￥500 (5次)', next to the validity.
  createListComponent: () => ({
    content: (row) => ({
      lines: [
        { left: [{ text: `${row.PreferName ?? ''}` }], right: [{ text: `${row.DepartmentID_Name ?? ''}` }] },
        {
          left: [{ text: `售价:￥${row.SaleMoney ?? 0} (${row.PreferValue ?? 0}次)`, small: true }],
          right: [{ text: validity(row), small: true }],
        },
      ],
    }),
    // Only the ID is handed on from the row, as the filter of the info page, which has its own
    // call for reading a card.
    open: ({ ID }) => ({ url: 'app/setting/Prefertype_info', extras: { screen: 'settings.Prefertype.Prefertype_info', fliter: { ID } } }),
  }),
}

/** Kinds of discount card: what they cover, how often, for how long, and their price. */
export const Prefertype = {
  Prefertype_SetList: cardTypes,

  Prefertype_add: {
    title: '新增优惠卡',
    info_edit: true,
    updateApiname: 'PrefertypeNew',
    tellsReply: true,
    form_item: withDefaults(cardType('ServiceTypeName', ownName), {
      DepartmentID: 'firstData',
      PreferValue: 1,
      SaleMoney: 0,
      ExpiredDateFlag: [0, '无有效期'],
      CreateUser: 'Member',
      PreferScope: 'firstData',
      CanBeSale: 1,
    }),
  },

  Prefertype_info: {
    title: '优惠卡设置',
    info_edit: true,
    btn_del: true,
    getinfoApiname: 'PrefertypeInfo',
    updateApiname: 'PrefertypeUpdate',
    tellsReply: true,
    delApiname: 'PrefertypeDelete',
    form_item: cardType('ServiceTypeNameID_Name'),
  },
} satisfies Area
