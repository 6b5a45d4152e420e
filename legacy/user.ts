import { localStorageUtils as appStorage } from '../core/storage'
import { storage } from '../platform/storage'
import { open, type OpenOptions } from '../platform/windows'
import { isHasAuth } from './page-rights'

/** The older storage interface. Returns the signed-in user as a record, other values as text. */
export const localStorageUtils = {
  ...appStorage,
  getParam: (name: string): unknown => (name === 'MEMBER' ? JSON.parse(storage.get(name) ?? 'null') : storage.get(name)),
  getLength: (): number => storage.keys().length,
  getAllKeys: (): string[] => storage.keys(),
  clear: (): void => storage.keys().forEach((name) => storage.remove(name)),
}

export const member = {
  isHasAuth,
  isLogin: (): boolean => Boolean(member.getMember()),
  getMember: () => localStorageUtils.getParam('MEMBER') as Record<string, unknown> | null,
  memberLogin: (page: OpenOptions) => open(page),
}

const digits = (count: number) => Array.from(crypto.getRandomValues(new Uint32Array(count)), (number) => number % 9)

export const strUtil = {
  /** A random code of digits from 0 to 8. */
  getMessageCode: (length: number): string => digits(length).join(''),
}
