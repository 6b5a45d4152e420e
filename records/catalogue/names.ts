import type { operations } from '../operations'

type OfTable<Name extends keyof ServerTables> = `${ServerTables[Name]['stem']}${ServerTables[Name]['verbs'][number]}`

/** The names of all operations: those of the tables in records/, and the others. */
export type OperationName = { [Name in keyof ServerTables]: OfTable<Name> }[keyof ServerTables] | keyof typeof operations
