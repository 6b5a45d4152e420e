import { everybody } from '../common'
import { field, line, lines, small } from '../row-text'
import { Patient_Service_RecordList } from '../rows/patient'
import { visit } from '../rows/work'
import type { Area } from '../types'

const openVisit = { steptemplate: 'app/defaultlogics/ServiceRecord_Info' } as const

/** Visits. */
export const ServiceRecord = {
  page_list: {
    title: '到店记录',
    defaultMsg: '今日未有到店记录',
    btn_seach: true,
    list_tap: true,
    authset: everybody('btn_seach', 'list_tap'),
    listApiname: 'ServiceRecordList',
    is_OrgID: true,
    defliters: [{ field_key: 'RecordTime', field_value: 'currentDate', Date_segment: '1-1' }],
    fliterlist: [
      {
        label: '选择技师',
        FieldName: 'DoctorID',
        FilterType: 'datapicker',
        defaultvalue: -1,
        defaulttext: '所有人',
        selectall: true,
        selectall_text: '所有人',
        dic_type: 'Apidata',
        dic_name: 'UserOperationList',
        dic_field: 'name',
        dic_filter: { OperationCode: 'Doctor', AppFlag: 1 },
      },
      { label: '到店时间', FieldName: 'RecordTime', FilterType: 'dateRangepicker', datetype: 'date', defaultvalue: 'currentDate', Date_segment: '1-1' },
    ],
    draw: (row, show) =>
      lines(
        line(show.getdate(row.RecordTime), `${show.ellipsis_small(row.PatientName)} ${field(row, 'Mobile')}`),
        line(small(`技师: ${field(row, 'DoctorID_Name')} ${field(row, 'dynamic')}`)),
      ),
    prepare: visit,
    extras_fields: ['PatientID'],
    nextstep: openVisit,
  },

  /** Those of one guest. */
  Service_RecordList: {
    title: '客人到店记录',
    btn_add: true,
    list_tap: true,
    authset: everybody('btn_add', 'list_tap'),
    listApiname: 'ServiceRecordList',
    draw: Patient_Service_RecordList,
    prepare: visit,
    extras_fields: ['PatientID'],
    addstep: { steptemplate: 'app/defaultlogics/ServiceRecord_add' },
    nextstep: openVisit,
  },
} satisfies Area
