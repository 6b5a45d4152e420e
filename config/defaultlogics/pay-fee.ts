import { openItemSheet } from '../../records/fee-access'
import type { ComponentStep } from '../component-types'
import { field, line, lines, small, technicianText } from '../row-text'
import { guestsSheet, openSheet, Patient_PayList_patient } from '../rows/fees'
import type { Area } from '../types'

/** What stands behind a technician's figure. The page before says whose and of when. */
const itemsOfTechnician: ComponentStep = {
  title: '技师收费统计',
  listApiname: 'FeeDetailList',
  isHasPading: true,
  rows: 15,
  listFilterMsgFun: ({ extras }) => extras.listFilterMsg ?? [],
  listDefaultFun: ({ extras }) => extras.pagefliter ?? {},
  createListComponent: () => ({
    content: (row) => lines(
      line(
        [Number(row.PatientLeftMoney) > 0 && small('欠 ', 'red'), `${field(row, 'PatientName')} `, small(field(row, 'PayTime').slice(0, 10), 'grey')],
        [`${field(row, 'PayIO_Name')}￥${row.PayMoney ?? 0}`, Number(row.LeftMoney) > 0 && small(` 欠￥${row.LeftMoney}`, 'red')],
      ),
      line(field(row, 'FeeItem'), technicianText(row.DoctorID_Name)),
    ),
    open: openItemSheet,
  }),
}

/** Fee sheets in lists. */
export const PayFee = {
  PayList_patient: {
    title: '客人收费记录',
    defaultMsg: '该客人暂无收费记录',
    list_tap: true,
    listApiname: 'FeeList',
    listfliter: { sidx: 'fid' },
    sendsAll: true,
    draw: Patient_PayList_patient,
    prepare: guestsSheet,
    open: openSheet,
    tellsSpending: true,
  },

  doctor_FeePay_Statistics_detail: itemsOfTechnician,
} satisfies Area
