import type { Clinic } from './clinic'
import { isCharged, type Item, type Sheet } from './books'
import { share } from './money'
import type { Call } from './operation'
import { matches } from './query'
import { today } from './statistics'

/** The subcategory of a service or the class of a product. */
export const classOf = ({ stocks, products }: Clinic, item: Item): number =>
  (item.ServerOrProduct ? products.find(stocks.find(item.FeeItemID)?.ProductID)?.ProductTypeID ?? 0 : item.FeeType)

/** A paid item, or a refunded one with negative amounts. */
export interface Charged extends Pick<Item, 'ServerOrProduct' | 'FeeItemID' | 'FeeItem'> {
  sheet: Sheet
  item: Item
  type: number
  typeName: string
  money: number
}

/** The items of the requested period, by default today's. */
export function chargedItems(call: Call): Charged[] {
  const { clinic, orgID, params } = call
  const asked = params.StartEndDate ?? today(call)
  return clinic.feeItems.rows.flatMap((item) => {
    const sheet = clinic.fees.find(item.FeeID)
    if (sheet?.OrgID !== orgID || !isCharged(sheet) || !matches(sheet.PayTime, asked)) return []
    const { ServerOrProduct, FeeItemID, FeeItem, PayMoney } = item
    const type = classOf(clinic, item)
    const typeName = (ServerOrProduct ? clinic.productTypes.find(type)?.ProductTypeName : clinic.serviceTypes.find(type)?.ServiceTypeName) ?? ''
    return { ServerOrProduct, FeeItemID, FeeItem, sheet, item, type, typeName, money: sheet.PayIO ? -PayMoney : PayMoney }
  })
}

/** The employees' roles in a sheet and their commission. */
export const parts = {
  DoctorID: { name: '技师', commission: 'CommissionForDoctor', rate: 'CommonCommissionValueForDoctor' },
  Nurse1ID: { name: '辅助人员1', commission: 'CommissionForNurse1', rate: 'CommonCommissionValueForNurse' },
  Nurse2ID: { name: '辅助人员2', commission: 'CommissionForNurse2', rate: 'CommonCommissionValueForNurse' },
  ReferralID: { name: '转诊人', commission: 'CommissionForReferral', rate: undefined },
  NegotiatorID: { name: '洽谈师', commission: 'CommissionForNegotiator', rate: 'CommonCommissionValueForTalk' },
} as const
export type Part = keyof typeof parts

export function commissionOf({ serviceTypes }: Clinic, item: Item, part: Part): number {
  const { rate } = parts[part]
  const type = item.ServerOrProduct ? undefined : serviceTypes.find(item.FeeType)
  return rate && type ? share(item.PayMoney, type[rate]) : 0
}

/** The seller's commission on recharges and cards. */
export const saleCommission = 0.01
