import type { OperationName } from '../../records/catalogue'
import type { TableName } from '../clinic'
import { withLines } from '../documents'
import { collect } from '../folder'
import type { OpenOperation, Operations } from '../operation'
import { serverTables } from '../tables'

const ofTables = Object.keys(serverTables).map((name) => withLines(name as TableName))

/**
 * All operations of the server: those of the tables, and the `operations` that files in this folder export. Others return
 * the code "404".
 */
export const operations: Operations = Object.assign({}, ...ofTables, await collect('operations', 'operations'))

/** Operations without a sign-in. */
export const openOperations: Partial<Record<OperationName, OpenOperation>> = await collect('operations', 'openOperations')
