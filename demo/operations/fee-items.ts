/*
 * Adds, changes, refunds and removes the items of fee sheets and offers the catalogue to choose
 * from. Each write first gets its sheet from `writable`, then changes the items and ends with
 * `recount`, because the total is stored on the sheet. A sheet with `PayIO` is a refund sheet,
 * whose items are counterparts of items on the charged sheet. `FeeDetailUpdate` chooses between
 * refund, its cancellation and an ordinary change by `ReturnFeeID`.
 */
import { feeItem, sheetState, type FeeItem } from '../../records/fee'
import type { Offered } from '../../records/fee-items'
import { goodsOut, isCharged, itemsOf, type Item, type Sheet } from '../books'
import { classOf, commissionOf, parts, type Part } from '../charged-items'
import type { Clinic } from '../clinic'
import { entity } from '../entity'
import { linesIn } from '../known'
import { linePrice, sum } from '../money'
import { Refusal, type Call, type Operations } from '../operation'
import { matches } from '../query'
import { needRight } from '../rights'

/** The total of a sheet; on refund sheets the refund. */
export const payable = (clinic: Clinic, sheet: Sheet): number => sum(itemsOf(clinic, sheet), sheet.PayIO ? ({ PayMoney }) => PayMoney : ({ TotalFee }) => TotalFee)
/**
 * Must follow each change of a sheet's items, or `TotalFee` keeps the old sum.
 */
export const recount = (clinic: Clinic, sheet: Sheet): void => void (sheet.TotalFee = payable(clinic, sheet))

/** A fee sheet of the user's organisation. */
export function ownSheet({ clinic, orgID }: Call, ID: unknown): Sheet {
  const sheet = clinic.fees.find(ID)
  if (!sheet) throw new Refusal('收费单不存在或已被删除！')
  if (sheet.OrgID !== orgID) throw new Refusal('其他单位的收费单，不能操作！')
  return sheet
}

function writable(call: Call, ID: unknown): Sheet {
  const sheet = ownSheet(call, ID)
  // Besides being open, the sheet must not be one for paying off a remaining debt.
  if (sheet.PayFlag !== sheetState.open || sheet.IsPayLeftMoney) throw new Refusal('该收费单的项目不能修改！')
  return sheet
}

/** The catalogue's data of a service or product. Products have the name of the organisation's stock item. */
function fromCatalogue(clinic: Clinic, { ServerOrProduct, FeeItemID }: Partial<Item>): Partial<Item> {
  // For a product, `FeeItemID` is the number of a stock row, which leads to the product. For a
  // service it is the number of the service itself.
  if (ServerOrProduct) {
    const product = clinic.products.find(clinic.stocks.find(FeeItemID)?.ProductID)
    if (!product) throw new Refusal('没有找到该产品！')
    return { FeeItem: product.ProductName, Unit: product.SaleUnit, UnitPrice: product.SalePricePerSaleUnit, PreferentialYesOrNo: product.PreferentialYesOrNo }
  }
  const service = clinic.services.find(FeeItemID)
  if (!service) throw new Refusal('没有找到该收费项目！')
  const { ServiceName, Unit, CommonPrice, ServiceTypeID, PreferentialYesOrNo } = service
  // `FeeType` is the service's subcategory, from which `takeCategory` later finds the category.
  // Products get none here.
  return { FeeItem: ServiceName, Unit, UnitPrice: CommonPrice, FeeType: ServiceTypeID, PreferentialYesOrNo }
}

/**
 * Request values can be texts, but prices and quantities are calculated with: `{ Num: '2', Note:
 * '5' }` becomes `{ Num: 2, Note: '5' }`.
 */
const numbers = (fields: object): Partial<Item> =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, ['FeeItem', 'Note', 'Unit'].includes(name) ? value : Number(value)]))

/** Reads an item from the request. Missing values come from the catalogue. */
function readItem(clinic: Clinic, sheet: Sheet, sent: object): Partial<Item> {
  const item = numbers(sent)
  // A missing quantity, a fraction such as 1.5 and text that isn't a number are refused too.
  if (!Number.isInteger(item.Num) || item.Num! < 1) throw new Refusal('数量: 请输入大于0的整数！')
  // An item without a catalogue number, or with its own total, is taken as sent.
  if (!item.FeeItemID || item.TotalFee) return item
  // The catalogue comes last, so its name, unit and price replace those from the request.
  const whole = { ...item, ...fromCatalogue(clinic, item) } as FeeItem
  return { ...whole, TotalFee: linePrice(whole, sheet.DiscountValue) }
}

/** Refunds an item of a settled sheet. Both items refer to each other. */
function refund({ clinic, params }: Call, item: Item, sheet: Sheet): void {
  const ReturnMoney = Number(params.ReturnMoney)
  // Additional refunds aren't linked to a charged item.
  const isExtra = !item.TotalFee
  // The refund sheet must be the one linked to the item's own sheet. An item already refunded on
  // this sheet passes, so its amount can be corrected.
  if (sheet.ReturnMoneySheetID !== item.FeeID || (item.ReturnFeeID && item.ReturnFeeID !== sheet.ID)) throw new Refusal('该项目已退费！')
  // With 80 paid, amounts from 0 to 80 pass. Additional refunds have no upper limit, and a missing
  // amount becomes `NaN` and is refused.
  if (!(ReturnMoney >= 0 && (isExtra || ReturnMoney <= item.PayMoney))) throw new Refusal('退费金额不能超过实收金额！')
  const { FeeType, FeeItem, Note } = { ...item, ...clinic.feeItems.read(params) }
  // `ReturnFeeID` has two meanings. For item 12 refunded on sheet 9, item 12 gets 9, the sheet,
  // while its counterpart on sheet 9 gets 12, the item.
  Object.assign(item, { ReturnFeeID: sheet.ID, ReturnMoney, ...(isExtra && { FeeType, FeeItem, Note }) })
  const { ServerOrProduct, FeeItemID, Unit, Num, UnitPrice } = item
  // An existing counterpart is used again, so a corrected refund doesn't appear twice.
  const known = itemsOf(clinic, sheet).find(({ ReturnFeeID }) => ReturnFeeID === item.ID) ?? clinic.feeItems.add({ FeeID: sheet.ID, ReturnFeeID: item.ID })
  // The counterpart shows the amount paid as `TotalFee` and the refund as `PayMoney`, which is
  // what `payable` adds up on refund sheets.
  Object.assign(known, { ServerOrProduct, FeeItemID, Unit, Num, UnitPrice, FeeType: item.FeeType, FeeItem: item.FeeItem, TotalFee: isExtra ? ReturnMoney : item.PayMoney, PayMoney: ReturnMoney })
}

function cancelRefund({ clinic }: Call, item: Item, sheet: Sheet): void {
  const own = itemsOf(clinic, sheet).find(({ ReturnFeeID }) => ReturnFeeID === item.ID)
  clinic.feeItems.remove(own?.ID)
  // A charged item stays and merely loses its refund. An additional refund has no charge behind
  // it, so its item goes as well.
  if (item.TotalFee) Object.assign(item, { ReturnFeeID: 0, ReturnMoney: 0 })
  else clinic.feeItems.remove(item.ID)
}

function change(call: Call, item: Item, sheet: Sheet): void {
  const { clinic, params } = call
  const next = { ...item, ...clinic.feeItems.read(params) }
  // On a sheet with a discount card, the quantity can't exceed the card's remaining uses. Without
  // a card there is no limit.
  const usesLeft = clinic.cards.find(sheet.PreferID)?.LeftValue ?? Infinity
  if (!Number.isInteger(next.Num) || next.Num < 1 || next.Num > usesLeft) throw new Refusal('数量有误！')
  // If the calculated price is 100, a total of 90 needs the right to change prices, and so does a
  // new unit price. A new quantity with the matching total doesn't.
  const isPriced = next.UnitPrice !== item.UnitPrice || next.TotalFee !== linePrice(next, sheet.DiscountValue)
  if (isPriced && sheet.NonStandartPayFlag !== 1) needRight(call, 'FeePriceModefy')
  // The checks above work on a copy, so a refused change leaves the item untouched.
  Object.assign(item, next)
}

/** A sheet without a category belongs to that of its first service, and so does its visit. */
function takeCategory(clinic: Clinic, sheet: Sheet): void {
  // The empty list drops items without a known subcategory, so `first` belongs to the first
  // service even if a product precedes it.
  const [first] = itemsOf(clinic, sheet).flatMap(({ FeeType }) => clinic.serviceTypes.find(FeeType) ?? [])
  // `||=` keeps a category that is already set. The visit can be missing, and without any service
  // the category stays 0.
  for (const one of [sheet, clinic.visits.find(sheet.ServerRecordID)]) if (one) one.DepartmentID ||= first?.DepartmentID ?? 0
}

export const operations: Operations = {
  ...entity('feeItems', {
    filters: {
      // '-2' asks for charges and refunds together.
      PayIO: (item, asked, { clinic }) => asked === '-2' || String(clinic.fees.find(item.FeeID)?.PayIO) === asked,
      StartEndPayTime: ({ FeeID }, asked, { clinic }) => matches(clinic.fees.find(FeeID)?.PayTime, asked),
      // For statistics.
      StaticsFlag({ FeeID }, _asked, { clinic, orgID }) {
        const sheet = clinic.fees.find(FeeID)
        return sheet?.OrgID === orgID && isCharged(sheet)
      },
      FeeType: (item, asked, { clinic }) => classOf(clinic, item) === Number(asked),
      ServeOrProduct: ({ ServerOrProduct }, asked) => String(ServerOrProduct) === asked,
    },
    view(item, { clinic, params }) {
      // The item holds no people or payment data of its own, so they are taken from its sheet and
      // are undefined without one.
      const sheet = clinic.fees.find(item.FeeID)
      const { PatientID, DoctorID, Nurse1ID, Nurse2ID, ReferralID, NegotiatorID, PayTime, PayFlag, PayIO, FeeSheetType, PreferID, Checker } = sheet ?? {}
      return {
        PatientID, DoctorID, Nurse1ID, Nurse2ID, ReferralID, NegotiatorID, PayTime, PayFlag, PayIO, FeeSheetType, PreferID, Checker,
        ServeOrProduct_Name: item.ServerOrProduct ? '产品' : '项目',
        ...(sheet && params.StaticsFlag && { Num: goodsOut(clinic, sheet, item) }),
        ...(sheet && params.StaticsFlag === '2' && Object.fromEntries(Object.entries(parts).map(([part, { commission }]) => [commission, commissionOf(clinic, sheet, item, part as Part)]))),
      }
    },
    totals: (rows) => ({ TotalFee: sum(rows, ({ TotalFee }) => TotalFee) }),
  }),

  FeeDetailNew(call) {
    const { clinic, params, user } = call
    const sheet = writable(call, params.FeeID)
    // Reads the whole list before adding anything, so one invalid item refuses the request without
    // leaving others behind.
    const items = linesIn(call, 'ItemJSON', feeItem).map((one) => readItem(clinic, sheet, one))
    for (const item of items) {
      const kept = { OrgID: sheet.OrgID, CreateUser: user.ID }
      if (!sheet.PayIO) clinic.feeItems.add({ ...item, ...kept, FeeID: sheet.ID })
      else {
        // On a refund sheet, each new item is an additional refund. It is first added to the
        // charged sheet with a total of 0, by which `refund` recognises it: a line of 30 ends as
        // `ReturnMoney` 30 there and a counterpart of 30 here.
        const extra = clinic.feeItems.add({ ...item, ...kept, TotalFee: 0, FeeID: sheet.ReturnMoneySheetID })
        refund({ ...call, params: { ReturnMoney: String(item.TotalFee) } }, extra, sheet)
      }
    }
    if (!sheet.PayIO) takeCategory(clinic, sheet)
    recount(clinic, sheet)
    return { msg: '添加成功!' }
  },

  FeeDetailUpdate(call) {
    const { clinic, params } = call
    const item = clinic.feeItems.find(params.ID)
    if (!item) throw new Refusal('该项目不存在或已被删除！')
    const isCancelled = params.ReturnFeeID === '0'
    // For a refund or its cancellation, the sheet to check and recount is the refund sheet, as the
    // charged one is already settled.
    const sheet = writable(call, isCancelled ? item.ReturnFeeID : params.ReturnFeeID ?? item.FeeID)
    const act = isCancelled ? cancelRefund : params.ReturnFeeID ? refund : change
    act(call, item, sheet)
    recount(clinic, sheet)
    return { ID: item.ID, msg: '更新成功!' }
  },

  FeeDetailDelete(call) {
    const { clinic, params } = call
    const sheet = writable(call, clinic.feeItems.find(params.ID)?.FeeID)
    // Removing just the counterpart would leave the charged item marked as refunded.
    if (sheet.PayIO) throw new Refusal('请在退费项目中取消退费！')
    clinic.feeItems.remove(params.ID)
    recount(clinic, sheet)
    return { msg: '删除成功!' }
  },

  /** The items that a sheet can contain, by subcategory of services and class of products. */
  FeeItemList({ clinic, params, orgID }) {
    const sheet = clinic.fees.find(params.FeeID)
    const items: Record<string, Offered[]> = {}
    for (const { ID: type, ServiceTypeName } of clinic.serviceTypes.rows) {
      const offered = clinic.services.rows.filter(({ ServiceTypeID, IsUsing }) => ServiceTypeID === type && IsUsing)
      // Sheets with free prices offer one entry per subcategory, with price 0 and the
      // subcategory's own number, instead of single services.
      items[ServiceTypeName] = sheet?.NonStandartPayFlag === 1
        ? [{ ID: type, FeeItemID: type, ServerOrProduct: 0, name: ServiceTypeName, Price: 0 }]
        : offered.map(({ ID, ServiceName, CommonPrice }) => ({ ID, FeeItemID: ID, ServerOrProduct: 0, name: ServiceName, Price: CommonPrice }))
    }
    if (sheet?.NonStandartPayFlag === 1) return { data: { items } }
    for (const { ID: type, ProductTypeName } of clinic.productTypes.rows.filter(({ CanSales }) => CanSales)) {
      // The number offered is that of the organisation's stock row, as `fromCatalogue` expects for
      // products. Products of another class or no longer in use are dropped by the empty list.
      items[ProductTypeName] = clinic.stocks.rows.filter(({ OrgID }) => OrgID === orgID).flatMap(({ ID, ProductID }) => {
        const product = clinic.products.find(ProductID)
        return product?.ProductTypeID === type && product.IsUsing
          ? { ID, FeeItemID: ID, ServerOrProduct: 1, name: product.ProductName, Price: product.SalePricePerSaleUnit }
          : []
      })
    }
    return { data: { items } }
  },
}
