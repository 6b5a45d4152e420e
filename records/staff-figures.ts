/*
 * Turns the figures of one employee into tables for display, where a row also carries the name and
 * parameters of the list behind it. `staffTables` merges the takings by role and direction, builds
 * the tables for the chosen kind of statistic, and appends the table of sold recharges and cards
 * from `salesTable`. The employee's ID and the period pass unchanged into the parameters of the
 * lists. Nothing is kept between calls.
 */
import { add_sum, formatPrice } from '../lib/money'

/** `AchievementStaticsChoice` */
export const staffBy = { sheets: 0, itemClasses: 1, commission: 2, items: 3 } as const

export interface StaffMember { id: number; name?: string }

/** The takings of one item class. */
interface ItemClass { FeeTypeName?: string; FeeType?: number; ServeOrProduct?: number; TotaPaylMoney?: number; TotalCommission?: number }

/** An employee's takings in one role: a single total by sheets, otherwise a row per item class. */
export interface PartRow {
  /** The sheet's field with the employee in that role: `DoctorID`, `Nurse1ID` etc. */
  IdField: string
  FieldName?: string
  PayIO?: number
  /**
   * Shown only by sheets. The other statistics add up the amounts in `children`.
   */
  TotaPaylMoney?: number
  /**
   * `byPart` reads only the first entry, as a row stands for one item class.
   */
  children?: readonly ItemClass[]
}

/** The figures of one employee. */
export interface StaffRecord {
  UserID: number
  StuffName?: string
  children1?: readonly PartRow[]
  /** Sold recharges and their refunds. */
  children2?: readonly { PrepayIO?: number; TotalPrepayMoney?: number; PrepayMoney?: number; TotalPrepayCommission?: number }[]
  /** Sold cards and returned ones. */
  children3?: readonly { Flag?: number; TotalPayMoney?: number; TotalPreferCommission?: number }[]
  /**
   * Takes precedence over the sum of the commissions, even if it is 0.
   */
  TotalMoneyCommission?: number
}

/** The list behind a figure and its parameters. */
export interface StaffRows { list: 'AchFee_list' | 'AchFeeDetail_list' | 'AchPrepay_list' | 'AchPrefer_list'; fliter: Record<string, unknown>; pagetitle?: string; names: string[] }
/**
 * A non-empty `head` has one column more than the `cells` of a row, for the link to the list
 * behind it. `total` fills that column with an empty text.
 */
interface StaffTable {
  title?: string
  head: string[]
  rows: { cells: (string | number)[]; behind: StaffRows }[]
  total?: (string | number)[]
}

/**
 * Takes a single parameter, so it can be passed to `map` directly: the index isn't mistaken for
 * the number of decimals, as it would be with `formatPrice`.
 */
const figure = (money?: number) => formatPrice(money ?? 0)
const sum = (amounts: readonly (number | undefined)[]) => amounts.reduce<number>((total, one) => add_sum(total, one ?? 0), 0)
/**
 * A missing `PayIO` counts as a payment, like 0.
 */
const isRefund = ({ PayIO }: PartRow) => Boolean(PayIO)

/** Groups the rows by role and direction. Each keeps its item class. */
function byPart(rows: readonly PartRow[]): (PartRow & { children: ItemClass[] })[] {
  const groups = new Map<string, PartRow & { children: ItemClass[] }>()
  for (const row of rows) {
    // Payments and refunds of the same role stay apart. Two `DoctorID` rows with `PayIO` 0 and one
    // with 1 give two groups, with two item classes and one.
    const key = `${row.IdField} ${row.PayIO ?? 0}`
    // The group takes its other fields from its first row, so its `TotaPaylMoney` isn't the
    // group's total. The new `children` array keeps the pushes below out of the caller's data.
    const group = groups.get(key) ?? { ...row, children: [] }
    groups.set(key, group)
    group.children.push(...(row.children ?? []).slice(0, 1))
  }
  return [...groups.values()]
}

/** An employee's tables, with the list behind each row. */
export function staffTables(staff: StaffRecord, type: number, period: string): StaffTable[] {
  const { UserID, StuffName = '' } = staff
  // Without the default, a missing name would appear as "undefined" in the labels.
  const children1 = (staff.children1 ?? []).map((row) => ({ ...row, FieldName: row.FieldName ?? '' }))
  const partName = (row: PartRow) => `${StuffName} - ${row.FieldName} (${isRefund(row) ? '退费' : '交费'})`
  // The role's field becomes the name of a parameter: `IdField` "DoctorID" and user 12 give
  // `DoctorID: 12`. `more` narrows the list to an item class.
  const items = (row: PartRow, more: object): StaffRows => ({
    list: 'AchFeeDetail_list', names: [partName(row)],
    fliter: { PayTime: period, StaticsFlag: type, PayIO: row.PayIO ?? 0, [row.IdField]: UserID, ...more },
  })

  const parts = byPart(children1)
  const tables: StaffTable[] = []
  // Without this, an employee who only sold recharges or cards would also get a table of takings
  // without rows.
  if (!parts.length) return salesTable(staff, type, period)
  if (type === staffBy.sheets) {
    // Uses the ungrouped rows, because by sheets the amount is in the row itself.
    tables.push({ head: ['工作身份', '收费单金额 (￥)', '明细'], rows: children1.map((row) => ({
      cells: [`${row.FieldName} ${isRefund(row) ? '(退费)' : '(收费)'}`, figure(row.TotaPaylMoney)],
      behind: { list: 'AchFee_list', names: [StuffName, row.FieldName], fliter: { PayStartEndTime: period, PayIO: row.PayIO ?? 0, [row.IdField]: UserID } },
    })) })
  } else if (type === staffBy.itemClasses) {
    // One table per role and direction. Groups without item classes are left out.
    tables.push(...parts.filter(({ children }) => children.length).map((part) => ({
      title: `【${part.FieldName} - ${isRefund(part) ? '退费' : '交费'}】`,
      head: [],
      rows: part.children.map(({ FeeTypeName = '', FeeType = 0, ServeOrProduct = 0, TotaPaylMoney }) => ({ cells: [FeeTypeName, figure(TotaPaylMoney)], behind: items(part, { FeeType, ServeOrProduct }) })),
    })))
  } else {
    // A pair of takings and commission per group, in the order of `parts`, so that the rows below
    // can find theirs by index.
    const sums = parts.map(({ children }) => [sum(children.map(({ TotaPaylMoney }) => TotaPaylMoney)), sum(children.map(({ TotalCommission }) => TotalCommission))] as const)
    tables.push({
      head: ['工作身份', '项目合计', '提成合计', ''],
      rows: parts.map((part, at) => ({ cells: [`${part.FieldName} ${isRefund(part) ? '退费' : '收费'}`, ...sums[at]!.map(figure)], behind: items(part, {}) })),
      total: ['合计', figure(sum(sums.map(([money]) => money))), figure(staff.TotalMoneyCommission ?? sum(sums.map(([, commission]) => commission))), ''],
    })
  }
  return [...tables, ...salesTable(staff, type, period)]
}

/**
 * Builds one table for recharges and cards together. By sheets it has neither headings nor a
 * commission column.
 */
function salesTable({ UserID, StuffName = '', children2 = [], children3 = [] }: StaffRecord, type: number, period: string): StaffTable[] {
  const bySheets = type === staffBy.sheets
  // `listed` is the name in the title of the list's page, where it differs from the label in the
  // table.
  const row = (kind: string, isReturn: boolean, money: number | undefined, commission: number | undefined, behind: Pick<StaffRows, 'list' | 'fliter'>, listed = kind) => {
    const direction = isReturn ? '退费' : '收费'
    return {
      cells: [bySheets ? `${kind} (${direction})` : `${kind} ${direction}`, figure(money), ...(bySheets ? [] : [figure(commission)])],
      behind: { ...behind, names: [StuffName], pagetitle: `${listed} (${direction})` },
    }
  }
  // Recharges take their amount from a different field by sheets. For cards, the period applies to
  // `ReturnTime` if they were returned, otherwise to `Createtime`.
  const rows = [
    ...children2.map(({ PrepayIO = 0, TotalPrepayMoney, PrepayMoney, TotalPrepayCommission }) =>
      row(bySheets ? '预付费充值销售' : '预付费充值', Boolean(PrepayIO), bySheets ? TotalPrepayMoney : PrepayMoney, TotalPrepayCommission,
        { list: 'AchPrepay_list', fliter: { Createtime: period, PrepayIO, StuffID: UserID } }, '预付费充值')),
    ...children3.map(({ Flag = 0, TotalPayMoney, TotalPreferCommission }) =>
      row('优惠卡销售', Boolean(Flag), TotalPayMoney, TotalPreferCommission,
        { list: 'AchPrefer_list', fliter: { Flag, SaleStuffID: UserID, [Flag ? 'ReturnTime' : 'Createtime']: period } })),
  ]
  return rows.length ? [{ head: bySheets ? [] : ['类型', '合计', '提成', ''], rows }] : []
}
