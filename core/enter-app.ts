import { nextTick } from 'vue'
import { toast } from '../platform/dialogs'
import { showWaiting } from '../platform/waiting'
import { noWindow, slideTime, type PageWindow } from '../platform/page-window'
import { closeOthers, findWindow, preload, type OpenOptions } from '../platform/windows'
import { kzlogin, type LoginRecords } from './gate'
import { signedIn, storedUser } from './user'
import { openFor } from './open-page'
import { isnoLoginTime, logindo, modulesOf, refreshRights, type ModuleSet } from './rights'
import type { Credentials } from './sign-in'

export const offDutyText = '由于当前时间您没有排班或者处于休假，只能进入“首页”和“我的”，如希望使用其他功能，请联系相关人员。'

/** The content of the tip page for users who can't continue. */
export interface Tip {
  UserName: string
  alertText: string | null
  /** "JobSche": off duty. The user can continue with the tabs 首页 and 我的. */
  Action: 'JobSche' | null
}

/** The reason why the signed-in user can't continue. Undefined if there is none. */
async function hindrance(records: LoginRecords): Promise<Tip | undefined> {
  const { UserName } = records.UserData
  const { active, text } = kzlogin.get_userStatus(records.UserData)
  if (!active) return { UserName, alertText: text ?? null, Action: null }
  if (!(await kzlogin.JobUser(records))) return { UserName, alertText: offDutyText, Action: 'JobSche' }
}

/**
 * Checks the user's status and shifts, loads rights and dictionary, and shows the main frame. Runs at the start of the app,
 * after a sign-in and after a change of organisation. Returns "stopped" if the user left the tip page. Rejects if a request
 * fails; rights and tabs then stay as they were.
 */
export async function enterApp(from: PageWindow, { isShowWaiting = false } = {}): Promise<'full' | 'limited' | 'stopped'> {
  const done = isShowWaiting ? showWaiting('加载中...') : undefined
  try {
    const records = await kzlogin.login_judge()
    const tip = await hindrance(records)
    if (!tip) {
      await showMainFrame(false, modulesOf(records))
      return 'full'
    }
    done?.()
    const wentOn = await openFor({ url: 'app/nologin', extras: tip }, from)
    return wentOn ? 'limited' : 'stopped'
  } finally {
    done?.()
  }
}

/** Whether the user may only use the tabs 首页 and 我的 now. */
export const isOffDuty = async (): Promise<boolean> => Boolean(await hindrance(await kzlogin.login_judge()))

/** Loads rights and dictionary and shows the main frame. One that is already open updates itself. */
export async function showMainFrame(offDuty: boolean, known?: ModuleSet): Promise<void> {
  await logindo(offDuty, {}, known)
  const main = findWindow('main')
  if (main === noWindow) {
    await openAlone({ url: 'app/main', animation: 'fade-in' })
    toast(`欢迎：${signedIn().UserName}登录APP`)
  } else main.reload()
}

/** Checks whether the user may continue on the open pages, by their status and shifts, and refreshes their rights. */
export async function mayGoOn(): Promise<boolean> {
  const records = await kzlogin.login_judge()
  const tip = await hindrance(records)
  const offDuty = tip?.Action === 'JobSche'
  if (tip && !(offDuty && isnoLoginTime())) return false
  await refreshRights({ offDuty, quiet: false, known: modulesOf(records) })
  return true
}

/** Shows the sign-in page. `LoginData` fills in its form. */
export const showSignIn = (LoginData?: Partial<Credentials>): Promise<void> =>
  openAlone({ url: 'app/login', extras: { LoginData, before: storedUser() } })

/** Shows a page with its inner pages and closes all others except the launch page. */
async function openAlone(options: OpenOptions): Promise<void> {
  const launch = findWindow('APPfirst')
  const win = preload(options, launch)
  await win.loaded
  await nextTick()
  await Promise.allSettled(win.children.map((child) => child.loaded))
  win.show()
  closeOthers([launch, win], slideTime)
}
