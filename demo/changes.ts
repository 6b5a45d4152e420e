import type { Stamps } from '../records/fields'
import type { Clinic, TableName } from './clinic'
import { Table, type Row } from './table'

/** A record that a request has created, changed or deleted. */
export interface Change {
  kind: 'new' | 'changed' | 'deleted'
  row: Row<object>
  /** The changed fields. For new records those that differ from an empty form. */
  fields: readonly string[]
}

export type Changes = Partial<Record<TableName, Change[]>>

/** Fields that the server sets itself. */
const stamps = new Set<string>(['ID', 'CreateUser', 'Createtime', 'UpdateUser', 'Updatetime'] satisfies (keyof Stamps | `Update${string}`)[])

/** Returns a function that lists the changes in the clinic's tables since this call. */
export function watchTables(clinic: Clinic): () => Changes {
  const tables = Object.entries(clinic).filter((entry): entry is [TableName, Table<object>] => entry[1] instanceof Table)
  const before = tables.map(([, { rows }]) => new Map(rows.map((row) => [row.ID, { ...row }])))
  return () => Object.fromEntries(tables
    .map(([name, table], at) => [name, changes(table, before[at]!)] as const)
    .filter(([, rows]) => rows.length))
}

function changes({ rows, blank }: Table<object>, before: ReadonlyMap<number, Row<object>>): Change[] {
  const now = new Set(rows.map(({ ID }) => ID))
  const kept = rows.map((row): Change => {
    const old = before.get(row.ID)
    return { kind: old ? 'changed' : 'new', row: { ...row }, fields: different(row, old ?? { ...blank, OrgID: 1 }) }
  })
  return [
    ...kept.filter(({ kind, fields }) => kind === 'new' || fields.length),
    ...[...before.values()].filter(({ ID }) => !now.has(ID)).map((row) => ({ kind: 'deleted', row, fields: [] }) as const),
  ]
}

function different(row: object, old: object): string[] {
  const values = old as Readonly<Record<string, unknown>>
  return Object.entries(row).filter(([name, value]) => !stamps.has(name) && value !== values[name]).map(([name]) => name)
}
