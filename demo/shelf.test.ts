/*
 * Checks that the quantities in stock follow from the documents that moved the goods. Each test
 * starts with its own clinic and works through `send`, which returns refusals as replies, and
 * `ask`, which throws on them. The first test sends random movements and, after each one, compares
 * the stock with the opening quantity plus the valid documents, and the server's statistics with
 * the same documents. The others fix two cases: a refused issue leaves nothing behind, and a
 * purchase received twice counts once.
 */
import { beforeEach, expect, test } from 'vitest'
import { itemText } from '../records/fee-items'
import { moveParams } from '../records/fee-moves'
import { lineTotal } from '../records/stock'
import { newPlanText, planText, purchaseState } from '../records/purchase'
import { issueState, newOrderText, orderText } from '../records/stock-issue'
import type { Clinic } from './clinic'
import { dice, signInTo, testClinic, type SignedIn } from './testing'

const { planned, buying } = purchaseState

let clinic: Clinic
let send: SignedIn['send']
let ask: SignedIn['ask']
beforeEach(() => {
  clinic = testClinic()
  ;({ send, ask } = signInTo(clinic))
})

const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0)
const quantityOf = (ProductID: number) => clinic.stocks.rows.find((one) => one.ProductID === ProductID)!.Quantity
const planLines = (PurchaseID: number) => ask('PurchaseDetailList', { PurchaseID }).data.items!
const orderLines = (OutStorageID: number) => ask('OutStorageDetailList', { OutStorageID }).data.items!

/** The movements according to the valid documents. */
function onPaper(ProductID: number) {
  // Receipts name the product, but issue lines and fee items name the stock row, so both IDs are
  // needed.
  const { ID } = clinic.stocks.rows.find((one) => one.ProductID === ProductID)!
  // Goods on sheets with another PayFlag don't count as sold.
  const sheets = clinic.fees.rows.filter(({ PayFlag }) => PayFlag === 3).map(({ ID }) => ID)
  const issued = clinic.issues.rows.filter(({ OutputStatus }) => OutputStatus === issueState.issued).map(({ ID }) => ID)
  return {
    received: sum(clinic.receipts.rows.filter((one) => one.ProductID === ProductID && one.InStatus === 1).map(({ Num }) => Num)),
    handedOut: sum(clinic.issueLines.rows.filter((one) => one.StockID === ID && issued.includes(one.OutStorageID)).map(({ NumInFact }) => NumInFact)),
    sold: sum(clinic.feeItems.rows.filter((one) => one.ServerOrProduct && one.FeeItemID === ID && sheets.includes(one.FeeID)).map(({ Num }) => Num)),
  }
}
/**
 * 20 received, 5 handed out and 3 sold give 12.
 */
const moved = ({ received, handedOut, sold }: ReturnType<typeof onPaper>) => received - handedOut - sold

/** The quantities before the first document. */
const opening = () => new Map(clinic.stocks.rows.map(({ ProductID, Quantity }) => [ProductID, Quantity - moved(onPaper(ProductID))]))

/**
 * Goes through all stock rows, so goods booked to the wrong product are noticed too. A product
 * without a stock row at the start has no entry in `start`; the expected quantity is then NaN and
 * the check fails.
 */
function agree(start: ReturnType<typeof opening>) {
  const received = new Map(ask('InStorageStatics', { InStatus: 1 }).data.items!.map(({ ProductID, Num }) => [ProductID, Num]))
  const handedOut = new Map(ask('OutStorateDetailStatics').data.items!.map(({ StockID, Num }) => [StockID, Num]))
  const sold = new Map(ask('FeeDetailStatics').data.items!.map(({ FeeItemID, TotalNum }) => [FeeItemID, TotalNum]))
  for (const { ID, ProductID, Quantity } of clinic.stocks.rows) {
    const papers = onPaper(ProductID)
    expect(Quantity, `product ${ProductID}`).toBe(start.get(ProductID)! + moved(papers))
    expect(Quantity).toBeGreaterThanOrEqual(0)
    // Goods that are absent from the statistics count as 0, like the empty sums of `onPaper`.
    const statistics = { received: received.get(ProductID) ?? 0, handedOut: handedOut.get(ID) ?? 0, sold: sold.get(ID) ?? 0 }
    expect(statistics, `product ${ProductID}`).toEqual(papers)
  }
}

test('after a hundred movements of goods, stock, documents and statistics agree', () => {
  // The sequence depends only on SEED, so a failure can be repeated. One roll more or less changes
  // all that follow.
  const roll = dice()
  const start = opening()
  const done: Record<string, number> = {}
  // An empty list gives undefined, and the movement is then sent without an existing ID.
  const pick = <Row>(rows: readonly Row[]): Row | undefined => rows[roll(rows.length || 1)]
  // About a quarter of the products, and always the first one, so that a plan is never empty.
  const someProducts = () => clinic.products.rows.filter(() => !roll(4)).concat(clinic.products.rows[0]!)
    .filter((one, at, all) => all.indexOf(one) === at)

  const movements = {
    receive() {
      const [Num, InPrice] = [1 + roll(20), roll(5000) / 100]
      return send('InStorageNew', { ProductID: pick(clinic.products.rows)!.ID, Num, InPrice, TotalPrice: lineTotal(Num, InPrice, 3) })
    },
    putRight: () => send('InStorageUpdate', { ID: pick(clinic.receipts.rows)?.ID, Num: 1 + roll(20) }),
    voidReceipt: () => send('InStorageDelete', { ID: pick(clinic.receipts.rows)?.ID, ToVoidNote: '数量有误' }),
    plan: () => send('PurchaseNew', {
      PurchaseState: roll(2), PlanPerson: 1, PurchaseDetail: newPlanText(someProducts().map(({ ID: ProductID }) => ({ ProductID, PlanNum: 1 + roll(9) }))),
    }),
    buy() {
      const plan = pick(clinic.purchases.rows.filter(({ PurchaseState }) => PurchaseState === buying))
      // Receives nothing, the planned number or twice as many: 5 planned become 0, 5 or 10.
      const lines = plan ? planLines(plan.ID).map((line) => ({ ...line, FactNum: roll(3) * line.PlanNum, Price: roll(99) })) : []
      return send('PurchaseUpdate', { ID: plan?.ID, PurchaseState: purchaseState.received, PurchaseDetail: planText(lines) })
    },
    /** Moves a purchase to its next or previous state. */
    movePlan() {
      const plan = pick(clinic.purchases.rows)
      // A received purchase goes back to buying too, which takes its goods out of the stock again.
      return send('PurchaseUpdate', { ID: plan?.ID, PurchaseState: plan?.PurchaseState === buying ? planned : buying })
    },
    issue() {
      const goods = clinic.stocks.rows.filter(() => !roll(4))
      // The first stock row is added without removing duplicates, so an order can have two lines
      // for the same goods.
      const { ID } = ask('OutStorageNew', { Receiver: 4, OutputStatus: 1, OutStorageDetail: newOrderText(goods.concat(clinic.stocks.rows[0]!).map((one) => ({ StockID: one.ID, Num: 1 + roll(9) }))) })
      // The lines are read back because the update needs them as the server stored them.
      // Everything requested is handed out, which is refused if the stock is too small.
      const OutStorageDetail = orderText(orderLines(ID).map((line) => ({ ...line, NumInFact: line.Num })))
      return send('OutStorageUpdate', { ID, OutputStatus: issueState.issued, Outputer: 1, OutStorageDetail })
    },
    takeBack: () => send('OutStorageCancel', { ID: pick(clinic.issues.rows)?.ID, ToVoidNote: '领错了' }),
    sell() {
      const { ID } = ask('FeeNew', { FeeSheetType: 0, PatientID: 1, DoctorID: 2, PayIO: 0, DepartmentID: 0 })
      ask('FeeDetailNew', { FeeID: ID, ItemJSON: itemText({ ServerOrProduct: 1, FeeItemID: 1 + roll(4), Num: 1 + roll(5) }) })
      const { TotalFee } = ask('FeeInfo', { ID }).data
      const amounts = { TotalFee, PayMoney: TotalFee, LeftMoney: 0 }
      // The replies to this move and the next aren't examined. Only the one to `settle` decides
      // whether the sale counts as done or refused.
      send('FeeUpdate', moveParams(ID, 'submit', { ...amounts, PayNote: '' }))
      send('FeeUpdate', moveParams(ID, 'checkOut', amounts))
      return send('FeeUpdate', moveParams(ID, 'settle', { PayTypeJSON: JSON.stringify([{ PayType: 1, Money: TotalFee }]), PayNote: '', PayTime: '' }))
    },
  }
  const names = Object.keys(movements) as (keyof typeof movements)[]
  // The first nine rounds run each movement once, in the order above; the other hundred are
  // random.
  for (let at = 0; at < 100 + names.length; at++) {
    const name = names[at < names.length ? at : roll(names.length)]!
    const { code } = movements[name]()
    if (code === '001') done[name] = (done[name] ?? 0) + 1
    else done.refused = (done.refused ?? 0) + 1
    // Also runs after a refusal, so a refused request that changed the stock fails here.
    agree(start)
  }
  // Without this, the test could pass although a movement was refused every time, or although
  // nothing was ever refused.
  expect(Object.keys(done).sort(), 'something of each kind').toEqual([...names, 'refused'].sort())
})

test('an issue of more goods than are in stock is refused and changes nothing', () => {
  const [brush, floss] = clinic.stocks.rows as [typeof clinic.stocks.rows[0], typeof clinic.stocks.rows[0]]
  // The brush could be issued, the floss is one too many. The good line comes first, so a server
  // that booked line by line would already have reduced the brush.
  const wanted = newOrderText([{ StockID: brush.ID, Num: 1 }, { StockID: floss.ID, Num: floss.Quantity + 1 }])
  const { ID } = ask('OutStorageNew', { Receiver: 4, OutputStatus: 1, OutStorageDetail: wanted })
  const before = [brush.Quantity, floss.Quantity]
  const all = orderText(orderLines(ID).map((line) => ({ ...line, NumInFact: line.Num })))
  expect(send('OutStorageUpdate', { ID, OutputStatus: 2, OutStorageDetail: all })).toMatchObject({ code: '002', msg: expect.stringContaining('库存不足') })
  expect([brush.Quantity, floss.Quantity]).toEqual(before)
  // The handed out numbers were sent with the refused update, so they must be undone as well.
  expect(orderLines(ID).map(({ NumInFact }) => NumInFact)).toEqual([0, 0])
  expect(ask('OutStorageInfo', { ID }).data.OutputStatus).toBe(issueState.requested)
})

test('a purchase that was received, taken back and received again counts once in the stock', () => {
  const { ID } = ask('PurchaseNew', { PurchaseState: buying, PurchaseDetail: newPlanText([{ ProductID: 1, PlanNum: 5 }]) })
  const before = quantityOf(1)
  // 4 of the 5 planned arrive, which shows whether the stock follows FactNum or PlanNum. 4 at 2.5
  // cost 10.
  const bought = planText(planLines(ID).map((line) => ({ ...line, FactNum: 4, Price: 2.5, TotalPrice: 10, ExpireDate: '2027-01-01 00:00:00' })))
  ask('PurchaseUpdate', { ID, PurchaseState: purchaseState.received, PurchaseDetail: bought })
  expect(ask('InStorageList', { PurchaseID: ID }).data.items).toMatchObject([{ Num: 4, InPrice: 2.5, TotalPrice: 10, ExpireDate: '2027-01-01', InStatus: 1 }])
  ask('PurchaseUpdate', { ID, PurchaseState: buying })
  expect(quantityOf(1)).toBe(before)
  expect(planLines(ID)).toMatchObject([{ PlanNum: 5, FactNum: 4, Price: 2.5 }])
  // Sends no lines this time, so the 4 must come from those kept by the purchase.
  ask('PurchaseUpdate', { ID, PurchaseState: purchaseState.received })
  expect(quantityOf(1)).toBe(before + 4)
})
