import type { CodeList } from './kept'

export const OutputType: CodeList = { 0: '领用出库', 1: '报损出库', 2: '调拨出库', 9: '其他' }
export const OutputStatus: CodeList = { 0: '未提交', 1: '申请出库', 2: '已出库', 3: '已作废' }
export const InStatus: CodeList = { 1: '有效', 2: '作废' }
export const PurchaseState: CodeList = { 0: '未提交', 1: '待采购', 2: '已采购', 3: '已入库' }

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
