import { operations, type Described } from '../operations'
import { partsOf } from '../table'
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
  /** The default parameters. Callers that need them send them with their own. */
  data: Params & { rows?: number }
  dataType: 'json'
  /** Reloads the dictionary if a reply reports a newer version. */
  checkupdate?: boolean
}

type Catalogue = Readonly<Record<OperationName, Readonly<CatalogueEntry>>>

/** The tables whose replies report the version of the dictionary. */
const announceDictionary = ['Product', 'FinishedFactory', 'Manufactor', 'Provider', 'CoPlatform']

/** The method, and whether the operation only reads: from the verb, or from records/operations. */
function natureOf(name: OperationName): Pick<CatalogueEntry, 'method' | 'reads'> {
  const described: Described | undefined = operations[name as keyof typeof operations]
  const reads = described ? 'reads' in described : ['List', 'Info'].includes(partsOf(name).verb ?? '')
  return { reads, method: described?.by ?? (reads ? 'get' : 'post') }
}

function entry(apiName: OperationName): Readonly<CatalogueEntry> {
  const { stem, verb } = partsOf(apiName)
  return Object.freeze<CatalogueEntry>({
    apiName,
    url: `/${apiName}`,
    ...natureOf(apiName),
    data: Object.freeze({ ...defaults[apiName] }),
    dataType: 'json',
    ...((apiName === 'UserList' || (verb && announceDictionary.includes(stem))) && { checkupdate: true }),
  })
}

/** The server's operations. Entries are created on first access. */
export const catalogue: Catalogue = new Proxy({} as Record<OperationName, CatalogueEntry>, {
  // Vue and the console access special properties.
  get: (known, name) => (typeof name === 'symbol' || name.startsWith('__') ? undefined : (known[name as OperationName] ??= entry(name as OperationName))),
  set: () => false,
})

/** The default order of a list operation's rows. */
export function orderOf(operation: OperationName): { sidx?: unknown; sord?: unknown } {
  const { sidx, sord } = catalogue[operation].data
  return sidx === undefined ? {} : { sidx, sord }
}
