import { storage } from '../../platform/storage'

/** What is being written to guests, by guest and organisation. It stays when the user leaves the page, the app, or signs out. */
const read = (): Record<string, string | null> => JSON.parse(storage.get('PatientMsgInput') ?? '{}') as Record<string, string | null>
const write = (id: string, orgid: unknown, text: string | null) => storage.set('PatientMsgInput', JSON.stringify({ ...read(), [`${id}-${orgid}`]: text }))

export const getPatientMsgInput = (id: string, orgid: unknown): string | null => read()[`${id}-${orgid}`] || null
export const setPatientMsgInput = (id: string, orgid: unknown, text: string): void => write(id, orgid, text || null)
export const removePatientMsgInput = (id: string, orgid: unknown): void => write(id, orgid, null)
