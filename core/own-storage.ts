import { get_currentDate } from '../lib/dates'
import { isOn } from '../lib/values'
import { storage } from '../platform/storage'
import type { OperationName, Params } from '../records/catalogue'
import { signedIn } from './user'
import { RemoteHost } from './remote-host'
import { isAwaited, localStorageUtils } from './storage'

/** Identifies the signed-in user with the clinic, because user ids are only unique within a clinic. */
export const ownerKey = (): string => `${RemoteHost().appUrl} ${localStorageUtils.getParam('SaleCustomCode')} ${signedIn().UserID} `

/**
 * Storage on the phone for the signed-in user, by default in the current organisation. Others can't read it, and it is kept
 * after a sign-out. An instance stays bound to the user who created it.
 */
export function ownStorage<Value>(name: string, place: number | '' = signedIn().CurrentOrgID) {
  const key = `own:${ownerKey()}${place} ${name}`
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

/**
 * What is written: an operation with the `ID` of a stored record. A new one is told from others by whom it is for, or, for a
 * draft, by everything that its form starts with.
 */
export type Subject = readonly [operation: OperationName, given?: Params]

/** Times don't count, because most forms start with the current one. */
const counts = (value: unknown) => isOn(value) && typeof value !== 'object' && !/^\d{4}-\d\d-\d\d/.test(String(value))

function nameOf([operation, { ID, ...given } = {}]: Subject): string {
  const values = ID ? { ID } : given
  return [operation, ...Object.keys(values).filter((name) => counts(values[name])).sort().map((name) => `${name} ${String(values[name])}`)].join(' ')
}

/** One of the values that a storage holds under its single key. Their names are encrypted with them. */
function valueIn<Value>(all: ReturnType<typeof ownStorage<Record<string, { value: Value; day: string }>>>, name: string) {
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

/** A value that belongs to what is written. Drafts stay in their organisation, notes of saves follow the user. */
export function ownValue<Value>(kind: 'drafts' | 'saves', [operation, given]: Subject) {
  const name = nameOf([operation, given])
  if (kind === 'drafts') return valueIn<Value>(ownStorage(kind), name)
  const note = valueIn<Value>(ownStorage(kind, ''), name)
  // An older build kept these notes in the organisation, which their names therefore didn't contain.
  const older = valueIn<Value>(ownStorage(kind), nameOf([operation, { ...given, OrgID: 0 }]))
  return {
    read: () => note.read() ?? older.read(),
    write(value: Value | undefined): void {
      note.write(value)
      older.write(undefined)
    },
  }
}
