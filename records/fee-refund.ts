import { looseEq } from '../core/values'
import type { FeeItem } from './fee'

/** An item of a settled sheet, as a refund sheet offers it. */
export type Refundable = Pick<FeeItem, 'ID' | 'FeeItem' | 'PayMoney'> & {
  isRefunded: boolean
  /** What is given back for it. */
  money: number
}

/** What a refund sheet can give money back for: its source's items, without those that another sheet has refunded. */
export function refundables(
  source: readonly Pick<FeeItem, 'ID' | 'FeeItem' | 'PayMoney' | 'ReturnFeeID'>[],
  own: readonly Pick<FeeItem, 'PayMoney' | 'ReturnFeeID'>[],
  sheet: number,
): Refundable[] {
  const given = new Map(own.map(({ ReturnFeeID, PayMoney }) => [Number(ReturnFeeID), Number(PayMoney)]))
  return source
    .filter(({ ReturnFeeID }) => !Number(ReturnFeeID) || looseEq(ReturnFeeID, sheet))
    .map(({ ID, FeeItem, PayMoney, ReturnFeeID }) =>
      ({ ID, FeeItem, PayMoney: Number(PayMoney) || 0, isRefunded: Number(ReturnFeeID) > 0, money: given.get(ID) ?? 0 }))
}
