import { operations } from '../../records/operations'
import { defaults } from './defaults'
import type { OperationName } from './names'

export type { OperationName } from './names'

export type Params = Record<string, unknown>
/** What a page is opened with: which record it shows, or whose. */
export type Fliter = Params & { ID?: number }

export interface CatalogueEntry {
  apiName: OperationName
  url: string
  method: 'get' | 'post'
  /** The parameters sent. Copies of the entry start with the operation's defaults. */
  data: Params & { rows?: number }
  dataType: 'json'
  /** A reply with a newer dictionary version makes the app fetch the dictionary again. */
  checkupdate?: boolean
}

export type Catalogue = Record<OperationName, CatalogueEntry>

const announceDictionary = /^((Product|FinishedFactory|Manufactor|Provider|CoPlatform)(List|Info|New|Update|Delete)|UserList)$/

/** Whether an operation reads or changes something follows from its name, unless records/operations says it. */
function methodOf(name: OperationName): CatalogueEntry['method'] {
  if (name in operations) return 'post' in operations[name as keyof typeof operations] ? 'post' : 'get'
  return /(List|Info|list|info)$/.test(name) ? 'get' : 'post'
}

function entry(apiName: OperationName): CatalogueEntry {
  return {
    apiName,
    url: `/${apiName}`,
    method: methodOf(apiName),
    data: { ...defaults[apiName] },
    dataType: 'json',
    ...(announceDictionary.test(apiName) && { checkupdate: true }),
  }
}

/** A page's own catalogue: what the page changes in it stays with the page. An entry is made when it is first read. */
export function createCatalogue(): Catalogue {
  return new Proxy({} as Catalogue, {
    // Vue and the console look for marks of their own.
    get: (own, name) => (typeof name === 'symbol' || name.startsWith('__') ? undefined : (own[name as OperationName] ??= entry(name as OperationName))),
  })
}
