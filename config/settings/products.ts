/*
 * Configures the stock area in two levels. The list of categories leads to step2, which shows one
 * category with its products, and from there to the forms for changing the category, adding a
 * product or opening one. The steps find each other by strings such as 'settings.Product.step2',
 * so renaming a key means changing the strings that point to it. Add and edit forms are built from
 * the same items; the add forms pass them through withDefaults with starting values.
 */
import { onePhoto, withDefaults } from '../common'
import type { FormItem } from '../form-types'
import { line, lines, small } from '../row-text'
import type { Area } from '../types'

/**
 * It has a label but no field_value, so it names nothing to load or save. With showlink it appears
 * together with the rate it explains, both in the forms and in step2. By its text a rate of 0.09
 * is the total for the sale, so three sellers get 0.03 each.
 */
const sellersExplained: FormItem = {
  label: '说明：该提成为销售总提成，当有多个销售人(最多3个)时，多人将均分该提成。',
  showtype: 'justshow',
  showlink: 'CanSales',
  color: 'var(--blue)',
}

/**
 * Gives the add and edit forms of a category the same fields and rules; only the wording of the
 * rate's label differs between the two callers. Each call builds a new array, but sellersExplained
 * is one shared object.
 */
function typeFields(rateLabel: string): FormItem[] {
  // The rate is a fraction from 0.00 to 1.00 with at most two decimals, so 5% is entered as 0.05.
  // It depends on CanSales through showlink, and the add form starts both at 0, so a new category
  // is not for sale until the switch is turned on.
  return [
    {
      label: '类别名称',
      field_value: 'ProductTypeName',
      showtype: 'inputedit',
      checktype: ['require', 'StrMaxLength:30'],
      errorMsg: '类别名称: 请最多输入30个字符，不可为空！',
    },
    { label: '该类是否用于销售?', field_value: 'CanSales', showtype: 'kzswitch' },
    {
      label: rateLabel,
      field_value: 'CommonCommissionValueForDoctor',
      showtype: 'inputedit',
      isnumber: true,
      checktype: ['require', 'percentage'],
      errorMsg: '提成: 请输入0.00~1.00之间的小数，小数点后最多2位！',
      showlink: 'CanSales',
    },
    sellersExplained,
  ]
}

/**
 * Shared by step3, which puts the read-only category in front, and by page_add2, which adds
 * starting values, so a changed rule reaches both forms. The price must lie between 0 and 9999999
 * with at most two decimals: 12.50 passes, 12.505 does not. A new product starts at price 0, not
 * open to discounts and in use; once IsUsing is 0, step2 marks its name with 【停用】.
 */
const product: FormItem[] = [
  {
    label: '库存品名称',
    field_value: 'ProductName',
    showtype: 'inputedit',
    checktype: ['require', 'StrMaxLength:50'],
    errorMsg: '库存品名称: 请最多输入50个字符，不可为空！',
  },
  {
    label: '规格',
    field_value: 'Style',
    showtype: 'inputedit',
    checktype: ['StrMaxLength:30'],
    errorMsg: '规格: 请输入最多30个字符或者为空！',
  },
  {
    label: '单位',
    field_value: 'SaleUnit',
    showtype: 'inputedit',
    checktype: ['StrMaxLength:30'],
    errorMsg: '单位: 请输入最多30个字符，不可为空！',
  },
  {
    label: '库存条码',
    field_value: 'QRCodeKK',
    showtype: 'inputedit',
    Barcode: true,
    checktype: ['StrMaxLength:50'],
    errorMsg: '库存条码: 请最多输入50个字符或者为空！',
  },
  {
    label: '库存编号',
    field_value: 'ProductCode',
    showtype: 'inputedit',
    checktype: ['StrMaxLength:50'],
    errorMsg: '库存编号: 最多输入50个字符或者为空！',
  },
  {
    label: '售价',
    field_value: 'SalePricePerSaleUnit',
    showtype: 'inputedit',
    isnumber: true,
    checktype: ['price', 'numberRange:0-9999999', 'Maxpoint:2'],
    errorMsg: '售价: 请输入0~9999999的小数或整数，小数点后最多2位！',
  },
  { label: '是否可优惠', field_value: 'PreferentialYesOrNo', showtype: 'kzswitch' },
  { label: '启用状态', field_value: 'IsUsing', showtype: 'kzswitch' },
  { label: '备注', field_value: 'Note', showtype: 'textedit' },
  { label: '照片', field_value: 'PicFile', showtype: 'Photo', group_no: 1, upsetting: onePhoto },
]

/** The products in stock, in two levels: types and products. */
export const Product = {
  page_list: {
    title: '库存设置',
    listApiname: 'ProductTypeList',
    // The mark for sale appears only when CanSales is the number 1. Otherwise the && leaves false
    // in the array, for which no text is meant. The caption under the name is fixed and says what
    // the row opens.
    draw: (row, { show }) =>
      lines(line([show.ellipsis(row.ProductTypeName), row.CanSales === 1 && small(' (销售)', 'grey')], small('库存项目'))),
    addstep: { steptemplate: 'app/common/comm_add', screen: 'settings.Product.page_add1' },
    nextstep: { steptemplate: 'app/common/comm_listwithinfo', screen: 'settings.Product.step2', title_field: 'ProductTypeName' },
  },

  page_add1: {
    title: '库存类别登记',
    info_edit: true,
    updateApiname: 'ProductTypeNew',
    form_item: withDefaults(typeFields('销售提成'), { CanSales: 0, CommonCommissionValueForDoctor: 0 }),
  },

  step2: {
    title: '库存项目',
    info_edit: true,
    btn_del: true,
    getinfoApiname: 'ProductTypeInfo',
    delApiname: 'ProductTypeDelete',
    setstep: { steptemplate: 'app/common/comm_info', screen: 'settings.Product.page_info', field_value: 'ProductTypeName' },
    form_item: [
      { label: '该类是否用于销售?', field_value: 'CanSales', field_text: 'CanSales_Name', showtype: 'justshow' },
      { label: '销售人提成', field_value: 'CommonCommissionValueForDoctor', showtype: 'justshow', showlink: 'CanSales' },
      sellersExplained,
    ],
    listApiname: 'ProductList',
    listfliter_field: 'ProductTypeID',
    addSign: { judgeParam: 'IsUsing', judgeValue: 0, signParam: 'ProductName', signValue: '【停用】' },
    list_item: {
      label: { type: 'field', value: 'ProductName_sign', Filter: 'ellipsis' },
      label_value: { type: 'field', value: 'SalePricePerSaleUnit', prefix: '￥' },
      small_value: [
        { type: 'field', value: 'SaleUnit' },
        { type: 'field', value: 'Style', Filter: 'ellipsis' },
      ],
    },
    addBtn_text: '库存项目',
    addstep: { steptemplate: 'app/common/comm_add', screen: 'settings.Product.page_add2' },
    nextstep: { steptemplate: 'app/common/comm_info', screen: 'settings.Product.step3', title_field: 'ProductType_Name' },
  },

  page_info: {
    title: '库存类别设置',
    info_edit: true,
    btn_del: true,
    getinfoApiname: 'ProductTypeInfo',
    updateApiname: 'ProductTypeUpdate',
    delApiname: 'ProductTypeDelete',
    form_item: typeFields('销售人提成'),
  },

  step3: {
    title: '库存品详情',
    info_edit: true,
    btn_del: true,
    getinfoApiname: 'ProductInfo',
    updateApiname: 'ProductUpdate',
    delApiname: 'ProductDelete',
    imgType: '_m',
    form_item: [{ label: '分类', field_value: 'ProductTypeName', showtype: 'justshow' }, ...product],
  },

  page_add2: {
    title: '库存品登记',
    info_edit: true,
    updateApiname: 'ProductNew',
    imgType: '_m',
    form_item: withDefaults(product, { SalePricePerSaleUnit: 0, PreferentialYesOrNo: 0, IsUsing: 1 }),
  },
} satisfies Area
