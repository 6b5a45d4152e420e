/*
 * Configures one settings page with two cards: the switch for the duty roster with its tolerances,
 * and the list of shifts. The page and the duty form both read OrgInfo, and the form saves through
 * OrgUpdate. Shifts have their own calls, and their add and edit forms share the same fields and
 * the same check of the times.
 */
import type { LinkCheck } from '../../lib/linked-checks'
import type { FormItem } from '../form-types'
import type { Area, SettingCard } from '../types'

/**
 * Both times are required, so endsAfterStart has two values to compare. The picker stores
 * ScheduleNo and shows ScheduleName, the field that shiftCard lists.
 */
const shift: FormItem[] = [
  {
    label: '班次',
    field_value: 'ScheduleNo',
    field_text: 'ScheduleName',
    showtype: 'datapicker',
    nulltext: '请选择班次',
    checktype: ['require'],
    dic_name: 'Schedule',
  },
  {
    label: '本班次上班时间',
    field_value: 'StartTime',
    showtype: 'datepicker',
    datetype: 'time',
    wheelstart: '08:30:00',
    checktype: ['require', 'time'],
  },
  {
    label: '本班次下班时间',
    field_value: 'EndTime',
    showtype: 'datepicker',
    datetype: 'time',
    wheelstart: '17:30:00',
    checktype: ['require', 'time'],
  },
]

/**
 * Compares in the order of pareValue: EndTime >= StartTime. 08:30 to 17:30 passes, and so do equal
 * times. The values carry no date, so 22:00 to 06:00 is refused.
 */
const endsAfterStart: LinkCheck = {
  Action: 'compare',
  nums: 2,
  type: 'time',
  pareValue: ['EndTime', 'StartTime'],
  checktype: '>=',
  msg: '下班时间不得早于上班时间!',
}

/** Whether employees can only sign in during their shifts, and the tolerance before and after. */
export const dutyCard = {
  label: '排班',
  field_ctrl: 'DutyFunction',
  list_item: [
    { text: '班前可登录', field: 'UseHourBeforeWork' },
    { text: '班后可登录', field: 'UseHourAfterWork' },
  ],
} as const satisfies SettingCard

/**
 * Its fields are the ones that the shift form saves, so renaming one there must be followed here.
 */
export const shiftCard = {
  label: '班次设置',
  listApiname: 'JobSchedulingUnitList',
  listfliter_field: 'OrgID',
  list_item: [
    { text: '班次', field: 'ScheduleName' },
    { text: '上班时间', field: 'StartTime' },
    { text: '下班时间', field: 'EndTime' },
  ],
} as const satisfies SettingCard

/**
 * Accepts whole hours from 0 to 24 and depends on the DutyFunction switch. There is no require
 * rule, as an emptied field counts as 0: alsoSent of the duty form turns { UseHourBeforeWork: '',
 * UseHourAfterWork: 2 } into { UseHourBeforeWork: 0 }.
 */
const hours = (label: string, field_value: string): FormItem => ({
  label,
  field_value,
  showtype: 'inputedit',
  isnumber: true,
  showlink: 'DutyFunction',
  checktype: ['int', 'numberRange:0-24'],
  errorMsg: '登录时间: 请输入0-24之间的整数，为空则按0处理！',
})

/** The duty roster's switch and the clinic's shifts. */
export const Useset = {
  page_list: {
    title: '使用设置',
    info_edit: true,
    getinfoApiname: 'OrgInfo',
    form_item: [dutyCard, shiftCard],
  },

  /** The form that the duty card opens. */
  duty: {
    title: '排班设置',
    info_edit: true,
    getinfoApiname: 'OrgInfo',
    updateApiname: 'OrgUpdate',
    // Emptied hours are 0.
    alsoSent: (params) => Object.fromEntries(Object.entries(params).flatMap(([name, value]) => (value === '' ? [[name, 0]] : []))),
    form_item: [
      { label: '排班启用状态', field_value: 'DutyFunction', showtype: 'kzswitch' },
      hours('班前可登录时间 (小时)', 'UseHourBeforeWork'),
      hours('班后可登录时间 (小时)', 'UseHourAfterWork'),
    ],
  },

  page_add: {
    title: '添加班次',
    info_edit: true,
    updateApiname: 'JobSchedulingUnitNew',
    form_item: shift,
    linkcheck: endsAfterStart,
  },

  page_info: {
    title: '班次设置',
    info_edit: true,
    btn_del: true,
    getinfoApiname: 'JobSchedulingUnitInfo',
    updateApiname: 'JobSchedulingUnitUpdate',
    delApiname: 'JobSchedulingUnitDelete',
    form_item: shift,
    linkcheck: endsAfterStart,
  },
} satisfies Area
