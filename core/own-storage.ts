import { get_currentDate } from '../lib/dates'
import { storage } from '../platform/storage'
import type { OperationName, Params } from '../records/catalogue'
import { signedIn } from './user'
import { RemoteHost } from './remote-host'
import { isAwaited, localStorageUtils } from './storage'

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

/** What is written: an operation with the record's `ID`, or with whom the new record belongs to. */
export type Subject = readonly [operation: OperationName, whose?: Params]

/** What new records belong to. */
const owners = ['ID', 'PatientID', 'CustomerID', 'ServerRecordID', 'FeeID', 'OutmadeID', 'OutMadeID', 'SterlizeID', 'ObjectMobile']
/** Where texts are filed, and what is sold. Unsent entries must not appear in another class, or at another price. */
const classes = ['CaseFlow', 'DepartmentID', 'ParentID', 'PrepayTypeID', 'PreferTypeID']

/** A value that belongs to what is written. All of a kind are stored together, because only values are encrypted. */
export function ownNote<Value>(kind: 'drafts' | 'saves', [operation, whose = {}]: Subject) {
  const all = ownStorage<Record<string, { value: Value; day: string }>>(kind)
  const given = [...owners, ...kind === 'drafts' ? classes : []].flatMap((owner) => (whose[owner] ? `${owner} ${String(whose[owner])}` : []))
  // A save is found again even if the record is linked to something else by then, e.g. to another visit of the guest.
  const name = [operation, ...given.slice(0, kind === 'saves' || whose.ID ? 1 : undefined)].join(' ')
  return {
    read: (): Value | undefined => all.read()?.[name]?.value,
    /** Undefined removes the value. */
    write(value: Value | undefined): void {
      const kept = all.read() ?? {}
      // Most pages have nothing to remove. Others' values may still be loading.
      if (value === undefined && !kept[name]) return
      const others = Object.entries(kept).filter(([other, { day }]) => other !== name && isAwaited(Date.parse(day)))
      const now = value === undefined ? others : [...others, [name, { value, day: get_currentDate() }]]
      all.write(now.length ? Object.fromEntries(now) : undefined)
    },
  }
}
