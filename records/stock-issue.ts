import { faultOf } from '../lib/verify'
import { goodsName, type Goods, type GoodsLine } from './goods'
import type { CodeList, Refers } from './fields'
import { linesText, voided, type ProductMoved } from './stock'
import { table } from './table'

export const OutputType: CodeList = { 0: '领用出库', 1: '报损出库', 2: '调拨出库', 9: '其他' }
export const OutputStatus: CodeList = { 0: '未提交', 1: '申请出库', 2: '已出库', 3: '已作废' }
export const issueState = { open: 0, requested: 1, issued: 2, void: 3 } as const

export const isVoidOrder = ({ OutputStatus }: { OutputStatus?: number }): boolean => OutputStatus === issueState.void

/** An order of goods by an employee. */
const issue = {
  Receiver: 0,
  OutputType: 0,
  OutputStatus: 0,
  Outputer: 0,
  OutputTime: '',
  Note: '',
  ...voided,
}

/** `Num`: requested, `NumInFact`: issued. */
export const issueLine = { OutStorageID: 0, StockID: 0, Num: 1, NumInFact: 0, Price: 0, TotalPrice: 0 }

export const refers = { Receiver: 'users', Outputer: 'users' } satisfies Refers

export const tables = {
  issues: table('OutStorage', issue, {
    takes: { New: ['OutStorageDetail'], Update: ['OutStorageDetail'] },
    lists: { Receiver: '', Outputer: '', OutputType: '', ToVoider: '' },
    isCancelled: isVoidOrder,
  }),
  issueLines: table('OutStorageDetail', issueLine, {
    verbs: ['List', 'Info', 'Update', 'Delete'],
    // The list contains the items of one order, or of all orders with `DetailFlag` or `StaticsFlag`.
    takes: { List: ['DetailFlag', 'StaticsFlag', 'ProductTypeID', 'ProductID', 'OutputType', 'OutputStatus', 'OutputTime', 'Receiver', 'Outputer'] },
    lists: { Receiver: '', Outputer: '' },
    adds: {
      ProductID: 0, ProductName: '', style: '', SaleUnit: '', SalePrice: 0, Quantity: 0,
      OutputType: 0, OutputType_Name: '', OutputStatus: 0, OutputTime: '', Note: '',
    },
  }),
}

/** An item of an order that is being edited. New ones have no `ID`. */
export type OrderLine = Pick<typeof issueLine, 'StockID' | 'Num'> & Partial<typeof issueLine> & {
  ID?: number
  ProductID?: number
  ProductName?: string
  style?: string
  SaleUnit?: string
  SalePrice?: number
}

/** Adds a stock item to an order. */
export const orderLine = (goods: Goods, Num = 1): OrderLine => ({
  StockID: goods.ID, Num, ProductID: goods.ProductID, ProductName: goodsName(goods), style: goods.Style, SaleUnit: goods.SaleUnit, SalePrice: goods.SalePricePerSaleUnit,
})

/** An order's item without the fields that the order or the stock determine. */
export const writtenLine = ({ ID, StockID, Num, NumInFact, TotalPrice, Price, SalePrice, ProductID, ProductName, style, SaleUnit }: OrderLine): OrderLine =>
  ({ ID, StockID, Num, NumInFact, TotalPrice, Price, SalePrice, ProductID, ProductName, style, SaleUnit })

/** Converts items for the product picker. */
export const asChosen = (lines: readonly OrderLine[]): GoodsLine[] =>
  lines.map(({ StockID: ID, Num }) => ({ ID, submitNum: String(Num), kzsetnumber: String(Num), datatype: 'StorageNumber' }))

/** Changes the requested quantity. The issued one has to be entered again, because it belonged to the old request. */
export const requested = (line: OrderLine, Num: number): OrderLine => (line.Num === Num ? line : { ...line, Num, NumInFact: 0, TotalPrice: 0 })

/** Replaces the items by the selected ones. The same product keeps its item. */
export const chosenLines = (lines: readonly OrderLine[], chosen: readonly GoodsLine[]): OrderLine[] => chosen.map((goods) => {
  const line = orderLine(goods, Number(goods.submitNum))
  const known = lines.find(({ StockID }) => StockID === goods.ID)
  return { ...(known && requested(known, line.Num)), ...line }
})

/** `OutStorageDetail` of a new order. */
export const newOrderText = (lines: readonly OrderLine[]): string => linesText(lines.map(({ StockID, Num }) => ({ StockID, Num })))

/** `OutStorageDetail` of a stored order. It replaces all items. */
export const orderText = (lines: readonly OrderLine[]): string =>
  linesText(lines.map(({ ID, StockID, Num, NumInFact = 0, TotalPrice = 0, Price, SalePrice = 0 }) =>
    // The server identifies new items by their stock item.
    ({ ID: ID ?? StockID, StockID, Num, NumInFact, TotalPrice, Price: Price || SalePrice })))

/** The same for the issue of the goods: they leave at their sale price, as in their totals. */
export const issuedText = (lines: readonly OrderLine[]): string => orderText(lines.map((line) => ({ ...line, Price: line.SalePrice })))

export const isHandedOut = ({ NumInFact = 0 }: { NumInFact?: number }): boolean => NumInFact > 0

/** Requested quantities can't exceed the stock. */
export const wantedFault = (quantity: string, held = 0): string | undefined =>
  faultOf(quantity, ['_int', 'require'], '计划出库数量: 请输入大于0的整数')
  ?? (Number(quantity) > held ? '出库数量已超出库存数量' : undefined)

export const handedOutFault = ({ NumInFact, TotalPrice }: { NumInFact: string; TotalPrice: string }, held = 0): string | undefined =>
  faultOf(NumInFact, ['int', 'require', 'numberRange:1-9999999'], '实际出库数量: 请输入1~9999999之间的整数（含边界），不可为空！')
  ?? faultOf(TotalPrice, ['price', 'require', 'StrMaxLength:18'], '合计: 总价不可超过18位数(含小数,最多2位)，不可为空！')
  ?? (Number(NumInFact) > held ? '实际出库数量已超出库存数量' : undefined)

/** The page for an order's state: editing until it is submitted, then issuing. */
export function orderPage({ ID, OutputStatus }: { ID: number; OutputStatus: number }) {
  const extras = { fliter: { ID } }
  switch (OutputStatus) {
    case issueState.open: return { url: 'app/otherlogics/OutStorage_add', extras } as const
    case issueState.requested:
    case issueState.issued:
    case issueState.void: return { url: 'app/otherlogics/OutStorage_Stock', extras } as const
  }
}

/** The issued quantity of a stock item within a period. */
export interface ProductIssued extends ProductMoved {
  /** Some servers send only `ProductID` and `Num`, with the same values. */
  StockID?: number
  NumInFact?: number
}

/** The sold quantity of a stock item within a period. */
export interface GoodsSold {
  FeeItemID: number
  FeeItem: string
  FeeTypeName: string
  TotalNum: number
  TotalPayMoney: number
}
