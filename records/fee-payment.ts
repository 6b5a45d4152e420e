import { accMul, add_sum, formatDecimal, NumberDiv } from '../core/money'
import type { Choice } from '../core/pickers'
import type { FeeSheet } from './fee'

/** Pay types with rules of their own; all others are the clinic's. */
export const payType = { cash: 0, prepaid: 4, points: 5, other: 9, card: 100 } as const

/** What is paid in one way. */
export interface PayRow {
  PayType: number
  PayType_Name: string
  Money: number
  /** What the server takes of the guest's points for `allotted`. */
  points?: { allotted: number; Points: number }
}

/** What a member has to pay with: his balance, and points that the clinic may take at a rate. */
export interface Account { Balance: number; PointsLeft?: number; ScoreRatioFlag?: number; ScoreRatio?: number }

export const worthOf = ({ PointsLeft = 0, ScoreRatioFlag, ScoreRatio = 0 }: Omit<Account, 'Balance'>): string =>
  formatDecimal(ScoreRatioFlag ? accMul(PointsLeft, ScoreRatio) : 0, 2)

const cut = (amount = 0) => Number(formatDecimal(amount, 2))

export const paid = (rows: readonly Pick<PayRow, 'Money'>[]): number => rows.reduce((sum, { Money }) => add_sum(sum, Money), 0)
const besidesCash = (rows: readonly PayRow[]) => paid(rows.filter(({ PayType }) => PayType !== payType.cash))
/** What is left for cash. Too much in other ways shows as too much: cash doesn't make up for it. */
const rest = (due: number, others: number) => Math.max(0, add_sum(due, -others))

type Due = Pick<FeeSheet, 'PayMoney' | 'PayTypeRows' | 'TotalFeeForPrepayPoints'>

/** What is to be paid now. */
export const dueOf = ({ PayMoney }: Pick<FeeSheet, 'PayMoney'>): number => cut(PayMoney)

/**
 * The ways to pay a sheet. The server says how much the guest's balance and points pay, and only then are they
 * offered; cash pays the rest.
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

/** The most that can be paid in one way. Cash gives way to the others; points pay no more than the server allots. */
export function mostOf(row: PayRow, rows: readonly PayRow[], due: number): number {
  const others = rows.filter(({ PayType }) => PayType !== row.PayType && PayType !== payType.cash)
  const open = add_sum(due, -paid(others))
  return row.points ? Math.min(open, row.points.allotted) : open
}

/** One amount is changed. Cash pays the rest as long as anything else is paid. */
export function withAmount(rows: readonly PayRow[], type: number, Money: number, due: number): PayRow[] {
  const changed = rows.map((row) => (row.PayType === type ? { ...row, Money } : row))
  const others = besidesCash(changed)
  if (!others) return changed
  return changed.map((row) => (row.PayType === payType.cash ? { ...row, Money: rest(due, others) } : row))
}

export const pointsPayAll = (sheet: Due, rows: readonly PayRow[]): boolean => {
  const [only, ...more] = sheet.PayTypeRows ?? []
  return only?.PayType === payType.points && !more.length && dueOf(sheet) > 0 && rows.every(({ PayType, Money }) => PayType !== payType.cash || !Money)
}

/** `PayTypeJSON`: what was paid, and how. Points go down with what they pay. */
export function paymentText(rows: readonly PayRow[], note = ''): string {
  return JSON.stringify(rows.filter(({ Money }) => Money > 0).map(({ PayType, Money, points }) => ({
    PayType,
    PayTypeNote: PayType === payType.other ? note : '',
    Money: Money.toFixed(2),
    Points: points ? NumberDiv(accMul(points.Points, Money), points.allotted, 2, true).toFixed(2) : 0,
  })))
}
