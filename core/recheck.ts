import { warn } from '../platform/dialogs'
import { topWindow } from '../platform/page-window'
import { mayGoOn } from './enter-app'
import { isnoLoginTime } from './rights'
import { isSignedIn } from './user'
import { hasAccepted, kzmuiAjax } from './request'
import { savedSignIn } from './sign-in'
import { signInAgain } from './sign-in-again'
import { localStorageUtils } from './storage'

/** Pages where the user enters a password or a check code anyway. */
const signInPages = ['login', 'forget', 'regStep1']

let checking = false

/**
 * Checks the sign-in when the app returns from the background. After a refused sign-in the user signs in again over the open
 * pages. Users who entered off duty get all tabs once their shift has begun.
 */
export async function recheckSignIn(): Promise<void> {
  if (checking || !isSignedIn() || signInPages.includes(topWindow().id)) return
  const { LoginName, PasswordSalt } = savedSignIn()
  if (!LoginName || !PasswordSalt) return
  const token = localStorageUtils.getParam('MEMBER_TOKEN')
  checking = true
  try {
    const reply = await kzmuiAjax({ url: '/Login', method: 'post', data: { LoginName, PasswordSalt } })
    if (!hasAccepted(reply)) await signInAgain(token, () => warn('您的账号或密码已修改，请重新登录后使用！'))
    // The tip page asks by itself.
    else if (isnoLoginTime() && topWindow().id !== 'nologin') await mayGoOn()
  } finally {
    checking = false
  }
}
