import { words } from '../lib/text'
import { asRead, isOn, isStored } from '../lib/values'
import type { Params } from './catalogue'
import { textNames } from './operations'
import { partsOf } from './table'

/** A record as lists show it. */
export type Listed = { readonly ID: number } & Readonly<Record<string, unknown>>

/** The records in a reply: a list, a list in groups, or a single record. */
export const recordsIn = (data: unknown): Listed[] =>
  typeof data !== 'object' || !data ? [] : 'ID' in data ? [data as Listed] : Object.values(data).flatMap(recordsIn)

/** What a record belongs to, according to its parameters: a guest, a visit, a category. */
export const ownersIn = (sent: Params): Params =>
  Object.fromEntries(Object.entries(sent).filter(([name, value]) => /.ID$/.test(name) && name !== 'OrgID' && isOn(value)))

/**
 * What a new record is for: a guest, a member, the receiver of an SMS, or for an item its document, which `owners` contains.
 * Undefined for the clinic's own records.
 */
export function ownerOf(operation: string, sent: Params, owners: Params): Params | undefined {
  const person = ['PatientID', 'CustomerID', 'ObjectMobile'].find((name) => isOn(sent[name]))
  return person ? { [person]: sent[person] } : partsOf(operation).stem.endsWith('Detail') ? owners : undefined
}

const isNumber = (value: unknown) => asRead(value) !== '' && !Number.isNaN(Number(value))

/** Whether the stored value can be the one that was sent. Servers extend texts, mask them, and replace codes by their texts. */
function fits(stored: unknown, sent: unknown): boolean {
  if (Array.isArray(stored)) {
    const lines = JSON.parse(String(sent || '[]')) as Params[]
    return lines.length === stored.length && lines.every((line) => stored.some((one: Listed) => agrees(one, line)))
  }
  const there = asRead(stored)
  return isStored(stored, sent) || /\*\*|__/.test(there) || (isNumber(sent) ? there !== '' && !isNumber(there) : there.includes(asRead(sent)))
}

/** `PayTypeID` holds the code if `PayType` holds its text. The amount paid for a recharge is stored beside the price. */
const storedOf = (record: Listed, name: string) => record[`${name}ID`] ?? record[`Original${name}`] ?? record[name]

/** Fields that the server may fill in by itself. A fee sheet without a visit gets a new one, and one for a card the card's department. */
const isFilledIn = (name: string, sent: unknown) =>
  ['ID', 'OrgID', 'CreateUser', 'Createtime'].includes(name) || (['ServerRecordID', 'DepartmentID'].includes(name) && !isOn(sent))

/** Whether a record agrees with everything that was sent. It doesn't if one of its `fields` was filled in and is missing. */
export const agrees = (record: Listed, sent: Params, fields: readonly string[] = []): boolean => Object.entries(sent).every(([name, value]) =>
  isFilledIn(name, value) || (name in record ? fits(storedOf(record, name), value) : !fields.includes(name) || !isOn(value)))

/** Whether the user can have created the record: it has their name, and the right guest. */
export function mayBe(record: Listed, sent: Params, { UserID, UserName }: { UserID: number; UserName: string }): boolean {
  const { CreateUser } = record
  const isOwn = !CreateUser || fits(CreateUser, sent.CreateUser || (isNumber(CreateUser) ? UserID : UserName))
  // Colleagues may have changed everything else in a guest's record, e.g. the technician.
  const { PatientID = 0 } = sent
  return isOwn && agrees(record, isOn(PatientID) ? { PatientID } : { ReturnPrepayID: 0, ...ownersIn(sent) })
}

/** The goods in a document's lines, with their quantities. */
const goodsIn = (lines: readonly Params[]) =>
  lines.map(({ ProductName, ProductID_Name, Num, PlanNum }) => words(ProductName ?? ProductID_Name, Num ?? PlanNum)).join('，')

/** A record in words: when it was created, for whom, and what was entered. */
export function wordsOf(record: Listed, sent: Params): string {
  const entered = Object.keys(sent).filter((name) => !isFilledIn(name, sent[name])).map((name) => {
    const stored = record[`${name}_Name`] ?? record[textNames[name as keyof typeof textNames]] ?? record[name]
    const text = Array.isArray(stored) ? goodsIn(stored) : stored
    if (/^(?!Is).*(Money|Fee|Price)$/.test(name)) return isOn(text) && `￥${storedOf(record, name)}`
    return typeof text === 'string' && !/(File|FileName|Directory|Password.*)$/.test(name) && text.slice(0, 40)
  })
  const { Createtime, PatientName, CustomerName } = record
  return words(...new Set([asRead(Createtime), PatientName, CustomerName, ...entered].filter(Boolean))).replace(/(\d\d:\d\d):\d\d/g, '$1')
}
