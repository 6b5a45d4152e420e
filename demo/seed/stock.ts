/*
 * Fills the stock with product types, products, quantities, receipts, an order of goods and a
 * purchase plan. Each product gets exactly one stock row in the same pass, so product and stock
 * numbers run in parallel. Later records use these numbers as literals, and their dates are
 * counted from the clinic's current day.
 */
import dayjs from 'dayjs'
import { lineTotal } from '../../records/stock'
import type { Clinic } from '../clinic'
import { dateTime, day } from '../clock'

type Item = readonly [name: string, style: string, unit: string, price: number, quantity: number, warning: number]

/**
 * Products are numbered from 1 across the types: the toothbrush is 1, the resin 5, the gloves 8
 * and the anaesthetic 10. An item inserted in the middle would shift the numbers in `receipts` and
 * below.
 */
const types: readonly (readonly [name: string, CanSales: 0 | 1, items: readonly Item[]])[] = [
  ['口腔护理用品', 1, [
    ['软毛牙刷', '成人', '支', 25, 60, 20], ['儿童牙刷', '3-6岁', '支', 18, 8, 15], ['牙线', '50米', '盒', 32.5, 40, 10],
    ['冲牙器', '便携式', '台', 299, 5, 2],
  ]],
  ['充填材料', 0, [['光固化树脂', 'A2 4g', '支', 0, 12, 5], ['玻璃离子', '15g', '瓶', 0, 3, 5]]],
  ['一次性耗材', 0, [['检查盘', '一次性', '包', 0, 400, 100], ['医用手套', 'M码 100只', '盒', 0, 26, 30], ['口罩', '50只', '盒', 0, 35, 10]]],
  ['麻醉药品', 0, [['阿替卡因', '1.7ml', '支', 0, 90, 50]]],
]

/** Goods receipts: the days since then, and the days until the goods expire. */
const receipts: readonly (readonly [product: number, Num: number, InPrice: number, ago: number, runsOut?: number, warned?: boolean])[] = [
  [5, 10, 68, 200, -6, true], [10, 100, 3.2, 160, 12, true], [6, 5, 45, 90, 25, true], [6, 4, 45, 30, 340, true], [5, 4, 66.5, 20, 18, false], [1, 60, 11.5, 12], [8, 20, 32.8, 0],
]

/** A bar code with a check digit at its end. */
function barcode(product: number): string {
  // Eight fixed digits and four for the product make twelve, and the check digit is the
  // thirteenth.
  const digits = `69012345${String(product).padStart(4, '0')}`
  // Digits weigh 1 and 3 in turn. For product 1, 690123450001 gives 12 + 3 × 19 = 69, so the check
  // digit is 1.
  const sum = [...digits].reduce((total, digit, at) => total + Number(digit) * (at % 2 ? 3 : 1), 0)
  // The outer remainder turns 10 into 0 when the sum is a multiple of ten.
  return digits + ((10 - (sum % 10)) % 10)
}

export function seedStock(clinic: Clinic): void {
  let packets = 0
  for (const [ProductTypeName, CanSales, items] of types) {
    const { ID: ProductTypeID } = clinic.productTypes.add({ ProductTypeName, CanSales, CommonCommissionValueForDoctor: CanSales ? 0.1 : 0 })
    for (const [ProductName, Style, SaleUnit, SalePricePerSaleUnit, Quantity, WarningNumber] of items) {
      const { ID: ProductID } = clinic.products.add({ ProductTypeID, ProductName, Style, SaleUnit, SalePricePerSaleUnit, QRCodeKK: barcode(++packets) })
      clinic.stocks.add({ ProductID, Quantity, WarningNumber })
    }
  }
  // Gives midnight of a day, and negative numbers lie in the past.
  const inDays = (days: number) => dayjs(clinic.now()).startOf('day').add(days, 'day').toDate()
  // An assistant has ordered gloves.
  const { ID: OutStorageID } = clinic.issues.add({ Receiver: 4, OutputStatus: 1, CreateUser: 4, Createtime: dateTime(inDays(0)) })
  // Stock row 8 holds the gloves.
  clinic.issueLines.add({ OutStorageID, StockID: 8, Num: 2 })

  for (const [ProductID, Num, InPrice, ago, runsOut, warned] of receipts) {
    // Receipts without an expiry get none of the three last fields, because spreading `false` adds
    // nothing. The comparison with `undefined` lets 0 mean today. The batch code follows from the
    // days: -6 gives B2394.
    clinic.receipts.add({
      ProductID, Num, InPrice, TotalPrice: lineTotal(Num, InPrice, 3), CreateUser: 1, Createtime: dateTime(inDays(-ago)), Provider: 1,
      ...(runsOut !== undefined && { ExpireDate: day(inDays(runsOut)), ExpiredDateFlag: warned ? 1 : 0, ProductCode: `B${2400 + runsOut}` }),
    })
  }
  // A voided receipt, with who voided it, when and why.
  clinic.receipts.add({ ProductID: 9, Num: 100, InPrice: 6, TotalPrice: 600, CreateUser: 1, Createtime: dateTime(inDays(-1)), InStatus: 2, ToVoider: 1, ToVoidTime: dateTime(inDays(-1)), ToVoidNote: '数量录入有误' })

  const { ID: PurchaseID } = clinic.purchases.add({ PurchaseState: 1, PlanPerson: 1, CreateUser: 1, Note: '月底前到货', Createtime: dateTime(inDays(-3)) })
  // Plans more examination trays (7) and masks (9).
  for (const [ProductID, PlanNum] of [[7, 200], [9, 20]] as const) clinic.purchaseLines.add({ PurchaseID, ProductID, PlanNum })
}
