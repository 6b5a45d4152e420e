import type { CodeList } from './kept'
import { linesText, voided } from './stock'
import { table } from './table'

export const OutputType: CodeList = { 0: '领用出库', 1: '报损出库', 2: '调拨出库', 9: '其他' }
export const OutputStatus: CodeList = { 0: '未提交', 1: '申请出库', 2: '已出库', 3: '已作废' }
export const issueState = { open: 0, requested: 1, issued: 2, void: 3 } as const

/** Goods handed to a member of staff. */
export const issue = {
  Receiver: 0,
  OutputType: 0,
  OutputStatus: 0,
  Outputer: 0,
  OutputTime: '',
  Note: '',
  ...voided,
}

/** `Num` was asked for, `NumInFact` was handed out. */
export const issueLine = { OutStorageID: 0, StockID: 0, Num: 1, NumInFact: 0, Price: 0, TotalPrice: 0 }

export const tables = {
  issues: table('OutStorage', issue, { takes: { New: ['OutStorageDetail'], Update: ['OutStorageDetail'] } }),
  issueLines: table('OutStorageDetail', issueLine, {
    verbs: ['List', 'Info', 'Update', 'Delete'],
    adds: {
      ProductID: 0, ProductName: '', style: '', SaleUnit: '', SalePrice: 0, Quantity: 0,
      OutputType: 0, OutputType_Name: '', OutputStatus: 0, OutputTime: '', Note: '',
    },
  }),
}

/** A line of an order that is being written: one picked from the shelf has no `ID` yet. */
export type OrderLine = Pick<typeof issueLine, 'StockID' | 'Num'> & Partial<typeof issueLine> & { ID?: number; SalePrice?: number }

/** `OutStorageDetail` of a new order. */
export const newOrderText = (lines: readonly OrderLine[]): string => linesText(lines.map(({ StockID, Num }) => ({ StockID, Num })))

/** `OutStorageDetail` of an order that there is: it takes the place of all its lines. */
export const orderText = (lines: readonly OrderLine[]): string =>
  linesText(lines.map(({ ID, StockID, Num, NumInFact = 0, TotalPrice = 0, Price, SalePrice = 0 }) =>
    // The server knows a new line by its stock item.
    ({ ID: ID ?? StockID, StockID, Num, NumInFact, TotalPrice, Price: Price || SalePrice })))

export const isHandedOut = ({ NumInFact }: { NumInFact?: unknown }): boolean => Number(NumInFact) > 0
