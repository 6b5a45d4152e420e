/*
 * Defines the table of assistants' earnings per treatment and turns its rows into figures for
 * display, either for one row or summed over all rows of an assistant. Both functions go through
 * `figures`, so their results line up column by column.
 */
import { add_sum, formatPrice } from '../lib/money'
import { table } from './table'

/** An assistant's earnings for one treatment. */
const assistantPerformance = { UserID: 0, DoctorID: 0, PerformanceID: 0, ServerRecordID: 0, PerformanceValue: 0, PointsFee: 0 }

export const tables = {
  assistantPerformances: table('AidPersonPerformance', assistantPerformance, {
    verbs: ['List', 'New', 'Delete'], takes: { List: ['StartEndDate'] }, adds: { User: '' },
  }),
}

interface Earned { PerformanceID: number; PerformanceName?: string; Num?: number; PerformanceValue?: number; PointsFee?: number }

/** The figures of one assistant. */
export interface AssistantRecord { UserID: number; StuffName?: string; children?: readonly Earned[] }

/**
 * The order here is the order of the returned numbers.
 */
const figures = ['Num', 'PerformanceValue', 'PointsFee'] as const

/** The count, the points and the amount. */
export const earned = (row: Earned): number[] => figures.map((name) => formatPrice(row[name] ?? 0))

/**
 * Missing figures count as 0, and an assistant without `children` has sums of 0.
 */
export const earnedInAll = ({ children = [] }: AssistantRecord): number[] =>
  figures.map((name) => formatPrice(formatPrice(children.reduce<number>((total, row) => add_sum(total, row[name] ?? 0), 0), 3)))
