/** `TimeStaticsChoice`: one total, or a row per day, month or year. */
const grouping = { whole: 0, days: 1, months: 2, years: 3 } as const
/** The head of these rows. */
export const timeHeads = ['', '日期', '月份', '年份'] as const

/** Converts "2026-03" to the range that lists use: 2026-03-00 - 2026-03-00. */
export function monthRange(period: string): string {
  const day = period.padEnd(10, '-00')
  return `${day} - ${day}`
}

/** The heading of a list behind a figure, e.g. 【按技师统计】【2026-03】. Its parts don't wrap internally. */
export const heading = (...parts: readonly unknown[]) => parts.filter(Boolean).map((part) => `【${part}】`) as [string, ...string[]]

/** A column of a statistic: the counts for one value. */
export interface FigureColumn {
  /** "rowTotal" is the column of totals. A name with "time" is the column of row headings. */
  name: string
  realName: string
  /** 1: the value has a code in `val`. */
  type?: number
  val?: number | string
  /** "-" for the column of row headings. */
  colTotal: number | string
  /** One cell per row. */
  cols?: readonly (number | string)[]
}

/** The parameters of the list behind a count: a value's records in a period, or within a day, month or year of it. */
export function behindCount(
  { infoParam = '', timePart = 'Createtime' }: { infoParam?: string; timePart?: string },
  { type, groupedBy, period }: { type: number; groupedBy: number; period: string },
  StaticsKey: unknown,
): Record<string, unknown> {
  // Without a key the list would contain all records.
  return { TimeStaticsChoice: groupedBy, [infoParam]: type, StaticsKey: StaticsKey ?? '', ...(groupedBy === grouping.whole && { [timePart]: period }) }
}

/** A column of counts, i.e. neither headings nor totals. */
interface CountedColumn extends FigureColumn { colTotal: number; cols?: readonly number[] }

export const holdsTimes = ({ name }: FigureColumn): boolean => /[Tt]ime/.test(name)
export const holdsTotals = ({ name }: FigureColumn): boolean => name === 'rowTotal'
export const isCounted = (column: FigureColumn): column is CountedColumn => !holdsTimes(column) && !holdsTotals(column)

/** Removes empty columns and rows. */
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

/** The chart's data: the totals per value, or their development over time. */
export function chartData(columns: readonly FigureColumn[], { overTime }: { overTime: boolean }): ChartData {
  const counted = columns.filter(isCounted)
  const times = overTime ? columns.find(holdsTimes)?.cols : undefined
  if (times) return { labels: times.map(String), series: counted.map(({ realName: name, cols = [] }) => ({ name, values: cols.map((figure) => figure ?? 0) })) }
  return { labels: counted.map(({ realName }) => realName), series: [{ name: '合计', values: counted.map(({ colTotal }) => colTotal) }] }
}
