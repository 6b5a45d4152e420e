import { expect, test } from 'vitest'
import { chargesIn, takingsByPeriod } from './charge-figures'
import { chartData, rangeOf, withoutNothing, type FigureColumn } from './figures'
import { staffTables, type StaffRecord } from './staff-figures'

const days: FigureColumn[] = [
  { name: 'Createtime', realName: '时间', colTotal: '-', cols: ['2026-03-01', '2026-03-02', '2026-03-03'] },
  { name: 'a', realName: '男', colTotal: '3', cols: ['1', '0', '2'] },
  { name: 'b', realName: '女', colTotal: '0.00', cols: ['0', '0', '0'] },
  { name: 'rowTotal', realName: '合计', colTotal: '3', cols: ['1', '0', '2'] },
]

test('columns and rows in which there is nothing go', () => {
  expect(withoutNothing(days).map(({ realName, cols }) => [realName, ...cols!])).toEqual([['时间', '2026-03-01', '2026-03-03'], ['男', '1', '2'], ['合计', '1', '2']])
  expect(withoutNothing(days.slice(0, 1))).toEqual([])
})

test('a chart shows the course over time, or the sums', () => {
  const [over, sums] = [true, false].map((overTime) => chartData(withoutNothing(days), { overTime }))
  expect(over).toEqual({ labels: ['2026-03-01', '2026-03-03'], series: [{ name: '男', values: [1, 2] }] })
  expect(sums).toEqual({ labels: ['男'], series: [{ name: '合计', values: [3] }] })
})

test.each([['2026-03-04', '2026-03-04 - 2026-03-04'], ['2026-03', '2026-03-00 - 2026-03-00'], ['2026', '2026-00-00 - 2026-00-00']])('%s is asked for as a range', (time, range) => {
  expect(rangeOf(time)).toBe(range)
})

test.each([
  ['sheets', 0, [{ PayIO: 0, Money: 100 }, { PayIO: 1, Money: 30 }], 70, '有退费'],
  ['recharges', 1, [{ PrepayIO: 0, Money: 500 }, { PrepayIO: 1, Money: 100 }, { PrepayIO: 2, Money: 50 }], 350, '有退费'],
  ['recharges with money given back to members only', 1, [{ PrepayIO: 0, Money: 500 }, { PrepayIO: 2, Money: 50 }], 450, ''],
  ['cards', 2, [{ Money: 498, IsReturnFlag: 1 }], 498, '有退费'],
])('takings are what is left: %s', (_case, type, records, money, note) => {
  const { rows, total } = takingsByPeriod({ StaticsRecords: { '2026-03-04': records, '2026-03-05': [{ PayIO: 0, PrepayIO: 0, Money: 0.1 }] } }, type, 1)
  expect(rows[0]).toMatchObject({ period: '2026-03-04', money, note })
  expect(total).toBeCloseTo(money + 0.1, 10)
})

test('sums of 0 are left out', () => {
  const [group] = chargesIn({ TotalRecords: { TotalPayMoney: 12.3456, TotalLeftMoney: 0 }, TypeRecords: [] }, 0, '')
  expect(group!.charges.map(({ label, money }) => [label, money])).toEqual([['收费合计', 12.346]])
  expect(chargesIn({}, 3, '')).toEqual([])
})

test('what somebody did in one part and direction stands together', () => {
  const row = (IdField: string, PayIO: number, TotaPaylMoney: number) => ({ IdField, PayIO, FieldName: IdField, children: [{ FeeTypeName: '补牙', TotaPaylMoney, TotalCommission: 0.1 }] })
  const staff: StaffRecord = { UserID: 2, children1: [row('DoctorID', 0, 100), row('Nurse1ID', 1, -5), row('DoctorID', 1, -20), row('DoctorID', 0, 0.2)] }
  const [table] = staffTables(staff, 2, '')
  expect(table!.rows.map(({ cells }) => cells)).toEqual([['DoctorID 收费', 100.2, 0.2], ['Nurse1ID 退费', -5, 0.1], ['DoctorID 退费', -20, 0.1]])
  expect(table!.total).toEqual(['合计', 75.2, 0.4, ''])
})
