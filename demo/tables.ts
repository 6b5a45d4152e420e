import type { AnyTable } from '../records/table'
import type { CodeList } from '../records/kept'
import { operations } from '../records/operations'
import { collect, collectAll } from './folder'

/** The tables that the clinic's server keeps, as records/ describes them. */
export const serverTables = await collect('../records', 'tables') as Readonly<Record<keyof ServerTables, AnyTable>>

const isCodeList = (value: unknown) =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && Object.entries(value).every(([code, text]) => /^\d+$/.test(code) && typeof text === 'string')

const tableOf = (operation: string): AnyTable | undefined => {
  const other = (operations as Readonly<Record<string, object>>)[operation]
  if (other && 'of' in other) return serverTables[other.of as keyof ServerTables]
  return Object.values(serverTables).find(({ stem, verbs }) => verbs.some((verb) => stem + verb === operation))
}

/** What an operation's table adds to its records. */
export function addedIn(operation: string): object {
  const { adds, lists } = tableOf(operation) ?? {}
  return { ...adds, ...(/list$/i.test(operation) && lists) }
}

/** The clinic's lists of codes, as records/ names them. */
export const codes = await collectAll('../records', isCodeList) as Readonly<Record<CodeListName, CodeList>>

/** What fields refer to whose names don't say it: `{ Borrower: 'users' }`. */
export const refers = await collect('../records', 'refers') as Readonly<Record<string, keyof ServerTables>>
