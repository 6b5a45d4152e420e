import { version as appVersion } from '../package.json'
import { systemName } from '../platform/app'
import { confirm } from '../platform/dialogs'
import { applyUpdate } from '../platform/updates'
import { askCentre, get_centerlogin } from './control-centre'

export { appVersion }

/** What the control centre says about the newest app. */
interface AppSetup {
  /** The versions for Android and iOS, with a comma between. */
  zxapkversion?: string
  /** What the user reads about it. */
  versionInfo?: string
}

export interface NewVersion {
  version: string
  text?: string
}

/** Compares part by part: 1.10.0 is newer than 1.9.3. */
export function isNewer(version: string, than: string): boolean {
  const old = than.split('.').map(Number)
  const parts = version.split('.').map(Number)
  const at = parts.findIndex((part, index) => part !== (old[index] ?? 0))
  return at >= 0 && parts[at]! > (old[at] ?? 0)
}

/** The version that this phone could have; undefined when it has the newest. */
export async function newerVersion(): Promise<NewVersion | undefined> {
  const token = await get_centerlogin()
  const { zxapkversion = '', versionInfo } = await askCentre<AppSetup>('appSetupInfo', {}, { token, quiet: true })
  const [android = '', iOS = android] = zxapkversion.split(',')
  const version = (systemName() === 'iOS' ? iOS : android).trim()
  return isNewer(version, appVersion) ? { version, text: versionInfo } : undefined
}

/** Starts the newest build once the user agrees. */
export async function offerUpdate(text: string): Promise<void> {
  if (await confirm(text, 'APP更新提示', ['取　消', '立即更新'])) await applyUpdate()
}
