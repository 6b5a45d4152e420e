/*
 * Configures two lists of fees: the fee sheets of one guest, and the single items that make up a
 * technician's figure. The first relies on the shared fee rows, while the second draws its own,
 * since its items carry details of their sheet.
 */
import { dayOf } from '../../lib/dates'
import type { RowOf } from '../../records/catalogue/shapes'
import { itemSheetPage } from '../../records/fee-access'
import type { ComponentStep } from '../component-types'
import { line, lines, small, technicianText } from '../row-text'
import { guestsSheet, listedSheetPage, Patient_PayList_patient } from '../rows/fees'
import type { Area } from '../types'

/** An item with the guest, the time and the employees of its sheet. */
type ItemRow = Partial<RowOf<'FeeDetailList'> & Pick<RowOf<'FeeList'>, 'PatientName' | 'PatientLeftMoney' | 'PayTime' | 'PayIO_Name' | 'DoctorID_Name'>>

/** The items behind a technician's figure. The previous page passes the technician and the period. */
const itemsOfTechnician: ComponentStep = {
  title: '技师收费统计',
  listApiname: 'FeeDetailList',
  isHasPading: true,
  rows: 15,
  // Without a message from the previous page the list gets an empty array.
  listFilterMsgFun: ({ extras }) => extras.listFilterMsg ?? [],
  // Passes on the previous page's filter unchanged, or an empty object if there is none.
  listDefaultFun: ({ extras }) => extras.pagefliter ?? {},
  createListComponent: () => ({
    // The defaults replace undefined but not null. A guest's debt shows just as the mark 欠, an
    // item's with its amount: PayMoney 300 and LeftMoney 50 give ￥300 欠￥50.
    content: ({ PatientLeftMoney = 0, PatientName = '', PayTime, PayIO_Name = '', PayMoney = 0, LeftMoney = 0, FeeItem, DoctorID_Name }: ItemRow) => lines(
      line(
        [PatientLeftMoney > 0 && small('欠 ', 'red'), `${PatientName} `, small(dayOf(PayTime), 'grey')],
        [`${PayIO_Name}￥${PayMoney}`, LeftMoney > 0 && small(` 欠￥${LeftMoney}`, 'red')],
      ),
      line(FeeItem, technicianText(DoctorID_Name, '技师:')),
    ),
    open: itemSheetPage,
  }),
}

/** Lists of fee sheets. */
export const PayFee = {
  PayList_patient: {
    title: '客人收费记录',
    defaultMsg: '该客人暂无收费记录',
    listApiname: 'FeeList',
    listfliter: { sidx: 'fid' },
    sendsAll: true,
    draw: Patient_PayList_patient,
    prepare: guestsSheet,
    open: listedSheetPage,
    tellsSpending: true,
  },

  doctor_FeePay_Statistics_detail: itemsOfTechnician,
} satisfies Area
