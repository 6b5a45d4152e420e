import { conversationKey, type Unsent } from '../../records/chat'
import { ownStorage } from '../own-storage'

/** What is being written to guests, by guest and organisation. It stays when the user leaves the page, the app, or signs out. */
const drafts = () => ownStorage<Record<string, string | null>>('PatientMsgInput')

/** The drafts of an organisation as they are now, for whoever needs many of them. */
export function draftsAt(orgid: unknown): (id: string) => string | null {
  const all = drafts().read() ?? {}
  return (id) => all[`${id}-${orgid}`] || null
}

export const getPatientMsgInput = (id: string, orgid: unknown): string | null => draftsAt(orgid)(id)
export const setPatientMsgInput = (id: string, orgid: unknown, text: string): void =>
  drafts().write({ ...drafts().read(), [`${id}-${orgid}`]: text || null })

/** What the user wrote to guests and the server hasn't echoed. It outlives the app, too. */
const unsent = () => ownStorage<Record<string, readonly Unsent[] | undefined>>('unsent')

export function unsentAt(orgid: unknown): (id: string) => readonly Unsent[] {
  const all = unsent().read() ?? {}
  return (id) => all[conversationKey(id, orgid)] ?? []
}

/**
 * Answers the function that stores them. It remembers whose they are: the user may have signed out when a message is
 * echoed.
 */
export function keeperOfUnsent(id: string, orgid: unknown): (messages: readonly Unsent[]) => void {
  const own = unsent()
  return (messages) => own.write({ ...own.read(), [conversationKey(id, orgid)]: messages.length ? messages : undefined })
}
