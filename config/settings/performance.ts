/*
 * Describes the settings for points and assistants' income, and the screens for performance items
 * within a charge category. The first group consists of small forms made by `parameters`, which
 * share one pair of operations, with amounts built by `points`. The second leads from the category
 * list to a category's items and on to adding or editing one. That list asks for categories with
 * `BuiltIn` 0.
 */
import { withDefaults } from '../common'
import type { FormItem } from '../form-types'
import type { Area, Step } from '../types'

/**
 * `showlink` names the switch or method the amount depends on, and must be spelled exactly like
 * that field. Up to three decimals are allowed, so 0.125 is accepted and 0.1255 is not. `what`
 * merely starts the error message. The assistants' amount adds its own `showvalue` to the result,
 * since it depends on a method with several codes instead of a switch.
 */
const points = (label: string, field_value: string, showlink: string, what = '积分'): FormItem => ({
  label,
  field_value,
  showtype: 'inputedit',
  showlink,
  checktype: ['require', 'numberRange:0-9999', 'Maxpoint:3'],
  errorMsg: `${what}：请输入0~9999之间的数,最多3位小数`,
})

/**
 * Collects the remaining arguments into the form in the order given, so the switch or method
 * should come before its amount. The four pages differ in title and fields alone.
 */
const parameters = (title: string, ...form_item: FormItem[]) => ({
  title,
  info_edit: true,
  getinfoApiname: 'SettingInfo',
  updateApiname: 'SettingUpdate',
  form_item,
} as const satisfies Step)

/** The settings of the commission and points page: a switch or a method, with its amount. */
export const SettingCP = {
  infoRecommendPoint: parameters(
    '积分设置',
    { label: '启用', field_value: 'RecormmendPointFlag', showtype: 'kzswitch' },
    points('积分值', 'RecommendPoint', 'RecormmendPointFlag', '积分值'),
  ),
  infoMoneyPoints: parameters(
    '积分设置',
    { label: '启用', field_value: 'MoneyPointsFlag', showtype: 'kzswitch' },
    points('消费1元积分', 'MoneyPoints', 'MoneyPointsFlag'),
  ),
  infoScoreRatio: parameters(
    '积分设置',
    { label: '开启积分兑换消费', field_value: 'ScoreRatioFlag', showtype: 'kzswitch' },
    points('1积分可兑换金额', 'ScoreRatio', 'ScoreRatioFlag', '金额'),
  ),
  infoAssessment: parameters(
    '辅助人员收入计算方法',
    {
      label: '辅助人员收入计算方法',
      field_value: 'Assessment',
      field_text: 'Assessment_Name',
      showtype: 'datapicker',
      dic_name: 'Assessment',
    },
    { ...points('积分值对应的金额(元/积分)', 'AssessmentMoney', 'Assessment', '金额'), showvalue: ['', 0, 2] },
  ),
} satisfies Area

const setter: FormItem = {
  label: '制定人',
  field_value: 'CreateUser',
  field_text: 'CreateUser_Name',
  showtype: 'datapicker',
  checktype: ['require'],
  dic_type: 'CustomDic',
  dic_name: 'GetUserList',
  // Stored records, too: the user who saves becomes the setter.
  defaultvalue: 'Member',
}

/**
 * Used by both forms: the add form starts with a value of 0 and the item enabled, the detail form
 * puts the category in front. The value must be a whole number, so 2.5 is refused here although
 * `points` would accept it.
 */
const performanceItem: FormItem[] = [
  {
    label: '绩效名称',
    field_value: 'PerformanceItem',
    showtype: 'inputedit',
    checktype: ['require', 'StrMaxLength:30'],
    errorMsg: '绩效名称: 请最多输入30个字符，不可为空！',
  },
  {
    label: '绩效分值',
    field_value: 'PerformanceValue',
    showtype: 'inputedit',
    isnumber: true,
    checktype: ['require', 'int', 'numberRange:0-9999'],
    errorMsg: '绩效分值: 请输入0~9999之间的整数，不可为空！',
  },
  { label: '备注', field_value: 'Note', showtype: 'textedit' },
  { label: '启用状态', field_value: 'IsUsing', showtype: 'kzswitch' },
  setter,
]

/** The treatments for which assistants earn points, by charge category. */
export const Performance = {
  page_list: {
    title: '绩效收费大类',
    listApiname: 'DepartmentList',
    fliters: { BuiltIn: 0 },
    list_item: {
      label: { type: 'field', value: 'DepartmentName', Filter: 'ellipsis' },
      label_value: { type: 'text', value: '绩效项目' },
    },
    nextstep: { steptemplate: 'app/common/comm_listwithinfo', screen: 'settings.Performance.infotypesetting' },
  },

  infotypesetting: {
    title: '绩效设置',
    getinfoApiname: 'DepartmentInfo',
    setstep: { Inlayer: true, field_value: 'DepartmentName' },
    infotitle_right: '收费大类',
    listApiname: 'PerformanceList',
    listfliter_field: 'DepartmentID',
    addSign: {
      judgeParam: 'IsUsing',
      judgeValue: 0,
      signParam: 'PerformanceItem',
      signValue: '【停用】',
      position: 'right',
    },
    list_item: {
      label: { type: 'field', value: 'PerformanceItem_sign', Filter: 'ellipsis' },
      label_value: { type: 'field', value: 'PerformanceValue', Suffix: '分' },
    },
    addBtn_text: '【绩效项目】',
    addstep: { steptemplate: 'app/common/comm_add', screen: 'settings.Performance.page_add1' },
    nextstep: { steptemplate: 'app/common/comm_info', screen: 'settings.Performance.page_info' },
  },

  page_add1: {
    title: '添加绩效项目',
    info_edit: true,
    updateApiname: 'PerformanceNew',
    form_item: withDefaults(performanceItem, { PerformanceValue: 0, IsUsing: 1 }),
  },

  page_info: {
    title: '绩效项目详情',
    info_edit: true,
    btn_del: true,
    getinfoApiname: 'PerformanceInfo',
    updateApiname: 'PerformanceUpdate',
    delApiname: 'PerformanceDelete',
    form_item: [{ label: '收费大类', field_value: 'DepartmentID_Name', showtype: 'justshow' }, ...performanceItem],
  },
} satisfies Area
