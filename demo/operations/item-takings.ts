import { itemsBy } from '../../records/item-figures'
import { isCharged, takings } from '../books'
import { chargedItems, type Charged } from '../charged-items'
import { sum } from '../money'
import type { Operations } from '../operation'
import { matches } from '../query'
import { today } from '../statistics'

const total = (rows: readonly Charged[]) => sum(rows, ({ money }) => money)

function groups<Row>(rows: readonly Row[], by: (row: Row) => unknown): [Row, ...Row[]][] {
  const keys = [...new Set(rows.map(by))]
  return keys.map((key) => rows.filter((row) => by(row) === key) as [Row, ...Row[]])
}
const byClass = ({ ServerOrProduct, type }: Charged) => `${ServerOrProduct} ${type}`

export const operations: Operations = {
  ItemFeeStatics(call) {
    const { clinic, orgID, params } = call
    const type = Number(params.ItemFeeStaticsChoice ?? 0)
    const items = chargedItems(call)
    const ofClass = ([{ typeName: FeeTypeName, ServerOrProduct: ServeOrProduct, type: FeeType }]: readonly [Charged, ...Charged[]]) => ({ FeeTypeName, ServeOrProduct, FeeType })

    if (type === itemsBy.itemClass) {
      return { StaticsRows: groups(items, byClass).map((rows) => ({ ...ofClass(rows), Money: total(rows) })), TotalMoney: total(items) }
    }
    if (type === itemsBy.item) {
      // An item belongs to one class, regardless of its sheets.
      const all = groups(items, ({ ServerOrProduct, FeeItemID }) => `${ServerOrProduct} ${FeeItemID}`)
      const StaticsRows = groups(all, ([first]) => byClass(first)).map((some) => ({
        ...ofClass(some[0]),
        TotalMoney: total(some.flat()),
        children: some.map((rows) => ({ FeeItem: rows[0].FeeItem, FeeItemID: rows[0].FeeItemID, Money: total(rows) })),
      }))
      return { StaticsRows, TotalMoney: total(items) }
    }
    const field = type === itemsBy.feeClass ? 'DepartmentID' : 'DoctorID'
    const nameOf = (id: number) => (type === itemsBy.feeClass ? clinic.departments.find(id)?.DepartmentName : clinic.users.find(id)?.UserName)
    const sheets = clinic.fees.rows.filter((sheet) => sheet.OrgID === orgID && isCharged(sheet) && matches(sheet.PayTime, params.StartEndDate ?? today(call)))
    return {
      StaticsRows: groups(sheets, (sheet) => sheet[field]).map((rows) => ({ [field]: rows[0][field], [`${field}_Name`]: nameOf(rows[0][field]), PayMoney: takings(rows) })),
      TotalMoney: takings(sheets),
    }
  },
}
