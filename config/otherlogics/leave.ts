/*
 * Describes the list of leave and closures, the form to register one and the page of a stored one.
 * Both forms use the same fields and the same check, leaveFault. Changing the type empties the
 * reason, as the old one may not fit the new type, while picking the same type again changes
 * nothing. A new entry starts out as leave from today's 上午 shift to the 晚班 shift of the next day,
 * with the current user as both employee and approver.
 */
import { leaveFault } from '../../records/duty'
import { hasRight } from '../../records/rights'
import { shifts, withDefaults } from '../common'
import { daysFilter } from '../filters'
import type { FormItem, PickerSource } from '../form-types'
import { field, line, lines, small } from '../row-text'
import type { DrawRow } from '../row-types'
import type { Area } from '../types'

/**
 * Shared by the pickers for the absent employee and the approver, so both offer the same people.
 */
const staff = { dic_type: 'CustomDic', dic_name: 'GetUserList' } as const satisfies PickerSource
/** Closures concern no specific employee. */
const ofEmployee = { showlink: 'StopWorkType', showvalue: 0 } as const

/**
 * Used when the page supplies no employee. Id and name are emptied together, or the picker would
 * keep showing the name of someone who is no longer selected.
 */
const nobody = { UserID: '', UserID_Name: '' }

/** The page sets `DutyFunction`: only clinics with a duty roster have shifts. */
const leave: FormItem[] = [
  {
    label: '休假类型', field_value: 'StopWorkType', field_text: 'StopWorkType_Name', showtype: 'datapicker', dic_name: 'StopWorkType', checktype: ['require'],
    // Leave and closures have different reasons. Changing back from a closure selects the page's `employee`.
    follows: ([kind], { StopWorkType, employee = nobody }) =>
      (kind?.value === StopWorkType ? {} : { StopWorkNote: '', ...(kind?.value === 0 && { ...employee as typeof nobody, Salary: 0 }) }),
  },
  { label: '休假员工', field_value: 'UserID', field_text: 'UserID_Name', showtype: 'datapicker', ...staff, checktype: ['require', 'noZero'], ...ofEmployee },
  { label: '带薪休假', field_value: 'Salary', showtype: 'kzswitch', ...ofEmployee },
  { label: '休假原因', field_value: 'StopWorkNote', showtype: 'textedit' },
  { label: '开始休假日期', field_value: 'StartDate', showtype: 'datepicker', checktype: ['date', 'require'] },
  {
    label: '开始班次', field_value: 'FromScheduleNoOfStartDate', field_text: 'FromScheduleNoOfStartDate_Name', showtype: 'datapicker', ...shifts,
    checktype: ['require'], errorMsg: '请选择开始班次!', showlink: 'DutyFunction',
  },
  { label: '结束休假日期', field_value: 'EndDate', showtype: 'datepicker', checktype: ['date', 'require'] },
  {
    label: '截至班次', field_value: 'ToScheduleNoOfEndDate', field_text: 'ToScheduleNoOfEndDate_Name', showtype: 'datapicker', ...shifts,
    checktype: ['require'], errorMsg: '请选择截至班次!', showlink: 'DutyFunction',
  },
  { label: '批准人', field_value: 'AgreePersong', field_text: 'AgreePersong_Name', showtype: 'datapicker', ...staff, checktype: ['require'] },
  { label: '批准时间', field_value: 'AgreeTime', showtype: 'datepicker', checktype: ['date', 'require'] },
  { label: '备注', field_value: 'Note', showtype: 'textedit', group_no: 1 },
]

const StopWork_list: DrawRow = (row, { show }) => {
  const isClosure = row.StopWorkType === 0
  // Gives 从2026-03-04 下午 开始 for a leave that starts with the 下午 shift of that day. The end below
  // is built the same way.
  const from = `从${field(row, 'StartDate')} ${field(row, 'FromScheduleNoOfStartDate_Name')} 开始`
  const to = `到${field(row, 'EndDate')} ${field(row, 'ToScheduleNoOfEndDate_Name')} 结束`
  return lines(
    line(isClosure ? { text: '整个单位', tone: 'blue' } : field(row, 'User'), small(show.ellipsis(row.StopWorkNote))),
    line(small(from)),
    line(small(to)),
  )
}

/** Employees' leave, and days on which the clinic is closed. */
export const StopWork = {
  page_list: {
    title: '休假歇业',
    titleSuffix: '（未来一月）',
    defaultMsg: '未来一月未有休假计划',
    authset: { btn_add: 'StopWorkEdit' },
    listApiname: 'StopWorkList',
    DefaultFlag: true,
    filterPage_title: '查询歇业及休假',
    fliterlist: [daysFilter('休假时间', 'StartToEndDate', '1-2')],
    draw: StopWork_list,
    addstep: { steptemplate: 'app/otherlogics/StopWork_add' },
    nextstep: { steptemplate: 'app/otherlogics/StopWork_info' },
  },

  page_add: {
    title: '歇业/休假登记',
    info_edit: true,
    updateApiname: 'StopWorkNew',
    form_item: withDefaults(leave, {
      StopWorkType: [1, '员工休假'], UserID: 'Member', Salary: 0, StartDate: 'currentDate', EndDate: 'nextDate',
      FromScheduleNoOfStartDate: [0, '上午'], ToScheduleNoOfEndDate: [2, '晚班'], AgreePersong: 'Member', AgreeTime: 'currentDate',
    }),
    // Only this form passes isNew, which lets leaveFault tell a registration from a change to a
    // stored entry.
    fault: (data) => leaveFault(data, { isNew: true }),
  },

  page_info: {
    title: '歇业/休假详情',
    info_edit: true,
    btn_del: true,
    authset: { info_edit: 'StopWorkEdit', btn_del: 'StopWorkEdit' },
    getinfoApiname: 'StopWorkInfo',
    updateApiname: 'StopWorkUpdate',
    delApiname: 'StopWorkDelete',
    form_item: leave,
    fault: (data) => leaveFault(data),
    // Without the right, the user must be the approver, the creator or the absent employee. Ids
    // are compared strictly, so a number doesn't match the same digits as text. If an entry names
    // no employee, the approver and the creator remain.
    mayChange: ({ AgreePersong, CreateUser, UserID }, { rights, user }) =>
      hasRight(rights, 'StopWorkEdit') || [AgreePersong, CreateUser, UserID].includes(user.UserID),
  },
} satisfies Area
