import type { ListedRight } from './right-groups'

/** The rights that employees can have. The server sends 1 for granted ones. */
export type Right =
  | ListedRight
  // Derived by the app after the sign-in
  | 'Doctor_Register'
  | 'RegisterRecordCenter_Register'
  /** Granted to everybody. */
  | 'nomaldefault'

/** The signed-in user's rights as sent by the server. 1: granted. */
export type Rights = Partial<Record<Right, number | string>>

/** The user who views a record or list, and their current organisation. */
export interface Viewer {
  user: { UserID: number }
  rights: Rights
  orgID: number
}

export function hasRight(rights: Rights, right: Right | undefined): boolean {
  return right !== undefined && Number(rights[right]) === 1
}
