import type { ConditionText } from './condition-text'
import { get_currentDate, GetDateStr, get_currentMonthLastDay } from './dates'
import { getArraybykey } from './lists'
import { asNumber, isGiven, type Code } from './values'

/** An item of a picker, with up to three levels. */
export interface PickerItem {
  value?: unknown
  text?: string
  children?: PickerItem[]
  [own: string]: unknown
}

/** A choice: a code or record ID with its text. IDs and codes that have rules in the app are numbers. */
export interface Choice<Value extends Code = Code> extends PickerItem {
  value: Value
  text: string
  children?: Choice<Value>[]
}

/** The selected item per level; an empty one for levels without items. */
export type Chosen = readonly Partial<Choice>[]

export type PickerRow = Record<string, unknown>

/** The fields for one level of a picker. */
export interface PickerLevel {
  valuefield: string
  /** The text's field; by default the value is the text. */
  namefield?: string
  /** The field with the parent's value; by default the field of the parent's own value. */
  parentfield?: string
  /** Further fields to include in the items. */
  extra?: readonly string[]
}

/**
 * Builds the items of a picker, one per distinct value. `tops` are the rows of the first level, `rows` those of the lower
 * ones. Rows without a value aren't merged.
 */
export function pickerTree(tops: readonly PickerRow[], [level, ...deeper]: readonly PickerLevel[], rows: readonly PickerRow[] = tops): Choice[] {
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

/** Builds the items of a picker from a list's rows. Omits rows without a text for the first level. */
export const pickerLevels = (rows: readonly PickerRow[], levels: readonly PickerLevel[]): Choice[] => {
  const [top] = levels
  return pickerTree(rows.filter((row) => top && isGiven(row[top.namefield ?? top.valuefield])), levels, rows)
}

export interface TreeRow {
  ID: number
  /** Missing or 0 for top-level rows. */
  ParentID?: number
  Name: string
}

/** Builds the items of a picker from a tree with up to three levels. Also returns the number of levels. */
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

/** A code list of the dictionary. */
export interface DictionaryList {
  type: string
  /** Phones may still have lists with numbers stored as texts. */
  info: { id: number | string; name: string }[]
}

/** The items of a code list. */
export function dictionaryItems<Value extends Code = Code>(dictionary: readonly DictionaryList[], name: string): Choice<Value>[] {
  const [list] = getArraybykey(dictionary, 'type', name.toLowerCase())
  return (list?.info ?? []).map(({ id, name: text }) => ({ value: asNumber(id) as Value, text }))
}

export interface Asker {
  user: { UserID: number; UserName: string; OrgName: string }
  /** The user's current organisation. */
  orgID: number
}

/** Today, today until next month, this month until today, this month, or the next seven days. */
export type DateSegment = '1-1' | '1-2' | '0-1' | '0-2' | '1-days7'

/** An initial condition of a list. */
export interface DefaultFilter {
  field_key: string
  /** A value, or currentDate, Member, OrgID, Status. -1 stands for all. */
  field_value: string | number
  Date_segment?: Exclude<DateSegment, '1-days7'>
  msgText?: string
  /** False: shows `msgText` instead of the resolved text, e.g. the user's name for "Member". */
  msgShow?: boolean
  allText?: string
  value?: string
}

/** The first and last day of a period. */
export function periodDays(segment: DateSegment | undefined, today = get_currentDate()): [from: string, to: string] | undefined {
  const firstOfMonth = `${today.slice(0, 8)}01`
  switch (segment) {
    case '1-1': return [today, today]
    case '1-2': return [today, get_currentDate(2, today)]
    case '0-1': return [firstOfMonth, today]
    case '0-2': return [firstOfMonth, get_currentMonthLastDay(today)]
    case '1-days7': return [today, GetDateStr(7, today)]
  }
}

/** Resolves the value of a condition, and its text if needed. */
function workOut({ field_value, Date_segment, allText }: DefaultFilter, { user, orgID }: Asker): [value: unknown, text?: string] {
  switch (String(field_value)) {
    case 'currentDate': {
      const period = periodDays(Date_segment)?.join(' - ') ?? get_currentDate()
      return [period, period]
    }
    case 'Member': return [user.UserID, user.UserName]
    case 'OrgID': return [orgID, user.OrgName]
    case 'Status': return [1, '正常']
    case '-1': return [field_value, allText || '所有']
    default: return [field_value]
  }
}

/** The initial conditions of a list, as parameters and as texts. */
export function default_ListApi(filters: readonly DefaultFilter[], asker: Asker): { pagefliter: PickerRow; flitersMsg_List: ConditionText[] } {
  const pagefliter: PickerRow = {}
  const flitersMsg_List: ConditionText[] = []
  for (const filter of filters) {
    const [value, workedOut] = workOut(filter, asker)
    pagefliter[filter.field_key] = value
    const text = ((filter.msgShow ?? true) && workedOut) || filter.msgText || filter.value
    if (text) flitersMsg_List.push(String(filter.field_value) === '-1' ? { all: text } : text)
  }
  return { pagefliter, flitersMsg_List }
}
