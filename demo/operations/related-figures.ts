/*
 * Sorts an organisation's people into amount ranges and lists what guests have spent. For the
 * ranges, people() first decides whose money counts and which amount it is, and RelatedFeeStatics
 * then counts or lists those people by the limits stored in statisticsKeys. FeeList1 works
 * separately, directly from the charged fee sheets.
 */
import { relatedTo } from '../../records/related-figures'
import { arrearsOf, isCharged, takings } from '../books'
import { sum } from '../money'
import type { Call, Operations } from '../operation'
import { matches, page, span } from '../query'
import { day } from '../clock'

/**
 * Guests fill PatientID and PatientName, members CustomerName. The ranges only rely on MoneyTotal.
 */
interface Person { PatientID?: number; PatientName?: string; CustomerName?: string; Mobile: string; MoneyTotal: number; CreateTime: string }

/** Guests with their spending or arrears, or members with their recharges. */
function people({ clinic, orgID, params }: Call): Person[] {
  // Without a choice the type is 0, which leads to guests and their spending.
  const type = Number(params.RelatedFeeStaticsChoice ?? 0)
  if (type === relatedTo.recharges) {
    return clinic.members.rows.filter(({ OrgID }) => OrgID === orgID)
      .map(({ CustomerName, Mobile, PrepayMoneyTotal, Createtime: CreateTime }) => ({ CustomerName, Mobile, MoneyTotal: PrepayMoneyTotal, PrepayMoneyTotal, CreateTime }))
  }
  // By default those who are new today.
  const isMeant = ({ Createtime }: { Createtime: string }) => params.DefaultFlag !== '1' || Createtime.startsWith(day(clinic.now()))
  // Spending only includes this organisation's sheets, whereas arrearsOf is asked about the guest
  // without naming an organisation.
  return clinic.patients.rows.filter((guest) => guest.OrgID === orgID && isMeant(guest)).map(({ ID: PatientID, PatientName, Mobile, Createtime: CreateTime }) => ({
    PatientID, PatientName, Mobile, CreateTime,
    MoneyTotal: type === relatedTo.arrears ? arrearsOf(clinic, PatientID) : takings(clinic.fees.rows.filter((sheet) => sheet.OrgID === orgID && sheet.PatientID === PatientID)),
  }))
}

export const operations: Operations = {
  /** The number of people per range, or the people within one. */
  RelatedFeeStatics(call) {
    const { clinic, params } = call
    const type = Number(params.RelatedFeeStaticsChoice ?? 0)
    const all = people(call).filter(({ MoneyTotal }) => MoneyTotal > 0)
    // Keys of type 5 hold the ranges for recharges, type 6 those for arrears and type 4 those for
    // choice 0. A choice that fits none of these yields no ranges and totals of zero.
    const brackets = clinic.statisticsKeys.rows.filter(({ StaticsKeysType }) => StaticsKeysType === { [relatedTo.recharges]: 5, [relatedTo.arrears]: 6 }[type] || (type === 0 && StaticsKeysType === 4))
      .map(({ ID: StaticsKeyID, MinValue, MaxValue }) => {
        // Both limits are inclusive and amounts are rounded down, so ranges with whole limits
        // leave no gap: 100.50 falls in 0 to 100, not between that and 101 to 200.
        const within = all.filter(({ MoneyTotal }) => Math.floor(MoneyTotal) >= MinValue && Math.floor(MoneyTotal) <= MaxValue)
        return { StaticsKeyID, MinValue, MaxValue, within }
      })
    if (params.StaticsKeyID) return { StaticsRows: brackets.find(({ StaticsKeyID }) => StaticsKeyID === Number(params.StaticsKeyID))?.within ?? [] }
    // The people themselves are taken out of the summary; they are only sent when one range is
    // requested.
    const StaticsRows = brackets.map(({ within, ...bracket }) => ({ ...bracket, Num: within.length, MoneyTotal: sum(within, ({ MoneyTotal }) => MoneyTotal) }))
    return { StaticsRows, TotalNum: StaticsRows.reduce((total, { Num }) => total + Num, 0), TotalMoney: sum(StaticsRows, ({ MoneyTotal }) => MoneyTotal) }
  },

  /** The spending of each guest within a period and limits. */
  FeeList1({ clinic, orgID, params }) {
    const { DoctorID = '-1', PayStartEndTime = '', minmoney = '0', maxmoney = '' } = params
    // A DoctorID of -1 means any employee, and an empty period means any time. Sheets without a
    // guest are left out.
    const sheets = clinic.fees.rows.filter((sheet) => sheet.OrgID === orgID && isCharged(sheet) && sheet.PatientID > 0
      && (DoctorID === '-1' || sheet.DoctorID === Number(DoctorID)) && (!PayStartEndTime || matches(sheet.PayTime, span(PayStartEndTime).join(' - '))))
    const items = clinic.patients.rows.flatMap(({ ID, PatientName, Mobile, Createtime }) => {
      const own = sheets.filter(({ PatientID }) => PatientID === ID)
      const PayMoney1 = takings(own)
      // Guests without a matching sheet are dropped even if the minimum is 0. An empty maximum
      // sets no upper limit.
      return own.length && PayMoney1 >= Number(minmoney) && (!maxmoney || PayMoney1 <= Number(maxmoney)) ? { PatientID: ID, PatientName, Mobile, PayMoney1, Createtime } : []
    })
    // The record count and the total cover all matching guests, not just the page that is
    // returned.
    return { data: { items: page(items, params.page, params.rows) }, records: items.length, TotalPayMoney: sum(items, ({ PayMoney1 }) => PayMoney1) }
  },
}
