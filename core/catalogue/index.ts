import { copy } from '../../platform/plain-data'
import { defaults } from './defaults'
import { operations, partners, partnerVerbs, type OperationName } from './operations'

export type { OperationName, PartnerName } from './operations'

type Method = 'get' | 'post'
export type Params = Record<string, unknown>

export interface CatalogueEntry {
  apiName: OperationName
  url: string
  method: Method
  /** The parameters sent. Copies of the entry start with the operation's defaults. */
  data: Params
  dataType: 'json'
  /** A reply with a newer dictionary version makes the app fetch the dictionary again. */
  checkupdate?: boolean
  name?: string
}

export type Catalogue = Record<OperationName, CatalogueEntry>

const announcesDictionary: OperationName[] = [
  'UserList', 'ProductList', 'ProductInfo', 'ProductNew', 'ProductUpdate', 'ProductDelete',
]

function entry(apiName: OperationName, method: Method): CatalogueEntry {
  return { apiName, url: `/${apiName}`, method, data: { ...defaults[apiName] }, dataType: 'json' }
}

function allEntries(): Catalogue {
  const apiList = {} as Catalogue
  for (const [name, method] of Object.entries(operations)) {
    apiList[name as OperationName] = entry(name as OperationName, method)
  }
  for (const name of announcesDictionary) apiList[name].checkupdate = true
  for (const [partner, name] of Object.entries(partners)) {
    for (const [verb, method] of Object.entries(partnerVerbs)) {
      const apiName = `${partner}${verb}` as OperationName
      apiList[apiName] = { ...entry(apiName, method), name, checkupdate: true }
      if (verb === 'List') apiList[apiName].data = { sidx: 'ID', sord: '' }
    }
  }
  return apiList
}

const originals = allEntries()

/** A page's own catalogue: what the page changes in it stays with the page. An entry is copied when it is first read. */
export function createCatalogue(): Catalogue {
  return new Proxy({} as Catalogue, {
    get: (own, name: OperationName) => (own[name] ??= copy(originals[name])),
  })
}

const ofPartner = new RegExp(`^(${Object.keys(partners).join('|')})(${Object.keys(partnerVerbs).join('|')})$`)

export const isOperation = (name: unknown): name is OperationName =>
  typeof name === 'string' && (Object.hasOwn(operations, name) || ofPartner.test(name))
