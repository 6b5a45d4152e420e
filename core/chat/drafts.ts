import { storage } from '../../platform/storage'
import { conversationKey, type Unsent } from '../../records/chat'
import { signedIn } from '../member'

/** What is being written to guests, by guest and organisation. It stays when the user leaves the page, the app, or signs out. */
const read = (): Record<string, string | null> => JSON.parse(storage.get('PatientMsgInput') ?? '{}') as Record<string, string | null>

/** The drafts of an organisation as they are now, for whoever needs many of them. */
export function draftsAt(orgid: unknown): (id: string) => string | null {
  const all = read()
  return (id) => all[`${id}-${orgid}`] || null
}

export const getPatientMsgInput = (id: string, orgid: unknown): string | null => draftsAt(orgid)(id)
export const setPatientMsgInput = (id: string, orgid: unknown, text: string): void =>
  storage.set('PatientMsgInput', JSON.stringify({ ...read(), [`${id}-${orgid}`]: text || null }))

const unsentKey = (UserID: number, id: string, orgid: unknown) => `draft:chat:${UserID}:${conversationKey(id, orgid)}`

/** What the user wrote to guests and the server hasn't echoed. It outlives the app, too. */
export function unsentAt(orgid: unknown): (id: string) => Unsent[] {
  const { UserID } = signedIn()
  return (id) => JSON.parse(storage.get(unsentKey(UserID, id, orgid)) ?? '[]') as Unsent[]
}

/**
 * Answers the function that stores them. It remembers whose they are: the user may have signed out when a message is
 * echoed.
 */
export function keeperOfUnsent(id: string, orgid: unknown): (unsent: readonly Unsent[]) => void {
  const key = unsentKey(signedIn().UserID, id, orgid)
  return (unsent) => (unsent.length ? storage.set(key, JSON.stringify(unsent)) : storage.remove(key))
}
