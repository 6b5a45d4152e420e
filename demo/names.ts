import type { Code } from '../lib/values'
import type { CodeList, Stamps } from '../records/fields'
import { carried, textNames } from '../records/operations'
import type { Clinic, TableName } from './clinic'
import { codes, refers, serverTables } from './tables'

/** The sources of texts such as `DoctorID_Name` for `DoctorID`. */
const sources: Readonly<Record<string, CodeList | TableName>> = {
  ...codes,
  // `RoleID` refers to the table with operations that start with "Role".
  ...Object.fromEntries(Object.entries(serverTables).flatMap(([name, { stem, title }]) => (title ? [[`${stem}ID`, name as TableName]] : []))),
  ...refers,
}

/** Whether a field contains a reference or a state, as opposed to a name, a time or an amount. */
export const isCode = (field: string): boolean => field in sources || /(ID|Flag|State|Status|Type|No)$/.test(field)

/** Whether 0 in a field means no record. For a guest's first doctor it is a choice, so servers always send it. */
export const isReference = (field: string): boolean => (typeof sources[field] === 'string' && field !== 'FirstDoctor') || field in carried

/** Replaces ids by names, as in the lists of some servers. */
export const inWords = ({ dialect }: Clinic, row: object, ...ids: readonly string[]): object =>
  (dialect === 'numbers' ? Object.fromEntries(ids.map((id) => [id, (row as Record<string, unknown>)[`${id}_Name`]])) : {})

const references = [['PatientID', 'patients'], ['CustomerID', 'members']] as const

/** Adds the texts of codes and references to a record. `own`: the table's own names for them. */
export function readable<Fields extends object>(row: Fields & Stamps, clinic: Clinic, own: object = {}): Fields & Stamps {
  const shown = { ...row } as Record<string, unknown>
  for (const [field, table] of references) {
    const other = field in row && (clinic[table].find(shown[field]) as Record<string, unknown> | undefined)
    if (!other) continue
    for (const member of carried[field]) shown[member] ??= other[member]
  }
  for (const [field, value] of Object.entries(shown)) {
    const source = sources[field]
    if (!source) continue
    const text = typeof source === 'object' ? source[value as Code] ?? '' : titleOf(clinic, source, value)
    const other = (textNames as Readonly<Record<string, string>>)[field]
    shown[other && other in own ? other : `${field}_Name`] ??= text
  }
  return shown as unknown as Fields & Stamps
}

function titleOf(clinic: Clinic, name: TableName, id: unknown): string {
  const table = clinic[name]
  const row = table.find(id) as Record<string, unknown> | undefined
  return table.title && row ? String(row[table.title]) : ''
}
