/*
 * Answers with the code lists, their version and the rights of users. The lists are the same for
 * each clinic, while the version and the user's rights come from the clinic of the call.
 */
import { asNumber } from '../../lib/values'
import { rightRecords } from '../../records/right-groups'
import type { Operations } from '../operation'
import { rightsMap } from '../rights'
import { codes } from '../tables'

/**
 * Built once when the module loads. `{ 1: 'A' }` becomes `[{ id: 1, name: 'A' }]`, with the list's
 * name in lower case.
 */
const lists = Object.entries(codes).map(([name, list]) => ({
  type: name.toLowerCase(),
  info: Object.entries(list).map(([id, text]) => ({ id: asNumber(id), name: text })),
}))

export const operations: Operations = {
  /** Some servers leave the reply's `code` empty. */
  GetDictionary: ({ clinic }) => ({ ...(clinic.dialect === 'texts' && { code: '' }), data: { items: lists }, dictionaryVersion: clinic.dictionaryVersion }),
  GetDictionaryVertion: ({ clinic }) => ({ data: { updateVer: clinic.dictionaryVersion } }),
  GetAuth: ({ clinic, user, orgID }) => ({ data: [rightsMap(clinic, user.ID, orgID)] }),
  GetAuthLAll: () => ({ data: { items: rightRecords }, records: rightRecords.length }),
}
