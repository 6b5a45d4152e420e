import type { OperationName } from '../../core/catalogue'
import type { Demo } from '../../demo'
import type { Change } from '../../demo/changes'
import type { Clinic, TableName } from '../../demo/clinic'
import { expect } from './test'

/** `expect.any(String)` and its kin. */
type Matcher = ReturnType<typeof expect.any>
type Row<Name extends TableName> = Clinic[Name]['rows'][number]
type Fields<Name extends TableName> = { [Field in keyof Row<Name>]?: Row<Name>[Field] | Matcher } & { deleted?: true }
type Saved = { [Name in TableName]?: Fields<Name> | Fields<Name>[] }

/**
 * The operation's last request changed this in the clinic and nothing else: whatever was typed and chosen has arrived
 * and is kept, and no field or record beside it is touched. A record that was there before is named by its `ID`. What
 * the clinic fills in by itself stands here, too, apart from who and when.
 */
export async function expectSaved(demo: Demo, operation: OperationName, saved: Saved): Promise<void> {
  const expected = Object.fromEntries(Object.entries(saved).map(([table, rows]) => [table, [rows].flat()]))
  const shape = (table: string, changes: Change[]) => changes.map((change, at) => fieldsOf(change, expected[table]?.[at]))
  await expect.poll(() => {
    const { changes = {} } = demo.sent(operation).at(-1) ?? {}
    return Object.fromEntries(Object.entries(changes).map(([table, rows]) => [table, shape(table, rows)]))
  }, `what ${operation} saved`).toEqual(expected)
}

/** What changed, and whatever else the test names. */
function fieldsOf({ kind, row, fields }: Change, named: object = {}): object {
  if (kind === 'deleted') return { ID: row.ID, deleted: true }
  const names = [...kind === 'changed' ? ['ID'] : [], ...fields, ...Object.keys(named).filter((name) => name in row)]
  return Object.fromEntries(names.map((name) => [name, row[name as keyof typeof row]]))
}
