import { accSub, add_sum } from '../lib/money'
import { faultOf } from '../lib/verify'
import { isCancelled, type memberFields, type prepaySale } from './cards'
import { isOwnSheet } from './fee-access'
import { amountFault, amountRules } from './fee-amounts'
import { type Refers, type Stamps, codeListOf } from './fields'
import { hasRight, type Viewer } from './rights'

/** The kinds of balance movements, by `PrepayIO`. A cancellation reverses a recharge or a refund. */
export const movementKind = { recharge: 0, cancellation: 1, refund: 2 } as const
export const movementKinds = [
  { value: movementKind.recharge, text: '充值' }, { value: movementKind.cancellation, text: '退费' }, { value: movementKind.refund, text: '会员退费' },
] as const

export const refers = { PrepayIO: codeListOf(movementKinds) } satisfies Refers

export type Movement = typeof prepaySale & Stamps

export const cancelledText = ({ PrepayIO }: { PrepayIO?: number }): string =>
  (PrepayIO === movementKind.recharge ? '本次充值已取消！' : '本次退费已取消！')

type MovementAction = 'edit' | 'cancelRecharge' | 'cancelRefund'

/** The actions that are available for a movement. Cancelled ones have none. */
export function movementActions(
  movement: Pick<Movement, 'PrepayIO' | 'OrgID' | 'ReturnID' | 'ReturnPrepayID'>,
  viewer: Pick<Viewer, 'rights' | 'orgID'>,
): MovementAction[] {
  if (isCancelled(movement)) return []
  const isRecharge = movement.PrepayIO === movementKind.recharge
  const mayCancel = hasRight(viewer.rights, 'FeeCancel') || hasRight(viewer.rights, 'FeeRetund')
  const actions: Record<MovementAction, boolean> = {
    edit: isRecharge && isOwnSheet(movement, viewer) && !movement.ReturnPrepayID,
    cancelRecharge: isRecharge && mayCancel,
    cancelRefund: !isRecharge && mayCancel,
  }
  return (Object.keys(actions) as MovementAction[]).filter((action) => actions[action])
}

/** The price and the value of a recharge, from its type or entered by the user. */
export interface Offer {
  PrepayTypeName: string
  PrepayMoney: number
  /** A fraction: 0.9 is a discount of 10 %. */
  Discount: number
  FreeMoney: number
}

export const discountMark = (rate?: number | string): string => (rate === undefined ? '' : `${rate}折`)
export const freeMark = (money?: number): string => (money ? `送￥${money}` : '')

/** An offer as entered, with the discount in percent. */
export type TypedOffer = Record<'PrepayMoney' | 'Discount' | 'FreeMoney', string>

export const offerFault = ({ PrepayMoney, Discount, FreeMoney }: TypedOffer): string | undefined =>
  faultOf(PrepayMoney, [...amountRules, 'noZero'], '充值金额: 请输入0~9999999的小数或整数（不含0），小数点后最多2位！')
  ?? faultOf(Discount, ['require', 'int', 'numberRange:0-100'], '收费折扣: 请输入0~100之间的整数，不可为空！')
  ?? amountFault('赠送金额', FreeMoney)

/** The payment can't exceed the price. */
export const overpaid = (paid: unknown, price: unknown): string | undefined =>
  (Number(paid) > Number(price) ? `付款金额不能大于￥${price}！` : undefined)

/** The message about an invalid refund from a balance. */
export function refundFault(amount: string, balance: number): string | undefined {
  return faultOf(amount, ['require', 'price', 'noZero'], '退费金额：请输入大于0的数，最多两位小数')
    ?? (Number(amount) > balance ? '退费金额不可大于账户余额！' : undefined)
}

/** The parameters of `PrepaySaleNew` per kind of movement. Recharges add those of their form. */
export const rechargeOf = ({ ID = 0, FreeMoney, Discount }: Pick<Offer, 'FreeMoney' | 'Discount'> & { ID?: number }) =>
  ({ PrepayIO: movementKind.recharge, PrepayTypeID: ID, FreeMoney: FreeMoney || 0, Discount })
export const refundOf = ({ ID: CustomerID, CustomerName: PayMoneyPerson }: { ID: number; CustomerName: string }) =>
  ({ PrepayIO: movementKind.refund, CustomerID, PayMoneyPerson })
export const cancellationOf = ({ ID: ReturnPrepayID, CustomerID }: Pick<Movement, 'ID' | 'CustomerID'>) =>
  ({ PrepayIO: movementKind.cancellation, CustomerID, ReturnPrepayID })

/** The total that a member has spent from the balance. */
export const usedInAll = ({ PrepayMoneyTotal = 0, SendMoneyTotal = 0, Balance = 0 }: Pick<typeof memberFields, 'PrepayMoneyTotal' | 'SendMoneyTotal' | 'Balance'>): string =>
  accSub(add_sum(PrepayMoneyTotal, SendMoneyTotal), Balance)
