import { hiddenNumber } from '../records/people'
import { partsOf, type AnyTable, type Verb } from '../records/table'
import type { Clinic, TableName } from './clinic'
import { dateTime } from './clock'
import { report, paging } from './known'
import { readable } from './names'
import { Refusal, type Call, type Operation, type Operations } from './operation'
import { isOpen, matches, page, sort, type Asked } from './query'
import { notAllowed } from './rights'
import type { Row, Table } from './table'
import { addedIn, serverTables } from './tables'

/** A record with the texts of its codes and references. */
type WithTexts<Fields> = Row<Fields> & { readonly [text: `${string}_Name`]: string }
type Filter<Fields> = (row: Row<Fields>, asked: string, call: Call) => boolean

export interface EntityRules<Fields> {
  /** Fields that match parts of their text. `KeyWord` searches all of them. */
  search?: readonly (keyof Fields)[]
  /** Filters for other parameters, and for fields with their own comparison. */
  filters?: Readonly<Record<string, Filter<Fields>>>
  /** Lists contain the current organisation's records, unless another one or all (-1) are requested. */
  ownOrganisation?: boolean
  /** The default order of a list. */
  order?: string
  /** Calculated fields. Filters can use them. */
  view?(row: Row<Fields>, call: Call): object
  /** Fields that differ in lists, e.g. a name instead of a number. */
  listed?(row: WithTexts<Fields>, call: Call): object
  /** Totals in the reply of a list. */
  totals?(rows: readonly Row<Fields>[], call: Call): object
  /** Refuses invalid records. `before`: the current version of a changed record. */
  check?(fields: Partial<Row<Fields>>, call: Call, before?: Row<Fields>): void
  /** Whether the user may change and delete the record. rights.ts restricts who may create one. */
  mayChange?(row: Row<Fields>, call: Call): boolean
  /** References that prevent a record from being deleted. */
  usedBy?: readonly (readonly [table: TableName, field: string, why: string])[]
}

/** The operations of a table. All tables have them automatically; call this for a table with rules of its own. */
export function entity<Name extends TableName>(name: Name, rules?: EntityRules<ServerTables[Name]['record']>): Operations {
  const { stem, verbs, record, whole }: AnyTable = serverTables[name]
  const lost = whole ? Object.fromEntries(Object.entries(record).filter(([field]) => !field.endsWith('ID'))) : {}
  const run = operationsOn((clinic) => clinic[name] as unknown as Table<ServerTables[Name]['record']>, rules, lost)
  return Object.fromEntries(verbs.map((verb) => [stem + verb, run[partsOf(stem + verb).verb!]]))
}

function operationsOn<Fields extends object>(tableOf: (clinic: Clinic) => Table<Fields>, rules: EntityRules<Fields> = {}, lost: object = {}): Record<Verb, Operation> {
  const found = (call: Call) => {
    if (!call.params.ID) report(call.clinic, `${call.operation} doesn't say which record: its ID is missing`)
    const row = tableOf(call.clinic).find(call.params.ID)
    if (!row) throw new Refusal('记录不存在或已被删除！')
    return row
  }
  const changeable = (call: Call) => {
    const row = found(call)
    if (rules.mayChange && !rules.mayChange(row, call)) throw new Refusal(notAllowed)
    return row
  }
  return {
    List: (call) => list(call, tableOf(call.clinic).rows, rules),
    Info: (call) => ({ data: masked(show(found(call), call, rules), call) }),
    New(call) {
      const table = tableOf(call.clinic)
      const fields = { OrgID: call.orgID, CreateUser: call.user.ID, ...table.read(call.params) } as Partial<Row<Fields>>
      rules.check?.(fields, call)
      return { ID: table.add(fields).ID, msg: '新建成功!' }
    },
    Update(call) {
      const row = changeable(call)
      const fields = { ...lost, ...stamp(row, call), ...tableOf(call.clinic).read(call.params) }
      rules.check?.(fields, call, row)
      Object.assign(row, fields)
      return { ID: row.ID, msg: '更新成功!' }
    },
    Delete(call) {
      const row = changeable(call)
      for (const [table, field, why] of rules.usedBy ?? []) {
        const others = call.clinic[table].rows as readonly object[]
        if (others.some((other) => (other as Record<string, unknown>)[field] === row.ID)) throw new Refusal(why)
      }
      tableOf(call.clinic).remove(row.ID)
      return { msg: '删除成功!' }
    },
  }
}

/** Some servers return at most ten rows per page. */
const rowsAtOnce = ({ dialect }: Clinic) => (dialect === 'numbers' ? Infinity : 10)

/** Filters, sorts and pages rows as requested. */
export function list<Fields extends object>(call: Call, all: readonly Row<Fields>[], rules: EntityRules<Fields> = {}) {
  const { params } = call
  const shown = all.map((row) => show(row, call, rules))
  for (const name of Object.keys(params)) {
    if (shown[0] && !(name in shown[0] || name in { ...rules.filters } || notFilters.has(name))) {
      report(call.clinic, `${call.operation} has no filter ${name} in the demonstration clinic`)
    }
  }
  const rows = sort(shown.filter((row) => fits(row, params, call, rules)), params.sidx || rules.order, params.sord)
  return {
    data: { items: page(rows, params.page, params.rows, rowsAtOnce(call.clinic)).map((row) => ({ ...masked(row, call), ...rules.listed?.(row, call) })) },
    ...(call.clinic.dialect !== 'texts' && { records: rows.length, total: rows.length }),
    ...rules.totals?.(rows, call),
  }
}

function show<Fields extends object>(row: Row<Fields>, call: Call, rules: EntityRules<Fields>): WithTexts<Fields> {
  return readable({ ...row, ...rules.view?.(row, call) }, call.clinic, addedIn(call.operation)) as WithTexts<Fields>
}

/** Masks phone numbers for users without the right to see them. */
function masked<Guest extends object>(row: Guest, { rights }: Call): Guest {
  if (rights.ViewMobile || !('PatientName' in row)) return row
  const numbers = Object.entries(row).filter(([name]) => name.endsWith('Mobile'))
  return { ...row, ...Object.fromEntries(numbers.map(([name, number]) => [name, hiddenNumber(String(number))])) }
}

/** Parameters that lists ignore: the parent's `ID`, and the kind of SMS recipients. */
const notFilters = new Set<string>(['ID', 'MobileType', ...paging])

function fits<Fields extends object>(row: Row<Fields>, params: Asked, call: Call, rules: EntityRules<Fields>): boolean {
  if (rules.ownOrganisation && !params.OrgID && row.OrgID !== call.orgID) return false
  const fields = row as Readonly<Record<string, unknown>>
  const search = (rules.search ?? []) as readonly string[]
  return Object.entries(params).every(([name, asked]) => {
    const own = rules.filters?.[name]
    // An empty key selects the records without a value.
    if (isOpen(asked) && !(own && name === 'StaticsKey')) return true
    if (own) return own(row, asked, call)
    const contains = (field: string) => String(fields[field] ?? '').includes(asked.trim())
    if (name === 'KeyWord') return !search.length || search.some(contains)
    if (notFilters.has(name)) return true
    if (search.includes(name)) return contains(name)
    return !(name in fields) || matches(fields[name], asked)
  })
}

/** Sets the user and the time of the last change, if the record has these fields. */
function stamp(row: object, { user, clinic }: Call): object {
  return 'Updatetime' in row ? { UpdateUser: user.ID, Updatetime: dateTime(clinic.now()) } : {}
}
