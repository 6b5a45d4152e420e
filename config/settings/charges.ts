/*
 * Describes the screens through which a clinic maintains what it charges for, from category
 * through subcategory to single item, as plain configuration that names operations, form fields
 * and follow-up screens. Shared field definitions are combined into the steps of `charges`, so
 * lists, add forms and edit forms follow the same rules. `Department` exports those steps together
 * with variants for the registration category, which are copies with some fields filtered out and
 * some links replaced. Screens refer to each other by strings such as
 * `settings.Department.page_add1`, so renaming a key means changing each string that names it.
 */
import type { LinkCheck } from '../../lib/linked-checks'
import { isOn } from '../../lib/values'
import { withDefaults } from '../common'
import type { FormItem } from '../form-types'
import type { ListContext } from '../list-types'
import { field, line, lines, small } from '../row-text'
import type { Row } from '../row-types'
import type { Area, Step } from '../types'

/** A commission rate as a fraction: 0.3 is 30 %. */
const rate = {
  showtype: 'inputedit',
  isnumber: true,
  checktype: ['require', 'percentage'],
  errorMsg: '提成: 请输入0.00~1.00之间的小数，小数点后最多2位！',
  addAction: true,
} satisfies Partial<FormItem>

/**
 * The technician's rate has no `DepartmentCode`, which is why it is the one rate that survives
 * `registration`. The subcategory page above the item list rebuilds these entries as `justshow`
 * rows without the input rules, but must copy `DepartmentCode`, or the filter would no longer find
 * them there.
 */
const rates: FormItem[] = [
  { label: '技师提成', field_value: 'CommonCommissionValueForDoctor', ...rate },
  { label: '辅助人员提成', field_value: 'CommonCommissionValueForNurse', ...rate, DepartmentCode: 'REGISTER' },
  { label: '洽谈师提成', field_value: 'CommonCommissionValueForTalk', ...rate, DepartmentCode: 'REGISTER' },
]

/**
 * Shows the sum and is marked `isFormOnly`, since it is derived from the rates. It carries the
 * same `DepartmentCode` as the two shared rates, so it disappears together with them.
 */
const total: FormItem = {
  label: '合计总提成',
  field_value: 'addResult',
  isFormOnly: true,
  showtype: 'justshow',
  addResult: true,
  DepartmentCode: 'REGISTER',
}

const typeName: FormItem = {
  label: '收费子类',
  field_value: 'ServiceTypeName',
  showtype: 'inputedit',
  checktype: ['require', 'StrMaxLength:50'],
  errorMsg: '收费子类: 请最多输入50个字符，不可为空！',
}

/**
 * Limits the sum of the three rates to 1, with equality allowed: 0.5 + 0.3 + 0.2 = 1.00 is
 * accepted, while 0.5 + 0.3 + 0.3 = 1.10 brings up the message. The names must match the
 * `field_value` of each entry in `rates`.
 */
const notAboveAll: LinkCheck = {
  Action: 'addCompare',
  nums: 4,
  pareValue: ['CommonCommissionValueForDoctor', 'CommonCommissionValueForNurse', 'CommonCommissionValueForTalk'],
  checktype: '<=',
  addResult: 1,
  msg: '各提成合计不得大于1.00！',
}

/**
 * Tells the user how the rates are applied under two methods set on another page. With rates of
 * 0.3 for the technician and 0.1 for the negotiator, the fixed-total method gives the technician
 * 0.4 when a bill has no negotiator; the assistant's rate plays no part in that shift.
 */
const ratesExplained =
  '备注：\n在“提成和积分”页面，当收费项目提成方法设置为“按各项比例固定提成”时，每个人的提成按所当前页设置的比例各自计算。' +
  '当设置“按总比例固定提成”时，是指技师和洽谈师两人的提成比例合计不变，即当收费单中无洽谈师时，相应的提成比例将转给技师。'

/**
 * Serves both the add form and the detail form, so a changed rule affects both. The price range
 * starts at 0, but `noZero` excludes that value, which with two decimals leaves 0.01 as the
 * smallest price. Unit, price and the discount switch depend on `NonStandartPayFlag` with the
 * value 1, the same value for which `draw` leaves unit and price out of a row.
 */
const chargeItem: FormItem[] = [
  {
    label: '项目名称',
    field_value: 'ServiceName',
    showtype: 'inputedit',
    checktype: ['require', 'StrMaxLength:50'],
    errorMsg: '项目名称: 请最多输入50个字符，不可为空！',
  },
  {
    label: '单位',
    field_value: 'Unit',
    showtype: 'inputedit',
    checktype: ['require', 'StrMaxLength:30'],
    errorMsg: '单位: 请最多输入30个字符，不可为空！',
    showlink: 'NonStandartPayFlag',
    showvalue: 1,
  },
  {
    label: '项目价格',
    field_value: 'CommonPrice',
    showtype: 'inputedit',
    isnumber: true,
    checktype: ['require', 'price', 'numberRange:0-9999999', 'Maxpoint:2', 'noZero'],
    errorMsg: '价格: 请输入0~9999999的小数或整数（不含0），小数点后最多2位！',
    showlink: 'NonStandartPayFlag',
    showvalue: 1,
  },
  {
    label: '是否可优惠',
    field_value: 'PreferentialYesOrNo',
    showtype: 'kzswitch',
    showlink: 'NonStandartPayFlag',
    showvalue: 1,
  },
  { label: '启用状态', field_value: 'IsUsing', showtype: 'kzswitch' },
  {
    label: '显示排序',
    field_value: 'OrderNumber',
    showtype: 'inputedit',
    isnumber: true,
    checktype: ['require', 'int', 'numberRange:1-9999999'],
    errorMsg: '排序: 请输入1-9999999的整数，不可为空！',
  },
  { label: '项目备注', field_value: 'Note', showtype: 'textedit', group_no: 1 },
]

/** Requests for a subcategory's items also need its category. */
const ofCategory = (_row: Row, { extras }: ListContext) => ({ extra_fliter: { DepartmentID: extras.fliter?.ID } })

/**
 * From the category list the way leads to `infotypesetting`, or to `registerTypes` if the
 * category's `DepartmentCode` is `REGISTER`. `satisfies` checks the shape without widening the
 * type, so `Department` can still refer to single steps such as `charges.page_add1` by name.
 */
const charges = {
  page_list: {
    title: '收费大类',
    listApiname: 'DepartmentList',
    addSign: { judgeParam: 'BuiltIn', judgeValue: 1, signParam: 'DepartmentName', signValue: '【内置】' },
    list_item: {
      label: { type: 'field', value: 'DepartmentName_sign' },
      label_value: { type: 'text', value: '收费' },
    },
    addstep: {
      Inlayer: true,
      field_value: 'DepartmentName',
      boxtitle: '新建收费大类',
      checktype: ['require', 'StrMaxLength:30'],
      errorMsg: '请最多输入30个字符，不可为空!',
    },
    updateApiname: 'DepartmentNew',
    nextstep: {
      steptemplate: 'app/common/comm_listwithinfo',
      screen: 'settings.Department.infotypesetting',
      infoSpecial: [{
        key: 'DepartmentCode',
        value: 'REGISTER',
        steptemplate: 'app/common/comm_listwithinfo',
        screen: 'settings.Department.registerTypes',
      }],
    },
  },

  infotypesetting: {
    title: '收费子类',
    info_edit: true,
    btn_del: true,
    getinfoApiname: 'DepartmentInfo',
    updateApiname: 'DepartmentUpdate',
    delApiname: 'DepartmentDelete',
    infoAction: 'BuiltIn',
    setstep: {
      Inlayer: true,
      field_value: 'DepartmentName',
      boxtitle: '收费大类设置',
      checktype: ['require', 'StrMaxLength:30'],
      errorMsg: '请最多输入30个字符，不可为空！',
    },
    listApiname: 'ServiceTypeList',
    listfliter_field: 'DepartmentID',
    list_item: {
      label: { type: 'field', value: 'ServiceTypeName' },
      label_value: { type: 'text', value: '收费项目' },
    },
    addBtn_text: '收费子类',
    addstep: { steptemplate: 'app/common/comm_add', screen: 'settings.Department.page_add1' },
    nextstep: { steptemplate: 'app/common/comm_listwithinfo', screen: 'settings.Department.TinfoAndSlist', extras: ofCategory },
  },

  TinfoAndSlist: {
    title: '收费项目',
    info_edit: true,
    btn_del: true,
    getinfoApiname: 'ServiceTypeInfo',
    delApiname: 'ServiceTypeDelete',
    setstep: { steptemplate: 'app/common/comm_info', screen: 'settings.Department.page_info1', field_value: 'ServiceTypeName' },
    /** The commission rates are collapsed initially. */
    startsFolded: true,
    form_item: [
      { label: '收费大类', field_value: 'DepartmentID_Name', showtype: 'justshow' },
      { label: '收费类别', field_value: 'ServiceTypeName', showtype: 'justshow' },
      ...rates.map(({ label, field_value, addAction, DepartmentCode }): FormItem => ({
        label,
        field_value,
        showtype: 'justshow',
        addAction,
        DepartmentCode,
      })),
      total,
    ],
    listApiname: 'ServiceList',
    listfliter_field: 'ServiceTypeID',
    draw(row, { show }) {
      // The sign for a disabled item is put in front after the name has been shortened, so a long
      // name can't push it out.
      const name = (isOn(row.IsUsing) ? '' : '【停用】') + show.ellipsis(row.ServiceName)
      // Non-standard items end here with a label in place of unit and price. The comparison is
      // strict: the number 1 takes this branch, and any other value, a missing one included, goes
      // on to the priced row.
      if (row.NonStandartPayFlag === 1) return lines(line(name, small('非标准项目')))
      return lines(line([`${name} `, small(show.ellipsis(row.Unit))], `￥${field(row, 'CommonPrice')}`))
    },
    addBtn_text: '收费项目',
    addstep: { steptemplate: 'app/common/comm_add', screen: 'settings.Department.page_add2' },
    nextstep: { steptemplate: 'app/common/comm_info', screen: 'settings.Department.page_info' },
  },

  page_info1: {
    title: '收费子类设置',
    info_edit: true,
    btn_del: true,
    getinfoApiname: 'ServiceTypeInfo',
    updateApiname: 'ServiceTypeUpdate',
    delApiname: 'ServiceTypeDelete',
    addResult: true,
    form_item: [
      { label: '收费大类', field_value: 'DepartmentID_Name', showtype: 'justshow' },
      typeName,
      ...rates,
      total,
    ],
    linkcheck: notAboveAll,
    NoteExplain: ratesExplained,
  },

  page_add1: {
    title: '添加收费子类',
    info_edit: true,
    updateApiname: 'ServiceTypeNew',
    addResult: true,
    form_item: [typeName, ...rates.map((item): FormItem => ({ ...item, defaultvalue: 0 })), total],
    linkcheck: notAboveAll,
    NoteExplain: ratesExplained,
  },

  page_add2: {
    title: '添加收费项目',
    info_edit: true,
    updateApiname: 'ServiceNew',
    form_item: withDefaults(chargeItem, { PreferentialYesOrNo: 0, IsUsing: 1 }),
  },

  page_info: {
    title: '项目详情',
    info_edit: true,
    btn_del: true,
    updateType: 'single',
    getinfoApiname: 'ServiceInfo',
    updateApiname: 'ServiceUpdate',
    delApiname: 'ServiceDelete',
    form_item: [
      { label: '收费类别', field_value: 'ServiceTypeID', field_text: 'ServiceTypeID_Name', showtype: 'justshow' },
      ...chargeItem,
    ],
  },
} satisfies Area

/** In clinics that only register guests there are no assistants' or negotiators' commissions and no total. */
function registration(step: Step, own: Step): Step {
  // The order of the spreads matters: the filtered form replaces the one copied from `step`, and
  // `own` comes last so that it can override both. For `page_add1` the five fields shrink to two,
  // the subcategory name and the technician's rate. `filter` builds a new array, so the step in
  // `charges` keeps its full form.
  return { ...step, form_item: step.form_item?.filter(({ DepartmentCode }) => DepartmentCode !== 'REGISTER'), ...own }
}
/**
 * The keys are listed with `undefined` on purpose, because a spread copies them and so overwrites
 * the inherited values; leaving them out would keep the sum check and the note, which both refer
 * to rates that these forms no longer have.
 */
const withoutShares = { NoteExplain: undefined, linkcheck: undefined }

/** The clinic's services in three levels: categories, subcategories with commission rates, items. */
export const Department = {
  ...charges,

  registerTypes: {
    ...charges.infotypesetting,
    addstep: { steptemplate: 'app/common/comm_add', screen: 'settings.Department.registerTypeNew' },
    nextstep: { steptemplate: 'app/common/comm_listwithinfo', screen: 'settings.Department.registerItems', extras: ofCategory },
  },
  registerTypeNew: registration(charges.page_add1, { title: '挂号收费类别', ...withoutShares }),
  registerType: registration(charges.page_info1, { title: '挂号类别设置', ...withoutShares }),
  registerItems: registration(charges.TinfoAndSlist, {
    title: '挂号收费项目',
    setstep: { ...charges.TinfoAndSlist.setstep, screen: 'settings.Department.registerType' },
    addstep: { steptemplate: 'app/common/comm_add', screen: 'settings.Department.registerItemNew' },
    nextstep: { steptemplate: 'app/common/comm_info', screen: 'settings.Department.registerItem' },
  }),
  registerItemNew: { ...charges.page_add2, title: '挂号收费类别' },
  registerItem: { ...charges.page_info, title: '挂号收费项目' },
} satisfies Area
