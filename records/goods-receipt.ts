import type { CodeList } from './kept'
import { voided } from './stock'
import { table } from './table'

export const InStatus: CodeList = { 1: '有效', 2: '作废' }
export const receiptState = { valid: 1, void: 2 } as const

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
    adds: { style: '' },
    lists: { CreateUser: '' },
  }),
}

export const isVoid = ({ InStatus }: { InStatus?: unknown }): boolean => Number(InStatus) === receiptState.void

/** How much of a product came in, in a period. */
export interface ProductReceived {
  ProductID: number
  Product_Name: string
  ProductTypeID: number
  ProductTypeName: string
  Style: string
  SaleUnit: string
  Num: number
  TotalPrice: number
}
