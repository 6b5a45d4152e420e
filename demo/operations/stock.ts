/*
 * Answers requests about product types, products and the organisations' stock, building on the
 * handlers that `entity` makes. Handlers written here come after the spreads, so that they replace
 * generated ones of the same name, which stay reachable through `products` and `stocks`. Stock
 * rows borrow their product's details when they are viewed.
 */
import { purchaseState } from '../../records/purchase'
import { entity } from '../entity'
import { moveGoods } from '../shelf'
import type { Operations } from '../operation'

const stocks = entity('stocks', {
  ownOrganisation: true,
  filters: { WarningFlag: ({ WarningNumber, Quantity }, asked) => asked !== '1' || WarningNumber > Quantity },
  view({ OrgID, ProductID }, { clinic }) {
    const { ProductTypeID, Style, SaleUnit, SalePricePerSaleUnit, IsUsing } = clinic.products.find(ProductID)!
    // Planned means that a purchase of this organisation contains the product and hasn't been
    // received yet. Purchases of other organisations don't count.
    const isPlanned = clinic.purchaseLines.rows.some((line) => {
      const plan = line.ProductID === ProductID && clinic.purchases.find(line.PurchaseID)
      return plan && plan.OrgID === OrgID && plan.PurchaseState !== purchaseState.received
    })
    return { ProductTypeID, Style, SaleUnit, SalePricePerSaleUnit, IsUsing, PurchaseFlag: isPlanned ? 1 : 0 }
  },
})

const products = entity('products', {
  search: ['ProductName', 'ProductCode'],
  usedBy: [['receipts', 'ProductID', '该库存品已有入库记录，不能删除！'], ['purchaseLines', 'ProductID', '该库存品已有采购记录，不能删除！']],
  listed: ({ ProductTypeID }, { clinic }) => ({ ProductType_Name: clinic.productTypes.find(ProductTypeID)?.ProductTypeName, ProductTypeName: undefined }),
})

/** Products and the organisations' stock. */
export const operations: Operations = {
  ...entity('productTypes', {
    usedBy: [['products', 'ProductTypeID', '该库存类别下有库存品，不能删除！']],
    view: () => ({ IsValid: 1 }),
  }),

  ...products,
  ProductNew(call) {
    const answer = products.ProductNew!(call)
    // Needs the ID from the answer, so the product must be added first. The movement of 0 adds no
    // quantity.
    moveGoods(call.clinic, { OrgID: call.orgID }, [{ ProductID: answer.ID!, Num: 0 }])
    return answer
  },
  ProductQRCodeList({ clinic, params }) {
    // Products without a code are skipped first, so a blank request doesn't match all of them.
    const found = clinic.products.rows.filter(({ QRCodeKK }) => QRCodeKK && QRCodeKK === params.QRCodeKK?.trim())
    const items = found.map(({ ID, ProductName }) => ({ ID, ProductID: ID, ProductID_Name: ProductName }))
    return { data: { items }, records: items.length }
  },

  ...stocks,
  /** By ID or by bar code. */
  StockInfo(call) {
    const { clinic, params } = call
    if (!params.QRCodeKK) return stocks.StockInfo!(call)
    const product = clinic.products.rows.find(({ QRCodeKK }) => QRCodeKK === params.QRCodeKK?.trim())
    // An unknown code leaves `product` undefined, which matches no row, so the answer is empty
    // data instead of a refusal.
    const held = clinic.stocks.rows.find(({ OrgID, ProductID }) => OrgID === Number(params.OrgID) && ProductID === product?.ID)
    return held ? stocks.StockInfo!({ ...call, params: { ID: String(held.ID) } }) : { data: {} }
  },
  /** Only the warning level can be changed. Documents change the quantity. */
  StockUpdate: (call) => stocks.StockUpdate!({ ...call, params: { ID: call.params.ID!, WarningNumber: call.params.WarningNumber ?? '' } }),
}
