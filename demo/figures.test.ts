import { beforeEach, describe, expect, test } from 'vitest'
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
import { parts } from './charged-items'
import type { Clinic } from './clinic'
import { sum } from './money'
import { signInTo, testClinic, type SignedIn } from './testing'

const period = '2025-12-01 - 2026-03-31'
/** The period for one total, days, months and years. */
const periods = [period, period, '2025-12-00 - 2026-03-00', '2024-00-00 - 2026-00-00']
const admin = session({ orgID: 1 })

let clinic: Clinic
let ask: (operation: string, data: object) => Record<string, unknown>

type Row = Record<string, number>
/** The rows of the list that a figure opens. */
function rowsBehind(area: keyof typeof statistics, name: string, fliter: Record<string, unknown>): Row[] {
  const step = (statistics[area] as Record<string, unknown>)[name] as Step
  const params = listParams(step, { extras: { fliter }, session: admin, filter: { fliters: {}, texts: [] } })
  return (ask(step.listApiname!, { ...params, page: 1, rows: 1000 }).data as { items: Row[] }).items
}
const paid = (field: string) => (row: Row) => (Number(row.PayIO ?? 0) ? -1 : 1) * (row[field] ?? 0)

/** A clinic with refunds, sold goods, used cards, and sheets of another organisation. */
beforeEach(() => {
  clinic = testClinic()
  const user = signInTo(clinic)
  ask = (operation, data) => user.ask(operation as Parameters<SignedIn['ask']>[0], data) as unknown as Record<string, unknown>

  const time = { PayTime: '2026-02-10 10:00:00', Createtime: '2026-02-10 10:00:00' }
  const charge = (sheet: object, item: object, PayMoney: number, PayType = 2) => {
    const { ID: FeeID } = clinic.fees.add({ PatientID: 1, DoctorID: 2, Nurse1ID: 4, DepartmentID: 1, PayFlag: 3, TotalFee: PayMoney, PayMoney, ...time, ...sheet })
    clinic.feeItems.add({ FeeID, FeeItem: '树脂充填', FeeItemID: 1, FeeType: 1, TotalFee: PayMoney, PayMoney, ...item, Createtime: time.Createtime })
    clinic.feePayments.add({ FeeID, PayType, Money: PayMoney })
  }
  charge({ PayIO: 1 }, {}, 30.1)
  charge({ NegotiatorID: 6 }, { FeeItem: '牙刷', FeeItemID: clinic.stocks.rows[0]!.ID, FeeType: 0, ServerOrProduct: 1 }, 25)
  charge({ FeeSheetType: 2 }, {}, 124.5, 100)
  charge({ OrgID: 2 }, {}, 999)
  charge({ PayFlag: 2, PayTime: '' }, {}, 777)

  for (const [DetailType, ServiceDetail] of [[10, '深龋，牙髓炎'], [11, '根管治疗'], [12, '树脂充填']] as const) {
    clinic.visitDetails.add({ ServerRecordID: clinic.visits.rows[0]!.ID, PatientID: 1, DetailType, ServiceDetail })
  }

  // A visit without a technician and a reason.
  clinic.visits.add({ PatientID: 1, RecordTime: time.PayTime })

  const recharge = clinic.prepaySales.rows.find(({ Createtime }) => Createtime > '2026-01')!
  clinic.prepaySales.add({ ...recharge, ID: undefined, PrepayIO: 1, ReturnPrepayID: recharge.ID, Createtime: time.Createtime })
  clinic.prepaySales.add({ ...recharge, ID: undefined, PrepayIO: 2, PrepayTypeID: 0, PrepayMoney: 20.5, OriginalPrepayMoney: 20.5, PayType: 2, Createtime: time.Createtime })
  Object.assign(clinic.cards.rows.find(({ Createtime }) => Createtime > '2026-01')!, { Flag: 1, ReturnMoney: 300, ReturnTime: time.Createtime })
})

const counts = (['PatientStatics', 'ServiceRecordStatics', 'CustomerStatics', 'PredateStatics'] as const).flatMap((area) => {
  const types = { PatientStatics: 3, ServiceRecordStatics: 6, CustomerStatics: 2, PredateStatics: 3 }[area]
  return Array.from({ length: types }, (_, type) => [area, type] as const)
})

test.each(counts)('each count of %s by type %i is the number of its records', (area, type) => {
  const step: StatisticsStep = statistics[area].page_statistics
  const figures = (steps: number) => withoutNothing(ask(step.listApiname, {
    [step.filter_default!]: type, TimeStaticsChoice: steps, StartEndDate: periods[steps], OrgID: 1,
  }).data as FigureColumn[])
  const list = step.nextstep!.screen!.split('.')[2]!
  const count = (steps: number, key: unknown) => rowsBehind(area, list, behindCount(step.nextstep!, { type, steps, period }, key)).length

  const values = figures(0).filter(isCounted)
  expect(values.length).toBeGreaterThan(0)
  for (const { val, colTotal } of values) expect(count(0, val)).toBe(Number(colTotal))
  for (const steps of [1, 2, 3]) {
    const columns = figures(steps)
    const totals = columns.find(holdsTotals)!.cols!
    expect(totals.length).toBeGreaterThan(0)
    columns[0]!.cols!.forEach((time, row) => expect(count(steps, monthRange(String(time)))).toBe(Number(totals[row])))
  }
})

describe('takings', () => {
  /** The total of the sheets, recharges and cards in a list. */
  function moneyBehind({ list, fliter, setion }: ChargeRows): number {
    const rows = rowsBehind('OverallFeeStatics', list, fliter)
    if (fliter.StaticsType === 'TotalLeftMoney') return sum(rows, (row) => row.LeftMoney!)
    if (list === 'FeeStatics_List') return sum(rows, paid(setion === 'PayType' ? 'Money' : 'PayMoney'))
    if (list === 'PrepayStatics_List') return sum(rows, (row) => (row.PrepayIO ? -1 : 1) * row.OriginalPrepayMoney!)
    // Periods are selected by the time of sale and include the returns of that time.
    const times = [fliter.Createtime, fliter.ReturnTime].filter(Boolean).map((time) => String(time).replaceAll('-00', '').split(' - '))
    const isIn = (time: unknown) => times.some(([from = '', to = '']) => String(time).slice(0, from.length) >= from && String(time).slice(0, to.length) <= to && time !== '')
    return sum(rows, (card) => (isIn(card.Createtime) && fliter.Flag !== 1 ? card.PayMoney! : 0) - (isIn(card.ReturnTime) && fliter.Flag !== 0 ? card.ReturnMoney! : 0))
  }

  test.each([0, 1, 2, 3])('of type %i are the sums of their lists', (type) => {
    const figures = ask('OverallFeeStatics', { OverallFeeStaticsChoice: type, TimeStaticsChoice: 0, StartEndDate: period }) as ChargeFigures
    const charges = chargesIn(figures, type, period).flatMap((group) => group.charges)
    expect(charges.length).toBeGreaterThan(3)
    // Refunds are listed with positive amounts.
    for (const { label, money, behind } of charges) expect([label, Math.abs(moneyBehind(behind))]).toEqual([label, Math.abs(money)])
  })

  test.each([0, 1, 2].flatMap((type) => [1, 2, 3].map((steps) => [type, steps])))('of type %i by period %i are the sums of their lists', (type, steps) => {
    const figures = ask('OverallFeeStatics', { OverallFeeStaticsChoice: type, TimeStaticsChoice: steps, StartEndDate: periods[steps] }) as ChargeFigures
    const { rows, total } = takingsByPeriod(figures, type, steps)
    for (const { period: time, money, behind } of rows) expect([time, moneyBehind(behind)]).toEqual([time, Number(money)])
    expect(sum(rows, ({ money }) => Number(money))).toBe(total)
  })

  test('are the totals of the cashier centre', () => {
    const { TotalRecords, TypeRecords } = ask('OverallFeeStatics', { OverallFeeStaticsChoice: 0, StartEndDate: period }) as ChargeFigures
    const centre = ask('FeeList', { StartEndPayTime: period, page: 1, rows: 10 })
    expect(centre).toMatchObject({ TotalPayMoney: TotalRecords!.TotalPayMoney, TotalReturnMoney: 30.1, TotalLeftMoney: TotalRecords!.TotalLeftMoney })
    expect(centre.TotalPayTypeMoney).toEqual(TypeRecords!.map(({ Money: TotalMoney, ...way }) => ({ ...way, TotalMoney })))
  })
})

test.each([0, 1, 2, 3])('item statistics of type %i: each figure is the sum of its list', (type) => {
  const { StaticsRows, TotalMoney } = ask('ItemFeeStatics', { ItemFeeStaticsChoice: type, StartEndDate: period }) as { StaticsRows: ItemRow[]; TotalMoney: number }
  const figures = StaticsRows.flatMap((row): Pick<ReturnType<typeof itemFigure>, 'money' | 'fliter'>[] => (type === itemsBy.item
    ? row.children!.map(({ FeeItemID, Money: money = 0 }) => ({ money, fliter: { StaticsFlag: 4, ServeOrProduct: row.ServeOrProduct, FeeItemID, PayTime: period } }))
    : [itemFigure(row, type, period)]))
  const list = type < 2 ? 'ItemFeePage_list' : 'ItemFeePage_list2'
  for (const { money, fliter } of figures) expect(sum(rowsBehind('ItemFeeStatics', list, fliter), paid('PayMoney'))).toBe(money)
  expect(sum(figures, ({ money }) => money)).toBe(TotalMoney)
})

describe('staff statistics', () => {
  const staff = () => (ask('AchievementStatics', { DefaultFlag: 1, OrgID: 1 }).rows as [{ users: StaffMember[] }])[0].users

  test.each([0, 1, 2])('of type %i: each figure is the sum of its list', (type) => {
    const tables = staff().flatMap(({ id: UserID }) => {
      const [record] = ask('AchievementStatics', { AchievementStaticsChoice: type, StartEndDate: period, UserID }).rows as [StaffRecord]
      return staffTables(record, type, period)
    })
    const rows = tables.flatMap((table) => table.rows)
    expect(rows.length).toBeGreaterThan(5)
    for (const { cells: [name, money, commission], behind: { list, fliter } } of rows) {
      const found = rowsBehind('AchievementStatics', list, fliter)
      const field = { AchFee_list: 'PayMoney', AchFeeDetail_list: 'PayMoney', AchPrepay_list: 'OriginalPrepayMoney', AchPrefer_list: fliter.Flag ? 'ReturnMoney' : 'PayMoney' }[list]
      expect([name, sum(found, (row) => row[field]!)]).toEqual([name, Math.abs(Number(money))])
      if (type !== 2) continue
      const earned = (row: Row) => {
        if (list === 'AchPrepay_list') return row.PrepayMoney! * row.PrepayMoneySaleCommission!
        if (list === 'AchPrefer_list') return row.PayMoney! * row.PreferSaleCommission!
        return row[Object.entries(parts).find(([part]) => fliter[part])![1].commission]!
      }
      expect([name, sum(found, earned)]).toEqual([name, Math.abs(Number(commission))])
    }
  })

  test('by items: each figure is the sum of its list', () => {
    const [{ children1 }] = ask('AchievementStatics', { AchievementStaticsChoice: 3, StartEndDate: period, UserID: 1 }).rows as [{ children1: Row[] }]
    for (const row of children1) {
      for (const PayIO of [0, 1]) {
        const { items } = ask('FeeDetailList', { StaticsFlag: 11, PayIO, PayTime: period, DoctorID: row.IdField }).data as { items: Row[] }
        expect(sum(items, ({ PayMoney }) => PayMoney!)).toBe(row[`TotaPaylMoney${PayIO}`])
      }
    }
  })

  test('include technicians who have left or belong elsewhere, and charges without a technician', () => {
    const items = (DoctorID: number) => (ask('FeeDetailList', { StaticsFlag: 11, PayIO: 0, PayTime: period, DoctorID }).data as { items: Row[] }).items
    clinic.users.find(2)!.Status = 0
    clinic.users.find(3)!.OrgID = 2
    clinic.fees.find(items(3)[0]!.FeeID)!.DoctorID = 0
    const [{ children1 }] = ask('AchievementStatics', { AchievementStaticsChoice: 3, StartEndDate: period, UserID: 1 }).rows as [{ children1: Row[] }]
    expect(sum(children1, (row) => row.TotaPaylMoney0!)).toBe(sum(items(-1), ({ PayMoney }) => PayMoney!))
    expect((ask('AchievementStatics', { StartEndDate: period }).rows as [{ users: StaffMember[] }])[0].users.map(({ id }) => id)).toEqual(expect.arrayContaining([2, 3]))
  })

  test("show only the user's own figures without the right to see all", () => {
    const doctor = signInTo(clinic, 'doctor')
    expect(doctor.ask('AchievementStatics', { DefaultFlag: 1 })).toMatchObject({ rows: [{ users: [{ id: 2 }] }] })
    expect(doctor.send('AchievementStatics', { UserID: 3, StartEndDate: period })).toMatchObject({ code: '002' })
    expect(doctor.send('OverallFeeStatics', { DefaultFlag: 1 })).toMatchObject({ code: '002' })
  })

  test('of assistants are the sums of their lists', () => {
    const [{ users }] = ask('NursePerformanceStatics', { StartEndDate: period }).StaticsRows as [{ users: StaffMember[] }]
    for (const { id: UserID } of users) {
      const [assistant] = ask('NursePerformanceStatics', { StartEndDate: period, UserID }).StaticsRows as [AssistantRecord]
      const lists = assistant.children!.map(({ PerformanceID }) => rowsBehind('NursePerformanceStatics', 'AidPersonPer_list', { OrgID: 1, UserID, PerformanceID, StartEndDate: period }))
      const all = lists.flat()
      expect(earnedInAll(assistant)).toEqual([all.length, sum(all, (row) => row.PerformanceValue!), sum(all, (row) => row.PointsFee!)])
    }
  })
})

test.each([0, 1, 4])('each bracket of type %i has the number and the total of its people', (type) => {
  const { StaticsRows, TotalNum } = ask('RelatedFeeStatics', { RelatedFeeStaticsChoice: type }) as { StaticsRows: Bracket[]; TotalNum: number }
  expect(TotalNum).toBeGreaterThan(0)
  for (const { StaticsKeyID, Num, MoneyTotal } of StaticsRows) {
    const people = ask('RelatedFeeStatics', { RelatedFeeStaticsChoice: type, StaticsKeyID, StartEndDate: '2026-03-04 - 2026-03-04' }).StaticsRows as Person[]
    expect([people.length, sum(people, (one) => one.MoneyTotal!)]).toEqual([Num, MoneyTotal])
    if (type !== 4) continue
    for (const { PatientID, MoneyTotal: owes } of people) {
      expect(ask('FeeListOfLeftMoney', { PatientID, PayTypeTag: 2 }).TotalLeftMoney).toBe(owes)
    }
  }
})
