import { formatPrice } from '../lib/money'

/** `ItemFeeStaticsChoice` */
export const itemsBy = { itemClass: 0, item: 1, feeClass: 2, technician: 3 } as const

/** The takings of an item class, a fee class or a technician. By items, a class includes its items. */
export interface ItemRow {
  FeeTypeName?: string
  ServeOrProduct?: number
  FeeType?: number
  Money?: number
  TotalMoney?: number
  children?: { FeeItem?: string; FeeItemID: number; Money?: number }[]
  DepartmentID?: number
  DepartmentID_Name?: string
  DoctorID?: number
  DoctorID_Name?: string
  PayMoney?: number
}

/** A row's name, its figure and the parameters of the list behind it. The server may leave out references to nothing. */
export function itemFigure(row: ItemRow, type: number, PayTime: string): { name: string; money: number; fliter: Record<string, unknown> } {
  const { FeeTypeName, ServeOrProduct = 0, FeeType = 0, DepartmentID = 0, DoctorID = 0 } = row
  const sheets = { money: formatPrice(row.PayMoney ?? 0) }
  if (type === itemsBy.feeClass) return { ...sheets, name: row.DepartmentID_Name ?? '', fliter: { DepartmentID, PayFlag: 3, PayTime } }
  if (type === itemsBy.technician) return { ...sheets, name: row.DoctorID_Name ?? '', fliter: { DoctorID, PayFlag: 3, PayTime } }
  return { name: FeeTypeName || 'X', money: formatPrice(row.Money ?? row.TotalMoney ?? 0), fliter: { StaticsFlag: 3, ServeOrProduct, FeeType, PayTime } }
}
