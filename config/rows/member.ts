import { aside, field, line, lines, small } from '../row-text'
import type { DrawRow } from '../row-types'
import { elsewhere } from './organisation-line'

const movement = (money: string): DrawRow => (row, show, session) =>
  lines(line(show.getdate(row.Createtime), `${field(row, 'PrepayIO_Name')} ￥${row[money] ?? 0}`), elsewhere(row, session))

export const RechargeRecord_List = movement('OriginalPrepayMoney')
export const Customer_useList_List = movement('Money')

export const Customer_PreferBuy_List: DrawRow = (row, show, session) => {
  const isReturned = Number(row.Flag) === 1
  const money = isReturned
    ? `退: ${field(row, 'ReturnMoney')}元`
    : `${field(row, 'PayMoney')}元 (${field(row, 'LeftValue')}/${field(row, 'PreferValue')}次)`
  return lines(
    line((isReturned ? '【退】' : '') + (row.PreferTypeName || field(row, 'PreferName')), money),
    line(
      small(show.getdate(row.Createtime)),
      aside(row.SaleStuffID ? `销售：${field(row, 'SaleStuffID_Name')}` : '无销售'),
    ),
    elsewhere(row, session),
  )
}

export const Customer_FeePayUse_List: DrawRow = (row, show, session) =>
  lines(
    line(show.getdate(row.Createtime), field(row, 'PatientName')),
    line(small(`使用：${row.Points ?? 0}分`), small(`兑换：${row.Money ?? 0}元`)),
    elsewhere(row, session),
  )
