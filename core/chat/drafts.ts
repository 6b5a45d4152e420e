import { conversationKey, type Unsent } from '../../records/chat'
import { ownStorage } from '../own-storage'

/** Unsent text by guest and organisation. It survives leaving the page, closing the app and signing out. */
const drafts = () => ownStorage<Record<string, string | null>>('PatientMsgInput')

/** The current drafts of an organisation, for reading many of them. */
export function draftsAt(orgid: unknown): (id: string) => string | null {
  const all = drafts().read() ?? {}
  return (id) => all[`${id}-${orgid}`] || null
}

export const getPatientMsgInput = (id: string, orgid: unknown): string | null => draftsAt(orgid)(id)
export const setPatientMsgInput = (id: string, orgid: unknown, text: string): void =>
  drafts().write({ ...drafts().read(), [`${id}-${orgid}`]: text || null })

/** Messages without an echo from the server. They survive closing the app. */
const unsent = () => ownStorage<Record<string, readonly Unsent[] | undefined>>('unsent')

export function unsentAt(orgid: unknown): (id: string) => readonly Unsent[] {
  const all = unsent().read() ?? {}
  return (id) => all[conversationKey(id, orgid)] ?? []
}

/**
 * Returns a function that stores unsent messages. It is bound to the user and the organisation, because the echo may
 * arrive after a sign-out.
 */
export function keeperOfUnsent(id: string, orgid: unknown): (messages: readonly Unsent[]) => void {
  const own = unsent()
  return (messages) => own.write({ ...own.read(), [conversationKey(id, orgid)]: messages.length ? messages : undefined })
}
