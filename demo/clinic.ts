import type { StoredFile } from './stored-files'
import { Table } from './table'
import { serverTables } from './tables'

type Tables = { readonly [Name in keyof ServerTables]: Table<ServerTables[Name]['record']> }
export type TableName = keyof Tables

/** How its server writes: dialect.ts. */
export type Dialect = 'numbers' | 'texts' | 'sparse' | 'empty'

/** Everything that the demonstration clinic keeps. */
export function createTables(now: () => Date): Tables {
  const tables = Object.entries(serverTables).map(([name, { record, title }]) => [name, new Table<object>(record, title as undefined, now)])
  return Object.fromEntries(tables) as Tables
}

export interface Clinic extends Tables {
  now: () => Date
  /** How its server writes. */
  dialect: Dialect
  /** Tells whoever watches the demonstration. */
  log: (text: string) => void
  /** What was asked in vain: misspelt parameters, most likely. */
  complaints: Set<string>
  /** Who is signed in with which token. */
  sessions: Map<string, { userID: number }>
  /** Check codes that were sent by SMS, by mobile number. */
  checkCodes: Map<string, { code: string; until: number }>
  /** Photos and documents by their address below the object storage or the file store. */
  uploads: Map<string, StoredFile>
  /** Raise it, and the app fetches the dictionary again. */
  dictionaryVersion: number
  /** Where the app puts photos and documents: 0 object storage, 1 this server's file store. */
  storage: { ServerMode: 0 | 1; ServerName: string }
  appSetup: { PersonalizedSystemName: string; IsUseWeChat: number; WeChatOpenID: string }
  /** Switches that a sign-in hands to the app. */
  queryFlag: { notesearch: number; videosize: number; isusertest: number }
}
