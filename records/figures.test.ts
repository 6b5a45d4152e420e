/*
 * Checks how statistics from the server become tables, charts, sums and the parameters of the
 * lists behind them. The tests of columns and charts share `days`, which goes through
 * `withoutNothing` before `chartData` reads it. Others feed small answers to `chargesIn`,
 * `takingsByPeriod` and `staffTables` and compare the amounts. The last test turns figures of
 * several statistics into lines of text with `asked` and compares them with an inline snapshot, so
 * a change to a name, a parameter or their order shows up as a changed line.
 */
import { expect, test } from 'vitest'
import { chargesIn, takingsByPeriod, type ChargeFigures } from './charge-figures'
import { chartData, monthRange, withoutNothing, type FigureColumn } from './figures'
import { itemFigure, itemsBy, type ItemRow } from './item-figures'
import { staffTables, type StaffRecord } from './staff-figures'

/**
 * Row 1 (2026-03-02) has a total of 0 and column `b` has a `colTotal` of 0, so there is one empty
 * row and one empty column to remove.
 */
const days: FigureColumn[] = [
  { name: 'Createtime', realName: '时间', colTotal: '-', cols: ['2026-03-01', '2026-03-02', '2026-03-03'] },
  { name: 'a', realName: '男', colTotal: 3, cols: [1, 0, 2] },
  { name: 'b', realName: '女', colTotal: 0, cols: [0, 0, 0] },
  { name: 'rowTotal', realName: '合计', colTotal: 3, cols: [1, 0, 2] },
]

test('empty columns and rows are left out', () => {
  // The headings survive because their `colTotal` "-" is truthy, while 女 with 0 goes. Rows are
  // then judged by `rowTotal` alone: its cells 1, 0, 2 drop index 1 from every remaining column,
  // headings included, so the columns stay aligned.
  expect(withoutNothing(days).map(({ realName, cols }) => [realName, ...cols!])).toEqual([['时间', '2026-03-01', '2026-03-03'], ['男', 1, 2], ['合计', 1, 2]])
  // If only the column of headings is left, there is nothing to show, and the result is empty
  // instead of a table of bare dates.
  expect(withoutNothing(days.slice(0, 1))).toEqual([])
})

test('a chart shows the course over time, or the sums', () => {
  const [over, sums] = [true, false].map((overTime) => chartData(withoutNothing(days), { overTime }))
  // The time column supplies the labels and `rowTotal` is skipped, otherwise the chart would draw
  // the sum as another series.
  expect(over).toEqual({ labels: ['2026-03-01', '2026-03-03'], series: [{ name: '男', values: [1, 2] }] })
  // Without time, each value is one label and its `colTotal` is the figure, here 3 for 男.
  expect(sums).toEqual({ labels: ['男'], series: [{ name: '合计', values: [3] }] })
})

// The period is padded to 10 characters with "-00": a full day stays as it is, a month gets one
// "-00" and a year gets two. Both ends of the range are the same text.
test.each([['2026-03-04', '2026-03-04 - 2026-03-04'], ['2026-03', '2026-03-00 - 2026-03-00'], ['2026', '2026-00-00 - 2026-00-00']])('the period %s is sent as %s', (time, range) => {
  expect(monthRange(time)).toBe(range)
})

// Each case has a name, the type of takings, the records of one day, the expected amount and the
// note. Sheets give 100 - 30 = 70 and recharges 500 - 100 - 50 = 350. A `PrepayIO` of 2 lowers the
// sum to 450 but doesn't set the note on its own. For cards the flag sets the note and leaves the
// 498 unchanged. The first three amounts are expected as text, the last as a number, and the
// matcher tells these apart.
test.each([
  ['sheets', 0, [{ PayIO: 0, Money: 100 }, { PayIO: 1, Money: 30 }], '70', '有退费'],
  ['recharges', 1, [{ PrepayIO: 0, Money: 500 }, { PrepayIO: 1, Money: 100 }, { PrepayIO: 2, Money: 50 }], '350', '有退费'],
  ['recharges with refunds to members only', 1, [{ PrepayIO: 0, Money: 500 }, { PrepayIO: 2, Money: 50 }], '450', ''],
  ['cards', 2, [{ Money: 498, IsReturnFlag: 1 }], 498, '有退费'],
])('takings are reduced by refunds: %s', (_case, type, records, money, note) => {
  // The record of the second day has both `PayIO` and `PrepayIO`, so that the same 0.1 counts as
  // income whichever field the type reads.
  const { rows, total } = takingsByPeriod({ StaticsRecords: { '2026-03-04': records, '2026-03-05': [{ PayIO: 0, PrepayIO: 0, Money: 0.1 }] } }, type, 1)
  expect(rows[0]).toMatchObject({ period: '2026-03-04', money, note })
  // The total spans both days, e.g. 70 + 0.1. It is compared to 10 decimals because sums of binary
  // fractions needn't be exact.
  expect(total).toBeCloseTo(Number(money) + 0.1, 10)
})

test('sums of 0 are left out', () => {
  const [group] = chargesIn({ TotalRecords: { TotalPayMoney: 12.3456, TotalLeftMoney: 0 }, TypeRecords: [] }, 0, '')
  // 12.3456 comes back as 12.346, rounded to three decimals, and the amount left of 0 has no
  // entry.
  expect(group!.charges.map(({ label, money }) => [label, money])).toEqual([['收费合计', 12.346]])
  // An answer without any records gives no groups at all, not a group without charges.
  expect(chargesIn({}, 3, '')).toEqual([])
})

test("an employee's amounts are added up by role and direction", () => {
  // Each row has one fee with a commission of 0.1, so a commission in the results shows how many
  // rows were added up.
  const row = (IdField: string, PayIO: number, TotaPaylMoney: number) => ({ IdField, PayIO, FieldName: IdField, children: [{ FeeTypeName: '补牙', TotaPaylMoney, TotalCommission: 0.1 }] })
  // The first and last rows share role and direction although others stand between them. The third
  // has the same role but the other direction and must stay separate.
  const staff: StaffRecord = { UserID: 2, children1: [row('DoctorID', 0, 100), row('Nurse1ID', 1, -5), row('DoctorID', 1, -20), row('DoctorID', 0, 0.2)] }
  const [table] = staffTables(staff, 2, '')
  // The two matching rows become 100 + 0.2 = 100.2 with a commission of 0.1 + 0.1 = 0.2. The
  // merged row keeps the place of its first part.
  expect(table!.rows.map(({ cells }) => cells)).toEqual([['DoctorID 收费', 100.2, 0.2], ['Nurse1ID 退费', -5, 0.1], ['DoctorID 退费', -20, 0.1]])
  // Refunds are already negative, so the total is a plain sum: 100.2 - 5 - 20 = 75.2. The
  // commissions of all four rows give 0.4.
  expect(table!.total).toEqual(['合计', 75.2, 0.4, ''])
})

/** A figure's name and the parameters of the list behind it. */
const asked = (name: string, { list, fliter }: { list?: string; fliter: object }) =>
  [name, list, ...Object.entries(fliter).filter(([, value]) => value !== undefined).map(([field, value]) => `${field}=${value}`)].filter(Boolean).join(' ')

test('each figure opens the list of the records that it counts', () => {
  // Every total is 1 because a sum of 0 would be left out, and its line would be missing below.
  const takings: ChargeFigures = {
    TotalRecords: { TotalPayMoney: 1, TotalLeftMoney: 1, TotalReturnMoney: 1, TotalPrepayMoney: 1, TotaPrepaylReturnMoney: 1, TotalCustomerReturnMoney: 1, TotalPreferMoney: 1, TotalPreferReturnMoney: 1 },
    StaticsRecords: { '2026-03': [{ Money: 1 }] },
  }
  // The position in this array is the type that is passed to `chargesIn` and `takingsByPeriod`: 0
  // for sheets, 1 for recharges, 2 for cards. Each type names its records by other fields, so the
  // order matters.
  const kinds: ChargeFigures['TypeRecords'][] = [
    [{ PayType: 2, PayTypeName: '微信', Money: 1 }],
    [{ PrepayTypeID: 7, PrepayTypeID_Name: '金卡', PrepayMoney: 1 }],
    [{ PreferTypeID: 8, PreferTypeID_Name: '洁牙卡', PrepayMoney: 1 }],
  ]
  const day = '2026-03-04 - 2026-03-04'
  const charges = kinds.flatMap((TypeRecords, type) => chargesIn({ ...takings, TypeRecords }, type, day)).flatMap(({ charges }) => charges)
  // For type 3, `StaticsType` decides which list opens: the same `PayType` leads to the list of
  // fees, prepayments or cards.
  const ways = chargesIn({ PayTypeRecords: ['Service', 'Prepay', 'Prefer'].map((StaticsType) => ({ StaticsType, PayType: 2, PayTypeName: StaticsType, Money: 1 })) }, 3, day)
  // The grouping 2 stands for months, so the list gets the range of the row's own month,
  // 2026-03-00, and not that of `day`.
  const months = kinds.map((_kind, type) => takingsByPeriod(takings, type, 2).rows[0]!)
  // The amounts are left out on purpose of brevity only where the rows don't need them: the names
  // and parameters come from the roles and the flags. `children3` has a sale and a return, which
  // search by different date fields.
  const staff: StaffRecord = {
    UserID: 2, StuffName: '林晓雯', children1: [{ IdField: 'Nurse1ID', FieldName: '护士', PayIO: 1, children: [{ FeeTypeName: '充填', FeeType: 3, ServeOrProduct: 0 }] }],
    children2: [{ PrepayIO: 1 }], children3: [{ Flag: 0 }, { Flag: 1 }],
  }
  // The server leaves out IDs of 0.
  expect([
    ...chargesIn({ TypeRecords: [{ PayTypeName: '现金', Money: 1 }] }, 0, day), ...chargesIn({ TypeRecords: [{ PrepayTypeID_Name: '自定义', PrepayMoney: 1 }] }, 1, day),
  ].map(({ charges }) => charges[0]!.behind.fliter)).toMatchObject([{ PayType: 0 }, { PrepayTypeID: 0 }])
  // An empty row must still send an ID of 0. If the parameter were undefined, the list would no
  // longer be told which group it belongs to.
  expect([itemsBy.itemClass, itemsBy.feeClass, itemsBy.technician].map((type) => itemFigure({}, type, day).fliter)).toMatchObject([{ FeeType: 0 }, { DepartmentID: 0 }, { DoctorID: 0 }])

  // One row serves all three groupings, since each type reads only its own name and ID: 充填 with 3,
  // 种植 with 5, 林晓雯 with 2.
  const items: ItemRow = { FeeTypeName: '充填', FeeType: 3, ServeOrProduct: 0, DepartmentID: 5, DepartmentID_Name: '种植', DoctorID: 2, DoctorID_Name: '林晓雯' }

  // The lines follow the order of the spreads: charges by type, ways of payment, months, the staff
  // tables of types 0 to 2, then items. `asked` drops undefined parameters but keeps zeros such as
  // `PrepayIO=0`. Item figures have no list name, so their parameters follow the name directly.
  expect([
    ...[...charges, ...ways.flatMap(({ charges }) => charges)].map(({ label, behind }) => asked(label, behind)),
    ...months.map(({ period, behind }) => asked(period, behind)),
    ...[0, 1, 2].flatMap((type) => staffTables(staff, type, day)).flatMap(({ rows }) => rows).map(({ cells, behind }) => asked(String(cells[0]), behind)),
    ...[itemsBy.itemClass, itemsBy.feeClass, itemsBy.technician].map((type) => itemFigure(items, type, day)).map((row) => asked(row.name, row)),
  ]).toMatchInlineSnapshot(`
    [
      "收费合计 FeeStatics_List StaticsType=TotalMoney PayStartEndTime=2026-03-04 - 2026-03-04",
      "欠款合计 FeeStatics_List StaticsType=TotalLeftMoney PayStartEndTime=2026-03-04 - 2026-03-04",
      "退费合计 FeeStatics_List StaticsType=TotalReturnMoney PayStartEndTime=2026-03-04 - 2026-03-04",
      "微信合计 FeeStatics_List PayType=2 StaticsType=PayType PayStartEndTime=2026-03-04 - 2026-03-04",
      "预付费收费合计 PrepayStatics_List PrepayIO=0 Createtime=2026-03-04 - 2026-03-04",
      "预付费退费合计 PrepayStatics_List PrepayIO=1 Createtime=2026-03-04 - 2026-03-04",
      "会员退费合计 PrepayStatics_List PrepayIO=2 Createtime=2026-03-04 - 2026-03-04",
      "金卡合计 PrepayStatics_List PrepayTypeID=7 Createtime=2026-03-04 - 2026-03-04",
      "优惠卡销售合计 PreferStatics_List Flag=0 Createtime=2026-03-04 - 2026-03-04 ReturnTime=2026-03-04 - 2026-03-04",
      "优惠卡退费合计 PreferStatics_List Flag=1 ReturnTime=2026-03-04 - 2026-03-04",
      "洁牙卡合计 PreferStatics_List PreferTypeID=8 Createtime=2026-03-04 - 2026-03-04 ReturnTime=2026-03-04 - 2026-03-04",
      "Service FeeStatics_List PayType=2 StaticsType=PayType PayStartEndTime=2026-03-04 - 2026-03-04",
      "Prepay PrepayStatics_List PayType=2 Createtime=2026-03-04 - 2026-03-04",
      "Prefer PreferStatics_List PayType=2 Createtime=2026-03-04 - 2026-03-04 ReturnTime=2026-03-04 - 2026-03-04",
      "2026-03 FeeStatics_List StaticsType=Month PayStartEndTime=2026-03-00 - 2026-03-00",
      "2026-03 PrepayStatics_List TimeStaticsChoice=2 Createtime=2026-03-00 - 2026-03-00",
      "2026-03 PreferStatics_List TimeStaticsChoice=2 Createtime=2026-03-00 - 2026-03-00",
      "护士 (退费) AchFee_list PayStartEndTime=2026-03-04 - 2026-03-04 PayIO=1 Nurse1ID=2",
      "预付费充值销售 (退费) AchPrepay_list Createtime=2026-03-04 - 2026-03-04 PrepayIO=1 StuffID=2",
      "优惠卡销售 (收费) AchPrefer_list Flag=0 SaleStuffID=2 Createtime=2026-03-04 - 2026-03-04",
      "优惠卡销售 (退费) AchPrefer_list Flag=1 SaleStuffID=2 ReturnTime=2026-03-04 - 2026-03-04",
      "充填 AchFeeDetail_list PayTime=2026-03-04 - 2026-03-04 StaticsFlag=1 PayIO=1 Nurse1ID=2 FeeType=3 ServeOrProduct=0",
      "预付费充值 退费 AchPrepay_list Createtime=2026-03-04 - 2026-03-04 PrepayIO=1 StuffID=2",
      "优惠卡销售 收费 AchPrefer_list Flag=0 SaleStuffID=2 Createtime=2026-03-04 - 2026-03-04",
      "优惠卡销售 退费 AchPrefer_list Flag=1 SaleStuffID=2 ReturnTime=2026-03-04 - 2026-03-04",
      "护士 退费 AchFeeDetail_list PayTime=2026-03-04 - 2026-03-04 StaticsFlag=2 PayIO=1 Nurse1ID=2",
      "预付费充值 退费 AchPrepay_list Createtime=2026-03-04 - 2026-03-04 PrepayIO=1 StuffID=2",
      "优惠卡销售 收费 AchPrefer_list Flag=0 SaleStuffID=2 Createtime=2026-03-04 - 2026-03-04",
      "优惠卡销售 退费 AchPrefer_list Flag=1 SaleStuffID=2 ReturnTime=2026-03-04 - 2026-03-04",
      "充填 StaticsFlag=3 ServeOrProduct=0 FeeType=3 PayTime=2026-03-04 - 2026-03-04",
      "种植 DepartmentID=5 PayFlag=3 PayTime=2026-03-04 - 2026-03-04",
      "林晓雯 DoctorID=2 PayFlag=3 PayTime=2026-03-04 - 2026-03-04",
    ]
  `)
})
