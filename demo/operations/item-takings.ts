/*
 * Reports takings in one of four groupings, chosen by ItemFeeStaticsChoice. The two by item class
 * and by item add up charged items, while those by department and by technician add up whole
 * sheets. `groups` does the splitting for each of them.
 */
import { itemsBy } from '../../records/item-figures'
import { takings } from '../books'
import { chargedItems, chargedSheets, type Charged } from '../charged-items'
import { sum } from '../money'
import type { Operations } from '../operation'

const total = (rows: readonly Charged[]) => sum(rows, ({ money }) => money)

/**
 * Keeps the order in which keys first appear. No group is empty, since its key comes from one of
 * the rows. Keys are compared by identity, so they have to be plain values such as text or
 * numbers.
 */
function groups<Row>(rows: readonly Row[], by: (row: Row) => unknown): [Row, ...Row[]][] {
  const keys = [...new Set(rows.map(by))]
  return keys.map((key) => rows.filter((row) => by(row) === key) as [Row, ...Row[]])
}
/**
 * Joins both parts, as a type number alone could stand for a service class and a product class.
 */
const byClass = ({ ServerOrProduct, type }: Charged) => `${ServerOrProduct} ${type}`

export const operations: Operations = {
  ItemFeeStatics(call) {
    const { clinic, params } = call
    const type = Number(params.ItemFeeStaticsChoice ?? 0)
    const items = chargedItems(call)
    const ofClass = ([{ typeName: FeeTypeName, ServerOrProduct: ServeOrProduct, type: FeeType }]: readonly [Charged, ...Charged[]]) => ({ FeeTypeName, ServeOrProduct, FeeType })

    if (type === itemsBy.itemClass) {
      return { StaticsRows: groups(items, byClass).map((rows) => ({ ...ofClass(rows), Money: total(rows) })), TotalMoney: total(items) }
    }
    if (type === itemsBy.item) {
      // Entered items have no number, so they can only be listed together.
      const entered = { type: 0, typeName: '手工录入', FeeItem: '手工录入项目' }
      // An item belongs to one class, regardless of its sheets.
      const all = groups(items.map((one) => (one.FeeItemID ? one : { ...one, ...entered })), ({ ServerOrProduct, FeeItemID }) => `${ServerOrProduct} ${FeeItemID}`)
      // Groups twice: rows of the same item first, then those items by the class of their first
      // row. `flat` joins them again for the class total.
      const StaticsRows = groups(all, ([first]) => byClass(first)).map((some) => ({
        ...ofClass(some[0]),
        TotalMoney: total(some.flat()),
        children: some.map((rows) => ({ FeeItem: rows[0].FeeItem, FeeItemID: rows[0].FeeItemID, Money: total(rows) })),
      }))
      return { StaticsRows, TotalMoney: total(items) }
    }
    const field = type === itemsBy.feeClass ? 'DepartmentID' : 'DoctorID'
    const nameOf = (id: number) => (type === itemsBy.feeClass ? clinic.departments.find(id)?.DepartmentName ?? '无大类' : clinic.users.find(id)?.UserName ?? '无技师')
    const sheets = chargedSheets(call)
    return {
      StaticsRows: groups(sheets, (sheet) => sheet[field]).map((rows) => ({ [field]: rows[0][field], [`${field}_Name`]: nameOf(rows[0][field]), PayMoney: takings(rows) })),
      TotalMoney: takings(sheets),
    }
  },
}
