import type { FeeItem } from './fee'

/** An item of a settled sheet that can be refunded. */
export type Refundable = Pick<FeeItem, 'ID' | 'FeeItem' | 'PayMoney'> & {
  isRefunded: boolean
  /** The refunded amount. */
  money: number
}

/** The items that a refund sheet can refund: those of the original sheet without a refund so far. */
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
