import type { Params } from './catalogue'
import { sheetState, type FeeSheet } from './fee'
import type { visit } from './visit'

const { open, submitted, paying, settled } = sheetState

/** The actions of `FeeUpdate` that change a sheet's state. */
export const feeMoves = {
  submit: { PayDirection: 1, from: open, to: submitted },
  withdraw: { PayDirection: 10, from: submitted, to: open },
  checkOut: { PayDirection: 12, from: submitted, to: paying },
  /** Settles a card sheet without a payment. */
  useCard: { PayDirection: 13, from: submitted, to: settled },
  stopPaying: { PayDirection: 21, from: paying, to: submitted },
  settle: { PayDirection: 23, from: paying, to: settled },
  /** Cancels a settlement. */
  reopen: { PayDirection: 30, from: settled, to: open },
} as const

export type FeeMove = keyof typeof feeMoves

/** The parameters of each action besides the sheet's ID. */
interface MoveFields {
  submit: Pick<FeeSheet, 'TotalFee' | 'PayMoney' | 'LeftMoney' | 'PayNote'>
  withdraw: object
  /** Refund sheets also send their total. */
  checkOut: Pick<FeeSheet, 'PayMoney' | 'LeftMoney'> & Partial<Pick<FeeSheet, 'TotalFee'>>
  useCard: Pick<FeeSheet, 'PayTime'>
  stopPaying: object
  settle: Pick<FeeSheet, 'PayNote' | 'PayTime'> & { PayTypeJSON: string }
  reopen: object
}

export type MoveArguments<Move extends FeeMove> = object extends MoveFields[Move] ? [] : [MoveFields[Move]]

export const moveParams = <Move extends FeeMove>(ID: number, move: Move, ...[fields]: MoveArguments<Move>) =>
  ({ ID, PayDirection: feeMoves[move].PayDirection, ...fields })

export interface Moved extends Partial<Pick<FeeSheet, 'PayFlag' | 'PayMoney' | 'LeftMoney' | 'Checker'>> {
  /** The payments of a settled sheet, if known. */
  payments?: readonly { PayType?: number; Money: number }[]
}

/**
 * Whether an action without a reply has succeeded, judged by the sheet's current state. Another user may have moved the
 * sheet instead: then the cashier, the amounts or the payments differ.
 */
export function hasMoved(move: FeeMove, sent: Params, { PayFlag = 0, Checker, payments, ...sheet }: Moved, UserID: number): boolean {
  const { from, to } = feeMoves[move]
  if (to < from ? PayFlag >= from : PayFlag < to) return false
  if (PayFlag !== to) return true
  if (to === paying && Checker && Checker !== UserID) return false
  const paid = JSON.parse(String(sent.PayTypeJSON ?? '[]')) as { PayType: number; Money: string }[]
  return (['PayMoney', 'LeftMoney'] as const).every((name) => !(name in sent) || Number(sheet[name] ?? 0) === Number(sent[name]))
    && (!payments || paid.every((one) => payments.some(({ PayType = one.PayType, Money }) => PayType === one.PayType && Money === Number(one.Money))))
}

/** The parameters of `FeeNew` for a visit. The sheet copies the employees from it. */
export const visitSheet = (visited: Omit<typeof visit, 'RecordTime'> & { ID: number }, FeeSheetType: number) => ({
  FeeSheetType,
  PatientID: visited.PatientID,
  ServerRecordID: visited.ID,
  PreferID: 0,
  PayIO: 0,
  DoctorID: visited.DoctorID,
  DepartmentID: visited.DepartmentID,
  Nurse1ID: visited.AidNurse1ID,
  Nurse2ID: visited.AidNurse2ID,
  NegotiatorID: visited.NegotiatorID,
  ReferralID: visited.ReferralID,
})
/** The parameters of `FeeNew` for a payment of arrears, or for a refund of a settled sheet. */
export const makeUpSheet = (LeftMoneySheetID: number) => ({ IsPayLeftMoney: 1, LeftMoneySheetID })
export const refundSheet = (ReturnMoneySheetID: number) => ({ PayIO: 1, ReturnMoneySheetID })
