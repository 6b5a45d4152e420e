import { shallowRef } from 'vue'
import { asNumber } from '../lib/values'
import { restart } from '../platform/app'
import { Handled } from '../platform/handled'
import { hiddenNumber } from '../records/people'
import { hasRight, type Rights } from '../records/rights'
import { clearStorageKeys, localStorageUtils } from './storage'

/** The signed-in user as returned by the sign-in, with the current organisation. */
export interface SignedInUser {
  UserID: number
  UserName: string
  OrgID: number
  OrgName: string
  CurrentOrgID: number
  CurrentOrgName: string
  CurrentDepartmentID?: number
  [field: string]: unknown
}

/** A copy of the stored user. It stays when a sign-in expires. */
export function storedUser(): SignedInUser | undefined {
  const user = Object.entries(localStorageUtils.getParam<SignedInUser>('MEMBER', 'json'))
  // Earlier versions stored ids as texts.
  return user.length ? Object.fromEntries(user.map(([name, value]) => [name, /(User|Org)ID$/.test(name) ? asNumber(value) : value])) as SignedInUser : undefined
}

export const isSignedIn = (): boolean => Boolean(storedUser() && localStorageUtils.getParam('MEMBER_TOKEN'))

/** The user's rights, and whether the organisation registers guests at the front desk. */
export const storedRights = (): Rights & { Register?: number } => localStorageUtils.getParam('GetAuth', 'json')

/** Signs out and restarts the app. */
export function signOut(everything = false): Promise<void> {
  clearStorageKeys(everything)
  return restart(500)
}

/** The signed-in user. Throws if there is none, e.g. while the app restarts after an expired sign-in. */
export function signedIn(): SignedInUser {
  const user = storedUser()
  if (!user) throw new Handled('nobody is signed in')
  return user
}

/** Changes the stored record of the signed-in user. */
export const changeUser = (change: Partial<SignedInUser>): void =>
  localStorageUtils.setParam('MEMBER', JSON.stringify({ ...signedIn(), ...change }))

/** Rises with each sign-in. The addresses of files contain its token. */
export const signIns = shallowRef(0)

/** Ends the sign-in. The user's record stays, so that open pages still know whose they are. */
export const endSignIn = (): void => localStorageUtils.removeParam('MEMBER_TOKEN')

/** A member's phone number, masked for users without the right to see guests' numbers. */
export const memberNumber = (Mobile?: string): string | undefined =>
  (Mobile && !hasRight(storedRights(), 'ViewMobile') ? hiddenNumber(Mobile) : Mobile)
