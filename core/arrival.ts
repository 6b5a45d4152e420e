import { asNumber, withoutEmpty } from '../lib/values'
import type { Stamps } from '../records/fields'
import { numbersInReplies } from '../records/operations'
import { hiddenNumber } from '../records/people'
import { partsOf, siblingOf, type AnyTable } from '../records/table'
import { serverTables } from '../records/tables'
import type { OperationName } from '../records/catalogue'

/** The types of fields: number, text or flag. */
type Kinds = Readonly<Record<string, string>>

const kindsOf = (...records: (object | undefined)[]): Kinds =>
  Object.fromEntries(records.flatMap((record) => Object.entries(record ?? {}).map(([name, value]) => [name, typeof value])))

const stamps: Stamps = { ID: 0, OrgID: 0, CreateUser: 0, Createtime: '' }
const tables = Object.values(serverTables) as readonly AnyTable[]
/** Fields with the same meaning in all records, including those without a table. */
const common: Kinds = {
  ...kindsOf(...tables.flatMap(({ adds, record }) => [adds, record]), stamps),
  ...Object.fromEntries(numbersInReplies.map((name) => [name, 'number'])),
}

const tableOf = (operation: string) => tables.find(({ stem, verbs }) => verbs.some((verb) => stem + verb === operation))

/** The record that an operation such as `MemoNew` is about: its fields, whether one is cancelled, and the operations that read it, its list and its lines. */
export function recordOf(operation: string) {
  const all = siblingOf(operation, 'List')
  const [info, list = info ?? all, lines] = [siblingOf(operation, 'Info'), all, `${partsOf(operation).stem}DetailList`]
    .map((name) => (tableOf(name) ? name : undefined)) as (OperationName | undefined)[]
  const { record = {}, isCancelled = () => false } = tableOf(operation) ?? {}
  return { fields: Object.keys(record), isCancelled, info, list: list as OperationName, lines }
}

/** The types of the fields in an operation's reply. */
function kindsIn(operation: string): Kinds {
  const table = tableOf(operation)
  return { ...common, ...kindsOf(table?.record, table?.adds) }
}

const isTime = /(time|date|day|dayofplay)$/i
const written = /^(\d{4})[-/](\d{1,2})[-/](\d{1,2})(?:[T ](\d{1,2})(:\d\d)(?:(:\d\d)(?:\.\d+)?(?:[+-]\d\d:\d\d)?)?)?$/
/** Placeholders of databases for missing dates. */
const unset = ['0001-01-01', '1900-01-01']

/** Normalises a time to "2026-03-04 09:00:00", or to "2026-03-04" for fields that contain a day. */
function timeIn(value: string, name: string): string | undefined {
  const [, year, month, day, hour, minute, second = ''] = written.exec(value) ?? []
  if (!year) return value
  const date = [year, month!.padStart(2, '0'), day!.padStart(2, '0')].join('-')
  if (unset.includes(date)) return undefined
  return hour && /time$/i.test(name) ? `${date} ${hour.padStart(2, '0')}${minute}${second}` : date
}

function numberIn(value: unknown): unknown {
  if (typeof value === 'number') return value
  const text = String(value).trim()
  if (/^(true|false)$/i.test(text)) return Number(isTrue(text))
  // Lists may contain a name instead of a number, and some codes are texts.
  return text ? asNumber(/^-?\d{1,3}(,\d{3})+\.\d+$/.test(text) ? text.replaceAll(',', '') : value) : undefined
}

const isTrue = (value: unknown) => /^(true|是)$/i.test(String(value)) || Number(value) === 1

/** Converts values by type. Texts such as file numbers, phone numbers and teeth aren't converted to numbers. */
const read: Readonly<Record<string, (value: unknown, name: string) => unknown>> = {
  string: (value, name) => (typeof value === 'number' ? String(value) : typeof value === 'string' && isTime.test(name) ? timeIn(value, name) : value),
  boolean: isTrue,
  number: numberIn,
}

/** Masks a member's phone number. The server masks those of guests. */
function withoutNumber(row: object): object {
  const name = 'PatientName' in row ? 'CustomerMobile' : 'Mobile'
  const number = 'CustomerName' in row && (row as Record<string, unknown>)[name]
  return number ? { ...row, [name]: hiddenNumber(String(number)) } : row
}

/**
 * Returns a reviver for the JSON of an operation's reply. Converts values to the types of the record's table, because the
 * server may send numbers as texts, and removes empty fields. `hidesNumbers`: the user may not see phone numbers.
 */
export function arriving(address: string, hidesNumbers = false): (name: string, value: unknown) => unknown {
  const kinds = kindsIn(/\w+/.exec(address)?.[0] ?? '')
  return (name, value) => {
    const given = withoutEmpty(name, value)
    if (Array.isArray(given) && kinds[name] === 'number') return given.map(asNumber)
    if (hidesNumbers && given && typeof given === 'object') return withoutNumber(given)
    if (given === undefined || typeof given === 'object') return given
    const known = [name, name.replace(/\d+$/, '')].find((one) => Object.hasOwn(kinds, one))
    const kind = name.endsWith('_Name') ? 'string' : known ? kinds[known]! : ''
    return kind in read ? read[kind]!(given, name) : given
  }
}
