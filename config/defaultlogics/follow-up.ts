/*
 * Configures the follow-up lists, for the staff as a whole and for one guest, and the forms that
 * add and edit a follow-up. Both lists pass their rows through the same preparation, which marks
 * overdue ones before they are drawn. The forms are assembled from shared fields, and the add form
 * adds its own defaults and stricter checks to copies of them.
 */
import { compareTime, dayOf, get_currentDate } from '../../lib/dates'
import type { PhraseClass } from '../../records/phrases'
import { technicians } from '../common'
import { choiceFilter, daysFilter } from '../filters'
import type { FormItem } from '../form-types'
import { field, line, lines, small, technicianText } from '../row-text'
import type { Row } from '../row-types'
import { elsewhere } from '../rows/organisation-line'
import type { Area } from '../types'

const followUpPage = { steptemplate: 'app/defaultlogics/ReturnRecord_Info' } as const

const wanted = { ID: 15, CaseFlow: '回访内容', CaseFlowCode: 'FollowUp-Detail', FlowLevel: 0, OrderNumber: 15 } as const satisfies PhraseClass
/**
 * Exported separately from the phrases for the planned content: ID 15 belongs to what should be
 * asked, ID 16 to what the guest answers.
 */
export const answerPhrases: PhraseClass = { ID: 16, CaseFlow: '回访反馈', CaseFlowCode: 'FollowUp-Feedback', FlowLevel: 0, OrderNumber: 16 }

const technician = {
  label: '要求技师', field_value: 'DoctorID', field_text: 'DoctorID_Name', showtype: 'datapicker', checktype: ['require'], errorMsg: '请选择技师', ...technicians,
} as const satisfies FormItem
/**
 * Has no check of its own. The add form spreads it and makes the content required, while the edit
 * form uses it as it is and accepts an empty one.
 */
const content = { label: '回访内容', field_value: 'FeedbackContent', showtype: 'textedit', CaseFlow: true, CaseFlowArr: [wanted] } as const satisfies FormItem
const note = { label: '备注', field_value: 'Note', showtype: 'textedit', group_no: 1 } as const satisfies FormItem

/** Highlights overdue follow-ups. */
function followUp(row: Row): Row {
  // Reduced to the day, since a follow-up is due on a day and not at a time.
  const planned = dayOf(row.FeedbackDayofPlay)
  // Both conditions must hold, so a follow-up that has been made is never marked, however old it
  // is. The state is compared with its display text here, unlike in the edit form, where it is a
  // number.
  const isOverdue = row.FeedbackState === '未回访' && compareTime(planned, get_currentDate(), true) === 1
  return isOverdue ? { ...row, tone: 'red' } : row
}

/** Follow-up calls to guests after their visits. */
export const ReturnRecord = {
  page_list: {
    title: '回访管理',
    defaultMsg: '今日未有回访记录!',
    listApiname: 'ReturnRecordList',
    defliters: [{ field_key: 'FeedbackDayofPlay', field_value: 'currentDate', Date_segment: '1-2' }],
    fliterlist: [
      daysFilter('要求回访日期', 'FeedbackDayofPlay', '1-2'),
      choiceFilter('回访状态', 'FeedbackState', '所有状态', { dic_name: 'FeedbackState' }),
      choiceFilter('要求技师', 'DoctorID', '所有技师', technicians),
    ],
    // No tone is set here. The red of an overdue row comes from followUp, which returns a copy of
    // the row with the tone and leaves the original unchanged.
    draw: (row, { show }) =>
      lines(
        line([`${show.ellipsis_small(row.PatientName)} `, small(field(row, 'Mobile'))], field(row, 'FeedbackState')),
        line(small(`要求日期：${dayOf(row.FeedbackDayofPlay)}`), technicianText(row.DoctorID_Name)),
        line(small(show.ellipsis(row.FeedbackContent))),
      ),
    prepare: followUp,
    nextstep: followUpPage,
  },

  /** The follow-ups of one guest. */
  page_list2: {
    title: '回访记录',
    listApiname: 'ReturnRecordList',
    // Leaves out the guest's name and phone number, which would be the same in each row, and adds
    // the organisation line instead.
    draw: (row, { show, session }) =>
      lines(
        elsewhere(row, session),
        line(`要求日期：${dayOf(row.FeedbackDayofPlay)}`, field(row, 'FeedbackState')),
        line(small(show.ellipsis(row.FeedbackContent))),
      ),
    prepare: followUp,
    addstep: { steptemplate: 'app/defaultlogics/ReturnRecord_add' },
    nextstep: followUpPage,
  },

  /** The page itself calculates the due day from today. */
  ReturnRecord_add: {
    title: '登记回访',
    info_edit: true,
    updateApiname: 'ReturnRecordNew',
    RelevService_Setion: true,
    form_item: [
      { label: '', field_value: 'days', showtype: 'hidden', defaultvalue: 1, isFormOnly: true },
      { ...technician, defaultvalue: 'userAuth', auth: 'Doctor' },
      { ...content, checktype: ['require'], errorMsg: '回访内容: 请输入回访内容，不可为空！' },
      note,
    ],
  },

  ReturnRecord_Info2: {
    title: '回访编辑',
    info_edit: true,
    getinfoApiname: 'ReturnRecordInfo',
    updateApiname: 'ReturnRecordUpdate',
    // State 1 rules out changes; other states permit them. The comparison is strict, so the rule
    // applies to the number 1 and not to the string '1'.
    mayChange: ({ FeedbackState }) => FeedbackState !== 1,
    RelevService_Setion: true,
    form_item: [
      { label: '要求回访日期', field_value: 'FeedbackDayofPlay', showtype: 'datepicker', checktype: ['date'] },
      content,
      technician,
      note,
    ],
    linkcheck: {
      Action: 'compare', nums: 1, type: 'date', pareValue: ['FeedbackDayofPlay', 'currentDate'], checktype: '>', msg: '回访日期必须大于当天, 请重新选择',
    },
  },
} satisfies Area
