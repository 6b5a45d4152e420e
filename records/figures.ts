/** `TimeStaticsChoice`: one sum over the whole time, or a row for each of its days, months or years. */
export const grouping = { whole: 0, days: 1, months: 2, years: 3 } as const

/** "2026-03" as the range that lists are asked by: 2026-03-00 - 2026-03-00. */
export function rangeOf(period: string): string {
  const day = period.padEnd(10, '-00')
  return `${day} - ${day}`
}

/** What a list behind a figure belongs to: 【按技师统计】【2026-03】. No part of it breaks in the middle. */
export const heading = (...parts: readonly unknown[]) => parts.filter(Boolean).map((part) => `【${part}】`) as [string, ...string[]]

/** A column of figures: one value that the records were counted by. */
export interface FigureColumn {
  /** "rowTotal" holds the rows' sums, one with "time" in its name what the rows stand for. */
  name: string
  realName: string
  /** 1: the value has a code, `val`. */
  type?: number
  val?: number | string
  /** "-" under the times. */
  colTotal: number | string
  /** One cell a row. */
  cols?: readonly (number | string)[]
}

/** What the list behind a count is asked for: a value's records in a time, or those of one of its days, months or years. */
export function behindCount(
  { infoParam = '', timePart = 'Createtime' }: { infoParam?: string; timePart?: string },
  { type, steps, period }: { type: number; steps: number; period: string },
  StaticsKey: unknown,
): Record<string, unknown> {
  // Without a key the list would show everybody's.
  return { TimeStaticsChoice: steps, [infoParam]: type, StaticsKey: StaticsKey ?? '', ...(steps === grouping.whole && { [timePart]: period }) }
}

/** One that is no time and no sum of others. */
interface CountedColumn extends FigureColumn { colTotal: number; cols?: readonly number[] }

export const holdsTimes = ({ name }: FigureColumn): boolean => /[Tt]ime/.test(name)
export const holdsTotals = ({ name }: FigureColumn): boolean => name === 'rowTotal'
export const isCounted = (column: FigureColumn): column is CountedColumn => !holdsTimes(column) && !holdsTotals(column)

/** What was counted, the largest first. */
export const bySize = (columns: readonly FigureColumn[]): CountedColumn[] => columns.filter(isCounted).toSorted((one, other) => other.colTotal - one.colTotal)

/** Without the columns and rows in which there is nothing. */
export function withoutNothing(columns: readonly FigureColumn[]): FigureColumn[] {
  const left = columns.filter(({ colTotal }) => colTotal)
  if (left.every(holdsTimes)) return []
  const sums = left.find(holdsTotals)?.cols
  return sums ? left.map((column) => ({ ...column, cols: column.cols?.filter((_cell, row) => sums[row]) })) : left
}

export interface ChartData {
  labels: string[]
  series: { name: string; values: number[] }[]
}

/** The values' sums, or their course over days, months or years where there is one. */
export function chartData(columns: readonly FigureColumn[], { overTime }: { overTime: boolean }): ChartData {
  const counted = columns.filter(isCounted)
  const times = overTime ? columns.find(holdsTimes)?.cols : undefined
  if (times) return { labels: times.map(String), series: counted.map(({ realName: name, cols = [] }) => ({ name, values: cols.map((figure) => figure ?? 0) })) }
  return { labels: counted.map(({ realName }) => realName), series: [{ name: '合计', values: counted.map(({ colTotal }) => colTotal) }] }
}
