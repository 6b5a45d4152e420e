import { currentTimes } from '../lib/dates'
import { restart } from '../platform/app'
import { stop } from '../platform/dialogs'
import { ask } from './ask'
import { endSignIn, type SignedInUser } from './user'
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
 * Signs in at the clinic's server and stores the user. `before`: the user whose pages are open. They stay in their current
 * organisation; for another user the app restarts.
 */
export async function signIn({ LoginName, PasswordSalt }: Credentials, before?: SignedInUser): Promise<void> {
  const { data } = await ask<SignedIn>('Login', { LoginName, PasswordSalt })
  if (!data.Token) stop()
  // The token goes to protected storage only.
  const { Token, ...user } = data
  const { ServerMode, ServerName, OssPath, QueryFlag } = user
  const isBack = before?.UserID === user.UserID
  const { OrgID, OrgName } = isBack ? before : user
  const { getParam, setParam, removeParam } = localStorageUtils

  setParam('MEMBER_TOKEN', Token)
  setParam('MEMBER', JSON.stringify({ ...user, OrgID, OrgName, CurrentOrgID: OrgID, CurrentOrgName: OrgName }))
  setParam('CURRENT_OrgID', OrgID)
  // The demonstration's account isn't the user's own.
  if (getParam('Formal_User')) saveSignIn({ LoginName, PasswordSalt })
  else removeParam('LoginData')
  // The stored path stays if the reply has none.
  setParam('OssPath', OssPath)
  setParam('ServerFile', JSON.stringify({ ServerMode, ServerName, OssPath: getParam('OssPath') }))
  startViewedPatients()
  setParam('QueryFlag', QueryFlag)
  setParam('loginTime', currentTimes())
  if (before && !isBack) await restart()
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
