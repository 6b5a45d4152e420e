import { isOn, looseEq } from '../../core/lists'
import { accMul, formatPrice } from '../../core/money'
import type { ListContext, ListReply } from '../list-types'
import type { Row } from '../row-types'

const total = (label: string, amount: unknown) => (Number(amount) ? `${label}￥${amount}` : '')

/** What a seller earns on a sale, in the statistics of commissions. */
function commission({ extras }: ListContext, money: unknown, share: unknown): string {
  if (!looseEq(extras.AchievementStaticsChoice, 2)) return ''
  return `\u3000提:￥${formatPrice(accMul(Number(money) || 0, Number(share) || 0))}`
}

export const staffPrepaidSale = (row: Row, context: ListContext): Row => ({
  ...row,
  dynamic: `销售：${row.StuffID_Name ?? ''}${commission(context, row.PrepayMoney, row.PrepayMoneySaleCommission)}`,
})

const refundMarks: Record<string, string> = { 1: '（退费）', 2: '（会员退费）' }

/** In the statistics of charges. */
export const chargedPrepaidSale = (row: Row): Row => ({ ...row, dynamic: refundMarks[String(row.PrepayIO)] ?? '' })

export const prepaidTotals = (reply: ListReply): string =>
  total('合计实收：', reply.TotalPrepayMoney) + total('，合计赠送：', reply.TotalFeeMoney)

export function cardSale(row: Row): Row {
  const isReturned = looseEq(row.Flag, 1)
  return {
    ...row,
    dynamic: isReturned
      ? `退: ${row.ReturnMoney ?? 0}元`
      : `${row.PayMoney ?? 0}元 (${row.LeftValue ?? 0}/${row.PreferValue ?? 0}次)`,
    dynamic2: (isReturned ? '[退] ' : '') + (row.PreferTypeName ?? ''),
    dynamic3: isOn(row.SaleStuffID) ? `销售: ${row.SaleStuffID_Name ?? ''}` : '无销售',
  }
}

export const staffCardSale = (row: Row, context: ListContext): Row => ({
  ...cardSale(row),
  dynamic3: `销售：${row.SaleStuffID_Name ?? ''}${commission(context, row.PayMoney, row.PreferSaleCommission)}`,
})

export const cardTotals = (reply: ListReply): string =>
  [total('实收合计:', reply.TotalPreferMoney), total('退卡合计:', reply.allReturnMoney)].filter(Boolean).join(', ')
