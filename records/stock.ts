import { formatPrice } from '../lib/money'
import { type Refers, YesOrNo } from './fields'
import { table } from './table'

const productType = {
  ProductTypeName: '',
  /** 1: the products can be sold to guests. */
  CanSales: 0,
  CommonCommissionValueForDoctor: 0,
}

const product = {
  ProductTypeID: 0,
  ProductName: '',
  Style: '',
  SaleUnit: '',
  QRCodeKK: '',
  ProductCode: '',
  SalePricePerSaleUnit: 0,
  PreferentialYesOrNo: 0,
  IsUsing: 1,
  Note: '',
  PicFile: '',
  FileDirectory: '',
}

/** An organisation's stock of a product. */
const stock = { ProductID: 0, Quantity: 0, WarningNumber: 0 }

export const refers = { CanSales: YesOrNo, ToVoider: 'users' } satisfies Refers

export const tables = {
  productTypes: table('ProductType', productType, { title: 'ProductTypeName', takes: { List: ['IsValid'] } }),
  products: table('Product', product, { title: 'ProductName', adds: { ProductTypeName: '' }, lists: { ProductType_Name: '' } }),
  stocks: table('Stock', stock, {
    verbs: ['List', 'Info', 'Update'],
    takes: { List: ['WarningFlag'], Info: ['QRCodeKK'] },
    adds: {
      ProductTypeID: 0, ProductTypeName: '', Style: '', SaleUnit: '', SalePricePerSaleUnit: 0, IsUsing: 1,
      /** 1: the product is in a purchase plan. */
      PurchaseFlag: 0,
    },
  }),
}

/** The total of an item. Receipts and purchases have three decimals, issues two. */
export const lineTotal = (quantity: unknown, price: unknown, decimals: 2 | 3): number => formatPrice(Number(quantity) * Number(price), decimals)

/** The quantity of a product that was received or issued within a period. */
export interface ProductMoved {
  ProductID: number
  Product_Name: string
  ProductTypeID: number
  ProductTypeName: string
  Style: string
  SaleUnit: string
  Num: number
  TotalPrice: number
}

/** Stock documents aren't deleted but marked as void, with the user, the time and the reason. */
export const voided = { ToVoider: 0, ToVoidTime: '', ToVoidNote: '' }

/** The items of a stock document as the server expects them: JSON, or an empty text without items. */
export const linesText = (lines: readonly object[]): string => (lines.length ? JSON.stringify(lines) : '')
