import { add_sum } from '../core/money'

export function sum<Row>(rows: readonly Row[], amount: (row: Row) => number): number {
  return rows.reduce((total, row) => add_sum(total, amount(row)), 0)
}
