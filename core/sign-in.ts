import { currentTimes } from '../lib/dates'
import { restart } from '../platform/app'
import { stop } from '../platform/dialogs'
import { allRows } from './all-rows'
import { ask, ifGiven } from './ask'
import { standardHeaders } from './request'
import { endSignIn, signIns, type SignedInUser } from './user'
import { localStorageUtils } from './storage'
import { startViewedPatients } from './viewed-patients'

/** A login name or mobile number, and the password as typed. */
export interface Credentials {
  LoginName: string
  PasswordSalt: string
}

/** The reply to a sign-in. */
interface SignedIn extends SignedInUser {
  Token: string
  /** 0: files go to object storage, 1: to the clinic's server. */
  ServerMode: 0 | 1
  ServerName: string
  OssPath?: string
  /** A record of switches as JSON. */
  QueryFlag?: string
}

/** The saved sign-in, from protected storage. */
export const savedSignIn = (): Partial<Credentials> => localStorageUtils.getParam<Credentials>('LoginData', 'json')

const saveSignIn = (data: Credentials): void => localStorageUtils.setParam('LoginData', JSON.stringify(data))

/**
 * Whether a user belongs to an organisation, as far as the server tells. Asks from their own one, because the server refuses all
 * requests from others.
 */
async function belongsTo(asked: number, { UserID, OrgID }: SignedInUser): Promise<boolean> {
  if (asked === OrgID) return true
  const headers = { ...standardHeaders(), CurrentOrgID: String(OrgID) }
  const own = await ifGiven(allRows(ask, 'OrgList', { UserID }, { headers, quiet: 'refused' }))
  return !own || own.some(({ ID }) => ID === asked)
}

/**
 * Signs in at the clinic's server and stores the user with their own organisation. `before`: the previous user. If they return
 * to open pages, they stay in the current organisation, unless they no longer belong to it. The app restarts for another user
 * or organisation.
 */
export async function signIn({ LoginName, PasswordSalt }: Credentials, before?: SignedInUser, hasPages = false): Promise<void> {
  const { data } = await ask<SignedIn>('Login', { LoginName, PasswordSalt })
  if (!data.Token) stop()
  // The token goes to protected storage only.
  const { Token, ...user } = data
  const { ServerMode, ServerName, OssPath, QueryFlag } = user
  const isBack = before?.UserID === user.UserID
  const { getParam, setParam, removeParam } = localStorageUtils

  setParam('MEMBER_TOKEN', Token)
  const { OrgID, OrgName } = isBack && hasPages && await belongsTo(before.OrgID, user) ? before : user
  setParam('MEMBER', JSON.stringify({ ...user, OrgID, OrgName, CurrentOrgID: OrgID, CurrentOrgName: OrgName }))
  setParam('CURRENT_OrgID', OrgID)
  // The demonstration's account isn't the user's own.
  if (getParam('Formal_User')) saveSignIn({ LoginName, PasswordSalt })
  else removeParam('LoginData')
  // The stored path stays if the reply has none.
  setParam('OssPath', OssPath)
  setParam('ServerFile', JSON.stringify({ ServerMode, ServerName, OssPath: getParam('OssPath') }))
  signIns.value++
  startViewedPatients()
  setParam('QueryFlag', QueryFlag)
  setParam('loginTime', currentTimes())
  if (before && !(isBack && before.OrgID === OrgID)) await restart()
}

/** After a change of the password. The user types the new one at the next sign-in. */
export function forgetPassword(): void {
  endSignIn()
  changeSaved({ PasswordSalt: '' })
}

/** After a change of the mobile number, which is also the login name. */
export const renameSignIn = (LoginName: string): void => changeSaved({ LoginName })

function changeSaved(change: Partial<Credentials>) {
  const saved = savedSignIn()
  if (saved.LoginName) localStorageUtils.setParam('LoginData', JSON.stringify({ ...saved, ...change }))
}
