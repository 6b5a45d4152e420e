import type { Clinic } from '../clinic'

type Item = readonly [name: string, style: string, unit: string, price: number, quantity: number, warning: number]

const types: readonly (readonly [name: string, CanSales: 0 | 1, items: readonly Item[]])[] = [
  ['口腔护理用品', 1, [
    ['软毛牙刷', '成人', '支', 25, 60, 20], ['儿童牙刷', '3-6岁', '支', 18, 8, 15], ['牙线', '50米', '盒', 32.5, 40, 10],
    ['冲牙器', '便携式', '台', 299, 5, 2],
  ]],
  ['充填材料', 0, [['光固化树脂', 'A2 4g', '支', 0, 12, 5], ['玻璃离子', '15g', '瓶', 0, 3, 5]]],
  ['一次性耗材', 0, [['检查盘', '一次性', '包', 0, 400, 100], ['医用手套', 'M码 100只', '盒', 0, 26, 30], ['口罩', '50只', '盒', 0, 35, 10]]],
  ['麻醉药品', 0, [['阿替卡因', '1.7ml', '支', 0, 90, 50]]],
]

/** The number on a packet: its last digit is a check on the others. */
function barcode(product: number): string {
  const digits = `69012345${String(product).padStart(4, '0')}`
  const sum = [...digits].reduce((total, digit, at) => total + Number(digit) * (at % 2 ? 3 : 1), 0)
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
  // An assistant has asked for gloves.
  const { ID: OutStorageID } = clinic.issues.add({ Receiver: 4, OutputStatus: 1, CreateUser: 4 })
  clinic.issueLines.add({ OutStorageID, StockID: 8, Num: 2 })
}
