/*
 * Turns records into the rows of a report. `figures` splits them by one field, lets the caller
 * reduce each group to a row, and pages the rows last.
 */
import { day } from './clock'
import type { Call } from './operation'
import { page } from './query'
import { costOf } from './shelf'

/** The default range of lists. */
export const today = ({ clinic }: Call): string => `${day(clinic.now())} - ${day(clinic.now())}`

/** Groups records and returns one row per group. */
export function figures<Row extends { TotalPrice: number }>(
  { params }: Call, found: readonly Row[], by: keyof Row, figure: (rows: readonly [Row, ...Row[]]) => object,
) {
  // Groups keep the order in which their values first occur, and none is empty.
  const groups = [...new Set(found.map((row) => row[by]))].map((value) => found.filter((row) => row[by] === value))
  const items = groups.map((rows) => figure(rows as [Row, ...Row[]]))
  // The count and the total cover all pages, not just the returned one.
  return { data: { items: page(items, params.page, params.rows) }, records: items.length, AllTotalMoney: costOf(found) }
}
