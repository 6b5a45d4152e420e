import { entity } from '../entity'
import type { Operations } from '../operation'

export const stock: Operations = {
  ...entity('ProductType', (clinic) => clinic.productTypes, {
    usedBy: [['products', 'ProductTypeID', '该库存类别下有库存品，不能删除！']],
  }),

  ...entity('Product', (clinic) => clinic.products, {
    search: ['ProductName', 'ProductCode'],
    usedBy: [['stocks', 'ProductID', '该库存品已有库存记录，不能删除！']],
    view({ ProductTypeID }, { clinic }) {
      const type = clinic.productTypes.find(ProductTypeID)?.ProductTypeName
      return { ProductTypeName: type, ProductType_Name: type }
    },
  }),
  ProductQRCodeList({ clinic, params }) {
    const found = clinic.products.rows.filter(({ QRCodeKK }) => QRCodeKK && QRCodeKK === params.QRCodeKK?.trim())
    const items = found.map(({ ID, ProductName }) => ({ ID, ProductID: ID, ProductID_Name: ProductName }))
    return { data: { items }, records: items.length }
  },

  ...entity('Stock', (clinic) => clinic.stocks, { ownOrganisation: true, search: ['ProductName' as never] }),
}
