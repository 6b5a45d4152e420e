import { restart } from '../platform/app'
import { Told } from '../platform/told'
import { hiddenNumber } from '../records/people'
import { hasRight, type Rights } from '../records/rights'
import { asNumber } from '../lib/values'
import { clearStorageKeys, localStorageUtils } from './storage'

/** The signed-in user as returned by the sign-in, with the current organisation. */
export interface Member {
  UserID: number
  UserName: string
  OrgID: number
  OrgName: string
  CurrentOrgID: number
  CurrentOrgName: string
  CurrentDepartmentID?: number
  [field: string]: unknown
}

/** The user's rights, and whether the organisation registers guests at the front desk. */
export type MemberRights = Rights & { Register?: number }

export const member = {
  isLogin: (): boolean => Boolean(member.getMember() && localStorageUtils.getParam('MEMBER_TOKEN')),
  /** A copy of the signed-in user's record. Store it again after changes. */
  getMember(): Member | undefined {
    const user = Object.entries(localStorageUtils.getParam<Member>('MEMBER', 'json'))
    // Earlier versions stored ids as texts.
    return user.length ? Object.fromEntries(user.map(([name, value]) => [name, /(User|Org)ID$/.test(name) ? asNumber(value) : value])) as Member : undefined
  },
  GetAuth: (): MemberRights => localStorageUtils.getParam<MemberRights>('GetAuth', 'json'),
  clearStorageKeys,
  /** Signs out and restarts the app. */
  memberLogout(everything = false): Promise<void> {
    clearStorageKeys(everything)
    return restart(500)
  },
}

/** The signed-in user. Throws if there is none, e.g. while the app restarts after an expired sign-in. */
export function signedIn(): Member {
  const user = member.getMember()
  if (!user) throw new Told('nobody is signed in')
  return user
}

/** Changes the stored record of the signed-in user. */
export const changeMember = (change: Partial<Member>): void =>
  localStorageUtils.setParam('MEMBER', JSON.stringify({ ...signedIn(), ...change }))

/** Ends the sign-in. The user's record stays, so that open pages still know whose they are. */
export const endSignIn = (): void => localStorageUtils.removeParam('MEMBER_TOKEN')

/** A member's phone number, masked for users without the right to see guests' numbers. */
export const memberNumber = (Mobile?: string): string | undefined =>
  (Mobile && !hasRight(member.GetAuth(), 'ViewMobile') ? hiddenNumber(Mobile) : Mobile)
