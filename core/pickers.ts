import type { PickerItem } from '../platform/pickers'
import type { Code } from '../records/kept'
import type { Params } from './catalogue'
import { get_currentDate, GetDateStr, get_currentMonthDay, get_currentMonthLastDay } from './dates'
import { getArraybykey } from './lists'
import { asNumber, isGiven } from './values'
import type { Member } from './member'

export type { PickerItem }

/** A code of the clinic's, or the ID of one of its records, with what it is called. IDs and the codes that the app's rules ask for are numbers. */
export interface Choice<Value extends Code = Code> extends PickerItem {
  value: Value
  text: string
  children?: Choice<Value>[]
}

/** What was chosen, one a level; an empty one where a level has none. */
export type Chosen = readonly Partial<Choice>[]

export type Row = Record<string, unknown>

/** Where a level's items come from. */
export interface PickerLevel {
  valuefield: string
  /** The value itself is the text unless this is given. */
  namefield?: string
  /** The field that names the item above; by default the one that gave that item its value. */
  parentfield?: string
  /** Fields that the items carry along. */
  extra?: readonly string[]
}

/**
 * A picker list with one item for each distinct value. `tops` are the rows of the first level; the items
 * below are looked for in `rows`. Rows without a value are not merged with each other.
 */
export function pickerTree(tops: readonly Row[], [level, ...deeper]: readonly PickerLevel[], rows: readonly Row[] = tops): Choice[] {
  if (!level) return []
  const { valuefield, namefield = valuefield, extra = [] } = level
  const items: Choice[] = []
  for (const row of tops) {
    const value = row[valuefield]
    if (getArraybykey(items, 'value', value).length) continue
    const item: Choice = { value: value as number, text: row[namefield] as string }
    for (const field of extra) item[field] = row[field]
    if (deeper[0]) {
      const parentfield = deeper[0].parentfield ?? valuefield
      const below = isGiven(value) ? getArraybykey(rows, parentfield, value) : [row]
      item.children = pickerTree(below, deeper, rows)
    }
    items.push(item)
  }
  return items
}

/** The picker list of a list operation's rows. Rows without a text for the first level are left out. */
export const pickerLevels = (rows: readonly Row[], levels: readonly PickerLevel[]): Choice[] => {
  const [top] = levels
  return pickerTree(rows.filter((row) => top && isGiven(row[top.namefield ?? top.valuefield])), levels, rows)
}

export interface TreeRow {
  ID: number
  /** Those on top have none, or 0. */
  ParentID?: number
  Name: string
}

/** The picker list of a tree of up to three levels, and how many it has. */
export function getpickerdataFromtree(rows: readonly TreeRow[]): { data: Choice[]; level: 1 | 2 | 3 } {
  const isTop = (row: TreeRow) => !row.ParentID
  const below = rows.filter((row) => !isTop(row))
  const itemsOf = (some: readonly TreeRow[]): Choice[] => some.map(({ ID, Name }) => ({ value: ID, text: Name }))
  const childrenOf = ({ value }: Choice) => itemsOf(getArraybykey(below, 'ParentID', value))

  const data = itemsOf(rows.filter(isTop))
  if (!below.length) return { data, level: 1 }
  let level: 2 | 3 = 2
  for (const top of data) {
    top.children = childrenOf(top)
    for (const child of top.children) {
      const children = childrenOf(child)
      if (!children.length) continue
      child.children = children
      level = 3
    }
  }
  return { data, level }
}

/** A named list of the code dictionary. */
export interface DictionaryList {
  type: string
  /** Phones hold lists from the time when the server's texts were kept as they came. */
  info: { id: number | string; name: string }[]
}

/** The picker list of a dictionary name, as fields and filters write it. */
export function dictionaryItems<Value extends Code = Code>(dictionary: readonly DictionaryList[], name: string): Choice<Value>[] {
  const [list] = getArraybykey(dictionary, 'type', name.toLowerCase())
  return (list?.info ?? []).map(({ id, name: text }) => ({ value: asNumber(id) as Value, text }))
}

export interface Asker {
  member: Pick<Member, 'UserID' | 'UserName' | 'OrgName'>
  /** The organisation that the user works in now. */
  orgID: number
  today?: Date
}

/** Today to today, today to next month, this month so far, this month, today and the next seven days. */
export type DateSegment = '1-1' | '1-2' | '0-1' | '0-2' | '1-days7'

/** A condition that holds until the user filters. */
export interface DefaultFilter {
  field_key: string
  /** A plain value, or currentDate, Member, OrgID, Status. -1 stands for all. */
  field_value: string | number
  Date_segment?: Exclude<DateSegment, '1-days7'>
  msgText?: string
  /** False: the user reads `msgText`, not the text worked out from the value, as the name behind "Member". */
  msgShow?: boolean
  allText?: string
  value?: string
}

/** The first and the last day of a period. */
export function periodDays(segment: DateSegment | undefined, today?: Date): [from: string, to: string] | undefined {
  const now = get_currentDate(1, today)
  const firstOfMonth = get_currentMonthDay(1, today)
  switch (segment) {
    case '1-1': return [now, now]
    case '1-2': return [now, get_currentDate(2, today)]
    case '0-1': return [firstOfMonth, now]
    case '0-2': return [firstOfMonth, get_currentMonthLastDay(today)]
    case '1-days7': return [now, GetDateStr(7, now)]
  }
}

/** The value to send, and the text that tells it where one has to be worked out. */
function workOut({ field_value, Date_segment, allText }: DefaultFilter, { member, orgID, today }: Asker): [value: unknown, text?: string] {
  switch (String(field_value)) {
    case 'currentDate': {
      const period = periodDays(Date_segment, today)?.join(' - ') ?? get_currentDate(1, today)
      return [period, period]
    }
    case 'Member': return [member.UserID, member.UserName]
    case 'OrgID': return [orgID, member.OrgName]
    case 'Status': return [1, '正常']
    case '-1': return [field_value, allText || '所有']
    default: return [field_value]
  }
}

/** The conditions that a list opens with: the request's parameters and the texts that tell them. */
export function default_ListApi(filters: readonly DefaultFilter[], asker: Asker): { pagefliter: Params; flitersMsg_List: string[] } {
  const pagefliter: Params = {}
  const flitersMsg_List: string[] = []
  for (const filter of filters) {
    const [value, workedOut] = workOut(filter, asker)
    pagefliter[filter.field_key] = value
    const text = ((filter.msgShow ?? true) && workedOut) || filter.msgText || filter.value
    if (text) flitersMsg_List.push(text)
  }
  return { pagefliter, flitersMsg_List }
}
