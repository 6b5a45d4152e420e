/*
 * Turns a fee sheet from the list into the content of its row and the colour of its state. The
 * unpaid and the paid row share the helpers for guest, direction and discount, and each has two
 * lines: guest and money above, technician and state or cashier below. Optional parts are written
 * as conditions, so one that doesn't apply reaches `line` as false. Everything is computed from
 * the sheet passed in, without state or requests.
 */
import { aside, line, lines, small } from '../../config/row-text'
import type { RowContent, RowText, Tone } from '../../config/row-types'
import { dayOf } from '../../lib/dates'
import { eightWide } from '../../lib/text'
import type { RowOf } from '../../records/catalogue/shapes'
import { sheetState } from '../../records/fee'

export type SheetRow = RowOf<'FeeList'>

/**
 * Without a PatientID the sheet belongs to a walk-in guest, and PatientName is ignored.
 */
export const guestName = ({ PatientID, PatientName }: SheetRow): string => (PatientID ? eightWide(PatientName) : '散客')

const isRefund = ({ PayIO }: SheetRow) => PayIO === 1
const isCard = ({ FeeSheetType }: SheetRow) => FeeSheetType === 2
/** The kind of sheet. Refunds are highlighted. */
const direction = (sheet: SheetRow): RowText => (isRefund(sheet) ? { text: sheet.PayIO_Name, tone: 'red' } : small(sheet.PayIO_Name))
/**
 * A missing value counts as 1, which means no discount and shows nothing; 8.5 gives "(8.5折)".
 */
const discount = ({ DiscountValue = 1 }: SheetRow) => DiscountValue !== 1 && small(`(${DiscountValue}折)`, 'grey')

/** An unpaid sheet. */
export function unpaidRow(sheet: SheetRow): RowContent {
  const { Createtime, PayMoney, PayFlag, PayFlag_Name, Checker_Name, LeftMoneySheetID, DoctorID_Name } = sheet
  // A refund keeps its own red label even if it has a LeftMoneySheetID.
  const isMakeUp = LeftMoneySheetID > 0 && !isRefund(sheet)
  return lines(
    line(
      [`${guestName(sheet)} `, small(dayOf(Createtime), 'grey')],
      [isCard(sheet) && small('（使用优惠卡）', 'blue'), isMakeUp ? { text: '补缴欠款', tone: 'red' } : direction(sheet), discount(sheet), PayMoney > 0 && `￥${PayMoney}`],
    ),
    line(`技师：${DoctorID_Name || '无'}`, [PayFlag_Name, PayFlag === sheetState.paying && ` ${Checker_Name ?? ''}`]),
  )
}

export function paidRow(sheet: SheetRow): RowContent {
  const { PayTime, PayMoney, LeftMoney, IsPayLeftMoney, Checker_Name, DoctorID_Name } = sheet
  return lines(
    line(
      [`${guestName(sheet)} `, small(dayOf(PayTime), 'grey'), isCard(sheet) && small('【使用优惠卡】', 'blue')],
      [
        IsPayLeftMoney === 1 && { text: '（补）', tone: 'red' }, direction(sheet), discount(sheet), `￥${PayMoney ?? 0}`,
        LeftMoney > 0 && small(` 欠￥${LeftMoney}`, 'red'),
      ],
    ),
    line({ text: `技师：${DoctorID_Name || '无'}`, cut: true }, aside(`收银：${Checker_Name || '无'}`)),
  )
}

/** The colour for the state of a sheet. */
export function sheetTone(sheet: SheetRow): Tone | undefined {
  // Comes before the state, so a settled refund with arrears stays red rather than orange.
  if (isRefund(sheet)) return 'red'
  switch (sheet.PayFlag) {
    case sheetState.submitted: return 'blue'
    case sheetState.paying: return 'green'
    // Orange lasts only until another sheet has paid the arrears.
    case sheetState.settled: return sheet.LeftMoney > 0 && !sheet.PayLeftMoneySheetID ? 'orange' : undefined
  }
}
