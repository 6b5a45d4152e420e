import { restart } from '../platform/app'
import { warn } from '../platform/dialogs'
import { topWindow } from '../platform/page-window'
import { mayGoOn } from './enter-app'
import { member } from './member'
import { kzmuiAjax } from './request'
import { savedSignIn } from './sign-in'
import { signInAgain } from './sign-in-again'
import { localStorageUtils } from './storage'

/** Pages where the user is about to prove who he is anyway. */
const signInPages = ['login', 'forget', 'regStep1']
/** Here he is about to enter: status, duty and rights are being looked at. */
const gate = ['APPfirst', 'nologin', 'check_Org']

let checking = false

/**
 * For the return from the background. Whoever's password was changed elsewhere signs in again, over his open pages; who
 * may not work any more reads why at the new start.
 */
export async function recheckSignIn(): Promise<void> {
  if (checking || !member.isLogin() || signInPages.includes(topWindow().id)) return
  const { LoginName, PasswordSalt } = savedSignIn()
  if (!LoginName || !PasswordSalt) return
  const token = localStorageUtils.getParam('MEMBER_TOKEN')
  const isAnother = () => token !== localStorageUtils.getParam('MEMBER_TOKEN')
  checking = true
  try {
    const { code } = await kzmuiAjax({ url: '/Login', method: 'post', data: { LoginName, PasswordSalt } })
    if (isAnother()) return
    if (String(code) !== '001') await signInAgain(token, () => warn('您的账号或密码已修改，请重新登录后使用！'))
    else if (!gate.includes(topWindow().id) && !(await mayGoOn({ quiet: true })) && !isAnother()) await restart()
  } finally {
    checking = false
  }
}
