import { dayOf, get_currentDate } from '../lib/dates'
import { type Refers, codeListOf } from './fields'
import { voided } from './stock'
import { table } from './table'

export const receiptState = { valid: 1, void: 2 } as const
export const receiptStates = [{ value: receiptState.valid, text: '有效' }, { value: receiptState.void, text: '作废' }] as const

export const isVoid = ({ InStatus }: { InStatus?: number }): boolean => InStatus === receiptState.void

/** A receipt of one product into stock. */
const goodsReceipt = {
  ProductID: 0,
  Num: 1,
  InPrice: 0,
  TotalPrice: 0,
  InStatus: 1,
  /** 1: warn before `ExpireDate`. */
  ExpiredDateFlag: 0,
  ExpireDate: '',
  /** The production batch. */
  ProductCode: '',
  Manufactor: 0,
  Provider: 0,
  /** The purchase that the goods belong to. */
  PurchaseID: 0,
  Note: '',
  ...voided,
}

export const refers = { InStatus: codeListOf(receiptStates), Manufactor: 'manufacturers', Provider: 'suppliers' } satisfies Refers

export const tables = {
  receipts: table('InStorage', goodsReceipt, {
    takes: { List: ['ProductTypeID', 'ExpiredDateFlagList', 'IsStatics'] },
    adds: { ProductTypeID: 0, ProductTypeName: '', style: '', SaleUnit: '' },
    lists: { CreateUser: '' },
    isCancelled: isVoid,
  }),
}

type Expiring = Pick<typeof goodsReceipt, 'ExpireDate'>

/** Switches on the warning for a date that the user adds later. */
export const readyToWarn = <Goods extends { ExpireDate?: unknown }>(goods: Goods): Goods => (goods.ExpireDate ? goods : { ...goods, ExpiredDateFlag: 1 })

/** Goods with an expiry date up to this day count as expiring soon. */
export const soonUntil = (today: string): string => get_currentDate(2, today)

/** Whether goods have expired or will expire within a month. */
export function expiryState({ ExpireDate }: Partial<Expiring>, today: string): 'expired' | 'soon' | undefined {
  const day = dayOf(ExpireDate)
  if (!day) return undefined
  return day < today ? 'expired' : day <= soonUntil(today) ? 'soon' : undefined
}

/** Whether the clinic is warned about the receipt. Void receipts and goods without an expiry date are excluded. */
export const isWarnedOf = (receipt: Partial<Expiring & Pick<typeof goodsReceipt, 'ExpiredDateFlag' | 'InStatus'>>, today: string): boolean =>
  receipt.ExpiredDateFlag === 1 && !isVoid(receipt) && expiryState(receipt, today) !== undefined

/** Groups receipts by product class. Goods and classes are sorted by expiry date. */
export function byClass<Row extends Expiring & { ProductTypeID?: number; ProductTypeName?: unknown }>(receipts: readonly Row[]): { name: string; goods: Row[] }[] {
  const classes = new Map<string, { name: string; goods: Row[] }>()
  for (const receipt of receipts.toSorted((one, other) => one.ExpireDate.localeCompare(other.ExpireDate))) {
    const name = String(receipt.ProductTypeName ?? '')
    const key = `${String(receipt.ProductTypeID)} ${name}`
    if (!classes.has(key)) classes.set(key, { name, goods: [] })
    classes.get(key)!.goods.push(receipt)
  }
  return [...classes.values()]
}
