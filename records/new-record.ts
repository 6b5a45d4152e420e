import type { OperationName, Params } from '../core/catalogue'
import { isOn } from '../core/values'
import type { TemplateGroup } from './case-template'
import type { Right } from './rights'

/** A record as a list shows it. */
export type Listed = { readonly ID: number } & Readonly<Record<string, unknown>>

interface Trace {
  /** The operation that shows the new record. */
  list: OperationName
  /** Sent with it. */
  asked?: Params
  /** Where its answer holds the records. */
  rows: (data: never) => readonly Listed[]
  /** Fields that the server keeps in another way than they were sent. */
  compared?: Readonly<Record<string, (record: Listed, sent: Params) => boolean>>
  /** What it is made of, where that travels in one text: the lines' list, and their fields as they are sent and stored. */
  lines?: { sentAs: string; list: OperationName; of: string; fields: Readonly<Record<string, string>> }
  /** Without that right the list is asked for the user's own records only: this field names him. */
  own?: { field: string; unless: Right }
}

const itself = (record: Listed) => (record.ID ? [record] : [])
const isSame = (stored: unknown, sent: unknown) => Number(stored) === Number(sent)
/** Whoever may not see numbers gets them with stars. */
const isPartOf = (number: string, sent: string) => sent.split(',').some((one) => one.startsWith(number.split('*')[0]!) && one.endsWith(number.split('*').at(-1)!))

/** How a new record is found, as far as its operation's name and what was sent don't tell. */
const traces: Partial<Record<OperationName, Partial<Trace>>> = {
  // `PatientID` is sent along for the guest who becomes a member, but `CustomerList` doesn't know it.
  CustomerNew: { asked: { PatientID: undefined } },
  FeeNew: { asked: { DefaultFlag0: 1 } },
  // The list's `PrepayMoney` may include what was given for free.
  PrepaySaleNew: {
    compared: {
      PrepayMoney: ({ PrepayMoney, OriginalPrepayMoney }, sent) => [PrepayMoney, OriginalPrepayMoney].some((money) => isSame(money, sent.PrepayMoney)),
      PayType: ({ PayTypeID }, sent) => isSame(PayTypeID, sent.PayType),
    },
  },
  // The list is sorted by a time that the user sets himself: the newest record is the one with the highest `ID`.
  ServiceRecordImageNew: { asked: { sidx: 'ID', sord: 'desc' } },
  ThesaurusSampleNew: { rows: ({ items = [] }: { items?: TemplateGroup[] }) => items.flatMap(({ child }) => child ?? []) },
  VideoNew: { rows: ({ items = {} }: { items?: Record<string, Listed[]> }) => Object.values(items).flat() },
  // The list has one row for all numbers of an SMS, or a row for each.
  MessageRecordNew: {
    compared: {
      Detail: ({ Detail }, sent) => String(Detail).includes(String(sent.Detail).trim()),
      ObjectMobile: ({ ObjectMobile }, sent) => String(ObjectMobile).split(',').some((number) => isPartOf(number, String(sent.ObjectMobile))),
    },
  },
  KeepAccountsNew: { own: { field: 'Operator', unless: 'KeepAccountsAllList' } },
  OutStorageNew: { lines: { sentAs: 'OutStorageDetail', list: 'OutStorageDetailList', of: 'OutStorageID', fields: { StockID: 'StockID', Num: 'Num' } } },
  PurchaseNew: { lines: { sentAs: 'PurchaseDetail', list: 'PurchaseDetailList', of: 'PurchaseID', fields: { ProductID: 'ProductID', Num: 'PlanNum' } } },
  // An organisation has one of each.
  MessageSettingNew: { list: 'MessageSettingInfo', rows: itself },
  PrintSetupNew: { list: 'PrintSetupInfo', rows: itself },
}

/** Unless told above: `MemoNew` makes what `MemoList` shows. */
export const traceOf = (operation: OperationName): Trace => ({
  list: operation.replace(/New$/, 'List').replace(/new$/, 'list') as OperationName,
  rows: ({ items = [] }: { items?: Listed[] }) => items,
  ...traces[operation],
})

/** What a record belongs to, as far as what is sent with it names it: its guest, its visit, its category. */
export const ownersIn = (sent: Params): Params =>
  Object.fromEntries(Object.entries(sent).filter(([name, value]) => /.ID$/.test(name) && name !== 'OrgID' && isOn(value)))

const text = (value: unknown) => String(value ?? '').replace(/\s+/g, ' ').trim()
const isNumber = (text: string) => text !== '' && !Number.isNaN(Number(text))

/**
 * Could the stored value be the one that was sent? A list may leave a field empty, name a code by its text, hide part of a
 * number and add the time of day to a date.
 */
function fits(stored: unknown, sent: unknown): boolean {
  const [there, mine] = [text(stored), text(sent)]
  if (!there || !mine || typeof sent === 'object') return true
  if (isNumber(mine)) return !isNumber(there) || Number(there) === Number(mine)
  const isDate = /^\d{4}-\d\d-\d\d/.test(mine)
  return there === mine || (isDate && (there.startsWith(mine) || mine === `${there} 00:00:00`))
}

interface Maker { UserID: number; UserName: string }

/** Lines are the same in whatever order they stand. */
const linesIn = (lines: readonly object[], names: readonly string[]) =>
  lines.map((line) => names.map((name) => Number((line as Record<string, unknown>)[name])).join(' ')).sort().join()

/**
 * Is this the record that the user has sent, and not one that somebody else made at the same time? All that was sent is
 * compared. `fields`: those that its record has; an empty one was sent empty. Passwords are never told.
 */
export function isSentRecord(operation: OperationName, record: Listed, sent: Params, { UserID, UserName }: Maker, fields: readonly string[] = []): boolean {
  const { compared = {}, lines } = traceOf(operation)
  const isOwn = 'CreateUser' in sent || fits(record.CreateUser, isNumber(text(record.CreateUser)) ? UserID : UserName)
  return isOwn && Object.entries(sent).every(([name, value]) => {
    if (compared[name]) return compared[name](record, sent)
    if (name === lines?.sentAs && record.lines) {
      return linesIn(record.lines as object[], Object.values(lines.fields)) === linesIn(JSON.parse(String(value || '[]')), Object.keys(lines.fields))
    }
    if (name in record) return name === 'ID' || fits(record[name], value)
    return !fields.includes(name) || !isOn(value) || typeof value === 'object' || /password/i.test(name)
  })
}
