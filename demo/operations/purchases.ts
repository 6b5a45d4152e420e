/*
 * Takes purchases through three states, planned, buying and received, and keeps the stock in step
 * with them. On the way to received, the bought lines become goods receipts and the goods enter
 * the stock. On the way back, those receipts are voided and the goods are taken out. The lines
 * sent with a request are stored before goods are received, because receiving reads them from the
 * table.
 */
import { isVoid, receiptState } from '../../records/goods-receipt'
import { isBought, purchaseState } from '../../records/purchase'
import type { Clinic } from '../clinic'
import { dateTime } from '../clock'
import { entity } from '../entity'
import { Refusal, type Call, type Operations } from '../operation'
import { costOf, moveGoods, taken, takeLines, whole } from '../shelf'

const { planned, buying, received } = purchaseState
type Purchase = Clinic['purchases']['rows'][number]

const purchases = entity('purchases', { ownOrganisation: true })
const lines = entity('purchaseLines', {
  view({ ProductID }, { clinic }) {
    const product = clinic.products.find(ProductID)
    return { style: product?.Style, saleunit: product?.SaleUnit }
  },
})

const linesOf = ({ clinic }: Call, { ID }: Purchase) => clinic.purchaseLines.rows.filter(({ PurchaseID }) => PurchaseID === ID)

/**
 * Stores the lines sent in PurchaseDetail under this purchase.
 */
const take = (call: Call, { ID: PurchaseID }: Purchase) =>
  takeLines(call, 'PurchaseDetail', call.clinic.purchaseLines, { PurchaseID }, 'ProductID', { Num: 'PlanNum', Select: '' })

/** Creates a goods receipt for each purchased item. */
function receive(call: Call, purchase: Purchase): void {
  const { clinic, user } = call
  // Lines that weren't bought are left out, so they create no receipt and add nothing to the
  // total. If none remain, the purchase can't be received.
  const bought = linesOf(call, purchase).filter(isBought)
  if (!bought.length) throw new Refusal('没有实际采购数量不能入库')
  // The quantity received is the actual one in FactNum, not the planned one.
  for (const { ProductID, FactNum: Num, Price: InPrice, TotalPrice, Manufactor, Provider, ExpiredDateFlag, ExpireDate, ProductCode } of bought) {
    moveGoods(clinic, purchase, [{ ProductID, Num }])
    clinic.receipts.add({
      OrgID: purchase.OrgID, CreateUser: user.ID, PurchaseID: purchase.ID,
      ProductID, Num, InPrice, TotalPrice, Manufactor, Provider, ExpiredDateFlag, ExpireDate, ProductCode,
    })
  }
  purchase.TotalMoney = costOf(bought)
  purchase.BuyPersonName = user.UserName
  purchase.BuyTime = dateTime(clinic.now())
}

/** Removes the goods from the stock, if they are still there. */
function takeBack({ clinic, user }: Call, purchase: Purchase): void {
  // Receipts that are already void are skipped. After a purchase has been received, taken back and
  // received again, only the latest receipts count.
  const receipts = clinic.receipts.rows.filter((receipt) => receipt.PurchaseID === purchase.ID && !isVoid(receipt))
  // Comes before the receipts are voided, so they remain valid if moving the goods fails.
  moveGoods(clinic, purchase, taken(receipts))
  const why = { InStatus: receiptState.void, ToVoider: user.ID, ToVoidTime: dateTime(clinic.now()), ToVoidNote: '采购入库已取消' }
  for (const receipt of receipts) Object.assign(receipt, why)
  // Clears what receive filled in, so the purchase no longer shows a buyer, a time or a total.
  Object.assign(purchase, { TotalMoney: 0, BuyPersonName: '', BuyTime: '' })
}

export const operations: Operations = {
  ...purchases,
  PurchaseNew(call) {
    // Receiving is possible only through an update, where the goods are booked.
    if (Number(call.params.PurchaseState) === received) throw new Refusal('采购单还未提交！')
    if (!call.params.PurchaseDetail) throw new Refusal('您还未添加明细，请选择')
    // The purchase is saved first, because its lines need its ID.
    const answer = purchases.PurchaseNew!(call)
    take(call, call.clinic.purchases.find(answer.ID)!)
    return answer
  },
  PurchaseUpdate(call) {
    const { clinic, params } = call
    const purchase = clinic.purchases.find(params.ID)
    if (!purchase) throw new Refusal('记录不存在或已被删除！')
    const { PurchaseState: from } = purchase
    const to = Number(params.PurchaseState ?? from)
    // The state may move by one step in either direction, so going from 1 to 3 is refused. A
    // received purchase can't be edited as it is, and must first go back a step.
    if (Math.abs(to - from) > 1 || (from === received && to === received)) throw new Refusal('采购单的状态已改变，请刷新后重试！')
    return whole(clinic.purchaseLines, () => {
      // When a received purchase is taken back, its stored lines stay unchanged and lines in the
      // request are ignored.
      if (from === received) takeBack(call, purchase)
      else take(call, purchase)
      if (to === received) receive(call, purchase)
      // The purchase's own fields, including the new state, are saved last, after the goods have
      // been moved.
      return purchases.PurchaseUpdate!(call)
    })
  },
  PurchaseDelete(call) {
    const purchase = call.clinic.purchases.find(call.params.ID)
    // Beyond the planned state a purchase has to be moved back before it can be deleted.
    if (purchase && purchase.PurchaseState !== planned) throw new Refusal('采购单已提交，不能删除！')
    const answer = purchases.PurchaseDelete!(call)
    // Replaces the purchase's lines with none, once the purchase itself is gone.
    call.clinic.purchaseLines.replace(({ PurchaseID }) => PurchaseID === purchase!.ID, [])
    return answer
  },

  ...lines,
  PurchaseDetailUpdate(call) {
    const line = call.clinic.purchaseLines.find(call.params.ID)
    // Single lines can be changed only while buying. After receipt they have to keep matching the
    // goods receipts made from them.
    if (line && call.clinic.purchases.find(line.PurchaseID)?.PurchaseState !== buying) throw new Refusal('采购单不在采购中，不能修改！')
    return lines.PurchaseDetailUpdate!(call)
  },
}
