import type { AnyTable } from '../records/table'
import { collect } from './folder'

/** The tables that the clinic's server keeps, as records/ describes them. */
export const serverTables = await collect('../records', 'tables') as Readonly<Record<keyof ServerTables, AnyTable>>
