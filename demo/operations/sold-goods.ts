/*
 * Totals the quantities and money of products on settled fee sheets, grouped by stock item. Each
 * fee item is first joined with its sheet and product, filtered, given its sign and then handed to
 * figures().
 */
import { sheetState } from '../../records/fee'
import type { GoodsSold } from '../../records/stock-issue'
import { goodsOut } from '../books'
import { sum } from '../money'
import type { Operations } from '../operation'
import { isOpen, matches } from '../query'
import { figures } from '../statistics'

/** The goods that were sold on settled fee sheets, minus returned ones. */
export const operations: Operations = {
  FeeDetailStatics(call) {
    const { clinic, orgID, params: { FeeType = '', PayTime = '' } } = call
    const sold = clinic.feeItems.rows.flatMap((item) => {
      const sheet = clinic.fees.find(item.FeeID)
      // FeeItemID refers to a stock item only if ServerOrProduct is set. Other items get no
      // product and are dropped below.
      const product = clinic.products.find(item.ServerOrProduct ? clinic.stocks.find(item.FeeItemID)?.ProductID : undefined)
      if (!sheet || !product || sheet.OrgID !== orgID || sheet.PayFlag !== sheetState.settled) return []
      const isAsked = (value: unknown, asked: string) => isOpen(asked) || matches(value, asked)
      if (!isAsked(sheet.PayTime, PayTime) || !isAsked(product.ProductTypeID, FeeType)) return []
      // Money on return sheets counts as negative, so a sale of 100 and a return of 30 add up to
      // 70.
      return { ...item, Num: goodsOut(clinic, sheet, item), TotalPrice: sheet.PayIO ? -item.PayMoney : item.PayMoney, FeeTypeName: clinic.productTypes.find(product.ProductTypeID)!.ProductTypeName }
    })
    return figures(call, sold, 'FeeItemID', (rows) => {
      const [{ FeeItemID, FeeItem, FeeTypeName }] = rows
      return { FeeItemID, FeeItem, FeeTypeName, TotalNum: sum(rows, ({ Num }) => Num), TotalPayMoney: sum(rows, ({ TotalPrice }) => TotalPrice) } satisfies GoodsSold
    })
  },
}
