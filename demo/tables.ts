import type { AnyTable } from '../records/table'
import type { CodeList } from '../records/kept'
import { collect, collectAll } from './folder'

/** The tables that the clinic's server keeps, as records/ describes them. */
export const serverTables = await collect('../records', 'tables') as Readonly<Record<keyof ServerTables, AnyTable>>

const isCodeList = (value: unknown) =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && Object.entries(value).every(([code, text]) => /^\d+$/.test(code) && typeof text === 'string')

/** The clinic's lists of codes, as records/ names them. */
export const codes = await collectAll('../records', isCodeList) as Readonly<Record<CodeListName, CodeList>>

/** What fields refer to whose names don't say it: `{ Borrower: 'users' }`. */
export const refers = await collect('../records', 'refers') as Readonly<Record<string, keyof ServerTables>>
