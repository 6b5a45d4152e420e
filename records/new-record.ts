import type { Params } from '../core/catalogue'
import { words } from '../core/text'
import { asRead, isOn, saysSame } from '../core/values'
import { textNames } from './operations'

/** A record as a list shows it. */
export type Listed = { readonly ID: number } & Readonly<Record<string, unknown>>

/** The records in an answer: a list of them, which may come by groups, or one by itself. */
export const recordsIn = (data: unknown): Listed[] =>
  typeof data !== 'object' || !data ? [] : 'ID' in data ? [data as Listed] : Object.values(data).flatMap(recordsIn)

/** What a record belongs to, as far as what is sent with it names it: its guest, its visit, its category. */
export const ownersIn = (sent: Params): Params =>
  Object.fromEntries(Object.entries(sent).filter(([name, value]) => /.ID$/.test(name) && name !== 'OrgID' && isOn(value)))

const isNumber = (text: string) => text !== '' && !Number.isNaN(Number(text))

/** Could the stored value be what was sent? The server may add to a text, hide some of it, and name a code by its text. */
function fits(stored: unknown, sent: unknown): boolean {
  if (Array.isArray(stored)) {
    const lines = JSON.parse(String(sent || '[]')) as Params[]
    return lines.length === stored.length && lines.every((line) => stored.some((one: Listed) => agrees(one, line)))
  }
  const [there, mine] = [asRead(stored), asRead(sent)]
  if (saysSame(stored, sent) || /\*\*|__/.test(there)) return true
  return isNumber(mine) ? (there ? !isNumber(there) : !isOn(mine)) : there.includes(mine)
}

/** When a record was made, where and by whom, the server may say by itself. */
const isKept = (name: string) => ['ID', 'OrgID', 'CreateUser', 'Createtime'].includes(name)

/**
 * Does a record agree in all that was sent? One of its own `fields` that was filled in and doesn't show leaves it in doubt.
 * `PayTypeID` holds the code where `PayType` holds its text.
 */
export const agrees = (record: Listed, sent: Params, fields: readonly string[] = []): boolean => Object.entries(sent).every(([name, value]) =>
  isKept(name) || (name in record ? fits(record[`${name}ID`] ?? record[name], value) : !fields.includes(name) || !isOn(value)))

/** Somebody else's record, or one of another guest, isn't the one that was sent. */
export function mayBe(record: Listed, sent: Params, { UserID, UserName }: { UserID: number; UserName: string }): boolean {
  const { CreateUser } = record
  const maker = isOn(sent.CreateUser) ? sent.CreateUser : isNumber(asRead(CreateUser)) ? UserID : UserName
  return (!CreateUser || fits(CreateUser, maker)) && agrees(record, ownersIn(sent))
}

/** The words by which a person knows a record: when it was made, for whom, and what was entered. */
export function wordsOf(record: Listed, sent: Params): string {
  const entered = Object.keys(sent).filter((name) => !isKept(name)).map((name) => {
    const text = record[`${name}_Name`] ?? record[textNames[name as keyof typeof textNames]] ?? record[name]
    if (/(Money|Fee|Price)$/.test(name)) return isOn(text) && `￥${text}`
    return typeof text === 'string' && !/(File|FileName|Directory|Password.*)$/.test(name) && text.slice(0, 40)
  })
  const { Createtime, PatientName, CustomerName } = record
  return words(...new Set([asRead(Createtime).slice(0, 16), PatientName, CustomerName, ...entered].filter(Boolean)))
}
