/*
 * Decides which fee sheets a list shows, what is added to their rows and which totals go with
 * them. The filters in `rules` are keyed by request parameter and get the sheet, the asked value
 * and the call, while `view`, `listed` and `totals` work out amounts from the clinic's tables
 * without changing them. `byTechnician` answers a separate report and shares `byPayType` with the
 * totals, so both net refunds in the same way.
 */
import { resultDate } from '../../lib/dates'
import { group_list } from '../../lib/lists'
import { paytype, refers, sheetState, type fee } from '../../records/fee'
import { payType } from '../../records/fee-payment'
import { allot, isCard, isCharged, memberOf, owed, paymentsOf, takings, type Sheet } from '../books'
import { day } from '../clock'
import type { EntityRules } from '../entity'
import { sum } from '../money'
import type { Call } from '../operation'
import { matches, page } from '../query'

/**
 * Builds a filter that ignores the asked value: a settled sheet passes when at least one of its
 * payments has this type, even if other methods were used too.
 */
const isPaidWith = (type: number) => (sheet: Sheet, _asked: string, { clinic }: Call) =>
  sheet.PayFlag === sheetState.settled && paymentsOf(clinic, sheet).some(({ PayType }) => PayType === type)

const choices: Readonly<Record<string, (sheet: Sheet, call: Call) => boolean>> = {
  0: (sheet) => !sheet.PayIO && !isCard(sheet),
  1: (sheet, { clinic }) => owed(clinic, sheet) > 0,
  2: ({ PayIO }) => PayIO === 1,
  3: ({ FeeSheetType }) => FeeSheetType === 2,
}

/** Whether the sheet is recent enough for the user. 0 is no limit, and users who may see all sheets have none. */
function isInReach({ PayTime }: Sheet, { clinic, orgID, rights }: Call): boolean {
  // An organisation without a value gives undefined, which like 0 means no limit.
  const days = rights.FeeAllList ? 0 : clinic.organisations.find(orgID)?.StuffQueryFeeDays
  return !days || resultDate(day(clinic.now()), PayTime) <= days
}

export const rules: EntityRules<typeof fee> = {
  ownOrganisation: true,
  filters: {
    /** The initial lists of the cashier centre: unpaid sheets, and those paid today. */
    DefaultFlag0: (sheet) => sheet.PayFlag < sheetState.settled,
    DefaultFlag2: (sheet, _asked, { clinic }) => sheet.PayFlag === sheetState.settled && sheet.PayTime.startsWith(day(clinic.now())),
    // The paid period is also cut to the days that the user may look back, which the statistics
    // filters below don't do.
    StartEndPayTime: (sheet, asked, call) => sheet.PayFlag === sheetState.settled && matches(sheet.PayTime, asked) && isInReach(sheet, call),
    // A value without an entry in `choices` gives undefined, and `??` then lets the sheet pass.
    CheckerChoice: (sheet, asked, call) => choices[asked]?.(sheet, call) ?? true,
    // For statistics.
    PayStartEndTime: (sheet, asked) => isCharged(sheet) && matches(sheet.PayTime, asked),
    PayTime: (sheet, asked) => isCharged(sheet) && matches(sheet.PayTime, asked),
    // TotalMoney stands for PayIO 0 and TotalReturnMoney for 1. Other values fall back to the
    // sheet's own PayIO, which equals itself, so they filter nothing. `??` keeps the 0, which `||`
    // would lose.
    StaticsType: (sheet, asked, { clinic }) => (asked === 'TotalLeftMoney' ? owed(clinic, sheet) > 0 : sheet.PayIO === ({ TotalMoney: 0, TotalReturnMoney: 1 }[asked] ?? sheet.PayIO)),
    PayType: (sheet, asked, call) => isPaidWith(Number(asked))(sheet, asked, call),
    CustomerFlag: ({ GetPoints }) => GetPoints > 0,
    UsePointsFlag: isPaidWith(payType.points),
    UsePreferFlag: ({ FeeSheetType, PayFlag }) => FeeSheetType === 2 && PayFlag === sheetState.settled,
    PrepayFlag: isPaidWith(payType.prepaid),
  },
  view(sheet, { clinic, params }) {
    const PayTypeRows = allot(clinic, sheet)
    const by = params.PayType ?? (params.UsePointsFlag ? payType.points : params.PrepayFlag && payType.prepaid)
    const payments = paymentsOf(clinic, sheet)
    // If no method is asked for, `by` becomes NaN, which equals no PayType, so Money and Points
    // stay undefined.
    const { Money, Points } = payments.find(({ PayType }) => PayType === Number(by ?? NaN)) ?? {}
    return {
      fid: sheet.ID, CustomerID: memberOf(clinic, sheet)?.ID ?? 0, PayTypeRows, TotalFeeForPrepayPoints: sum(PayTypeRows, (row) => row.Money), Money, Points, PrepayIO_Name: refers.PayIO[sheet.PayIO as 0 | 1],
      ...(params.PayType && { PayType: Number(by) }),
      // The payments by method.
      ...(params.StaticsType && Object.fromEntries(payments.map((paid) => [`paytype${paid.PayType}`, paid.Money]))),
    }
  },
  // The guest's debt over the whole fee table, whatever the list filters on. Sheets without a
  // guest get 0.
  listed: ({ PatientID }, { clinic }) => ({
    PatientLeftMoney: PatientID ? sum(clinic.fees.rows.filter((one) => one.PatientID === PatientID), (one) => owed(clinic, one)) : 0,
  }),
  totals(rows, { clinic }) {
    // Unsettled rows don't count. Card sheets are summed on their own and stay out of payments,
    // refunds and methods.
    const settled = rows.filter((sheet) => sheet.PayFlag === sheetState.settled)
    const [cards, charges] = [settled.filter(isCard), settled.filter((sheet) => !isCard(sheet))]
    const [refunds, payments] = [charges.filter(({ PayIO }) => PayIO), charges.filter(({ PayIO }) => !PayIO)]
    return {
      TotalPayMoney: takings(payments),
      TotalLeftMoney: sum(charges, (sheet) => owed(clinic, sheet)),
      TotalReturnMoney: -takings(refunds),
      TotaPreferPay: sum(cards, ({ PayMoney }) => PayMoney),
      TotalPayTypeMoney: byPayType(charges, clinic),
    }
  },
}

/** The takings by payment method, minus refunds. */
export function byPayType(charges: readonly Sheet[], clinic: Call['clinic']) {
  // Copies the payments before turning the sign, so the stored rows keep theirs. With 100 paid and
  // 30 refunded by one method, its total is 70.
  const paid = charges.flatMap((sheet) => paymentsOf(clinic, sheet).map((one) => ({ ...one, Money: sheet.PayIO ? -one.Money : one.Money })))
  // Object.entries gives the types as text, hence the String() below. A method without payments
  // returns an empty array, which flatMap drops.
  return Object.entries(paytype).flatMap(([type, PayTypeName]) => {
    const rows = paid.filter(({ PayType }) => String(PayType) === type)
    return rows.length ? { PayType: Number(type), PayTypeName, TotalMoney: sum(rows, ({ Money }) => Money) } : []
  })
}

/** One row per technician with the takings by payment method. */
export function byTechnician({ clinic, params, orgID }: Call) {
  const { DoctorID = '-1', StartEndPayTime = '' } = params
  const settled = clinic.fees.rows.filter((sheet) => sheet.OrgID === orgID && !isCard(sheet) && sheet.PayFlag === sheetState.settled
    && matches(sheet.PayTime, StartEndPayTime) && (DoctorID === '-1' || sheet.DoctorID === Number(DoctorID)))
  const rows = group_list(settled, 'DoctorID').map(({ DoctorID: id, data }) => ({
    DoctorID: id,
    DoctorName: clinic.users.find(id)?.UserName ?? '',
    TotalPayMoney: takings(data),
    ...Object.fromEntries(byPayType(data, clinic).map(({ PayType, ...paid }) => [`PayType_${PayType}`, paid])),
  }))
  // Pages technicians, not sheets, and counts them before the page is cut.
  return { rows: page(rows, params.page, params.rows), records: rows.length }
}
