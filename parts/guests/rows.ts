import { line, lines, small } from '../../config/row-text'
import type { RowContent } from '../../config/row-types'
import { standingTone } from '../../config/rows/work'
import type { RowOf } from '../../core/catalogue/shapes'

const day = (time = '') => time.slice(0, 10)

export const memoRow = ({ TipTitle, TipDetail, Createtime, CreateUser }: RowOf<'PatientTipsList'>): RowContent => {
  const [first, second] = TipTitle ? [TipTitle, TipDetail] : [TipDetail, '']
  return lines(line(first), line(second), line(small(`${day(Createtime)} ${CreateUser}`, 'grey')))
}

/** A guest owes the rest of a sheet until another one pays it. */
export const isOwed = ({ LeftMoney, PayLeftMoneySheetID, PayIO }: Pick<RowOf<'FeeList'>, 'LeftMoney' | 'PayLeftMoneySheetID' | 'PayIO'>): boolean =>
  Number(LeftMoney) > 0 && !Number(PayLeftMoneySheetID) && Number(PayIO) !== 1

type Sums = Pick<RowOf<'FeeList'>, 'PayFlag' | 'PayMoney'> & { TotalFee?: number }

/** What a sheet comes to. What will be paid is known only once it is submitted. */
export const sheetMoney = ({ PayFlag, PayMoney, TotalFee = PayMoney }: Sums): number => (Number(PayFlag) ? PayMoney : TotalFee)

export const feeRow = (sheet: RowOf<'FeeList'>): RowContent =>
  lines(
    line(day(sheet.Createtime), `${sheet.PayIO_Name}￥${sheetMoney(sheet)}`),
    line([sheet.DoctorID_Name, isOwed(sheet) && small('(欠)', 'red')], sheet.PayFlag_Name),
  )

export const visitRow = ({ RecordTime, DoctorID_Name, DoctorVerifyFlag }: RowOf<'ServiceRecordList'>): RowContent =>
  lines(line([`${day(RecordTime)} `, small(DoctorID_Name ?? '')], Number(DoctorVerifyFlag) ? { text: '✓', tone: 'green' } : []))

export const appointmentRow = (appointment: RowOf<'PredatepList'>): RowContent =>
  lines(line(
    [`${appointment.PredateStartTime.slice(0, 16)} `, small(appointment.DoctorID_Name ?? '')],
    { text: appointment.PredateState_Name ?? '', tone: standingTone(appointment) },
  ))
