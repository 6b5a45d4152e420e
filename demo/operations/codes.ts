import { dictionary } from '../../records/dictionary'
import { rightRecords } from '../../records/right-groups'
import type { Operations } from '../operation'
import { rightsMap } from '../rights'

const lists = Object.entries(dictionary).map(([name, list]) => ({
  type: name.toLowerCase(),
  info: Object.entries(list).map(([id, text]) => ({ id: Number(id), name: text })),
}))

export const operations: Operations = {
  GetDictionary: ({ clinic }) => ({ data: { items: lists }, dictionaryVersion: clinic.dictionaryVersion }),
  GetDictionaryVertion: ({ clinic }) => ({ data: { updateVer: clinic.dictionaryVersion } }),
  GetAuth: ({ clinic, user, orgID }) => ({ data: [rightsMap(clinic, user.ID, orgID)] }),
  GetAuthLAll: () => ({ data: { items: rightRecords }, records: rightRecords.length }),
}
