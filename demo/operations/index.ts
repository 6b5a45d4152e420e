import type { OperationName } from '../../core/catalogue'
import type { TableName } from '../clinic'
import { withLines } from '../documents'
import { collect } from '../folder'
import type { OpenOperation, Operations } from '../operation'
import { serverTables } from '../tables'

const ofTables = Object.keys(serverTables).map((name) => withLines(name as TableName))

/**
 * What the clinic's server answers: the operations of each table, and what the files of this folder export as
 * `operations` in their place or beside them. Others answer with code "404".
 */
export const operations: Operations = Object.assign({}, ...ofTables, await collect('operations', 'operations'))

/** What it answers without a sign-in. */
export const openOperations: Partial<Record<OperationName, OpenOperation>> = await collect('operations', 'openOperations')
