import type { CodeList } from './kept'
import { table } from './table'

export const OutputType: CodeList = { 0: '领用出库', 1: '报损出库', 2: '调拨出库', 9: '其他' }
export const OutputStatus: CodeList = { 0: '未提交', 1: '申请出库', 2: '已出库', 3: '已作废' }
export const InStatus: CodeList = { 1: '有效', 2: '作废' }
export const PurchaseState: CodeList = { 0: '已保存', 1: '采购中', 2: '已入库' }

export const productType = {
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
export const stock = { ProductID: 0, Quantity: 0, WarningNumber: 0 }

/** One product taken into stock. */
export const receipt = {
  ProductID: 0,
  Num: 1,
  InPrice: 0,
  TotalPrice: 0,
  InStatus: 1,
  ExpiredDateFlag: 0,
  ExpireDate: '',
  ProductCode: '',
  Manufactor: 0,
  Provider: 0,
  PurchaseID: 0,
  Note: '',
  ...voided(),
}

/** Goods handed to a member of staff. */
export const issue = {
  Receiver: 0,
  OutputType: 0,
  OutputStatus: 0,
  Outputer: 0,
  OutputTime: '',
  Note: '',
  ...voided(),
}

/** `Num` was asked for, `NumInFact` was handed out. */
export const issueLine = { OutStorageID: 0, StockID: 0, Num: 1, NumInFact: 0, Price: 0, TotalPrice: 0 }

/** A plan to buy goods, and how they were bought. */
export const purchase = {
  PurchaseState: 0,
  PlanPerson: 0,
  PurchaseDetail: '',
  Note: '',
  TotalMoney: 0,
  BuyPersonName: '',
  BuyTime: '',
  BuyNote: '',
}

export const purchaseLine = { PurchaseID: 0, ProductID: 0, Price: 0, PlanNum: 1, FactNum: 0, TotalPrice: 0 }

export const tables = {
  productTypes: table('ProductType', productType, { title: 'ProductTypeName' }),
  products: table('Product', product, { title: 'ProductName' }),
  stocks: table('Stock', stock, { verbs: ['List', 'Info', 'Update'], takes: { Info: ['QRCodeKK'] } }),
  receipts: table('InStorage', receipt, { lists: { CreateUser: '' } }),
  issues: table('OutStorage', issue, { takes: { New: ['OutStorageDetail'], Update: ['OutStorageDetail'] } }),
  issueLines: table('OutStorageDetail', issueLine, {
    verbs: ['List', 'Info', 'Update', 'Delete'],
    adds: { ProductName: '', style: '', SaleUnit: '' },
  }),
  purchases: table('Purchase', purchase),
  purchaseLines: table('PurchaseDetail', purchaseLine, { verbs: ['List', 'Info', 'Update'], adds: { style: '', saleunit: '' } }),
}

function voided() {
  return { ToVoider: 0, ToVoidTime: '', ToVoidNote: '' }
}
