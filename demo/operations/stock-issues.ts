/*
 * Takes orders for goods from the stockroom through their states: open, requested, issued and
 * possibly void. Goods move when an update sets an order to issued, and move back when it is
 * cancelled. Each change to an existing order or line first checks the order's state, because the
 * lines must keep matching the goods that were moved. The statistics reuse the rules of the line
 * list and group its issued rows by stock item.
 */
import { isHandedOut, issueLine, issueState, type ProductIssued } from '../../records/stock-issue'
import type { Clinic } from '../clinic'
import { entity, list, type EntityRules } from '../entity'
import { Refusal, type Call, type Operations } from '../operation'
import { costOf, moveGoods, taken, takeLines, voidMembers, whole } from '../shelf'
import { figures } from '../statistics'
import type { Row } from '../table'

const { open, requested, issued } = issueState
type Order = Clinic['issues']['rows'][number]

const issues = entity('issues', {
  ownOrganisation: true,
  listed: (order) => ({ Receiver: order.Receiver_Name, Outputer: order.Outputer_Name, OutputType: order.OutputType_Name, ToVoider: order.ToVoider_Name }),
})

/**
 * DetailFlag and StaticsFlag are accepted as filters but don't exclude any rows.
 */
const isAny = () => true
const rules: EntityRules<ServerTables['issueLines']['record']> = {
  ownOrganisation: true,
  filters: { DetailFlag: isAny, StaticsFlag: isAny },
  // Joins a line with its stock item, product and order. If one of them is gone, its fields are
  // undefined and the line can still be shown. Quantity is what the stock item holds now, not what
  // the line takes.
  view({ StockID, OutStorageID }, { clinic }) {
    const held = clinic.stocks.find(StockID)
    const product = clinic.products.find(held?.ProductID)
    const { OutputType, OutputStatus, OutputTime, Receiver, Outputer, Note } = clinic.issues.find(OutStorageID) ?? {}
    return {
      ProductID: product?.ID, ProductName: product?.ProductName, ProductID_Name: '', ProductTypeID: product?.ProductTypeID,
      style: product?.Style, SaleUnit: product?.SaleUnit, SalePrice: product?.SalePricePerSaleUnit, Quantity: held?.Quantity,
      OutputType, OutputStatus, OutputTime, Receiver, Outputer, Note,
    }
  },
  listed: ({ Receiver_Name, Outputer_Name }) => ({ Receiver: Receiver_Name, Outputer: Outputer_Name }),
  // Lines of orders that haven't been issued are listed, but their cost doesn't count.
  totals: (rows, { clinic }) => ({ AllTotalMoney: costOf(rows.filter((row) => clinic.issues.find(row.OutStorageID)?.OutputStatus === issued)) }),
}
const lines = entity('issueLines', rules)

/** The issued quantities by stock item. */
function OutStorateDetailStatics(call: Call) {
  // Without paging parameters the list returns all rows; otherwise the totals would only cover one
  // page.
  const { page: _page, rows: _rows, ...params } = call.params
  // The status is set last and overrides a requested one, so only issued goods are counted.
  const found = list({ ...call, params: { ...params, OutputStatus: String(issued) } }, call.clinic.issueLines.rows, rules).data.items as (
    Row<typeof issueLine> & Omit<ProductIssued, 'Product_Name' | 'Style' | 'ProductTypeName'> & { ProductName: string; ProductTypeID_Name: string; style: string })[]
  return figures(call, found, 'StockID', (rows) => {
    const [{ StockID, ProductID, ProductName: Product_Name, ProductTypeID, ProductTypeID_Name: ProductTypeName, style: Style, SaleUnit }] = rows
    // NumInFact is what was really handed out. Two lines with 2 and 3 give 5, which is returned as
    // both Num and NumInFact.
    const Num = rows.reduce((total, { NumInFact }) => total + NumInFact, 0)
    return { StockID, ProductID, Product_Name, ProductTypeID, ProductTypeName, Style, SaleUnit, Num, NumInFact: Num, TotalPrice: costOf(rows) } satisfies ProductIssued
  })
}

const take = (call: Call, { ID: OutStorageID }: Order) => takeLines(call, 'OutStorageDetail', call.clinic.issueLines, { OutStorageID }, 'StockID')

/** The issued goods of an order. */
function goodsOf({ clinic }: Call, order: Order) {
  const own = clinic.issueLines.rows.filter(({ OutStorageID }) => OutStorageID === order.ID)
  // A single line that hasn't been handed out stops the whole order, as does an order without
  // lines.
  if (!own.length || !own.every(isHandedOut)) throw new Refusal('没有实际出库数量不能出库')
  return own.map(({ StockID, NumInFact }) => ({ ProductID: clinic.stocks.find(StockID)!.ProductID, Num: NumInFact }))
}

/**
 * Throws unless the order exists in one of the given states. Afterwards the type no longer
 * includes undefined, so callers can use the order directly.
 */
function checkOpen(order: Order | undefined, ...states: number[]): asserts order is Order {
  if (!order) throw new Refusal('记录不存在或已被删除！')
  if (!states.includes(order.OutputStatus)) throw new Refusal('出库单的状态已改变，请刷新后重试！')
}

export const operations: Operations = {
  ...issues,
  OutStorageNew(call) {
    // A new order can't start as issued, because goods are only moved by an update.
    if (Number(call.params.OutputStatus) > requested) throw new Refusal('出库单还未提交！')
    if (!call.params.OutStorageDetail) throw new Refusal('出库项目不能为空,请选择')
    const answer = issues.OutStorageNew!(call)
    // The lines refer to the order's ID, so the order has to be stored first.
    take(call, call.clinic.issues.find(answer.ID)!)
    return answer
  },
  OutStorageUpdate(call) {
    const order = call.clinic.issues.find(call.params.ID)
    checkOpen(order, open, requested)
    return whole(call.clinic.issueLines, () => {
      // The sent lines are taken over before goodsOf reads them, so the new quantities are what
      // leaves the stock. A refusal there comes before any goods move and before the new status is
      // saved.
      take(call, order)
      if (Number(call.params.OutputStatus) === issued) moveGoods(call.clinic, order, taken(goodsOf(call, order)))
      return issues.OutStorageUpdate!(call)
    })
  },
  OutStorageDelete(call) {
    const order = call.clinic.issues.find(call.params.ID)
    // A requested order can be changed but not deleted.
    checkOpen(order, open)
    const answer = issues.OutStorageDelete!(call)
    call.clinic.issueLines.replace(({ OutStorageID }) => OutStorageID === order.ID, [])
    return answer
  },
  OutStorageCancel(call) {
    const order = call.clinic.issues.find(call.params.ID)
    // Checked first, so that a second cancellation gets its own message instead of the general one
    // about a changed state.
    if (order?.OutputStatus === issueState.void) throw new Refusal('该出库单已作废！')
    checkOpen(order, issued)
    const why = voidMembers(call)
    // Without taken() the same quantities go back into stock. The order and its lines remain, with
    // the reason and the void status.
    moveGoods(call.clinic, order, goodsOf(call, order))
    Object.assign(order, why, { OutputStatus: issueState.void })
    return { msg: '取消出库成功!' }
  },

  ...lines,
  OutStorateDetailStatics,
  OutStorageDetailUpdate(call) {
    // The order is found through the line. Once it is issued its lines are fixed, since a
    // cancellation returns the quantities they hold at that time.
    checkOpen(call.clinic.issues.find(call.clinic.issueLines.find(call.params.ID)?.OutStorageID), open, requested)
    return lines.OutStorageDetailUpdate!(call)
  },
  OutStorageDetailDelete(call) {
    checkOpen(call.clinic.issues.find(call.clinic.issueLines.find(call.params.ID)?.OutStorageID), open, requested)
    return lines.OutStorageDetailDelete!(call)
  },
}
