import type { OperationName } from '../../records/catalogue'
import type { Demo } from '../../demo'
import type { Change } from '../../demo/changes'
import type { Clinic, TableName } from '../../demo/clinic'
import { expect } from './test'

/** The type of `expect.any(String)` and similar. */
type Matcher = ReturnType<typeof expect.any>
type Row<Name extends TableName> = Clinic[Name]['rows'][number]
type Fields<Name extends TableName> = { [Field in keyof Row<Name>]?: Row<Name>[Field] | Matcher } & { deleted?: true }
type Saved = { [Name in TableName]?: Fields<Name> | Fields<Name>[] }

/**
 * Expects that the operation's last request has changed exactly this in the clinic. Existing records are identified by their
 * `ID`. Fields that the server sets itself must be included, except for the user and the time.
 */
export async function expectSaved(demo: Demo, operation: OperationName, saved: Saved): Promise<void> {
  const expected = Object.fromEntries(Object.entries(saved).map(([table, rows]) => [table, [rows].flat()]))
  const shape = (table: string, changes: Change[]) => changes.map((change, at) => fieldsOf(change, expected[table]?.[at]))
  await expect.poll(() => {
    const { changes = {} } = demo.sent(operation).at(-1) ?? {}
    return Object.fromEntries(Object.entries(changes).map(([table, rows]) => [table, shape(table, rows)]))
  }, `what ${operation} saved`).toEqual(expected)
}

/** The changed fields, and those that the test names. */
function fieldsOf({ kind, row, fields }: Change, expected: object = {}): object {
  if (kind === 'deleted') return { ID: row.ID, deleted: true }
  const names = [...kind === 'changed' ? ['ID'] : [], ...fields, ...Object.keys(expected).filter((name) => name in row)]
  return Object.fromEntries(names.map((name) => [name, row[name as keyof typeof row]]))
}
