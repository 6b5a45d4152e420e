import type { operations } from '../../records/operations'

type OfTable<Name extends keyof ServerTables> = `${ServerTables[Name]['stem']}${ServerTables[Name]['verbs'][number]}`

/** Every operation of the clinic's server and of the control centre: those of the tables in records/, and the others. */
export type OperationName = { [Name in keyof ServerTables]: OfTable<Name> }[keyof ServerTables] | keyof typeof operations
