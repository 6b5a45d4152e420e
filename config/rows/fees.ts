import type { Session } from '../../core/session'
import { dayOf } from '../../lib/dates'
import type { RowOf } from '../../records/catalogue/shapes'
import { sheetState } from '../../records/fee'
import { isSheetHidden, sheetRowPage } from '../../records/fee-access'
import type { ListContext, ListReply } from '../list-types'
import { amount, aside, line, lines, small, technicianText } from '../row-text'
import type { OpenRequest, Row, RowContent } from '../row-types'
import { elsewhere } from './organisation-line'

type FeeRow = Partial<RowOf<'FeeList'>>

/** The sheet's amount: the price until it is paid, then the payment. */
const moneyOf = ({ PayFlag = 0, TotalFee = 0, PayMoney = 0 }: FeeRow) => (PayFlag < sheetState.paying ? TotalFee : PayMoney)

/** An amount of a sheet or item. Refunds are negative, because the statistics subtract them. */
export function counted(row: Row, name: string): string {
  const money = amount(row, name)
  return `￥${row.PayIO && money > 0 ? '-' : ''}${money}`
}

export const feeSheet = (sheet: Row): Row => ({ ...sheet, dynamic: `￥${moneyOf(sheet)}` })

/** Omits sheets that the user may not open from a guest's list. */
export const guestsSheet = (sheet: Row, { session }: ListContext): Row | undefined =>
  (isSheetHidden(sheet, 'configured', session) ? undefined : feeSheet(sheet))

/** The page that a sheet opens from a configured list: the one for its state. */
export const listedSheetPage = (row: Row, { session }: ListContext): OpenRequest | string | false => sheetRowPage(row, 'configured', session)

export const arrearsTotal = (reply: ListReply): string => `欠款合计: ￥${reply.TotalLeftMoney || 0}`

export function Patient_PayList_patient(sheet: FeeRow, { session }: { session: Session }): RowContent {
  const { Createtime, PayFlag_Name = '', PayIO, PayIO_Name = '', LeftMoneySheetID = 0, FeeSheetType_Name = '', DoctorID_Name } = sheet
  const isRefund = PayIO === 1
  const isMakeUp = LeftMoneySheetID > 0 && !isRefund
  return lines(
    line(
      [`${dayOf(Createtime)} `, small(PayFlag_Name, 'grey')],
      [
        isMakeUp ? { text: '补缴欠款', tone: 'red' } : isRefund ? { text: PayIO_Name, tone: 'red' } : small(PayIO_Name),
        `￥${moneyOf(sheet)}`,
      ],
    ),
    line(small(FeeSheetType_Name), technicianText(DoctorID_Name)),
    elsewhere(sheet, session),
  )
}

export function Patient_FeeMoney_List(sheet: FeeRow, { session }: { session: Session }): RowContent {
  const { Createtime, PayFlag_Name = '', DepartmentID_Name = '', DoctorID_Name = '', TotalFee = 0, PayMoney = 0, LeftMoney = 0 } = sheet
  const tone = LeftMoney ? 'red' : 'grey'
  return lines(
    line(`${dayOf(Createtime)} ${PayFlag_Name}`, aside(`${DepartmentID_Name} 技师：${DoctorID_Name}`)),
    // Split before "元": in a single text that amount would be highlighted differently.
    line([small(`应收${TotalFee}，实收${PayMoney}`, tone), small(`元，欠款${LeftMoney}`, tone)]),
    elsewhere(sheet, session),
  )
}
