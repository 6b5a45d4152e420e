/*
 * Wraps the phone's sign-in services in callbacks and reports their failures in dialogs.
 * `getServices` fills the shared `auths`, from which `logoutAll` works, so it has to run first.
 * Failures other than those of signing out end the wait display before the dialog opens.
 */
import { alert } from '../platform/dialogs'
import { closeWait } from './requests'

interface Failure { code: number; message: string }

/** An account service that the phone offers for signing in. */
export interface SignInService {
  id: string
  login(): Promise<unknown>
  logout(): Promise<unknown>
  getUserInfo(): Promise<unknown>
}

/** Signs in with accounts of other services. `offered` lists the phone's services; browsers have none. */
export function createOtherLogin(offered: () => Promise<readonly SignInService[]>) {
  const fail = (text: string, title?: string) => {
    closeWait()
    return alert(text, title)
  }
  // Builds a rejection handler. The code and message go into the title: code 8 with "x" gives
  // "登录失败8x".
  const tell = (text: string, title: string) => ({ code, message }: Failure) => fail(text, `${title}${code}${message}`)

  const otherLogin = {
    auths: {} as Record<string, SignInService>,
    async getServices(callBack: (auths: Record<string, SignInService>) => void) {
      const services = await offered().catch(({ message }: Failure) => fail(`获取登录认证失败：${message}`))
      // An empty list passes this check, so `callBack` then receives an empty table.
      if (!services) return
      otherLogin.auths = Object.fromEntries(services.map((service) => [service.id, service]))
      callBack(otherLogin.auths)
    },
    async login(auth: SignInService | undefined, callBack: (auth: SignInService) => void) {
      if (!auth) return alert('无效的登录认证通道！', '登录')
      // As the handler is the second argument of `then`, an error thrown by `callBack` isn't
      // reported as a failed login.
      await auth.login().then(() => callBack(auth), tell('登录认证失败', '登录失败'))
    },
    userInfo: (auth: SignInService, callBack: (info: unknown) => void) =>
      auth.getUserInfo().then(callBack, tell('获取用户信息失败！', '获取用户信息失败')),
    // Failures are swallowed, so one service can't make `logoutAll` reject early.
    logout: (auth: SignInService) => auth.logout().catch(() => {}),
    logoutAll: () => Promise.all(Object.values(otherLogin.auths).map(otherLogin.logout)),
  }
  return otherLogin
}
