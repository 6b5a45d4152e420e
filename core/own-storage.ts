import { get_currentDate } from '../lib/dates'
import { storage } from '../platform/storage'
import { signedIn } from './user'
import { RemoteHost } from './remote-host'
import { localStorageUtils } from './storage'

/** Identifies the signed-in user with the clinic, because user ids are only unique within a clinic. */
export const ownerKey = (): string => `${RemoteHost().appUrl} ${localStorageUtils.getParam('SaleCustomCode')} ${signedIn().UserID} `

/**
 * Storage on the phone for the signed-in user in the current organisation. Others can't read it, and it is kept after a
 * sign-out. An instance stays bound to the user who created it.
 */
export function ownStorage<Value>(name: string) {
  const key = `own:${ownerKey()}${signedIn().CurrentOrgID} ${name}`
  return {
    read(): Value | undefined {
      const text = storage.get(key)
      return text === null ? undefined : (JSON.parse(text) as { value: Value }).value
    },
    /** Undefined removes the value. */
    write(value: Value | undefined): void {
      if (value === undefined) storage.remove(key)
      else storage.set(key, JSON.stringify({ value, day: get_currentDate() }))
    },
  }
}
