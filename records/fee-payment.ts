import { accMul, add_sum, formatDecimal, NumberDiv } from '../lib/money'
import type { Choice } from '../lib/pickers'
import type { FeeSheet } from './fee'

/** The payment methods with special rules. The clinic defines the others. */
export const payType = { cash: 0, prepaid: 4, points: 5, other: 9, card: 100 } as const

/** The amount paid by one method. */
export interface PayRow {
  PayType: number
  PayType_Name: string
  Money: number
  /** The amount as the user typed it, e.g. "20.50". */
  typed?: string
  /** The points that the server deducts for the amount `allotted`. */
  points?: { allotted: number; Points: number }
}

/** A member's means of payment: the balance, and points at the clinic's exchange rate. */
export interface Account { Balance: number; PointsLeft?: number; ScoreRatioFlag?: number; ScoreRatio?: number }

export const worthOf = ({ PointsLeft = 0, ScoreRatioFlag, ScoreRatio = 0 }: Omit<Account, 'Balance'>): string =>
  formatDecimal(ScoreRatioFlag ? accMul(PointsLeft, ScoreRatio) : 0, 2)

const cut = (amount = 0) => Number(formatDecimal(amount, 2))

export const paid = (rows: readonly Pick<PayRow, 'Money'>[]): number => rows.reduce((sum, { Money }) => add_sum(sum, Money), 0)
const besidesCash = (rows: readonly PayRow[]) => paid(rows.filter(({ PayType }) => PayType !== payType.cash))
/** The remaining amount for cash. Not negative, so that overpayment by other methods stays visible. */
const rest = (due: number, others: number) => Math.max(0, add_sum(due, -others))

type Due = Pick<FeeSheet, 'PayMoney' | 'PayTypeRows' | 'TotalFeeForPrepayPoints'>

/** The amount due now. */
export const dueOf = ({ PayMoney }: Pick<FeeSheet, 'PayMoney'>): number => cut(PayMoney)

/**
 * The payment methods for a sheet. Balance and points are only offered if the server allots an amount to them. Cash covers
 * the rest.
 */
export function payRows(sheet: Due, payTypes: readonly Choice<number>[]): PayRow[] {
  const allotted = (type: number) => sheet.PayTypeRows?.find(({ PayType, Money }) => PayType === type && Money > 0)
  return payTypes.flatMap(({ value: PayType, text: PayType_Name }): PayRow | [] => {
    if (PayType === payType.card) return []
    if (PayType === payType.cash) {
      return { PayType, PayType_Name, Money: rest(dueOf(sheet), sheet.PayTypeRows?.length ? cut(sheet.TotalFeeForPrepayPoints) : 0) }
    }
    if (PayType !== payType.prepaid && PayType !== payType.points) return { PayType, PayType_Name, Money: 0 }
    const given = allotted(PayType)
    if (!given) return []
    const Money = cut(given.Money)
    const Points = cut(given.Points)
    return { PayType, PayType_Name, Money, ...(Points > 0 && { points: { allotted: Money, Points } }) }
  })
}

/** The maximum amount for a method. Cash yields to the other methods. Points can't exceed the allotted amount. */
export function mostOf(row: PayRow, rows: readonly PayRow[], due: number): number {
  const others = rows.filter(({ PayType }) => PayType !== row.PayType && PayType !== payType.cash)
  const open = add_sum(due, -paid(others))
  return row.points ? Math.min(open, row.points.allotted) : open
}

/** Changes one amount. Cash covers the rest if anything else is paid. */
export function withAmount(rows: readonly PayRow[], type: number, typed: string, due: number): PayRow[] {
  const changed = rows.map((row) => (row.PayType === type ? { ...row, Money: Number(typed), typed } : row))
  const others = besidesCash(changed)
  if (!others) return changed
  return changed.map((row) => (row.PayType === payType.cash ? { ...row, Money: rest(due, others), typed: undefined } : row))
}

export const pointsPayAll = (sheet: Due, rows: readonly PayRow[]): boolean => {
  const [only, ...more] = sheet.PayTypeRows ?? []
  return only?.PayType === payType.points && !more.length && dueOf(sheet) > 0 && rows.every(({ PayType, Money }) => PayType !== payType.cash || !Money)
}

/**
 * `PayTypeJSON`: the payments by method. Amounts are texts, except for cash that covers the rest. Points are reduced in
 * proportion to their amount.
 */
export function paymentText(rows: readonly PayRow[], note = ''): string {
  const isRest = (type: number) => type === payType.cash && besidesCash(rows) > 0
  return JSON.stringify(rows.filter(({ Money }) => Money > 0).map(({ PayType, Money, typed = String(Money), points }) => ({
    PayType,
    PayTypeNote: PayType === payType.other ? note : '',
    Money: isRest(PayType) ? Money : typed,
    Points: points ? NumberDiv(accMul(points.Points, Money), points.allotted, 2, true).toFixed(2) : 0,
  })))
}
