import type { Clinic } from './clinic'
import { isCharged, type Item, type Sheet } from './books'
import { share } from './money'
import type { Call } from './operation'
import { matches } from './query'
import { today } from './statistics'

/** What the item belongs to: a sub-category of services, or a class of products. */
export const classOf = ({ stocks, products }: Clinic, item: Item): number =>
  (item.ServerOrProduct ? products.find(stocks.find(item.FeeItemID)?.ProductID)?.ProductTypeID ?? 0 : item.FeeType)

/** An item that was paid for, or given money back for: then with a minus. */
export interface Charged extends Pick<Item, 'ServerOrProduct' | 'FeeItemID' | 'FeeItem'> {
  sheet: Sheet
  item: Item
  type: number
  typeName: string
  money: number
}

/** Of the time that a statistic is asked for, today without one. */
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

/** The parts that staff have in a sheet, and what each earns of an item. */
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

/** What a seller gets of a recharge or a card. */
export const saleCommission = 0.01
