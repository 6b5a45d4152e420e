import { formatPrice } from '../core/money'

/** `ItemFeeStaticsChoice` */
export const itemsBy = { itemClass: 0, item: 1, feeClass: 2, technician: 3 } as const

/** What was taken for an item class, a fee class or by a technician. By items a class has its items with it. */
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

/** A row's name and figure, and what the list behind it is asked for. */
export function itemFigure(row: ItemRow, type: number, PayTime: string): { name: string; money: number; fliter: Record<string, unknown> } {
  const { FeeTypeName, ServeOrProduct, FeeType, DepartmentID, DoctorID } = row
  const sheets = { money: formatPrice(row.PayMoney ?? 0) }
  if (type === itemsBy.feeClass) return { ...sheets, name: row.DepartmentID_Name ?? '', fliter: { DepartmentID, PayFlag: 3, PayTime } }
  if (type === itemsBy.technician) return { ...sheets, name: row.DoctorID_Name ?? '', fliter: { DoctorID, PayFlag: 3, PayTime } }
  return { name: FeeTypeName || 'X', money: formatPrice(row.Money ?? row.TotalMoney ?? 0), fliter: { StaticsFlag: 3, ServeOrProduct, FeeType, PayTime } }
}
