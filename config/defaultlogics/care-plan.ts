/*
 * Configures the screens for guests' recurring care: two lists of due care, the plans of a single
 * guest and the form that edits a plan. The two due lists spread the same base step and add their
 * own title suffix, empty message and date filter, so a change to the base reaches both.
 */
import { dayOf } from '../../lib/dates'
import { isRunning } from '../../records/care-plan'
import type { PhraseClass } from '../../records/phrases'
import { technicians } from '../common'
import { choiceFilter, daysFilter } from '../filters'
import { field, line, lines, small } from '../row-text'
import { elsewhere } from '../rows/organisation-line'
import type { Area, Step } from '../types'

const phrases = { ID: 21, CaseFlow: '保健内容', CaseFlowCode: 'HealthPlan', FlowLevel: 0, OrderNumber: 21 } as const satisfies PhraseClass

/** Care that is due. */
const rounds = {
  title: '客人保健',
  listApiname: 'HealthPlanInformList',
  // A running plan yields false in place of the red mark, so the mark appears for stopped plans
  // only.
  draw: (row) =>
    lines(
      line([field(row, 'PatientName'), !isRunning(row) && { text: '【停用】', tone: 'red' }]),
      line(field(row, 'HealthType')),
      line(small(`计划保健：${dayOf(row.HealthPlanDate)}`), small(field(row, 'NoticeStatus_Name'))),
    ),
  // The default applies only when HealthPlanID is undefined. A row with ID 7 alone opens plan 7,
  // one with ID 7 and HealthPlanID 3 opens plan 3, and a null HealthPlanID stays null.
  open: ({ ID, HealthPlanID = ID }) => ({ url: 'app/defaultlogics/HealthPlan_Info', extras: { fliter: { HealthPlanID } } }),
} satisfies Step

/**
 * Both due lists spread these same filters after their date filter.
 */
const conditions = [
  choiceFilter('通知状态', 'NoticeStatus', '全部状态', { dic_name: 'HealthPlanNotice' }),
  choiceFilter('反馈处理', 'FeedbackHandle', '全部反馈', { dic_name: 'HealthPlanHandle' }),
]

/** Recurring care of guests. */
export const HealthPlan = {
  page_list: {
    ...rounds,
    titleSuffix: '（当月）',
    defaultMsg: '当月暂无保健记录!',
    DefaultFlag: 1,
    fliterlist: [daysFilter('保健时间', 'HealthPlanDate', '0-2'), ...conditions],
  },
  page_today: {
    ...rounds,
    titleSuffix: '（今日）',
    defaultMsg: '今日暂无保健记录!',
    defliters: [{ field_key: 'HealthPlanDate', field_value: 'currentDate', Date_segment: '1-1' }],
    fliterlist: [daysFilter('保健时间', 'HealthPlanDate'), ...conditions],
  },

  /** The plans of one guest. */
  page_list2: {
    title: '保健计划',
    listApiname: 'HealthPlanList',
    // HealthCycle is compared with display text here, while the edit form's showvalue lists codes
    // for the same field. With '自定义' and a CustomizeCyle of 45 the row reads （自定义）45天; other
    // cycles show their own text.
    draw: (row, { session }) => lines(
      Boolean(row.OrgID_Name) && elsewhere(row, session),
      line(field(row, 'HealthType'), small(row.HealthCycle === '自定义' ? `（自定义）${field(row, 'CustomizeCyle')}天` : field(row, 'HealthCycle'), 'grey')),
    ),
    nextstep: { steptemplate: 'app/defaultlogics/HealthPlan' },
  },

  HealthPlanInfo_page: {
    title: '保健详情编辑',
    info_edit: true,
    getinfoApiname: 'HealthPlanInfo',
    updateApiname: 'HealthPlanUpdate',
    form_item: [
      { label: '制定技师', field_value: 'DoctorID', field_text: 'DoctorID_Name', showtype: 'datapicker', checktype: ['checkPicker', 'require'], ...technicians },
      { label: '保健', field_value: 'HealthType', showtype: 'textedit', CaseFlow: true, CaseFlowArr: [phrases] },
      { label: '周期', field_value: 'HealthCycle', field_text: 'HealthCycle_Name', showtype: 'datapicker', checktype: ['checkPicker', 'require'], dic_name: 'HealthCycle' },
      {
        label: '自定义周期 (天数)',
        field_value: 'CustomizeCyle',
        showtype: 'inputedit',
        isnumber: true,
        checktype: ['int', 'noZero', 'require'],
        errorMsg: '自定义周期: 请输入大于1的整数',
        showlink: 'HealthCycle',
        showvalue: ['', 0, 1, 2, 3, 4],
      },
      { label: '备注', field_value: 'Note', showtype: 'textedit' },
    ],
  },
} satisfies Area
