/*
 * Builds the short rows for a guest's memos, fee sheets, visits and appointments. Each function
 * takes one record of its list and returns its lines, with dates shortened to the day, or to the
 * minute for appointments. Fee rows also work out which amount to show and whether arrears are
 * still open.
 */
import { line, lines, small } from '../../config/row-text'
import type { RowContent } from '../../config/row-types'
import { standingTone } from '../../config/rows/tones'
import { dayOf, minuteOf } from '../../lib/dates'
import { text, words } from '../../lib/text'
import type { RowOf } from '../../records/catalogue/shapes'

export const memoRow = ({ TipTitle, TipDetail, Createtime, CreateUser }: RowOf<'PatientTipsList'>): RowContent => {
  // Without a title the detail moves up to the first line, and the second stays empty so that it
  // isn't shown twice.
  const [first, second] = TipTitle ? [TipTitle, TipDetail] : [TipDetail, '']
  return lines(line(first), line(second), line(small(words(dayOf(Createtime), CreateUser), 'grey')))
}

/** Whether the sheet has arrears that no other sheet has paid. */
export const isOwed = ({ LeftMoney, PayLeftMoneySheetID, PayIO }: Pick<RowOf<'FeeList'>, 'LeftMoney' | 'PayLeftMoneySheetID' | 'PayIO'>): boolean =>
  LeftMoney > 0 && !PayLeftMoneySheetID && PayIO !== 1

/**
 * Without a TotalFee, `sheetMoney` uses PayMoney in every state. With a total of 100 and a payment
 * of 80, PayFlag 0 gives 100 and any other flag 80.
 */
type Sums = Pick<RowOf<'FeeList'>, 'PayFlag' | 'PayMoney'> & { TotalFee?: number }

/** The sheet's amount: the total until it is submitted, then the payment. */
const sheetMoney = ({ PayFlag, PayMoney, TotalFee = PayMoney }: Sums): number => (PayFlag ? PayMoney : TotalFee) ?? 0

export const feeRow = (sheet: RowOf<'FeeList'>): RowContent =>
  lines(
    line(dayOf(sheet.Createtime), text`${sheet.PayIO_Name}￥${sheetMoney(sheet)}`),
    line([sheet.DoctorID_Name, isOwed(sheet) && small('(欠)', 'red')], sheet.PayFlag_Name),
  )

export const visitRow = ({ RecordTime, DoctorID_Name, DoctorVerifyFlag }: RowOf<'ServiceRecordList'>): RowContent =>
  lines(line([`${dayOf(RecordTime)} `, small(DoctorID_Name ?? '')], DoctorVerifyFlag ? { text: '✓', tone: 'green' } : []))

export const appointmentRow = (appointment: RowOf<'PredatepList'>): RowContent =>
  lines(line(
    [`${minuteOf(appointment.PredateStartTime)} `, small(appointment.DoctorID_Name ?? '')],
    { text: appointment.PredateState_Name ?? '', tone: standingTone(appointment) },
  ))
