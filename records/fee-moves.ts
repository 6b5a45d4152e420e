import { sheetState, type FeeSheet } from './fee'
import type { visit } from './visit'

const { open, submitted, paying, settled } = sheetState

/** The verbs of `FeeUpdate`, which take a sheet from one state to the next. */
export const feeMoves = {
  submit: { PayDirection: 1, from: open, to: submitted },
  withdraw: { PayDirection: 10, from: submitted, to: open },
  checkOut: { PayDirection: 12, from: submitted, to: paying },
  /** A card sheet is settled without a payment. */
  useCard: { PayDirection: 13, from: submitted, to: settled },
  stopPaying: { PayDirection: 21, from: paying, to: submitted },
  settle: { PayDirection: 23, from: paying, to: settled },
  /** Undoes a settlement. */
  reopen: { PayDirection: 30, from: settled, to: open },
} as const

export type FeeMove = keyof typeof feeMoves

/** What a move sends beside the sheet's ID. */
interface MoveFields {
  submit: Pick<FeeSheet, 'TotalFee' | 'PayMoney' | 'LeftMoney' | 'PayNote'>
  withdraw: object
  /** A refund sheet sends its total as well. */
  checkOut: Pick<FeeSheet, 'PayMoney' | 'LeftMoney'> & Partial<Pick<FeeSheet, 'TotalFee'>>
  useCard: Pick<FeeSheet, 'PayTime'>
  stopPaying: object
  settle: Pick<FeeSheet, 'PayNote' | 'PayTime'> & { PayTypeJSON: string }
  reopen: object
}

export type MoveArguments<Move extends FeeMove> = object extends MoveFields[Move] ? [] : [MoveFields[Move]]

export const moveParams = <Move extends FeeMove>(ID: number, move: Move, ...[fields]: MoveArguments<Move>) =>
  ({ ID, PayDirection: feeMoves[move].PayDirection, ...fields })

/** `FeeNew` for a guest's visit: the sheet takes over who took part in it. */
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
/** `FeeNew` for what a settled sheet left open, and for money that is given back for it. */
export const makeUpSheet = (LeftMoneySheetID: number) => ({ IsPayLeftMoney: 1, LeftMoneySheetID })
export const refundSheet = (ReturnMoneySheetID: number) => ({ PayIO: 1, ReturnMoneySheetID })
