/*
 * Describes the screens for guests' visits as data: a filtered list, the list of one guest, a form
 * for changes and a form for a new visit. Both lists lead on to the same page, and both forms take
 * their check and fields from `visitForm` and `visitItems`. The form for a new visit is a function
 * because its defaults depend on the user's rights, while the rest is a constant table.
 */
import { dayOf } from '../../lib/dates'
import { isOn } from '../../lib/values'
import { samePerson } from '../../records/people'
import type { Rights } from '../../records/rights'
import { ownRole } from '../../records/visit'
import { technicians, withDefaults } from '../common'
import { choiceFilter, daysFilter } from '../filters'
import type { FormItem } from '../form-types'
import { field, line, lines, small, technicianText } from '../row-text'
import { elsewhere } from '../rows/organisation-line'
import type { Area, Step } from '../types'

const visitPage = { steptemplate: 'app/defaultlogics/ServiceRecord_Info' } as const

/**
 * Returns only the picker's part of a field, so callers spread it and add `checktype` or
 * `haveNulldata`. `OperationCode` goes into the request's filter and decides which employees are
 * offered. `as const` keeps the literal types that `FormItem` demands.
 */
const person = (label: string, field_value: string, field_text: string, OperationCode: 'Doctor' | 'Nurse' | 'Talk') => ({
  label, field_value, field_text, showtype: 'datapicker', dic_type: 'Apidata', dic_name: 'UserOperationList', dic_filter: { AppFlag: 1, OperationCode },
} as const)

/** The time of the visit and the employees. The note can have a card of its own. */
const visitItems = (note: Pick<FormItem, 'group_no'> = {}): readonly FormItem[] => [
  { ...person('技师', 'DoctorID', 'DoctorID_Name', 'Doctor'), checktype: ['require'], errorMsg: '请选择技师' },
  { ...person('辅助人员', 'AidNurse1ID', 'AidNurse1ID_Name', 'Nurse'), haveNulldata: true },
  { ...person('洽谈师', 'NegotiatorID', 'Negotiator_Name', 'Talk'), haveNulldata: true },
  { label: '备注', field_value: 'Note', showtype: 'textedit', ...note },
  { label: '到店时间', field_value: 'RecordTime', showtype: 'datepicker', datetype: 'datetime', checktype: ['require'] },
]

const visitForm = {
  info_edit: true,
  // The field names must match those in `visitItems`, as nothing here ties the two lists together.
  // Both forms inherit this check by spreading `visitForm`.
  fault: (data) => samePerson([['技师', 'DoctorID'], ['辅助人员', 'AidNurse1ID'], ['洽谈师', 'NegotiatorID']], data),
} satisfies Step

/** The form for a new visit, with the user entered in their own role. */
export function newVisit(rights: Rights): Step {
  // The role serves as the name of the field to fill. If it is 'NegotiatorID', the defaults become
  // { RecordTime: 'currentTimes', NegotiatorID: 'Member' }; 'DoctorID' gets 'firstData' instead.
  // Without a role the spread adds nothing and only the time is filled in.
  const role = ownRole(rights)
  return {
    ...visitForm,
    title: '登记到店',
    updateApiname: 'ServiceRecordNew',
    form_item: withDefaults(visitItems({ group_no: 1 }), { RecordTime: 'currentTimes', ...(role && { [role]: role === 'DoctorID' ? 'firstData' : 'Member' }) }),
  }
}

/** Visits. */
export const ServiceRecord = {
  page_list: {
    title: '到店记录',
    defaultMsg: '今日未有到店记录',
    listApiname: 'ServiceRecordList',
    is_OrgID: true,
    defliters: [{ field_key: 'RecordTime', field_value: 'currentDate', Date_segment: '1-1' }],
    fliterlist: [
      choiceFilter('选择技师', 'DoctorID', '所有人', technicians),
      daysFilter('到店时间', 'RecordTime'),
    ],
    draw: (row, { show }) =>
      lines(
        line([`${show.ellipsis_small(row.PatientName)} `, small(field(row, 'Mobile'))], small(dayOf(row.RecordTime))),
        line(technicianText(row.DoctorID_Name), isOn(row.DoctorVerifyFlag) && '√'),
      ),
    nextstep: visitPage,
  },

  /** The visits of one guest. */
  Service_RecordList: {
    title: '客人到店记录',
    listApiname: 'ServiceRecordList',
    // Unlike `page_list`, this step sets neither `is_OrgID` nor default filters, and its second
    // line is worked out from the row and the session.
    draw: (row, { session }) =>
      lines(line(dayOf(row.RecordTime), technicianText(row.DoctorID_Name)), elsewhere(row, session)),
    addstep: { steptemplate: 'app/defaultlogics/ServiceRecord_add' },
    nextstep: visitPage,
  },

  ServiceUpdate: {
    ...visitForm,
    title: '编辑到店',
    getinfoApiname: 'ServiceRecordInfo',
    updateApiname: 'ServiceRecordUpdate',
    // The flag that puts the √ on a row in `page_list` also closes the visit to changes.
    mayChange: (visit) => !isOn(visit.DoctorVerifyFlag),
    form_item: visitItems(),
  },
} satisfies Area
