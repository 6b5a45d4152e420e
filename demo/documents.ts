import type { TableName } from './clinic'
import { entity } from './entity'
import type { Call, Operations } from './operation'
import { takeLines } from './shelf'
import type { Table } from './table'
import { serverTables } from './tables'

/**
 * The operations of a table without rules of its own. Its list shows the newest record first. The items of a document are sent
 * as one text, named after their table: `PurchaseDetail` for `Purchase`.
 */
export function withLines(name: TableName): Operations {
  const own = entity(name, { order: 'ID desc' })
  const { stem } = serverTables[name]
  const lines = Object.entries(serverTables).find(([, table]) => table.stem === `${stem}Detail` && `${stem}ID` in table.record)?.[0]
  if (!lines) return own
  const taking = Object.entries(own).map(([operation, run]) => [operation, (call: Call) => {
    const answer = run(call)
    takeLines(call, `${stem}Detail`, call.clinic[lines as TableName] as Table<object>, { [`${stem}ID`]: answer.ID }, 'ID')
    return answer
  }])
  return Object.fromEntries(taking) as Operations
}
