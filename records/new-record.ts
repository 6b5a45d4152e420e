import type { OperationName, Params } from '../core/catalogue'
import { isOn } from '../core/values'
import type { TemplateGroup } from './case-template'

/** A record as a list shows it. */
export type Listed = { readonly ID: number } & Readonly<Record<string, unknown>>

interface Trace {
  /** The operation that shows the new record. */
  list: OperationName
  /** Sent with it. */
  asked?: Params
  /** Where its answer holds the records. */
  rows: (data: never) => readonly Listed[]
  /** Tells the record where the list gives other values than were sent. */
  isSent?: (row: Listed, sent: Params) => boolean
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
    isSent: ({ PrepayIO, PrepayMoney, OriginalPrepayMoney }, sent) =>
      isSame(PrepayIO, sent.PrepayIO) && [PrepayMoney, OriginalPrepayMoney].some((money) => isSame(money, sent.PrepayMoney)),
  },
  // The list is sorted by a time that the user sets himself: the newest record is the one with the highest `ID`.
  ServiceRecordImageNew: { asked: { sidx: 'ID', sord: 'desc' } },
  ThesaurusSampleNew: { rows: ({ items = [] }: { items?: TemplateGroup[] }) => items.flatMap(({ child }) => child ?? []) },
  VideoNew: { rows: ({ items = {} }: { items?: Record<string, Listed[]> }) => Object.values(items).flat() },
  // The list has one row for all numbers of an SMS, or a row for each.
  MessageRecordNew: {
    isSent: ({ ObjectMobile, Detail }, sent) =>
      String(Detail).includes(String(sent.Detail).trim()) && String(ObjectMobile).split(',').some((number) => isPartOf(number, String(sent.ObjectMobile))),
  },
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
  return there === mine || (isDate && there.replace('T', ' ').startsWith(mine))
}

interface Maker { UserID: number; UserName: string }

/** Is this the record that the user has sent, and not one that somebody else made at the same time? */
export function isSentRecord(operation: OperationName, row: Listed, sent: Params, { UserID, UserName }: Maker): boolean {
  const isOwn = 'CreateUser' in sent || fits(row.CreateUser, isNumber(text(row.CreateUser)) ? UserID : UserName)
  const isSent = traceOf(operation).isSent
    ?? (() => Object.entries(sent).every(([name, value]) => name === 'ID' || !(name in row) || fits(row[name], value)))
  return isOwn && isSent(row, sent)
}
