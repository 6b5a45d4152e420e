/*
 * Configures two related screens: forms to add and edit the templates of consent forms, and the
 * list of a guest's own consent forms. The template forms share one array of fields.
 */
import { dayOf } from '../../lib/dates'
import type { FormItem } from '../form-types'
import { line, lines, small } from '../row-text'
import type { Area } from '../types'

/**
 * Shared by the add and edit forms, so a changed rule or message applies to both. Both texts must
 * be filled in.
 */
const template: FormItem[] = [
  { label: '标题', field_value: 'agreetitle', showtype: 'inputedit', checktype: ['require'], errorMsg: '请输入标题', nulltext: '请输入' },
  { label: '内容', field_value: 'agreedetail', showtype: 'textedit', isCurrentPageEdit: true, checktype: ['require'], errorMsg: '请输入内容', nulltext: '请输入内容' },
]
const title = '知情同意书模板'

/** Templates of consent forms. */
export const InformedConsentForm_mould = {
  InformedConsentForm_mould_add: { title, info_edit: true, updateApiname: 'treatementagreetemplenew', successMsg: '成功', form_item: template },
  InformedConsentForm_mould_info: {
    title,
    info_edit: true,
    btn_del: true,
    getinfoApiname: 'treatementagreetempleinfo',
    updateApiname: 'treatementagreetempleupdate',
    delApiname: 'treatementagreetempledel',
    successMsg: '成功',
    form_item: template,
    btn_update_text: '确定',
  },
} satisfies Area

/**
 * Adding a consent form and opening an existing one lead to the same page.
 */
export const CasePatientRecord = {
  /** The signed consent forms of a guest. */
  InformedConsentForm_list: {
    title: '知情同意书',
    listApiname: 'patientagreefortreatementlist',
    // The title and the text are both shortened, so a long form still takes two lines in the list.
    draw: (row, { show }) => lines(line(show.ellipsis(row.agreetitle), small(dayOf(row.Createtime))), line(small(show.ellipsis(row.agreedetail)))),
    addstep: { steptemplate: 'app/defaultlogics/Patient_InformedConsentForm' },
    nextstep: { steptemplate: 'app/defaultlogics/Patient_InformedConsentForm' },
  },
} satisfies Area
