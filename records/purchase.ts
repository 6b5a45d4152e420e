import { dayOf } from '../lib/dates'
import { add_sum } from '../lib/money'
import type { GoodsLine } from './goods'
import { type Refers, codeListOf } from './fields'
import { lineTotal, linesText } from './stock'
import { table } from './table'

export const purchaseState = { planned: 0, buying: 1, received: 2 } as const
export const purchaseStates = [
  { value: purchaseState.planned, text: '已保存' }, { value: purchaseState.buying, text: '采购中' }, { value: purchaseState.received, text: '已入库' },
] as const

/** A purchase plan and its result. */
const purchase = {
  PurchaseState: 0,
  PlanPerson: 0,
  Note: '',
  TotalMoney: 0,
  BuyPersonName: '',
  BuyTime: '',
  BuyNote: '',
}

/** A planned item and the quantity that was bought. */
const purchaseLine = {
  PurchaseID: 0,
  ProductID: 0,
  PlanNum: 1,
  FactNum: 0,
  Price: 0,
  TotalPrice: 0,
  Manufactor: 0,
  Provider: 0,
  ExpiredDateFlag: 0,
  ExpireDate: '',
  ProductCode: '',
}

export const refers = { PurchaseState: codeListOf(purchaseStates), PlanPerson: 'users' } satisfies Refers

export const tables = {
  purchases: table('Purchase', purchase, { takes: { New: ['PurchaseDetail'], Update: ['PurchaseDetail'] } }),
  purchaseLines: table('PurchaseDetail', purchaseLine, { verbs: ['List', 'Info', 'Update'], adds: { style: '', saleunit: '' } }),
}

/** An item of a plan that is being edited. New ones have no `ID`. */
export type PlanLine = Pick<typeof purchaseLine, 'ProductID' | 'PlanNum'> & Partial<typeof purchaseLine> & {
  ID?: number
  ProductID_Name?: string
  style?: string
  saleunit?: string
}

/** Converts items for the product picker. */
export const planAsChosen = (lines: readonly PlanLine[]): GoodsLine[] =>
  lines.map(({ ProductID, PlanNum }) => ({ ID: ProductID, submitNum: String(PlanNum), kzsetnumber: String(PlanNum), datatype: 'StorageNumber' }))

/** Replaces the items by the selected ones. Purchased quantities of the same products are kept. */
export const chosenPlan = (lines: readonly PlanLine[], chosen: readonly GoodsLine[]): PlanLine[] =>
  chosen.map(({ ID: ProductID, ProductName: ProductID_Name, Style: style, SaleUnit: saleunit, SalePricePerSaleUnit, submitNum }) => {
    const before = lines.find((line) => line.ProductID === ProductID)
    return { ...before, ID: 0, ProductID, ProductID_Name, style, saleunit, PlanNum: Number(submitNum), Price: before?.Price || SalePricePerSaleUnit }
  })

/** `PurchaseDetail` of a new plan. */
export const newPlanText = (lines: readonly PlanLine[]): string =>
  linesText(lines.map(({ ProductID, PlanNum }) => ({ ProductID, Num: String(PlanNum), Select: 1 })))

/** `PurchaseDetail` of a stored plan. It replaces all items, so it includes what was bought so far. */
export const planText = (lines: readonly PlanLine[]): string =>
  linesText(lines.map(({
    ID = 0, ProductID, PlanNum, FactNum = 0, TotalPrice = 0, Price = 0, Manufactor = 0, Provider = 0, ExpiredDateFlag = 0, ExpireDate, ProductCode,
  }) => ({
    ID, ProductID, Num: PlanNum, FactNum, TotalPrice, Price, Manufactor, Provider, ExpiredDateFlag,
    ExpireDate: dayOf(ExpireDate), ProductCode: ProductCode ?? '', Select: 1,
  })))

/** `PurchaseDetail` for the goods receipt: only purchased items. */
export const boughtText = (lines: readonly PlanLine[]): string => planText(lines.filter(isBought).map((line) => ({ ...line, ID: 0 })))

/** The default purchase of an item: as planned. */
export const asPlanned = ({ PlanNum, Price }: Pick<typeof purchaseLine, 'PlanNum' | 'Price'>) =>
  ({ FactNum: PlanNum, TotalPrice: lineTotal(PlanNum, Price, 3) })

/** The total price of the items. */
export const costOf = (lines: readonly { TotalPrice?: number }[]): number =>
  lines.reduce((total, { TotalPrice = 0 }) => add_sum(total, TotalPrice), 0)

export const isBought = ({ FactNum = 0 }: { FactNum?: number }): boolean => FactNum > 0
