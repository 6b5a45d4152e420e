/*
 * Keeps the records of goods received and the stock in step. The general operations from `entity`
 * check and store a receipt, and the versions below add the stock movement through `moveGoods`. A
 * receipt is never deleted here but marked void, after which it can't be changed and no longer
 * counts. The statistics go through `counted`, which finds the valid receipts, and `figures`,
 * which groups them.
 */
import { dayOf } from '../../lib/dates'
import { isVoid, receiptState } from '../../records/goods-receipt'
import { entity, list, type EntityRules } from '../entity'
import { Refusal, type Call, type Operations } from '../operation'
import { matches, span } from '../query'
import { costOf, moveGoods, taken, voidMembers } from '../shelf'
import { figures, today } from '../statistics'

const rules: EntityRules<ServerTables['receipts']['record']> = {
  ownOrganisation: true,
  filters: {
    // Values other than "1" let all receipts pass.
    ExpiredDateFlagList: ({ ExpiredDateFlag }, asked) => asked !== '1' || ExpiredDateFlag === 1,
    // Goods that expire soon include expired ones.
    ExpireDate: ({ ExpireDate }, asked, { params }) =>
      (params.ExpiredDateFlagList === '1' ? ExpireDate !== '' && dayOf(ExpireDate) <= span(asked)[1] : matches(ExpireDate, asked)),
  },
  // Relies on the product being found. `check` makes sure of that when a receipt is created.
  view({ ProductID }, { clinic }) {
    const { ProductTypeID, Style: style, SaleUnit } = clinic.products.find(ProductID)!
    return { ProductTypeID, style, SaleUnit }
  },
  listed: ({ CreateUser_Name }) => ({ CreateUser: CreateUser_Name }),
  // Void receipts can be in the list but don't add to its amount.
  totals: (rows) => ({ AllTotalMoney: costOf(rows.filter((row) => !isVoid(row))) }),
  // `before` is the stored receipt on a change and missing for a new one. An update may leave out
  // Num, but a given one must be above 0, which also rules out NaN.
  check({ Num, ProductID }, { clinic }, before) {
    if (before && isVoid(before)) throw new Refusal('该入库记录已作废！')
    if (!before && !clinic.products.find(ProductID)) throw new Refusal('您还没有选择产品')
    if (Num !== undefined && !(Num > 0)) throw new Refusal('入库数量有误！')
  },
}
const receipts = entity('receipts', rules)

/** The valid receipts that match a list's parameters. */
function counted(call: Call, { page: _page, rows: _rows, IsStatics: _by, ...params } = call.params) {
  // `page` and `rows` are taken out so that figures cover the matching receipts, not one page of
  // them. The valid state replaces any InStatus that was asked for.
  const found = list({ ...call, params: { ...params, InStatus: String(receiptState.valid) } }, call.clinic.receipts.rows, rules).data.items
  return found as (typeof found[number] & { ProductID_Name: string; ProductTypeID: number; ProductTypeID_Name: string; SaleUnit: string; style: string })[]
}
const sumOf = (rows: readonly { Num: number }[]) => rows.reduce((total, { Num }) => total + Num, 0)

export const operations: Operations = {
  ...receipts,
  /** With `IsStatics` one row per product. */
  InStorageList(call) {
    if (call.params.IsStatics !== '1') return receipts.InStorageList!(call)
    return figures(call, counted(call), 'ProductID', (rows) => {
      // The rows of a group share their product, so the first one can supply its fields.
      const [{ ProductID, ProductID_Name, ProductTypeID, style, SaleUnit }] = rows
      const InPrice = call.clinic.products.find(ProductID)!.SalePricePerSaleUnit
      return { ProductID, ProductID_Name, ProductTypeID, style, SaleUnit, InPrice, Num1: sumOf(rows), Count1: rows.length, TotalPrice1: costOf(rows) }
    })
  },
  /** By product, by default today's. */
  InStorageStatics(call) {
    const { DefaultFlag, ...params } = call.params
    // With DefaultFlag "1" today replaces any Createtime that was sent.
    const found = counted(call, DefaultFlag === '1' ? { ...params, Createtime: today(call) } : params)
    return figures(call, found, 'ProductID', (rows) => {
      const [{ ProductID, ProductID_Name: Product_Name, ProductTypeID, ProductTypeID_Name: ProductTypeName, style: Style, SaleUnit }] = rows
      return { ProductID, Product_Name, ProductTypeID, ProductTypeName, Style, SaleUnit, Num: sumOf(rows), TotalPrice: costOf(rows) }
    })
  },
  /** By product class. */
  InStorageStatics1: (call) => figures(call, counted(call), 'ProductTypeID', (rows) => {
    const [{ ProductTypeID, ProductTypeID_Name: ProductTypeName }] = rows
    return { ProductTypeID, ProductTypeName, TotalPrice: costOf(rows) }
  }),
  InStorageNew(call) {
    const answer = receipts.InStorageNew!(call)
    const receipt = call.clinic.receipts.find(answer.ID)!
    // The state is set here and not taken from the request, as the goods enter the stock in the
    // next step.
    receipt.InStatus = receiptState.valid
    moveGoods(call.clinic, receipt, [receipt])
    return answer
  },
  /** A changed quantity updates the stock by the difference. */
  InStorageUpdate(call) {
    // InStatus is dropped so that an update can't void a receipt without returning its goods. That
    // is left to `InStorageDelete`.
    const { InStatus: _state, ...params } = call.params
    const receipt = call.clinic.receipts.find(params.ID)
    // A copy, because the update changes the stored receipt in place. It supplies the old quantity
    // and restores the receipt on failure.
    const before = { ...receipt }
    const answer = receipts.InStorageUpdate!({ ...call, params })
    try {
      // Adds the new quantity and takes out the old one in a single movement: from 10 to 7 the
      // stock changes by -3.
      moveGoods(call.clinic, receipt!, [receipt!, ...taken([before as typeof receipt & object])])
    } catch (error) {
      Object.assign(receipt!, before)
      throw error
    }
    return answer
  },
  InStorageDelete(call) {
    const receipt = call.clinic.receipts.find(call.params.ID)
    if (!receipt || isVoid(receipt)) throw new Refusal('该入库记录已作废！')
    const why = voidMembers(call)
    // The goods leave the stock before the receipt is marked. If that is refused, the receipt
    // stays valid.
    moveGoods(call.clinic, receipt, taken([receipt]))
    Object.assign(receipt, why, { InStatus: receiptState.void })
    return { msg: '取消入库成功!' }
  },
}
