import { issueLine } from '../../records/stock'
import { dateTime } from '../clock'
import { entity } from '../entity'
import { linesIn } from '../known'
import { sum } from '../money'
import { Refusal, type Call, type Operations } from '../operation'

/** Raises or lowers what the organisation holds of a product. */
function move({ clinic, orgID }: Call, ProductID: number, amount: number): void {
  const held = clinic.stocks.rows.find((one) => one.OrgID === orgID && one.ProductID === ProductID) ?? clinic.stocks.add({ OrgID: orgID, ProductID })
  if (held.Quantity + amount < 0) throw new Refusal(`${clinic.products.find(ProductID)?.ProductName}的库存不足！`)
  held.Quantity += amount
}

/** The reason stays with the document, which no longer counts. */
function voidMembers({ clinic, user, params }: Call) {
  if (!params.ToVoidNote?.trim()) throw new Refusal('您还未输入原因')
  return { ToVoidNote: params.ToVoidNote, ToVoider: user.ID, ToVoidTime: dateTime(clinic.now()) }
}

const stocks = entity('stocks', { ownOrganisation: true })
const goods: Operations = {
  ...entity('productTypes', {
    usedBy: [['products', 'ProductTypeID', '该库存类别下有库存品，不能删除！']],
    view: () => ({ IsValid: 1 }),
  }),

  ...entity('products', {
    search: ['ProductName', 'ProductCode'],
    usedBy: [['receipts', 'ProductID', '该库存品已有入库记录，不能删除！']],
    listed: ({ ProductTypeID_Name }) => ({ ProductType_Name: ProductTypeID_Name }),
  }),
  ProductQRCodeList({ clinic, params }) {
    const found = clinic.products.rows.filter(({ QRCodeKK }) => QRCodeKK && QRCodeKK === params.QRCodeKK?.trim())
    const items = found.map(({ ID, ProductName }) => ({ ID, ProductID: ID, ProductID_Name: ProductName }))
    return { data: { items }, records: items.length }
  },

  ...stocks,
  /** By its ID, or by the code on the packet. */
  StockInfo(call) {
    const { clinic, orgID, params } = call
    if (!params.QRCodeKK) return stocks.StockInfo!(call)
    const product = clinic.products.rows.find(({ QRCodeKK }) => QRCodeKK === params.QRCodeKK?.trim())
    const held = clinic.stocks.rows.find(({ OrgID, ProductID }) => OrgID === orgID && ProductID === product?.ID)
    return held ? stocks.StockInfo!({ ...call, params: { ID: String(held.ID) } }) : { data: {} }
  },
}

const receipts = entity('receipts', {
  ownOrganisation: true,
  view: ({ ProductID }, { clinic }) => ({ style: clinic.products.find(ProductID)?.Style }),
  listed: ({ CreateUser_Name }) => ({ CreateUser: CreateUser_Name }),
  totals: (rows) => ({ AllTotalMoney: sum(rows, ({ TotalPrice, InStatus }) => (InStatus === 1 ? TotalPrice : 0)) }),
})

const issues = entity('issues', { ownOrganisation: true })

/** An order's lines travel as one text and take the place of those it had. */
function saveLines(call: Call, OutStorageID: number): void {
  const { clinic, params } = call
  if (!params.OutStorageDetail) return
  const lines = linesIn(call, 'OutStorageDetail', issueLine)
  clinic.issueLines.replace((line) => line.OutStorageID === OutStorageID, lines.map(({ StockID, Num, NumInFact = 0, Price = 0, TotalPrice = 0 }) =>
    ({ OutStorageID, StockID: Number(StockID), Num: Number(Num), NumInFact: Number(NumInFact), Price: Number(Price), TotalPrice: Number(TotalPrice) })))
}

function moveLines(call: Call, OutStorageID: number, sign: 1 | -1): void {
  const { clinic } = call
  for (const line of clinic.issueLines.rows.filter((line) => line.OutStorageID === OutStorageID)) {
    const product = clinic.stocks.find(line.StockID)?.ProductID
    if (product) move(call, product, sign * (line.NumInFact || line.Num))
  }
}

export const operations: Operations = {
  ...goods,
  ProductNew(call) {
    const answer = goods.ProductNew!(call)
    move(call, answer.ID!, 0)
    return answer
  },

  ...receipts,
  InStorageNew(call) {
    move(call, Number(call.params.ProductID), Number(call.params.Num))
    return receipts.InStorageNew!(call)
  },
  InStorageDelete(call) {
    const receipt = call.clinic.receipts.find(call.params.ID)
    if (!receipt || receipt.InStatus === 2) throw new Refusal('该入库记录已作废！')
    const why = voidMembers(call)
    move(call, receipt.ProductID, -receipt.Num)
    Object.assign(receipt, why, { InStatus: 2 })
    return { msg: '取消入库成功!' }
  },

  ...issues,
  OutStorageNew(call) {
    const answer = issues.OutStorageNew!(call)
    saveLines(call, answer.ID!)
    return answer
  },
  OutStorageUpdate(call) {
    const order = call.clinic.issues.find(call.params.ID)
    const issued = order?.OutputStatus !== 2 && call.params.OutputStatus === '2'
    if (order) saveLines(call, order.ID)
    if (order && issued) moveLines(call, order.ID, -1)
    return issues.OutStorageUpdate!(call)
  },
  OutStorageCancel(call) {
    const order = call.clinic.issues.find(call.params.ID)
    if (!order || order.OutputStatus === 3) throw new Refusal('该出库单已作废！')
    const why = voidMembers(call)
    if (order.OutputStatus === 2) moveLines(call, order.ID, 1)
    Object.assign(order, why, { OutputStatus: 3 })
    return { msg: '取消出库成功!' }
  },

  ...entity('issueLines', {
    view({ StockID, OutStorageID }, { clinic }) {
      const held = clinic.stocks.find(StockID)
      const product = clinic.products.find(held?.ProductID)
      const { OutputType, OutputStatus, OutputTime, Note } = clinic.issues.find(OutStorageID) ?? {}
      return {
        ProductID: product?.ID, style: product?.Style, SalePrice: product?.SalePricePerSaleUnit, Quantity: held?.Quantity,
        OutputType, OutputStatus, OutputTime, Note,
      }
    },
    listed({ OutStorageID }, { clinic }) {
      const order = clinic.issues.find(OutStorageID)
      return { Receiver: clinic.users.find(order?.Receiver)?.UserName, Outputer: clinic.users.find(order?.Outputer)?.UserName }
    },
  }),

  ...entity('purchases', { ownOrganisation: true }),
  ...entity('purchaseLines', {
    view({ ProductID }, { clinic }) {
      const product = clinic.products.find(ProductID)
      return { style: product?.Style, saleunit: product?.SaleUnit }
    },
  }),
}
