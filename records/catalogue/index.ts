import { operations, type Described } from '../operations'
import { defaults } from './defaults'
import type { OperationName } from './names'

export type { OperationName } from './names'

export type Params = Record<string, unknown>
/** The parameters that identify a page's record. */
export type Fliter = Params & { ID?: number }

export interface CatalogueEntry {
  apiName: OperationName
  url: string
  method: 'get' | 'post'
  /** Whether it only reads, so that it can be repeated automatically. */
  reads: boolean
  /** The parameters. Copies of the entry start with the operation's defaults. */
  data: Params & { rows?: number }
  dataType: 'json'
  /** Reloads the dictionary if a reply reports a newer version. */
  checkupdate?: boolean
}

export type Catalogue = Record<OperationName, CatalogueEntry>

const announceDictionary = /^((Product|FinishedFactory|Manufactor|Provider|CoPlatform)(List|Info|New|Update|Delete)|UserList)$/

/** The method, and whether the operation only reads: from the verb, or from records/operations. */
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

/** A page's own catalogue. Changes only affect that page. Entries are created on first access. */
export function createCatalogue(): Catalogue {
  return new Proxy({} as Catalogue, {
    // Vue and the console access special properties.
    get: (own, name) => (typeof name === 'symbol' || name.startsWith('__') ? undefined : (own[name as OperationName] ??= entry(name as OperationName))),
  })
}
