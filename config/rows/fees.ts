import { isHidden, maySee, tapSheet } from '../../records/fee-access'
import type { ListContext, ListReply } from '../list-types'
import { aside, field, line, lines, small, technicianText } from '../row-text'
import type { DrawRow, OpenRequest, Row } from '../row-types'
import { elsewhere } from './organisation-line'

export const refused = { noInfo: true, noInfo_Msg: '您无查看权限！' }

/** A fee sheet with its price, or with what was paid. */
export function feeSheet(sheet: Row, { session }: ListContext): Row {
  const row: Row = { ...sheet, dynamic: `￥${(Number(sheet.PayFlag) < 2 ? sheet.TotalFee : sheet.PayMoney) ?? 0}` }
  return maySee(sheet, 'configured', session) ? row : { ...row, ...refused }
}

/** Where the list is one guest's, a sheet that may not be opened here isn't shown at all. */
export const guestsSheet = (sheet: Row, context: ListContext): Row | undefined =>
  (isHidden(sheet, 'configured', context.session) ? undefined : feeSheet(sheet, context))

/** Opens a sheet on the page that fits its state. */
export const openSheet = (row: Row, { session }: ListContext): OpenRequest | string => tapSheet(row, 'configured', session)

export const arrearsTotal = (reply: ListReply): string => `欠款合计: ￥${reply.TotalLeftMoney || 0}`

export const Patient_PayList_patient: DrawRow = (row, show, session) => {
  const isRefund = row.PayIO === 1
  const isMakeUp = Number(row.LeftMoneySheetID) > 0 && !isRefund
  const money = Number(row.PayFlag) < 2 ? row.TotalFee : row.PayMoney
  return lines(
    line(
      [`${show.getdate(row.Createtime)} `, small(field(row, 'PayFlag_Name'), 'grey')],
      [
        isMakeUp ? { text: '补缴欠款', tone: 'red' } : { text: field(row, 'PayIO_Name'), ...(isRefund && { tone: 'red' }) },
        `￥${money ?? 0}`,
      ],
    ),
    line(small(field(row, 'FeeSheetType_Name')), technicianText(row.DoctorID_Name)),
    elsewhere(row, session),
  )
}

export const Patient_FeeMoney_List: DrawRow = (row, show, session) => {
  const amounts = `应收￥${row.TotalFee || 0}，实收￥${row.PayMoney || 0}，欠款￥${row.LeftMoney || 0}`
  return lines(
    line(
      `${show.getdate(row.Createtime)} ${field(row, 'PayFlag_Name')}`,
      aside(`${field(row, 'DepartmentID_Name')} 技师：${field(row, 'DoctorID_Name')}`),
    ),
    line(small(amounts, row.LeftMoney ? 'red' : 'grey')),
    elsewhere(row, session),
  )
}
