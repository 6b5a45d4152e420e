/*
 * Turns configured filter items into a panel's initial values, and the panel's values into the
 * answer it hands back. All values sit in one flat object, an item's value under its name and its
 * text under the name with _text. What differs between filter types comes from filterKind, through
 * start, fault, sends and summary, while the rules here hold for all types. The panel first writes
 * the result of startFilters, later passes its values to answer, and conditionsOf runs only if no
 * item has a fault.
 */
import type { FilterAnswer } from '../../config/component-types'
import type { FilterItem } from '../../config/filter-types'
import type { Session } from '../../core/session'
import { conditionText, type ConditionText } from '../../lib/condition-text'
import { currentTimes } from '../../lib/dates'
import { isGiven } from '../../lib/values'
import type { Choice } from '../../lib/pickers'
import { faultOf } from '../../lib/verify'
import { isFieldHidden, type FormData } from '../../screens/form-fields'
import { firstChoice } from '../../screens/form-start'
import { filterKind } from './kind'
import { asField, nameOf, write } from './values'

/** The initial values: those that the user has `chosen` before, if they still can, otherwise the configured defaults. */
export function startFilters(items: readonly FilterItem[], session: Session, chosen: FormData = {}): FormData {
  // Dates are compared as text, which works because the year comes first: "2024-01-31" is less
  // than "2024-02-01". Without an earliest day the comparison is with "", and nothing is less than
  // that.
  const isFixed = (item: FilterItem) => item.FilterType === 'justshow' || String(chosen[`${nameOf(item)}_begin`]) < (item.earliest ?? '')
  const startOf = (some: readonly FilterItem[]) => some.map((item) => start(item, session))
  // Later objects win, so the order matters: defaults, then earlier choices, then the defaults of
  // fixed items once more.
  return Object.assign({}, ...startOf(items), chosen, ...startOf(items.filter(isFixed)))
}

function start(item: FilterItem, session: Session): FormData {
  const { user } = session
  // These names stand for values of the session or the clock and take precedence over the start of
  // the item's kind.
  switch (item.defaultvalue) {
    case 'Member': return write(item, user.UserID, user.UserName)
    case 'OrgID': return write(item, user.CurrentOrgID, user.OrgName)
    case 'currentTimes': return write(item, currentTimes(), currentTimes())
  }
  // A kind may return nothing, as datapicker does for "firstData". The item then starts empty
  // until firstFilterChoice fills it.
  return filterKind(item.FilterType).start?.(item, session) ?? write(item, '')
}

/** Selects the first choice once the list has loaded, for items that start with it. */
export const firstFilterChoice = (item: FilterItem, choices: readonly Choice[], defaults?: FormData): FormData =>
  firstChoice(asField(item), choices, { defaults })

export const isFilterShown = (item: FilterItem, data: FormData): boolean => !isFieldHidden(item, data)

/** The panel's answer, or a message about an invalid value. Hidden items are included. */
export function answer(items: readonly FilterItem[], data: FormData): FilterAnswer | string {
  // Messages keep the order of the items, and only the first is shown. A hidden item can hold up
  // the answer too.
  const [fault] = items.flatMap((item) => filterKind(item.FilterType).fault?.(item, data) ?? [])
  return fault ?? conditionsOf(items, data)
}

export const fieldFault = (item: FilterItem, data: FormData): string | undefined =>
  (item.checktype ? faultOf(data[nameOf(item)], item.checktype, item.errorMsg ?? `${item.label}: 您当前还未选择`) : undefined)

/** The text of a choice, and whether it stands for all. */
function textOf({ layer = 1, levelparam = [], ...item }: FilterItem, data: FormData): ConditionText {
  const name = item.FieldName ?? ''
  const text = String(data[`${name}_text`] ?? '')
  // In a list with one level, -1 is the value that stands for all.
  if (layer === 1) return data[name] === -1 ? { all: text } : text
  // A level without a text is left out, so the last one remaining is the deepest that has
  // something to show.
  const levels = levelparam.map(({ field, fieldname }) => ({ value: data[field], text: String(data[fieldname] ?? '') })).filter((level) => level.text)
  // With 耗材 = 1 and 全部耗材 = -1 this gives all: "全部耗材", of: "耗材". The pop must come first: the
  // levels that remain are the parents, and without any there is no "of".
  return levels.at(-1)?.value === -1 ? { all: levels.pop()!.text, ...(levels.length && { of: levels.map((level) => level.text).join(' - ') }) } : text
}

/** The parameters of all items with a value, and their texts. A range from two fields has one text. */
export function conditionsOf(items: readonly FilterItem[], data: FormData): FilterAnswer {
  const result: FilterAnswer = { fliters: {}, flitersMsg_List: [], flitersAll: {}, entered: { ...data } }
  const ends: string[] = []
  for (const item of items) {
    const name = nameOf(item)
    const { sends, summary } = filterKind(item.FilterType)
    const value = sends ? sends(item, data) : data[name]
    // An empty item adds neither a parameter nor a text, but 0 is a real code and must pass.
    if (!isGiven(value)) continue
    const text = textOf(item, data)
    if ((item.layer ?? 1) > 1) {
      for (const { field, fieldname, refer } of item.levelparam ?? []) {
        // Only levels marked with refer become parameters, while flitersAll records every level.
        if (refer) result.fliters[field] = data[field]
        result.flitersAll[field] = { value: data[field], text: String(data[fieldname] ?? '') }
      }
    } else {
      result.fliters[name] = value
      result.flitersAll[name] = { value, text: conditionText(text) }
    }
    // The ends of a range wait until the loop is over. Fields with 10 and 20 and the suffix 元 give
    // "10元 - 20元" as the last text, and a single end stands alone.
    if (item.segment) ends.push(`${value}${item.suffix ?? ''}`)
    else result.flitersMsg_List.push(summary ? summary(item, value) : text)
  }
  if (ends.length) result.flitersMsg_List.push(ends.join(' - '))
  return result
}
