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
  const given = new Map(own.map(({ ReturnFeeID, PayMoney }) => [ReturnFeeID, PayMoney]))
  return source
    .filter(({ ReturnFeeID }) => !ReturnFeeID || ReturnFeeID === sheet)
    .map(({ ID, FeeItem, PayMoney, ReturnFeeID }) =>
      ({ ID, FeeItem, PayMoney: PayMoney || 0, isRefunded: ReturnFeeID > 0, money: given.get(ID) ?? 0 }))
}
