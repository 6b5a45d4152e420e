import { storage } from '../platform/storage'

function read(name: string): Record<string, never> {
  try {
    return JSON.parse(storage.get(name) ?? '{}') ?? {}
  } catch {
    return {}
  }
}

export const localStorageUtils = {
  /** Empty values are ignored and the stored one stays. `removeParam` removes it. */
  setParam(name: string, value: string | number | boolean | null | undefined): void {
    if (value) storage.set(name, String(value))
  },
  getParam,
  removeParam: (name: string): void => storage.remove(name),
}

/** Returns the stored text. With "json": the stored record, or an empty one. */
function getParam<T = Record<string, never>>(name: string, type: 'json'): T
function getParam(name: string): string | null
function getParam(name: string, type?: string): unknown {
  return type === 'json' || name === 'MEMBER' ? read(name) : storage.get(name)
}

/** The values that stay on the phone after a sign-out. */
const keepList = ['LoginData', 'Formal_User', 'Test_User', 'RemoteHost', 'ApkVersion', 'SaleCustomCode', 'BlueMtu', 'appRootUrl']

const month = 31 * 24 * 3_600_000
/** Whether data that a user has left on the phone since then is still kept. It is removed after a month. */
export const isAwaited = (since: number): boolean => !(Date.now() - since > month)
const isOwn = (name: string) => name.startsWith('own:') && isAwaited(Date.parse(read(name).day ?? ''))

export function clearStorageKeys(everything = false): void {
  for (const name of storage.keys()) if (everything || !(keepList.includes(name) || isOwn(name))) storage.remove(name)
}

/** Removes what belongs to one clinic's system, because another one has other accounts. */
export function forgetClinic(): void {
  clearStorageKeys()
  storage.remove('LoginData')
}
