import { complain } from '../platform/dialogs'
import { noWindow } from '../platform/page-window'
import { pauseWaiting } from '../platform/waiting'
import { findWindow } from '../platform/windows'
import { endSignIn, member } from './member'
import { openFor } from './open-page'
import { localStorageUtils } from './storage'

/** Tokens of this user's that have expired. `null` stands for requests that began after the last one was dropped. */
const expired = new Set<string | null>([null])
let signingIn: Promise<boolean> | undefined

/** Until the user has signed in again, whoever holds the phone may not work in his name. */
export const isLocked = (): boolean => signingIn !== undefined

const tellExpired = (): unknown => complain('登录已过期,请重新登录APP!')

/**
 * For a sign-in that counts no longer, as a request refused with its token shows: the user signs in over the open
 * pages. True when he goes on where he was, and the request can be sent again. For anyone else the app starts anew.
 */
export async function signInAgain(token: string | null, tell = tellExpired): Promise<boolean> {
  const isInForce = token === localStorageUtils.getParam('MEMBER_TOKEN')
  // A late answer to an earlier user's request.
  if (!isInForce && !expired.has(token)) return false
  const resume = pauseWaiting()
  try {
    if (isInForce) signingIn ??= signInOverPages(tell).finally(() => (signingIn = undefined))
    expired.add(token)
    return await (signingIn ?? true)
  } finally {
    resume()
  }
}

async function signInOverPages(tell: () => unknown): Promise<boolean> {
  // He has left, and signs in by himself.
  if (!member.isLogin() && findWindow('login') !== noWindow) return false
  endSignIn()
  await tell()
  const page = { url: 'app/login', animation: 'fade-in', extras: { before: member.getMember() } } as const
  return (await openFor(page).catch(() => undefined)) ?? false
}
