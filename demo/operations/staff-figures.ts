/*
 * Works out what employees have brought in: takings and commissions by their role on fee sheets,
 * sold recharges and cards, and the recorded performances of assistants. AchievementStatics first
 * lets staffOf decide whom the caller can see, then either returns these names or the figures of
 * the requested person. byParts and sales compute one person's figures, and staffOf also uses them
 * to find people outside the current staff. Performances come from their own table and don't pass
 * through these functions.
 */
import { staffBy, type PartRow, type StaffRecord } from '../../records/staff-figures'
import { settingsOf, takings } from '../books'
import { chargedItems, chargedSheets, commissionOf, parts, type Part } from '../charged-items'
import type { Clinic } from '../clinic'
import { entity } from '../entity'
import { share, sum } from '../money'
import { Refusal, type Call, type Operations } from '../operation'
import { matches } from '../query'
import { notAllowed } from '../rights'
import { today } from '../statistics'

const isStaff = ({ OrgID, Status }: Clinic['users']['rows'][number], orgID: number) => OrgID === orgID && Status === 1
/**
 * The values of PayIO: 0 for payments, 1 for refunds.
 */
const directions = [0, 1] as const

/** The takings of an employee by role. By items, refunds are negative. */
function byParts(call: Call, user: number, type: number): PartRow[] {
  const { clinic } = call
  const sheets = chargedSheets(call)
  const items = chargedItems(call)
  // The keys of parts are also the sheet fields that hold an employee's ID. Someone with two roles
  // on the same sheet therefore gets its money under both.
  return (Object.keys(parts) as Part[]).flatMap((IdField) => directions.flatMap((PayIO): PartRow[] => {
    const row = { IdField, FieldName: parts[IdField].name, PayIO }
    // By sheets, refunds are given as positive amounts and can only be told apart by PayIO. A role
    // without sheets gets no row.
    if (type === staffBy.sheets) {
      const own = sheets.filter((sheet) => sheet[IdField] === user && sheet.PayIO === PayIO)
      return own.length ? [{ ...row, TotaPaylMoney: Math.abs(takings(own)) }] : []
    }
    const own = items.filter(({ sheet }) => sheet[IdField] === user && sheet.PayIO === PayIO)
    // The key joins both values, since a service type and a product type can have the same number:
    // "0 3" and "1 3" remain separate groups.
    const kinds = [...new Set(own.map(({ ServerOrProduct, type: kind }) => `${ServerOrProduct} ${kind}`))]
    return kinds.map((kind) => {
      const some = own.filter((one) => `${one.ServerOrProduct} ${one.type}` === kind)
      // Each kind was taken from these same items, so a group has at least one.
      const { typeName: FeeTypeName, type: FeeType, ServerOrProduct: ServeOrProduct } = some[0]!
      // The sign is applied to the commission only; the money is added up as chargedItems supplies
      // it.
      const sign = PayIO ? -1 : 1
      return { ...row, children: [{
        FeeTypeName, FeeType, ServeOrProduct, TotaPaylMoney: sum(some, ({ money }) => money), TotalCommission: sum(some, ({ sheet, item }) => sign * commissionOf(clinic, sheet, item, IdField)),
      }] }
    })
  }))
}

/** The recharges and cards that an employee has sold. */
function sales(call: Call, user: number): Pick<StaffRecord, 'children2' | 'children3'> {
  const { clinic, orgID, params } = call
  const asked = params.StartEndDate ?? today(call)
  // Without settings both commission rates are 0, so sales are still listed but earn nothing.
  const { PrepayVIPCommission = 0, PrefertypeCommission = 0 } = settingsOf(clinic, orgID) ?? {}
  const recharges = clinic.prepaySales.rows.filter(({ OrgID, StuffID, Createtime }) => OrgID === orgID && StuffID === user && matches(Createtime, asked))
  // Cards are narrowed by seller only, because sale and return have separate times. A card sold
  // last month and returned in this period only shows up as returned; one with both in the period
  // appears in both rows.
  const cards = clinic.cards.rows.filter(({ OrgID, SaleStuffID }) => OrgID === orgID && SaleStuffID === user)
  const sold = cards.filter(({ Createtime }) => matches(Createtime, asked))
  // For returns the money is what was paid back, but the commission is worked out from the
  // original price: a card bought for 500 and returned for 300 shows 300 and the commission on
  // 500.
  const returned = cards.filter(({ Flag, ReturnTime }) => Flag && matches(ReturnTime, asked))
  return {
    children2: [0, 1, 2].flatMap((PrepayIO) => {
      const rows = recharges.filter((one) => one.PrepayIO === PrepayIO)
      // The totals use OriginalPrepayMoney, while the commission is worked out from PrepayMoney
      // for each recharge.
      const money = sum(rows, ({ OriginalPrepayMoney }) => OriginalPrepayMoney)
      return rows.length ? { PrepayIO, TotalPrepayMoney: money, PrepayMoney: money, TotalPrepayCommission: sum(rows, ({ PrepayMoney }) => share(PrepayMoney, PrepayVIPCommission)) } : []
    }),
    children3: [
      ...sold.length ? [{ Flag: 0, TotalPayMoney: sum(sold, ({ PayMoney }) => PayMoney), TotalPreferCommission: sum(sold, ({ PayMoney }) => share(PayMoney, PrefertypeCommission)) }] : [],
      ...returned.length ? [{ Flag: 1, TotalPayMoney: sum(returned, ({ ReturnMoney }) => ReturnMoney), TotalPreferCommission: sum(returned, ({ PayMoney }) => share(PayMoney, PrefertypeCommission)) }] : [],
    ],
  }
}

/** Current employees and all others with takings in the period, e.g. former ones or those of another branch. */
function staffOf(call: Call): Clinic['users']['rows'] {
  const { clinic, orgID, rights, user } = call
  const hasFigures = ({ ID }: { ID: number }) => byParts(call, ID, staffBy.sheets).length > 0 || Object.values(sales(call, ID)).some((rows) => rows.length > 0)
  // Without the FinancialData right the list holds at most the caller. Otherwise current staff
  // pass at once, and the costlier search for figures only runs for the others.
  return clinic.users.rows.filter((one) => (rights.FinancialData ? isStaff(one, orgID) || hasFigures(one) : one.ID === user.ID))
}

export const operations: Operations = {
  /** Users without access to the clinic's figures only receive their own. */
  AchievementStatics(call) {
    const { params, rights } = call
    const type = Number(params.AchievementStaticsChoice ?? 0)
    const staff = staffOf(call)
    if (!params.UserID) return { rows: [{ users: staff.map(({ ID: id, UserName: name }) => ({ id, name })) }] }
    // The person is looked up in the permitted list, so an unknown ID and a colleague's ID are
    // refused alike.
    const asked = staff.find(({ ID }) => ID === Number(params.UserID))
    if (!asked) throw new Refusal(notAllowed)
    // By items, the answer compares all permitted employees; UserID only has to name one of them.
    if (type === staffBy.items) {
      const items = chargedItems(call)
      // Only the DoctorID role counts here. Payments and refunds are summed separately and both
      // returned as positive amounts.
      const total = (doctor: number, PayIO: number) => Math.abs(sum(items.filter(({ sheet }) => sheet.DoctorID === doctor && sheet.PayIO === PayIO), ({ money }) => money))
      // Some sheets have no technician.
      const technicians = rights.FinancialData ? [...staff, { ID: 0, UserName: '无技师' }] : staff
      return { rows: [{ children1: technicians.map(({ ID: IdField, UserName: FieldName }) => ({ IdField, FieldName, TotaPaylMoney0: total(IdField, 0), TotaPaylMoney1: total(IdField, 1) })) }] }
    }
    return { rows: [{ UserID: asked.ID, StuffName: asked.UserName, children1: byParts(call, asked.ID, type), ...sales(call, asked.ID) } satisfies StaffRecord] }
  },

  NursePerformanceStatics(call) {
    const { clinic, orgID, params } = call
    const asked = params.StartEndDate ?? today(call)
    const earned = clinic.assistantPerformances.rows.filter(({ OrgID, Createtime }) => OrgID === orgID && matches(Createtime, asked))
    const nameOf = (id: number) => clinic.users.find(id)?.UserName ?? ''
    if (!params.UserID) {
      // The names come from the records in the period, so employees without any aren't offered.
      // With no records at all, there is no row instead of a row with an empty list.
      const users = [...new Set(earned.map(({ UserID }) => UserID))].map((id) => ({ id, name: nameOf(id) }))
      return { StaticsRows: users.length ? [{ users }] : [] }
    }
    const UserID = Number(params.UserID)
    const own = earned.filter((one) => one.UserID === UserID)
    // One row per kind of performance: Num counts the records, while values and fees are added up.
    // Two records worth 10 and 15 give a Num of 2 and a value of 25.
    const children = [...new Set(own.map(({ PerformanceID }) => PerformanceID))].map((PerformanceID) => {
      const rows = own.filter((one) => one.PerformanceID === PerformanceID)
      return {
        PerformanceID, PerformanceName: clinic.performances.find(PerformanceID)?.PerformanceItem ?? '', Num: rows.length,
        PerformanceValue: sum(rows, ({ PerformanceValue }) => PerformanceValue), PointsFee: sum(rows, ({ PointsFee }) => PointsFee),
      }
    })
    return { StaticsRows: [{ UserID, StuffName: nameOf(UserID), children }] }
  },

  ...entity('assistantPerformances', {
    ownOrganisation: true,
    filters: { StartEndDate: ({ Createtime }, asked) => matches(Createtime, asked) },
    // User shows the name behind DoctorID, not that of the assistant who earned the performance.
    view: ({ DoctorID }, { clinic }) => ({ User: clinic.users.find(DoctorID)?.UserName ?? '' }),
  }),
}
