/*
 * Links operations to tables when the module loads, and collects the code lists and references
 * from records/. Importers wait for the collecting, and a reference to an unknown field or table
 * stops the load, so such a mistake shows at the start and not in a request.
 */
import { refers as stampRefers, type CodeList, type Refers } from '../records/fields'
import { operations } from '../records/operations'
import { partsOf, type AnyTable } from '../records/table'
import { serverTables as described } from '../records/tables'
import { collect, collectAll } from './folder'

/** The tables of the clinic's server, as described in records/. */
export const serverTables = described as Readonly<Record<keyof ServerTables, AnyTable>>

const shownBy = new Map<string, keyof ServerTables>()
// A stem `Fee` with the verb `New` gives `FeeNew`.
for (const [name, { stem, verbs }] of Object.entries(serverTables)) for (const verb of verbs) shownBy.set(stem + verb, name as keyof ServerTables)
// Runs second, so an explicit `of` wins over a name made of stem and verb.
for (const [operation, other] of Object.entries(operations)) if ('of' in other) shownBy.set(operation, other.of)

/** The table that an operation belongs to. */
export const tableOf = (operation: string): keyof ServerTables | undefined => shownBy.get(operation)

/**
 * Tells code lists from other exports by their form: `{ A1: 'text' }` passes, a key in lower case
 * doesn't.
 */
const isCodeList = (value: unknown) =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && Object.entries(value).every(([code, text]) => /^[\dA-Z]+$/.test(code) && typeof text === 'string')

/** Fields that the server adds to the records of an operation. */
export function addedIn(operation: string): object {
  // An operation without a table adds nothing, since spreading undefined or false gives no fields.
  const table = tableOf(operation)
  const { adds, lists } = table ? serverTables[table] : {}
  return { ...adds, ...(partsOf(operation).verb === 'List' && lists) }
}

/** The clinic's code lists by name. */
export const codes = await collectAll('../records', isCodeList) as Readonly<Record<CodeListName, CodeList>>

export const refers = await collect('../records', 'refers') as Refers
/**
 * Fields that occur only in `lists` aren't included.
 */
const fields = new Set(Object.values(serverTables).flatMap(({ record, adds }) => Object.keys({ ...record, ...adds })))
for (const [field, source] of Object.entries(refers)) {
  if (!fields.has(field) && !(field in stampRefers)) throw new Error(`\`refers\` in records/ names the field ${field}, which no record has`)
  if (typeof source === 'string' && !(source in serverTables)) throw new Error(`\`refers\` in records/ says that ${field} refers to ${source}, which is no table`)
}
