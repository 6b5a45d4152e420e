import { operations, type Described } from '../../records/operations'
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
  /** It changes nothing, so it may be asked again by itself. */
  reads: boolean
  /** The parameters sent. Copies of the entry start with the operation's defaults. */
  data: Params & { rows?: number }
  dataType: 'json'
  /** A reply with a newer dictionary version makes the app fetch the dictionary again. */
  checkupdate?: boolean
}

export type Catalogue = Record<OperationName, CatalogueEntry>

const announceDictionary = /^((Product|FinishedFactory|Manufactor|Provider|CoPlatform)(List|Info|New|Update|Delete)|UserList)$/

/** The verb tells it of a table's operations, records/operations of the others. */
function natureOf(name: OperationName): Pick<CatalogueEntry, 'method' | 'reads'> {
  const described: Described | undefined = operations[name as keyof typeof operations]
  const reads = described ? 'reads' in described : /(List|Info|list|info)$/.test(name)
  return { reads, method: described?.by ?? (reads ? 'get' : 'post') }
}

function entry(apiName: OperationName): CatalogueEntry {
  return {
    apiName,
    url: `/${apiName}`,
    ...natureOf(apiName),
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
