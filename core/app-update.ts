import { systemName } from '../platform/app'
import { alert, complain, confirm } from '../platform/dialogs'
import { applyUpdate, checkForUpdate, fetchUpdate } from '../platform/updates'
import { showWaiting } from '../platform/waiting'
import { version as appVersion } from '../package.json'
import { askCentre, get_centerlogin } from './control-centre'

export { appVersion }

/** The control centre's information about the latest version. */
interface AppSetup {
  /** The versions for Android and iOS, separated by a comma. */
  zxapkversion?: string
  /** The text for the user. */
  versionInfo?: string
}

export interface NewVersion {
  version: string
  text?: string
}

/** Compares versions part by part: 1.10.0 is newer than 1.9.3. */
export function isNewer(version: string, than: string): boolean {
  const old = than.split('.').map(Number)
  const parts = version.split('.').map(Number)
  const at = parts.findIndex((part, index) => part !== (old[index] ?? 0))
  return at >= 0 && parts[at]! > (old[at] ?? 0)
}

/**
 * The available newer version for this phone. Undefined if there is none, if it isn't available at this app's address yet or
 * if it is installed already. `quiet`: without messages about failures.
 */
export async function newerVersion(quiet = false): Promise<NewVersion | undefined> {
  const token = await get_centerlogin(quiet)
  const { zxapkversion = '', versionInfo } = await askCentre<AppSetup>('appSetupInfo', {}, { token, quiet: true })
  const [android = '', iOS = android] = zxapkversion.split(',')
  const version = (systemName() === 'iOS' ? iOS : android).trim()
  return isNewer(version, appVersion) && (await checkForUpdate()) ? { version, text: versionInfo } : undefined
}

/** Asks the user, then downloads and starts the latest build. */
export async function offerUpdate(text: string): Promise<void> {
  if (!(await confirm(text, 'APP更新提示', ['取　消', '立即更新']))) return
  const install = await fetchUpdate().finally(showWaiting('下载更新中...'))
  if (!install) return complain('下载更新失败！')
  if (!(await install().finally(showWaiting('正在安装更新...')))) return complain('安装更新失败！')
  await alert('更新完成！')
  await applyUpdate()
}
