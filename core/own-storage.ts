import { storage } from '../platform/storage'
import { get_currentDate } from './dates'
import { signedIn } from './member'
import { RemoteHost } from './remote-host'
import { localStorageUtils } from './storage'

/** The signed-in user, at this clinic: another one's staff have the same numbers. */
export const ownerKey = (): string => `${RemoteHost().appUrl} ${localStorageUtils.getParam('SaleCustomCode')} ${signedIn().UserID} `

/**
 * What the signed-in user keeps on the phone, in the organisation where he works now: nobody else finds it, and it is there
 * when he comes back. What is written after he has left is still his.
 */
export function ownStorage<Value>(name: string) {
  const key = `own:${ownerKey()}${signedIn().CurrentOrgID} ${name}`
  return {
    read(): Value | undefined {
      const text = storage.get(key)
      return text === null ? undefined : (JSON.parse(text) as { value: Value }).value
    },
    /** Undefined removes it. */
    write(value: Value | undefined): void {
      if (value === undefined) storage.remove(key)
      else storage.set(key, JSON.stringify({ value, day: get_currentDate() }))
    },
  }
}
