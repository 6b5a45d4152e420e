import { post } from './books'
import type { Clinic } from './clinic'
import { dateTime } from './clock'
import { linesIn } from './known'
import { Refusal, type Call } from './operation'
import type { Row, Table } from './table'

interface Goods { ProductID: number; Num: number }

function held(clinic: Clinic, OrgID: number, ProductID: number) {
  return clinic.stocks.rows.find((one) => one.OrgID === OrgID && one.ProductID === ProductID) ?? clinic.stocks.add({ OrgID, ProductID })
}

/** Changes the stock of an organisation. Negative numbers are removed. Applies all changes, or none if a quantity would become negative. */
export function moveGoods(clinic: Clinic, { OrgID }: { OrgID: number }, goods: readonly Goods[]): void {
  post(goods.map(({ ProductID, Num }) => [held(clinic, OrgID, ProductID), 'Quantity', Num, `${clinic.products.find(ProductID)?.ProductName}的库存不足！`]))
}

export const taken = (goods: readonly Goods[]): Goods[] => goods.map(({ ProductID, Num }) => ({ ProductID, Num: -Num }))

/** The fields of a voided document: the reason and the user. */
export function voidMembers({ clinic, user, params }: Call) {
  if (!params.ToVoidNote?.trim()) throw new Refusal('您还未输入原因')
  return { ToVoidNote: params.ToVoidNote, ToVoider: user.ID, ToVoidTime: dateTime(clinic.now()) }
}

/**
 * Replaces the items of a document by those in a text; an empty text removes them. Without the parameter they stay. Items with
 * the same `goods` keep their ID and the fields that the text leaves out. `names`: fields that have another name in the text.
 */
export function takeLines<Line extends object>(
  call: Call, parameter: string, table: Table<Line>, document: Partial<Row<Line>>, goods: keyof Row<Line>, names: Readonly<Record<string, string>> = {},
): void {
  if (call.params[parameter] === undefined) return
  const isOwn = (line: Row<Line>) => Object.entries(document).every(([name, value]) => line[name as keyof Line] === value)
  const before = table.rows.filter(isOwn)
  table.replace(isOwn, linesIn(call, parameter, { ...table.blank, ...names }).map((line) => ({
    ...before.find((one) => one[goods] === Number((line as Row<Line>)[goods])),
    ...table.read(Object.fromEntries(Object.entries(line).map(([name, value]) => [names[name] ?? name, String(value)]))),
    ...document,
  })))
}

/** The total cost, in fractions of a cent. */
export const costOf = (rows: readonly { TotalPrice: number }[]): number =>
  rows.reduce((total, { TotalPrice }) => total + Math.round(TotalPrice * 1000), 0) / 1000

/** Restores the items if the work is refused. */
export function whole<Line extends object, Result>(lines: Table<Line>, work: () => Result): Result {
  const before = lines.rows.map((line) => ({ ...line }))
  try {
    return work()
  } catch (error) {
    lines.replace(() => true, before)
    throw error
  }
}
