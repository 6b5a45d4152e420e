/*
 * Checks that the clinic's statistics agree with the records behind them. One clinic is prepared
 * before the tests and shared by them: it goes through a workday in each of two branches, and the
 * second day's notes stay in day. Most checks ask for a figure, open the list that the app would
 * open for it, and add up or count its rows; others compare totals with what the workday has noted
 * in its till. Tests that change records restore them or use a clinic of their own.
 */
import { beforeAll, describe, expect, onTestFinished, test } from 'vitest'
import { statistics } from '../config/statistics'
import type { StatisticsStep, Step } from '../config/types'
import { session } from '../core/testing'
import { earnedInAll, type AssistantRecord } from '../records/assistant-figures'
import { chargesIn, takingsByPeriod, type ChargeRows, type ChargeFigures } from '../records/charge-figures'
import { behindCount, holdsTotals, isCounted, monthRange, withoutNothing, type FigureColumn } from '../records/figures'
import { itemFigure, itemsBy, type ItemRow } from '../records/item-figures'
import type { Bracket, Person } from '../records/related-figures'
import { staffTables, type StaffMember, type StaffRecord } from '../records/staff-figures'
import { listParams } from '../screens/list-request'
import { commissionOf, parts } from './charged-items'
import type { Clinic } from './clinic'
import { plus, sum } from './money'
import { signInTo, testClinic, type SignedIn } from './testing'
import { workday, type Taken, type Workday } from './workday'

const period = '2025-12-01 - 2026-03-31'
/** The period for one total, days, months and years. */
const periods = [period, period, '2025-12-00 - 2026-03-00', '2024-00-00 - 2026-00-00']
/**
 * The lists behind the figures are requested as organisation 1, like the figures themselves.
 */
const admin = session({ orgID: 1 })

/**
 * These three are assigned in beforeAll, so code that runs while the tests are being collected
 * can't use them yet.
 */
let clinic: Clinic
let day: Workday
let ask: (operation: string, data: object) => Record<string, unknown>

type Row = Record<string, number>
/** The rows of the list that a figure opens. */
function rowsBehind(area: keyof typeof statistics, name: string, fliter: Record<string, unknown>): Row[] {
  const step = (statistics[area] as Record<string, unknown>)[name] as Step
  // The request comes from the app's own listParams and the configured step. A wrong filter in the
  // configuration therefore shows up as a wrong sum.
  const params = listParams(step, { extras: { fliter }, session: admin, filter: { fliters: {}, texts: [] } })
  return rowsOf(step.listApiname!, params)
}
/**
 * Asks for up to 1000 rows at once, because a sum over a cut list would be too small.
 */
const rowsOf = (operation: string, params: object) => (ask(operation, { ...params, page: 1, rows: 1000 }).data as { items: Row[] }).items
/**
 * Rows with a PayIO other than 0 count as negative: PayIO 1 with 50 gives -50. A missing PayIO
 * counts as 0, and so does a missing amount.
 */
const paid = (field: string) => (row: Row) => (Number(row.PayIO ?? 0) ? -1 : 1) * (row[field] ?? 0)

/** A clinic after a day with sales, refunds, recharges, registrations and cards, and another branch after one of its own. */
beforeAll(() => {
  clinic = testClinic()
  // Both workdays sell from these stocks, so they are filled up first.
  for (const stock of clinic.stocks.rows) stock.Quantity += 1000
  // Keeps the clock from before the first workday, so that the second one starts with the same
  // clock.
  const { now } = clinic
  workday(clinic, signInTo(clinic, 'admin', 2))
  clinic.now = now
  const user = signInTo(clinic)
  ask = (operation, data) => user.ask(operation as Parameters<SignedIn['ask']>[0], data) as unknown as Record<string, unknown>
  // Only this second workday is kept in day. The other branch's sales must not appear in the
  // figures that are compared with it.
  day = workday(clinic, user)

  for (const [DetailType, ServiceDetail] of [[10, '深龋，牙髓炎'], [11, '根管治疗'], [12, '树脂充填']] as const) {
    clinic.visitDetails.add({ ServerRecordID: clinic.visits.rows[0]!.ID, PatientID: 1, DetailType, ServiceDetail })
  }
  // A visit without a technician and a reason.
  clinic.visits.add({ PatientID: 1, RecordTime: '2026-02-10 10:00:00' })
}, 30_000)

/**
 * Pairs each area with its types, counted from 0: PatientStatics gives the types 0, 1 and 2. The
 * four areas make 3 + 6 + 2 + 3 = 14 cases.
 */
const counts = (['PatientStatics', 'ServiceRecordStatics', 'CustomerStatics', 'PredateStatics'] as const).flatMap((area) => {
  const types = { PatientStatics: 3, ServiceRecordStatics: 6, CustomerStatics: 2, PredateStatics: 3 }[area]
  return Array.from({ length: types }, (_, type) => [area, type] as const)
})

test.each(counts)('each count of %s by type %i is the number of its records', (area, type) => {
  const step: StatisticsStep = statistics[area].page_statistics
  // groupedBy also selects the period of that form: 0 for one total, 1 for days, 2 for months and
  // 3 for years.
  const figures = (groupedBy: number) => withoutNothing(ask(step.listApiname, {
    [step.filter_default!]: type, TimeStaticsChoice: groupedBy, StartEndDate: periods[groupedBy], OrgID: 1,
  }).data as FigureColumn[])
  // The list's name is the third part of the dotted screen path.
  const list = step.nextstep!.screen!.split('.')[2]!
  // behindCount turns the key of a figure into the filter of its list, and the number of rows
  // found is the count to compare.
  const count = (groupedBy: number, key: unknown) => rowsBehind(area, list, behindCount(step.nextstep!, { type, groupedBy, period }, key)).length

  const values = figures(0).filter(isCounted)
  // Without this check, a reply without figures would pass, because the loop below would have
  // nothing to compare.
  expect(values.length).toBeGreaterThan(0)
  for (const { val, colTotal } of values) expect(count(0, val)).toBe(Number(colTotal))
  for (const groupedBy of [1, 2, 3]) {
    const columns = figures(groupedBy)
    const totals = columns.find(holdsTotals)!.cols!
    expect(totals.length).toBeGreaterThan(0)
    // The first column holds the times and the totals column their counts, so the same row index
    // belongs to both. monthRange turns the time into the key that the list's filter needs.
    columns[0]!.cols!.forEach((time, row) => expect(count(groupedBy, monthRange(String(time)))).toBe(Number(totals[row])))
  }
})

describe('takings', () => {
  /** The total of the sheets, recharges and cards in a list. */
  function moneyBehind({ list, fliter, setion }: ChargeRows): number {
    // What has to be added up depends on the list and its filter, so the cases below are tried in
    // order.
    const rows = rowsBehind('OverallFeeStatics', list, fliter)
    // Debts are plain amounts without a direction, so this case comes before the signed sum of the
    // same kind of sheets.
    if (fliter.StaticsType === 'TotalLeftMoney') return sum(rows, (row) => row.LeftMoney!)
    // A figure by payment method needs Money, the others need PayMoney.
    if (list === 'FeeStatics_List') return sum(rows, paid(setion === 'PayType' ? 'Money' : 'PayMoney'))
    // Rows with a PrepayIO other than 0 are taken off the sum.
    if (list === 'PrepayStatics_List') return sum(rows, (row) => (row.PrepayIO ? -1 : 1) * row.OriginalPrepayMoney!)
    // Periods are selected by the time of sale and include the returns of that time.
    const times = [fliter.Createtime, fliter.ReturnTime].filter(Boolean).map((time) => String(time).replaceAll('-00', '').split(' - '))
    // Compares only as many characters as the limit has. For the limits 2025-12 and 2026-03, the
    // time 2026-03-05 10:00:00 is cut to 2026-03 and lies inside.
    const isIn = (time: unknown) => times.some(([from = '', to = '']) => String(time).slice(0, from.length) >= from && String(time).slice(0, to.length) <= to && time !== '')
    // A sale adds its price and a return takes off the money given back. Flag 1 leaves out the
    // sales, Flag 0 the returns; without a Flag both count, so a card sold for 300 with 100
    // returned in the period gives 200.
    return sum(rows, (card) => (isIn(card.Createtime) && fliter.Flag !== 1 ? card.PayMoney! : 0) - (isIn(card.ReturnTime) && fliter.Flag !== 0 ? card.ReturnMoney! : 0))
  }

  test.each([0, 1, 2, 3])('of type %i are the sums of their lists', (type) => {
    const figures = ask('OverallFeeStatics', { OverallFeeStaticsChoice: type, TimeStaticsChoice: 0, StartEndDate: period }) as ChargeFigures
    const charges = chargesIn(figures, type, period).flatMap((group) => group.charges)
    // Makes sure that there are charges to compare at all.
    expect(charges.length).toBeGreaterThan(3)
    // Refunds are listed with positive amounts.
    for (const { label, money, behind } of charges) expect([label, Math.abs(moneyBehind(behind))]).toEqual([label, Math.abs(money)])
  })

  // Three types in three groupings make nine cases.
  test.each([0, 1, 2].flatMap((type) => [1, 2, 3].map((groupedBy) => [type, groupedBy])))('of type %i by period %i are the sums of their lists', (type, groupedBy) => {
    const figures = ask('OverallFeeStatics', { OverallFeeStaticsChoice: type, TimeStaticsChoice: groupedBy, StartEndDate: periods[groupedBy] }) as ChargeFigures
    const { rows, total } = takingsByPeriod(figures, type, groupedBy)
    // The signs have to match here, unlike in the test above: a period with more refunds than
    // payments is negative on both sides.
    for (const { period: time, money, behind } of rows) expect([time, moneyBehind(behind)]).toEqual([time, Number(money)])
    expect(sum(rows, ({ money }) => Number(money))).toBe(total)
  })

  test('are the totals of the cashier centre', () => {
    const { TotalRecords, TypeRecords } = ask('OverallFeeStatics', { OverallFeeStaticsChoice: 0, StartEndDate: period }) as ChargeFigures
    const { TotalPayMoney, TotalReturnMoney, TotalLeftMoney } = TotalRecords!
    // Asks for ten rows only, yet the totals must cover the whole period.
    const centre = ask('FeeList', { StartEndPayTime: period, page: 1, rows: 10 })
    expect(centre).toMatchObject({ TotalPayMoney, TotalReturnMoney, TotalLeftMoney })
    // Both replies list the same payment methods, but the amount is named Money in one and
    // TotalMoney in the other, so it is renamed before the comparison.
    expect(centre.TotalPayTypeMoney).toEqual(TypeRecords!.map(({ Money: TotalMoney, ...way }) => ({ ...way, TotalMoney })))
  })
})

describe("after a day's work every total is what the front desk has written down", () => {
  // This must be the day on which the workday takes place, or the figures and the till would cover
  // different days.
  const today = '2026-03-05 - 2026-03-05'
  // Adds whole cents and divides once at the end, so that no rounding errors build up: 1010 and
  // 2020 cents give 30.3. isMeant narrows the entries further.
  const written = (of: Taken['of'], isMeant = (_one: Taken): boolean => true) => day.till.filter((one) => one.of === of && isMeant(one)).reduce((all, one) => all + one.cents, 0) / 100
  const totalOf = (rows: unknown, field: string) => sum(rows as Row[], (row) => row[field] ?? 0)
  // The first reply only names the staff. Each member's figures for today then need a request of
  // their own, whose first row is the member's record.
  const staff = () => (ask('AchievementStatics', { DefaultFlag: 1, OrgID: 1 }).rows as [{ users: StaffMember[] }])[0].users
    .map(({ id: UserID }) => (ask('AchievementStatics', { AchievementStaticsChoice: 0, StartEndDate: today, UserID }).rows as [StaffRecord])[0])

  // The figures are functions because this table is built while the tests are collected, before
  // beforeAll has assigned ask. Each function runs inside its test, and each result must equal the
  // same sum from the till.
  test.each<[string, () => number]>([
    ['the home tab', () => (ask('HomePageStatics', {}).data as { items: Row }).items.TotalMoney!],
    ['the cashier centre', () => {
      const { TotalPayMoney, TotalReturnMoney } = ask('FeeList', { DefaultFlag2: 1 }) as Row
      // Refunds arrive as a positive total and have to be taken off.
      return plus(TotalPayMoney!, -TotalReturnMoney!)
    }],
    ['the technicians at the cashier centre', () => totalOf(ask('FeeList', { DefaultFlag2: 2, StartEndPayTime: today }).rows, 'TotalPayMoney')],
    ...[0, 1, 2, 3].map((type): [string, () => number] => [`the item statistics of type ${type}`, () => Number(ask('ItemFeeStatics', { ItemFeeStaticsChoice: type, StartEndDate: today }).TotalMoney)]),
    ['the staff statistics by sheets', () => sum(staff().flatMap(({ children1 = [] }) => children1), ({ IdField, PayIO, TotaPaylMoney = 0 }) => (IdField === 'DoctorID' ? (PayIO ? -1 : 1) * TotaPaylMoney : 0))],
    ['the staff statistics by items', () => {
      const [{ children1 }] = ask('AchievementStatics', { AchievementStaticsChoice: 3, StartEndDate: today, UserID: 1 }).rows as [{ children1: Row[] }]
      // The digit at the end of the field is the PayIO: 0 for payments and 1 for refunds.
      return sum(children1, (row) => plus(row.TotaPaylMoney0!, -row.TotaPaylMoney1!))
    }],
  ])('charges: %s', (_where, figure) => expect(figure()).toBe(written('Service')))

  test('recharges and cards: the staff statistics', () => {
    const sales = staff()
    // A recharge without a seller belongs to nobody's figures, so the till is narrowed to those
    // with one.
    expect(sum(sales.flatMap(({ children2 = [] }) => children2), ({ PrepayIO, TotalPrepayMoney = 0 }) => (PrepayIO ? -1 : 1) * TotalPrepayMoney)).toBe(written('Prepay', ({ seller }) => Boolean(seller)))
    // Cards are compared with the whole till. Rows with a Flag are returns and count as negative.
    expect(sum(sales.flatMap(({ children3 = [] }) => children3), ({ Flag, TotalPayMoney = 0 }) => (Flag ? -1 : 1) * TotalPayMoney)).toBe(written('Prefer'))
  })

  test('the charge statistics, by payment method and by day', () => {
    const { PayTypeRecords } = ask('OverallFeeStatics', { DefaultFlag: 1 }) as ChargeFigures
    // The names stand on both sides so that a failure shows which payment method is wrong.
    for (const { StaticsType, PayType, PayTypeName, Money } of PayTypeRecords!) expect([StaticsType, PayTypeName, Money]).toEqual([StaticsType, PayTypeName, written(StaticsType as Taken['of'], (one) => one.PayType === PayType)])
    // The position in this array is the type to request: 0 for Service, 1 for Prepay and 2 for
    // Prefer.
    for (const [type, of] of (['Service', 'Prepay', 'Prefer'] as const).entries()) {
      expect(totalOf(PayTypeRecords!.filter(({ StaticsType }) => StaticsType === of), 'Money')).toBe(written(of))
      // Grouped by days over a single day, the total must be that day's takings.
      const byDay = ask('OverallFeeStatics', { OverallFeeStaticsChoice: type, TimeStaticsChoice: 1, StartEndDate: today }) as ChargeFigures
      expect(takingsByPeriod(byDay, type, 1).total).toBe(written(of))
    }
  })

  test('goods: their number and their price', () => {
    const sold = ask('FeeDetailStatics', { PayTime: today }).data as { items: Row[] }
    for (const { ID, ProductID } of clinic.stocks.rows) {
      // Items are matched by the ID of the stock record, not by its ProductID. The ProductID only
      // labels failures.
      const row = sold.items.find(({ FeeItemID }) => FeeItemID === ID)
      // Goods that nobody bought may be missing from the reply and count as 0.
      expect([ProductID, row?.TotalNum ?? 0]).toEqual([ProductID, day.sold.filter(({ FeeItemID }) => FeeItemID === ID).reduce((all, { Num }) => all + Num, 0)])
      const behind = rowsOf('FeeDetailList', { FeeItemID: ID, PayTime: today, StaticsFlag: 4, ServeOrProduct: 1 })
      // The list behind the figure must give the same number and the same money, with refunds
      // taken off.
      expect([ProductID, totalOf(behind, 'Num'), sum(behind, paid('PayMoney'))]).toEqual([ProductID, row?.TotalNum ?? 0, row?.TotalPayMoney ?? 0])
    }
  })

  test('the visits of the guests who were charged, and the categories of their sheets', () => {
    expect(rowsOf('ServiceRecordList', { RecordTime: today })).toHaveLength(day.visits)
    const unclassed = rowsOf('FeeList', { DepartmentID: 0, PayTime: today }).map(({ ID }) => ID)
    // A sheet found under DepartmentID 0 must not contain a service that has a FeeItemID. Sheets
    // with goods alone may appear there.
    expect(clinic.feeItems.rows.filter(({ FeeID, FeeItemID, ServerOrProduct }) => unclassed.includes(FeeID) && FeeItemID && !ServerOrProduct)).toEqual([])
  })
})

test.each([0, 1, 2, 3])('item statistics of type %i: each figure is the sum of its list', (type) => {
  const { StaticsRows, TotalMoney } = ask('ItemFeeStatics', { ItemFeeStaticsChoice: type, StartEndDate: period }) as { StaticsRows: ItemRow[]; TotalMoney: number }
  // Grouped by item, the figures are the children of each row and their filter is built here. For
  // the other types itemFigure supplies both the money and the filter.
  const figures = StaticsRows.flatMap((row): Pick<ReturnType<typeof itemFigure>, 'money' | 'fliter'>[] => (type === itemsBy.item
    ? row.children!.map(({ FeeItemID, Money: money = 0 }) => ({ money, fliter: { StaticsFlag: 4, ServeOrProduct: row.ServeOrProduct, FeeItemID, PayTime: period } }))
    : [itemFigure(row, type, period)]))
  // A name that is empty or just X fails the test.
  expect(StaticsRows.filter((row) => /^X?$/.test(itemFigure(row, type, period).name)), 'nameless figures').toEqual([])
  // Types 0 and 1 open one list, types 2 and 3 the other.
  const list = type < 2 ? 'ItemFeePage_list' : 'ItemFeePage_list2'
  for (const { money, fliter } of figures) expect(sum(rowsBehind('ItemFeeStatics', list, fliter), paid('PayMoney'))).toBe(money)
  // The figures together must also give the total, so that none is missing or counted twice.
  expect(sum(figures, ({ money }) => money)).toBe(TotalMoney)
})

describe('staff statistics', () => {
  const staff = () => (ask('AchievementStatics', { DefaultFlag: 1, OrgID: 1 }).rows as [{ users: StaffMember[] }])[0].users

  test.each([0, 1, 2])('of type %i: each figure is the sum of its list', (type) => {
    // Asks for each member separately and lets staffTables turn the record into the rows that the
    // app shows, each with the list behind it.
    const tables = staff().flatMap(({ id: UserID }) => {
      const [record] = ask('AchievementStatics', { AchievementStaticsChoice: type, StartEndDate: period, UserID }).rows as [StaffRecord]
      return staffTables(record, type, period)
    })
    const rows = tables.flatMap((table) => table.rows)
    expect(rows.length).toBeGreaterThan(5)
    for (const { cells: [name, money, commission], behind: { list, fliter } } of rows) {
      const found = rowsBehind('AchievementStatics', list, fliter)
      // Each list keeps its amount in another field. For cards the filter decides: with a Flag it
      // is the money returned, without one the price paid.
      const field = { AchFee_list: 'PayMoney', AchFeeDetail_list: 'PayMoney', AchPrepay_list: 'OriginalPrepayMoney', AchPrefer_list: fliter.Flag ? 'ReturnMoney' : 'PayMoney' }[list]
      // The lists hold positive amounts, even where the figure is negative.
      expect([name, sum(found, (row) => row[field]!)]).toEqual([name, Math.abs(Number(money))])
      // Only type 2 has its commission compared as well.
      if (type !== 2) continue
      const earned = (row: Row) => {
        // The rate is a fraction stored in the row: a recharge of 1000 at 0.05 earns 50.
        if (list === 'AchPrepay_list') return row.PrepayMoney! * row.PrepayMoneySaleCommission!
        if (list === 'AchPrefer_list') return row.PayMoney! * row.PreferSaleCommission!
        // The filter names one staff part, and parts tells which field of the row holds that
        // part's commission.
        return row[Object.entries(parts).find(([part]) => fliter[part])![1].commission]!
      }
      expect([name, sum(found, earned)]).toEqual([name, Math.abs(Number(commission))])
    }
  })

  test('by items: each figure is the sum of its list', () => {
    const [{ children1 }] = ask('AchievementStatics', { AchievementStaticsChoice: 3, StartEndDate: period, UserID: 1 }).rows as [{ children1: Row[] }]
    for (const row of children1) {
      for (const PayIO of [0, 1]) {
        // The same PayIO selects the rows and the field to compare: 0 belongs to TotaPaylMoney0, 1
        // to TotaPaylMoney1.
        const { items } = ask('FeeDetailList', { StaticsFlag: 11, PayIO, PayTime: period, DoctorID: row.IdField }).data as { items: Row[] }
        expect(sum(items, ({ PayMoney }) => PayMoney!)).toBe(row[`TotaPaylMoney${PayIO}`])
      }
    }
  })

  test('include technicians who have left or belong elsewhere, and charges without a technician', () => {
    const items = (DoctorID: number) => (ask('FeeDetailList', { StaticsFlag: 11, PayIO: 0, PayTime: period, DoctorID }).data as { items: Row[] }).items
    // The sheet is looked up through technician 3's charges, so this has to happen before its
    // DoctorID is changed below.
    const rows = [clinic.users.find(2)!, clinic.users.find(3)!, clinic.fees.find(items(3)[0]!.FeeID)!] as const
    const before = rows.map((row) => ({ ...row }))
    // The clinic is shared with later tests. The copies are written back even if an expectation
    // fails.
    onTestFinished(() => rows.forEach((row, at) => Object.assign(row, before[at])))
    // Technician 2 has left, technician 3 belongs to another branch, and the sheet has no
    // technician.
    rows[0].Status = 0
    rows[1].OrgID = 2
    rows[2].DoctorID = 0
    const [{ children1 }] = ask('AchievementStatics', { AchievementStaticsChoice: 3, StartEndDate: period, UserID: 1 }).rows as [{ children1: Row[] }]
    // Here -1 requests the charges of all technicians. If a group were dropped for one of the
    // three changes, the first sum would be too small.
    expect(sum(children1, (row) => row.TotaPaylMoney0!)).toBe(sum(items(-1), ({ PayMoney }) => PayMoney!))
    expect((ask('AchievementStatics', { StartEndDate: period }).rows as [{ users: StaffMember[] }])[0].users.map(({ id }) => id)).toEqual(expect.arrayContaining([2, 3]))
  })

  test("show only the user's own figures without the right to see all", () => {
    const doctor = signInTo(clinic, 'doctor')
    expect(doctor.ask('AchievementStatics', { DefaultFlag: 1 })).toMatchObject({ rows: [{ users: [{ id: 2 }] }] })
    // Uses send rather than ask, because the code of the refusal is what is checked.
    expect(doctor.send('AchievementStatics', { UserID: 3, StartEndDate: period })).toMatchObject({ code: '002' })
    expect(doctor.send('OverallFeeStatics', { DefaultFlag: 1 })).toMatchObject({ code: '002' })
  })

  test('of assistants are the sums of their lists', () => {
    const [{ users }] = ask('NursePerformanceStatics', { StartEndDate: period }).StaticsRows as [{ users: StaffMember[] }]
    for (const { id: UserID } of users) {
      const [assistant] = ask('NursePerformanceStatics', { StartEndDate: period, UserID }).StaticsRows as [AssistantRecord]
      // Each child of the assistant's record is one kind of performance with a list of its own.
      const lists = assistant.children!.map(({ PerformanceID }) => rowsBehind('NursePerformanceStatics', 'AidPersonPer_list', { OrgID: 1, UserID, PerformanceID, StartEndDate: period }))
      const all = lists.flat()
      // The three figures are the number of records, their performance value and their fee.
      expect(earnedInAll(assistant)).toEqual([all.length, sum(all, (row) => row.PerformanceValue!), sum(all, (row) => row.PointsFee!)])
    }
  })
})

test.each([
  ['a service: each by their own rate', {}, { NegotiatorID: 6 }, {}, [30, 5, 2]],
  ["a service without a negotiator, whose share isn't passed on", {}, {}, {}, [30, 5, 0]],
  ['a service without a negotiator, whose share goes to the technician', {}, {}, { ServiceFeeCommission: 1 }, [32, 5, 0]],
  ['a product: the sellers share it equally', { ServerOrProduct: 1 }, { NegotiatorID: 6 }, {}, [5, 5, 0]],
  ['a product with a single seller', { ServerOrProduct: 1 }, { Nurse1ID: 0 }, {}, [10, 0, 0]],
])('commission on %s', (_what, item, staff, settings, expected) => {
  // A clinic of its own, because the settings are changed. Each case sells one item for 100 and
  // expects the shares of DoctorID, Nurse1ID and NegotiatorID. For a service these are 30, 5 and
  // 2; without a negotiator the 2 is lost, or goes to the technician as 32 if ServiceFeeCommission
  // is 1. A product earns 10, shared as 5 and 5, or kept whole by a single seller.
  const fresh = testClinic()
  Object.assign(fresh.businessSettings.rows[0]!, settings)
  // The case's own staff come last, so that Nurse1ID 0 can replace the 4.
  const sheet = fresh.fees.add({ DoctorID: 2, Nurse1ID: 4, ...staff })
  const sold = fresh.feeItems.add({ FeeID: sheet.ID, FeeItemID: 1, FeeType: 1, PayMoney: 100, ...item })
  expect((['DoctorID', 'Nurse1ID', 'NegotiatorID'] as const).map((part) => commissionOf(fresh, sheet, sold, part))).toEqual(expected)
})

test.each([0, 1, 4])('each bracket of type %i has the number and the total of its people', (type) => {
  const { StaticsRows, TotalNum } = ask('RelatedFeeStatics', { RelatedFeeStaticsChoice: type }) as { StaticsRows: Bracket[]; TotalNum: number }
  expect(TotalNum).toBeGreaterThan(0)
  for (const { StaticsKeyID, Num, MoneyTotal } of StaticsRows) {
    // Asking again with the key of a bracket returns its people instead of the brackets.
    const people = ask('RelatedFeeStatics', { RelatedFeeStaticsChoice: type, StaticsKeyID, StartEndDate: '2026-03-04 - 2026-03-04' }).StaticsRows as Person[]
    expect([people.length, sum(people, (one) => one.MoneyTotal!)]).toEqual([Num, MoneyTotal])
    if (type !== 4) continue
    for (const { PatientID, MoneyTotal: owes } of people) {
      // For type 4 the amount is a debt, so each person's must also equal what the list of unpaid
      // sheets totals for that patient.
      expect(ask('FeeListOfLeftMoney', { PatientID, PayTypeTag: 2 }).TotalLeftMoney).toBe(owes)
    }
  }
})
