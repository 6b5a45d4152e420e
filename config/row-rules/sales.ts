/*
 * Gives prepayments, cards and their types the texts they show in lists, and totals sales for the
 * footer. The sale rules first build the common text, then let the page the list belongs to
 * replace it, add a commission or block rows of another organisation. For that last check they put
 * the session's organisation on the row before handing it to `ofThisOrgOnly`. The totals are own
 * footers, so an empty text hides them whatever the step says.
 */
import { looseEq } from '../../core/lists'
import { accMul, formatPrice } from '../../core/money'
import type { ListContext } from '../list-context'
import type { RowRule } from '../row-rules'
import type { Row } from '../row-types'
import { ofThisOrgOnly } from './fees'
import { isOn } from '../values'

/**
 * An amount of 0, a missing one or one that isn't a number gives '', label included.
 */
const total = (label: string, amount: unknown) => (Number(amount) ? `${label}￥${amount}` : '')

/** What a seller earns on a sale, in the statistics of commissions. */
function commission({ extras }: ListContext, money: unknown, share: unknown): string {
  // Choice 2, as number or text, is the one that shows commissions; otherwise nothing is appended
  // to the seller.
  if (!looseEq(extras.AchievementStaticsChoice, 2)) return ''
  // The share is a fraction: 500 at 0.15 gives 提:￥75. Missing money or a missing share counts as
  // 0, so the text never shows NaN.
  return `\u3000提:￥${formatPrice(accMul(Number(money) || 0, Number(share) || 0))}`
}

/**
 * A `Discount` of 9 with `FreeMoney` 50 reads '(9折送￥50)'; without free money it reads '(9折)'.
 */
export const prepaidTypeRule: RowRule = {
  row: (row) => ({
    ...row,
    dynamic: Number(row.FreeMoney) ? `(${row.Discount}折送￥${row.FreeMoney})` : `(${row.Discount}折)`,
  }),
}

export const cardTypeRule: RowRule = {
  row: (row) => ({ ...row, dynamic: isOn(row.ExpiredDateFlag) ? `有效期 ${row.ExpiredDate ?? ''}` : '无有效期' }),
}

const refundMarks: Record<string, string> = { 1: '（退费）', 2: '（会员退费）' }

export const prepaidSaleRule: RowRule = {
  row(sale, context) {
    const seller = sale.StuffID_Name ?? ''
    // An ID of 0 means no seller, so the text says '无' whatever the name field holds.
    const row: Row = { ...sale, dynamic: `销售： ${isOn(sale.StuffID) ? seller : '无'}` }
    switch (context.extras.pagesetName) {
      case 'AchievementStatics':
        return { ...row, dynamic: `销售：${seller}${commission(context, row.PrepayMoney, row.PrepayMoneySaleCommission)}` }
      // The seller gives way to the kind of refund here; a sale whose `PrepayIO` has no mark shows
      // nothing.
      case 'OverallFeeStatics': return { ...row, dynamic: refundMarks[String(row.PrepayIO)] ?? '' }
      // `CURRENT_OrgID` has to be set first, because `ofThisOrgOnly` compares against it.
      case 'Customer': return ofThisOrgOnly({ ...row, CURRENT_OrgID: context.session.orgID }, row.OrgID)
      default: return row
    }
  },
  ownFooter: (reply, { extras }) =>
    extras.pagesetName === 'PrepaySale'
      ? total('合计实收：', reply.TotalPrepayMoney) + total('，合计赠送：', reply.TotalFeeMoney)
      : undefined,
}

function cardSale(row: Row): Row {
  // `Flag` may come as '1' or 1. A returned card shows its refund in place of price and remaining
  // uses, and its type gets '[退]' in front.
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

export const cardSaleRule: RowRule = {
  row(sale, context) {
    const row = cardSale(sale)
    const { pagesetName, stepname } = context.extras
    if (pagesetName === 'AchievementStatics') {
      // Replaces the seller text of `cardSale`, so 李 with 500 at 0.15 reads '销售：李', then '提:￥75'.
      return { ...row, dynamic3: `销售：${row.SaleStuffID_Name ?? ''}${commission(context, row.PayMoney, row.PreferSaleCommission)}` }
    }
    if (pagesetName !== 'Customer') return row
    const marked = { ...row, CURRENT_OrgID: context.session.orgID }
    // The list of purchases gives the organisation's name as `OrgID`.
    if (stepname === 'PreferBuyList') return ofThisOrgOnly(marked, row.OrgID_ID)
    // Other steps of the member's page get `CURRENT_OrgID` but no ban.
    return stepname === 'FeePayUse_List' ? ofThisOrgOnly(marked, row.OrgID) : marked
  },
  // Empty totals are filtered out before joining, so a lone total has no stray comma: 5 and 0 give
  // '实收合计:￥5'.
  ownFooter: (reply, { extras }) =>
    extras.pagesetName === 'PreferType'
      ? [total('实收合计:', reply.TotalPreferMoney), total('退卡合计:', reply.allReturnMoney)].filter(Boolean).join(', ')
      : undefined,
}
