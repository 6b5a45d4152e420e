import { formatPrice } from '../core/money'
import { table } from './table'

const productType = {
  ProductTypeName: '',
  /** 1: its products are sold to guests. */
  CanSales: 0,
  CommonCommissionValueForDoctor: 0,
}

export const product = {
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

/** How much of a product an organisation holds. */
const stock = { ProductID: 0, Quantity: 0, WarningNumber: 0 }

export const tables = {
  productTypes: table('ProductType', productType, { title: 'ProductTypeName', takes: { List: ['IsValid'] } }),
  products: table('Product', product, { title: 'ProductName', adds: { ProductTypeName: '' }, lists: { ProductType_Name: '' } }),
  stocks: table('Stock', stock, {
    verbs: ['List', 'Info', 'Update'],
    takes: { List: ['WarningFlag'], Info: ['QRCodeKK'] },
    adds: {
      ProductTypeID: 0, ProductTypeName: '', Style: '', SaleUnit: '', SalePricePerSaleUnit: 0, IsUsing: 1,
      /** 1 while a purchase plan has the product. */
      PurchaseFlag: 0,
    },
  }),
}

/** What a line of a stock document comes to. Receipts and purchases keep three decimals, issues two. */
export const lineTotal = (quantity: unknown, price: unknown, decimals: 2 | 3): number => formatPrice(Number(quantity) * Number(price), decimals)

/** How much of a product came in or went out, in a period. */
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

/** Stock documents aren't deleted: they stay, with who made them void, when and why. */
export const voided = { ToVoider: 0, ToVoidTime: '', ToVoidNote: '' }

/** How the lines of a stock document travel. None are an empty text. */
export const linesText = (lines: readonly object[]): string => (lines.length ? JSON.stringify(lines) : '')
