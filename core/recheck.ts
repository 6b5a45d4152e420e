import { warn } from '../platform/dialogs'
import { topWindow } from '../platform/page-window'
import { member } from './member'
import { kzmuiAjax } from './request'
import { savedSignIn } from './sign-in'
import { signInAgain } from './sign-in-again'
import { localStorageUtils } from './storage'

/** Pages where the user is about to prove who he is anyway. */
const signInPages = ['login', 'forget', 'regStep1']

/** A wrong password and a server that is out of order are refused with the same codes: only the text tells which it is. */
const isAboutAccount = (text = '') => /密码|[账帐][号户]|用户|停用|禁用/.test(text)

let checking = false

/** For the return from the background: whoever's password was changed elsewhere signs in again, over his open pages. */
export async function recheckSignIn(): Promise<void> {
  if (checking || !member.isLogin() || signInPages.includes(topWindow().id)) return
  const { LoginName, PasswordSalt } = savedSignIn()
  if (!LoginName || !PasswordSalt) return
  const token = localStorageUtils.getParam('MEMBER_TOKEN')
  checking = true
  try {
    const { code, msg } = await kzmuiAjax({ url: '/Login', method: 'post', data: { LoginName, PasswordSalt } })
    const isAnother = token !== localStorageUtils.getParam('MEMBER_TOKEN')
    if (String(code) === '001' || isAnother || !isAboutAccount(msg)) return
    await warn('您的账号或密码已修改，请重新登录后使用！')
    await signInAgain(token, '')
  } finally {
    checking = false
  }
}
