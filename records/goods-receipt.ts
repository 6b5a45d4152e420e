import { get_currentDate } from '../core/dates'
import { voided } from './stock'
import { table } from './table'

export const receiptState = { valid: 1, void: 2 } as const
export const receiptStates = [{ value: receiptState.valid, text: '有效' }, { value: receiptState.void, text: '作废' }] as const

/** One product taken into stock. */
export const goodsReceipt = {
  ProductID: 0,
  Num: 1,
  InPrice: 0,
  TotalPrice: 0,
  InStatus: 1,
  /** 1: the clinic is warned before `ExpireDate`. */
  ExpiredDateFlag: 0,
  ExpireDate: '',
  /** The batch that it was produced in. */
  ProductCode: '',
  Manufactor: 0,
  Provider: 0,
  /** The purchase that it came from. */
  PurchaseID: 0,
  Note: '',
  ...voided,
}

export const tables = {
  receipts: table('InStorage', goodsReceipt, {
    takes: { List: ['ProductTypeID', 'ExpiredDateFlagList', 'IsStatics'] },
    adds: { ProductTypeID: 0, ProductTypeName: '', style: '', SaleUnit: '' },
    lists: { CreateUser: '' },
  }),
}

export const isVoid = ({ InStatus }: { InStatus?: number }): boolean => InStatus === receiptState.void

type Expiring = Pick<typeof goodsReceipt, 'ExpireDate'>

/** The day until which goods run out soon. */
export const soonUntil = (today: string): string => get_currentDate(2, new Date(`${today}T00:00`))

/** Goods that have run out, and those that will within a month. */
export function expiryOf({ ExpireDate }: Partial<Expiring>, today: string): 'expired' | 'soon' | undefined {
  const day = ExpireDate?.slice(0, 10)
  if (!day) return undefined
  return day < today ? 'expired' : day <= soonUntil(today) ? 'soon' : undefined
}

/** Whoever receives goods can have the clinic warned. Void receipts and goods that keep raise no warning. */
export const isWarnedOf = (receipt: Partial<Expiring & Pick<typeof goodsReceipt, 'ExpiredDateFlag' | 'InStatus'>>, today: string): boolean =>
  receipt.ExpiredDateFlag === 1 && !isVoid(receipt) && expiryOf(receipt, today) !== undefined

/** By stock class, what runs out first on top, also among the classes. */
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
