import type { StoredFile } from './stored-files'
import { Table } from './table'
import { serverTables } from './tables'

type Tables = { readonly [Name in keyof ServerTables]: Table<ServerTables[Name]['record']> }
export type TableName = keyof Tables

/** The format of the server's replies: see dialect.ts. */
export type Dialect = 'numbers' | 'texts' | 'sparse' | 'empty'

/** All data of the demonstration clinic. */
export function createTables(now: () => Date): Tables {
  const tables = Object.entries(serverTables).map(([name, { record, title }]) => [name, new Table<object>(record, title as undefined, now)])
  return Object.fromEntries(tables) as Tables
}

export interface Clinic extends Tables {
  now: () => Date
  /** The format of the server's replies. */
  dialect: Dialect
  /** Reports events to whoever runs the demonstration. */
  log: (text: string) => void
  /** Invalid requests, e.g. with misspelt parameters. */
  complaints: Set<string>
  /** The signed-in users by token. */
  sessions: Map<string, { userID: number }>
  /** The codes that were sent by SMS, by phone number. */
  checkCodes: Map<string, { code: string; until: number }>
  /** Uploaded files by their path in the object storage or the file store. */
  uploads: Map<string, StoredFile>
  /** Increase it to make the app reload the dictionary. */
  dictionaryVersion: number
  /** The store for uploads: 0: object storage, 1: the server's own file store. */
  storage: { ServerMode: 0 | 1; ServerName: string }
  appSetup: { PersonalizedSystemName: string; IsUseWeChat: number; WeChatOpenID: string }
  /** Settings that the app receives at the sign-in. */
  queryFlag: { notesearch?: number; videosize?: number; isusertest?: number }
}
