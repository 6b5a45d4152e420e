import { localStorageUtils } from '../core/storage'
import { systemName } from '../platform/app'
import { choose } from '../platform/dialogs'

const texts = {
  STORAGE: { name: '存储', why: '该功能需要打开存储权限,' },
  CAMERA: { name: '相机', why: '该功能需要打开相机权限' },
  PHOTO: { name: '读取文件', why: '该功能需要打开读取文件权限' },
  iBeacon: { name: '蓝牙', why: '该功能需要打开蓝牙及定位权限' },
}
export type PermissionType = keyof typeof texts

/** The permission interface of Android phones. Browsers ask for permissions themselves. */
export interface PhonePermissions {
  isGranted(type: PermissionType): boolean
  /** 1: granted, 0: refused once, -1: refused permanently. */
  ask(type: PermissionType): Promise<1 | 0 | -1>
  openSettings(): void
}

const key = 'Android_Permission'
type Refusals = Partial<Record<PermissionType, { isRefuse: boolean }>>

/** Asks for a permission and explains the consequences of a refusal. iPhones ask on their own. */
export async function $Android_Permission_Set(type: PermissionType, phone: PhonePermissions): Promise<boolean> {
  if (systemName() === 'iOS') return true
  const refusals: Refusals = localStorageUtils.getParam<Refusals>(key, 'json')
  const note = (isRefuse: boolean) => localStorageUtils.setParam(key, JSON.stringify({ ...refusals, [type]: { isRefuse } }))
  const { name, why } = texts[type]
  const hint = '无法使用相关功能。若需使用相关功能，请前往手机应用设置打开相关权限。'
  /** True if the user closes the message without a further action. */
  async function tell(message: string, title: string, no: string): Promise<boolean> {
    const chosen = await choose(message, title, ['去设置', no])
    if (chosen === 0) phone.openSettings()
    return chosen === 1
  }

  const hasRefused = refusals[type]?.isRefuse
  const answer = phone.isGranted(type) ? 1 : hasRefused ? undefined : await phone.ask(type)
  if (answer === 1) note(false)
  else if (answer === 0) await tell(`${why}否则功能无法正常使用.`, '提示', '拒绝')
  else if (answer === undefined) await tell(`${name}权限未开启，${hint}`, '', '我知道了')
  else if (await tell(`${name}权限已被永久拒绝，${hint}`, '', '我知道了')) note(true)
  return answer === 1
}
