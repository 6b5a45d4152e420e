import type { Kept } from '../records/kept'
import { counted } from '../records/operations'
import type { AnyTable } from '../records/table'
import { serverTables } from '../records/tables'
import { asNumber, withoutEmpty } from './values'

/** What stands in a field: a number, a text or true and false. */
type Kinds = Readonly<Record<string, string>>

const kindsOf = (...records: (object | undefined)[]): Kinds =>
  Object.fromEntries(records.flatMap((record) => Object.entries(record ?? {}).map(([name, value]) => [name, typeof value])))

const kept: Kept = { ID: 0, OrgID: 0, CreateUser: 0, Createtime: '' }
const tables = Object.values(serverTables) as readonly AnyTable[]
/** What a name means wherever no table says otherwise: it stands in other records, too, and beside a list. */
const common: Kinds = {
  ...Object.fromEntries(counted.map((name) => [name, 'number'])),
  ...kindsOf(...tables.flatMap(({ adds, record }) => [adds, record]), kept),
}

const tableOf = (operation: string) => tables.find(({ stem, verbs }) => verbs.some((verb) => stem + verb === operation))

/** The fields of the record that an operation makes or shows, and whether it can be read by itself. */
export function recordOf(operation: string): { fields: readonly string[]; isRead: boolean } {
  const { record = {}, verbs = [] } = tableOf(operation) ?? {}
  return { fields: Object.keys(record), isRead: verbs.some((verb) => /^info$/i.test(verb)) }
}

/** What the names in an operation's answer mean. In a list some stand for another thing than in the record itself. */
function kindsIn(operation: string): Kinds {
  const table = tableOf(operation)
  const isList = /list$/i.test(operation)
  return { ...common, ...kindsOf(table?.record, table?.adds, isList ? table?.lists : undefined) }
}

/** Texts that look like numbers stay texts: file numbers, phone numbers, teeth. */
const read: Readonly<Record<string, (value: unknown) => unknown>> = {
  string: (value) => (typeof value === 'number' ? String(value) : value),
  boolean: (value) => value === 'true' || Number(value) === 1,
  // A list may give a name where the record has a number.
  number: (value) => (typeof value === 'string' && !value.trim() ? undefined : asNumber(value)),
}

/**
 * Reads an operation's answer, for `JSON.parse`. The server writes the same field now as a number, now as its text;
 * a record arrives as its table in records/ describes it. What nobody has filled in isn't there.
 */
export function arriving(address: string): (name: string, value: unknown) => unknown {
  const kinds = kindsIn(/\w+/.exec(address)?.[0] ?? '')
  return (name, value) => {
    const given = withoutEmpty(name, value)
    if (Array.isArray(given) && kinds[name] === 'number') return given.map(asNumber)
    if (given === undefined || typeof given === 'object') return given
    const known = [name, name.replace(/\d+$/, '')].find((one) => Object.hasOwn(kinds, one))
    const kind = name.endsWith('_Name') ? 'string' : known ? kinds[known]! : ''
    return kind in read ? read[kind]!(given) : given
  }
}
