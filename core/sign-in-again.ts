import { restart } from '../platform/app'
import { toast } from '../platform/dialogs'
import { pauseWaiting } from '../platform/waiting'
import { openFor } from '../platform/windows'
import { member } from './member'
import { localStorageUtils } from './storage'

/** The tokens that have expired under the user who works here, and none. */
const expired = new Set<string | null>([null])
let signingIn: Promise<boolean> | undefined

/**
 * For a request that was refused because the sign-in with this token has expired: the user signs in over the open
 * pages. True when he goes on where he was, and the request can be sent again. Anyone else starts anew.
 */
export async function signInAgain(token: string | null): Promise<boolean> {
  const isInForce = token === localStorageUtils.getParam('MEMBER_TOKEN')
  // A late answer to an earlier user's request.
  if (!isInForce && !expired.has(token)) return false
  const resume = pauseWaiting()
  try {
    if (isInForce) signingIn ??= signInOverPages().finally(() => (signingIn = undefined))
    expired.add(token)
    return await (signingIn ?? true)
  } finally {
    resume()
  }
}

async function signInOverPages(): Promise<boolean> {
  toast('登录已过期,请重新登录APP!')
  const interrupted = member.getMember()
  localStorageUtils.removeParam('MEMBER_TOKEN')
  if (!interrupted) {
    void restart(1000)
    return false
  }
  const page = { url: 'app/login', animation: 'fade-in', extras: { interrupted } } as const
  return (await openFor<boolean>(page).catch(() => undefined)) ?? false
}
