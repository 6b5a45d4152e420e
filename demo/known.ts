/*
 * Works out which parameters each operation takes and gathers complaints about requests that don't
 * fit. `taken` is filled once, while the module loads, and the checks read it later. `tellUnknown`
 * looks at a request's parameters and `linesIn` at the lines packed into one of them. Both pass
 * their findings to `report`, which keeps them on the clinic until `throwComplaints` turns them
 * into a single error.
 */
import type { OperationName } from '../records/catalogue'
import { defaults } from '../records/catalogue/defaults'
import type { Stamps } from '../records/fields'
import { ofOrganisation, operations, type Described } from '../records/operations'
import type { Clinic, TableName } from './clinic'
import type { Call } from './operation'
import { isOpen, type Asked } from './query'
import { addedIn, serverTables } from './tables'

/**
 * Only the keys matter here: they are accepted in addition to a record's own fields.
 */
const stamps: Stamps = { ID: 0, OrgID: 0, CreateUser: 0, Createtime: '' }
export const paging = ['page', 'rows', 'sidx', 'sord', 'KeyWord'] as const

const fieldsOf = (table: TableName) => Object.keys(serverTables[table].record)

/** The parameters of each operation. */
const taken = new Map<string, readonly string[]>()
for (const [name, { stem, verbs, takes = {} }] of Object.entries(serverTables)) {
  // The operation's name is stem plus verb, so `Role` and `List` give `RoleList`. It takes every
  // field of the table's record, plus the verb's extras.
  for (const verb of verbs) taken.set(stem + verb, [...fieldsOf(name as TableName), ...takes[verb] ?? []])
}
for (const [name, { reads, changes, of }] of Object.entries<Described>(operations)) {
  // The loop over the tables has to run first, because an entry made there is kept. `changes`
  // counts only where `reads` is absent.
  if (!taken.has(name)) taken.set(name, [...of ? fieldsOf(of) : [], ...reads ?? changes ?? []])
}

/** The names that the records of an operation's table and its parameters can have. */
export const namesIn = (operation: string): readonly string[] => [...Object.keys({ ...stamps, ...addedIn(operation) }), ...taken.get(operation) ?? []]

export const isOperation = (name: string): name is OperationName => taken.has(name)

/** Lists that belong to another record. Requests need at least one of these parameters. */
export const belongings: Partial<Record<OperationName, readonly string[]>> = {
  FeeDetailList: ['FeeID', 'StaticsFlag'],
  FeePayList: ['FeeID'],
  FeeItemList: ['FeeID'],
  PatientTipsList: ['PatientID'],
  PatientALLRecordsInfoList: ['PatientID'],
  ServiceRecordDetailList: ['ServerRecordID'],
  CustomerPatientList: ['CustomerID'],
  PurchaseDetailList: ['PurchaseID'],
  OutStorageDetailList: ['OutStorageID', 'DetailFlag', 'StaticsFlag'],
}

/** The sort fields of lists, besides the defaults. */
const sorts: Partial<Record<OperationName, readonly string[]>> = {
  FeeList: ['fid', 'fee.id', 'fee.PayTime', 'fee.Createtime', 'Createtime'],
  FeeList1: ['fee.id'],
  ServiceRecordList: ['RecordTime'],
  HealthPlanInformList: ['ID'],
  InStorageList: ['id', 'ExpireDate'],
  MessageTapleList: ['ID'],
  RoleList: ['ID'],
  KeepAccountsTypeList: ['ID'],
  ManufactorList: ['IsValid'],
  ProviderList: ['IsValid'],
  FinishedFactoryList: ['IsValid'],
  CoPlatformList: ['IsValid'],
}

/**
 * `ID desc,RecordTime` becomes `id` and `recordtime`. A missing value leaves one empty piece,
 * which the filter drops.
 */
const columnsIn = (sidx: unknown) => String(sidx ?? '').toLowerCase().split(',').map((column) => column.replace(/ desc$/, '')).filter(Boolean)

/** Complains about unknown and missing parameters, which a real server would ignore. */
export function tellUnknown(clinic: Clinic, operation: OperationName, params: Asked): void {
  const known = new Set([...Object.keys(stamps), ...paging, ...taken.get(operation) ?? []])
  for (const name of Object.keys(params)) {
    if (!known.has(name)) report(clinic, `${operation} takes no ${name}: a field of its record, or a name in its table's \`takes\` (records/)?`)
  }
  // `String` joins this array with commas, so a default that names several columns is split like a
  // request's own, and an absent default vanishes.
  const sortable = columnsIn([defaults[operation]?.sidx, ...sorts[operation] ?? []])
  for (const column of columnsIn(params.sidx)) if (!sortable.includes(column)) report(clinic, `${operation} can't be sorted by ${column}`)
  const owners = belongings[operation]
  // One owner is enough: `FeeDetailList` passes with either `FeeID` or `StaticsFlag`.
  if (owners && owners.every((name) => isOpen(params[name]))) report(clinic, `${operation} doesn't say whose: ${owners.join(' or ')} is missing`)
  // The number 0 counts as missing too.
  if (ofOrganisation.includes(operation) && !params.OrgID) report(clinic, `${operation} doesn't say of which organisation: OrgID is missing`)
}

/** The items of a document, which are sent as one text. */
export function linesIn<Line extends object>({ clinic, operation, params }: Call, parameter: string, blank: Line): Partial<Line & Stamps>[] {
  // A missing or empty parameter means no items, but text that isn't JSON throws here.
  const lines = JSON.parse(params[parameter] || '[]') as Partial<Line & Stamps>[]
  for (const name of lines.flatMap((line) => Object.keys(line))) {
    if (!(name in { ...blank, ...stamps })) report(clinic, `${operation}: a line in ${parameter} has no ${name}`)
  }
  return lines
}

/** Reports a text once. */
export function report(clinic: Clinic, text: string): void {
  if (clinic.complaints.has(text)) return
  clinic.complaints.add(text)
  clinic.log(text)
}

/**
 * Lists the complaints in the order of their first report, one per line. The set isn't emptied, so
 * another call throws again.
 */
export function throwComplaints({ complaints }: Clinic): void {
  if (complaints.size) throw new Error([...complaints].join('\n'))
}
