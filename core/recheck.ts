import { restart } from '../platform/app'
import { warn } from '../platform/dialogs'
import { onChangedElsewhere } from '../platform/storage'
import { topWindow } from '../platform/windows'
import { showSignIn } from './enter-app'
import { member, type Member } from './member'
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
    // What bears no code is no answer to a sign-in; on 997 the app starts anew by itself.
    if (code === undefined || ['001', '997'].includes(String(code))) return
    await warn('您的账号或密码已修改，请重新登录后使用！')
    clearStorageKeys()
    await showSignIn()
  } finally {
    checking = false
  }
}

const workplace = (kept: string | null) => {
  const { UserID, CurrentOrgID } = JSON.parse(kept ?? '{}') as Partial<Member>
  return `${UserID} ${CurrentOrgID}`
}

/**
 * The tabs of a browser share the sign-in. When another one changes the user or his organisation, this one starts
 * anew: what it shows belongs to the old place, and what it saves would go to the new one.
 */
export const followOtherTabs = (): void => onChangedElsewhere('MEMBER', (before, now) => {
  if (workplace(before) !== workplace(now)) void restart()
})
