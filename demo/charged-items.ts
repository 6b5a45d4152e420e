import { isCharged, itemsOf, settingsOf, spread, type Item, type Sheet } from './books'
import type { Clinic } from './clinic'
import { plus, share } from './money'
import type { Call } from './operation'
import { matches } from './query'
import { today } from './statistics'

/** The subcategory of a service or the class of a product. */
export const classOf = ({ stocks, products }: Clinic, item: Item): number =>
  (item.ServerOrProduct ? products.find(stocks.find(item.FeeItemID)?.ProductID)?.ProductTypeID ?? 0 : item.FeeType)

/** The sheets with a payment or refund in the requested period, by default today's. */
export function chargedSheets(call: Call): Sheet[] {
  const { clinic, orgID, params } = call
  const asked = params.StartEndDate ?? today(call)
  return clinic.fees.rows.filter((sheet) => sheet.OrgID === orgID && isCharged(sheet) && matches(sheet.PayTime, asked))
}

/** A paid item, or a refunded one with negative amounts. */
export interface Charged extends Pick<Item, 'ServerOrProduct' | 'FeeItemID' | 'FeeItem'> {
  sheet: Sheet
  item: Item
  type: number
  typeName: string
  money: number
}

/** The items of these sheets. */
export const chargedItems = (call: Call): Charged[] => chargedSheets(call).flatMap((sheet) => itemsOf(call.clinic, sheet).map((item) => {
  const { clinic } = call
  const { ServerOrProduct, FeeItemID, FeeItem, PayMoney } = item
  const type = classOf(clinic, item)
  const typeName = (ServerOrProduct ? clinic.productTypes.find(type)?.ProductTypeName : clinic.serviceTypes.find(type)?.ServiceTypeName) ?? ''
  return { ServerOrProduct, FeeItemID, FeeItem, sheet, item, type, typeName, money: sheet.PayIO ? -PayMoney : PayMoney }
}))

/** The employees' roles in a sheet and their commission. */
export const parts = {
  DoctorID: { name: '技师', commission: 'CommissionForDoctor', rate: 'CommonCommissionValueForDoctor' },
  Nurse1ID: { name: '辅助人员1', commission: 'CommissionForNurse1', rate: 'CommonCommissionValueForNurse' },
  Nurse2ID: { name: '辅助人员2', commission: 'CommissionForNurse2', rate: 'CommonCommissionValueForNurse' },
  ReferralID: { name: '转诊人', commission: 'CommissionForReferral', rate: undefined },
  NegotiatorID: { name: '洽谈师', commission: 'CommissionForNegotiator', rate: 'CommonCommissionValueForTalk' },
} as const
export type Part = keyof typeof parts

/** The employees who sell products. They share the commission equally. */
const sellers: readonly Part[] = ['DoctorID', 'Nurse1ID', 'Nurse2ID']

export function commissionOf(clinic: Clinic, sheet: Sheet, item: Item, part: Part): number {
  if (item.ServerOrProduct) {
    const own = sellers.filter((one) => sheet[one])
    const rate = clinic.productTypes.find(classOf(clinic, item))?.CommonCommissionValueForDoctor ?? 0
    return spread(share(item.PayMoney, rate), own.map(() => 1))[own.indexOf(part)] ?? 0
  }
  const { rate } = parts[part]
  const type = clinic.serviceTypes.find(item.FeeType)
  if (!rate || !type || !sheet[part]) return 0
  // By this method, a technician without a negotiator receives both shares.
  const isSole = part === 'DoctorID' && !sheet.NegotiatorID && settingsOf(clinic, sheet.OrgID)?.ServiceFeeCommission === 1
  return share(item.PayMoney, plus(type[rate], isSole ? type.CommonCommissionValueForTalk : 0))
}
