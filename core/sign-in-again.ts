import { watch } from 'vue'
import { complain } from '../platform/dialogs'
import { noWindow, openWindows, topWindow } from '../platform/page-window'
import { pauseWaiting } from '../platform/waiting'
import { findWindow } from '../platform/windows'
import { endSignIn, isSignedIn, storedUser } from './user'
import { openFor } from './open-page'
import { localStorageUtils } from './storage'

/** The user's expired tokens. `null` stands for requests that began after the last one was removed. */
const expired = new Set<string | null>([null])
let signingIn: Promise<boolean> | undefined

/** Whether the user has to sign in again. Until then nobody may work in their name. */
export const isLocked = (): boolean => signingIn !== undefined

const tellExpired = (): unknown => complain('登录已过期,请重新登录APP!')

/**
 * Lets the user sign in over the open pages after the server has refused their token. True if they continue there and the
 * request can be repeated. The app restarts for another user.
 */
export async function signInAgain(token: string | null, tell = tellExpired): Promise<boolean> {
  const isInForce = token === localStorageUtils.getParam('MEMBER_TOKEN')
  // A late reply to another user's request.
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
  // The sign-in page is already open after a deliberate end of the sign-in.
  if (!isSignedIn() && findWindow('login') !== noWindow) return false
  endSignIn()
  await tell()
  const page = { url: 'app/login', animation: 'fade-in', extras: { before: storedUser() } } as const
  const answer = openFor(page, topWindow()).catch(() => undefined)
  const login = findWindow('login')
  // A page that the user had just opened may arrive later. It stays below.
  const end = watch(topWindow, ({ opener }) => openWindows.indexOf(opener) < openWindows.indexOf(login) && login.show())
  return (await answer.finally(end)) ?? false
}
