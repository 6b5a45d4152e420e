/*
 * Provides the texts for sold cards and the page that a recharge opens. `cardSale` keeps the row's
 * fields and adds three display texts.
 */
import { isOn } from '../../lib/values'
import type { Row } from '../row-types'
import { field } from '../row-text'
import type { NextStep } from '../types'

/**
 * A total of 0 gives no text, just like a missing one.
 */
export const total = (label: string, amount?: number) => (amount ? `${label}￥${amount}` : '')

/** The card's name. Lists contain it in one of two fields. */
export const cardName = (row: Row): string => field(row, 'PreferTypeName') || field(row, 'PreferName')

export function cardSale(row: Row): Row {
  // Only the number 1 marks a return. Other rows show the payment and the uses left, such as '500元
  // (3/5次)'.
  const isReturned = row.Flag === 1
  return {
    ...row,
    dynamic: isReturned
      ? `退: ${row.ReturnMoney ?? 0}元`
      : `${row.PayMoney ?? 0}元 (${row.LeftValue ?? 0}/${row.PreferValue ?? 0}次)`,
    dynamic2: (isReturned ? '[退] ' : '') + cardName(row),
    dynamic3: isOn(row.SaleStuffID) ? `销售: ${row.SaleStuffID_Name ?? ''}` : '无销售',
  }
}

/** The page for a recharge. Refunds have their own. */
export const prepaidSalePage = {
  steptemplate: 'app/otherlogics/PrepaySale_info',
  infoSpecial: [{ key: 'PrepayIO', value: 2, steptemplate: 'app/commless/commSelect_info', screen: 'otherlogics.PrepaySale.Customer_Prereturn' }],
} as const satisfies NextStep
