import { warn } from '../platform/dialogs'
import { topWindow } from '../platform/page-window'
import { showSignIn } from './enter-app'
import { member } from './member'
import { kzmuiAjax } from './request'
import { savedSignIn } from './sign-in'
import { clearStorageKeys } from './storage'

/** Pages where the user is about to prove who he is anyway. */
const signInPages = ['login', 'forget', 'regStep1']

let checking = false

/** For the return from the background: whoever's password was changed elsewhere has to sign in again. */
export async function recheckSignIn(): Promise<void> {
  if (checking || !member.isLogin() || signInPages.includes(topWindow().id)) return
  const { LoginName, PasswordSalt } = savedSignIn()
  if (!LoginName || !PasswordSalt) return
  checking = true
  try {
    const { code } = await kzmuiAjax({ url: '/Login', method: 'post', data: { LoginName, PasswordSalt } })
    // What bears no code is no answer to a sign-in; on 997 he signs in over the open pages.
    if (code === undefined || ['001', '997'].includes(String(code))) return
    await warn('您的账号或密码已修改，请重新登录后使用！')
    clearStorageKeys()
    await showSignIn()
  } finally {
    checking = false
  }
}
