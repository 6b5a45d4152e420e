import { everybody } from '../common'
import { Patient_Service_RecordList } from '../rows/patient'
import { visit } from '../rows/work'
import type { Area } from '../types'

/** Visits. */
export const ServiceRecord = {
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
    nextstep: { steptemplate: 'app/defaultlogics/ServiceRecord_Info' },
  },
} satisfies Area
