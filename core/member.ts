import { restart } from '../platform/app'
import { Told } from '../platform/told'
import { hiddenNumber } from '../records/people'
import { hasRight, type Rights } from '../records/rights'
import { asNumber } from './values'
import { clearStorageKeys, localStorageUtils } from './storage'

/** The signed-in user, as the server answered the sign-in, and the organisation he works in now. */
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

/** The user's rights, and whether his organisation registers its guests at the front desk. */
export type MemberRights = Rights & { Register?: number }

export const member = {
  isLogin: (): boolean => Boolean(member.getMember() && localStorageUtils.getParam('MEMBER_TOKEN')),
  /** A copy of the signed-in user's record. Whoever changes it stores it again. */
  getMember(): Member | undefined {
    const user = Object.entries(localStorageUtils.getParam<Member>('MEMBER', 'json'))
    // Who signed in with an earlier version has his ids stored as texts.
    return user.length ? Object.fromEntries(user.map(([name, value]) => [name, /(User|Org)ID$/.test(name) ? asNumber(value) : value])) as Member : undefined
  },
  GetAuth: (): MemberRights => localStorageUtils.getParam<MemberRights>('GetAuth', 'json'),
  clearStorageKeys,
  /** Signs out: the app starts again without a user. */
  memberLogout(everything = false): Promise<void> {
    clearStorageKeys(everything)
    return restart(500)
  },
}

/** For pages that only open with a user signed in. One that starts while an expired sign-in ends the app goes no further. */
export function signedIn(): Member {
  const user = member.getMember()
  if (!user) throw new Told('nobody is signed in')
  return user
}

/** Changes what is kept of the signed-in user. */
export const changeMember = (change: Partial<Member>): void =>
  localStorageUtils.setParam('MEMBER', JSON.stringify({ ...signedIn(), ...change }))

/** Nobody is signed in any more. Whose pages are open is still known. */
export const endSignIn = (): void => localStorageUtils.removeParam('MEMBER_TOKEN')

/** The number of a member of the clinic's, beside his guest's, which the server hides from whoever may not see it. */
export const memberNumber = (Mobile?: string): string | undefined =>
  (Mobile && !hasRight(member.GetAuth(), 'ViewMobile') ? hiddenNumber(Mobile) : Mobile)
