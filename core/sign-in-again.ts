import { restart } from '../platform/app'
import { complain } from '../platform/dialogs'
import { pauseWaiting } from '../platform/waiting'
import { member } from './member'
import { openFor } from './open-page'
import { localStorageUtils } from './storage'

/** Tokens of this user's that have expired. `null` stands for requests that began after the last one was dropped. */
const expired = new Set<string | null>([null])
let signingIn: Promise<boolean> | undefined

/**
 * For a sign-in that counts no longer, as a request refused with its token shows: the user signs in over the open
 * pages. True when he goes on where he was, and the request can be sent again. Anyone else starts anew.
 */
export async function signInAgain(token: string | null, why = '登录已过期,请重新登录APP!'): Promise<boolean> {
  const isInForce = token === localStorageUtils.getParam('MEMBER_TOKEN')
  // A late answer to an earlier user's request.
  if (!isInForce && !expired.has(token)) return false
  const resume = pauseWaiting()
  try {
    if (isInForce) signingIn ??= signInOverPages(why).finally(() => (signingIn = undefined))
    expired.add(token)
    return await (signingIn ?? true)
  } finally {
    resume()
  }
}

async function signInOverPages(why: string): Promise<boolean> {
  complain(why)
  const interrupted = member.getMember()
  localStorageUtils.removeParam('MEMBER_TOKEN')
  if (!interrupted) {
    void restart(1000)
    return false
  }
  const page = { url: 'app/login', animation: 'fade-in', extras: { interrupted } } as const
  return (await openFor(page).catch(() => undefined)) ?? false
}
