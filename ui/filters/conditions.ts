import type { FilterAnswer } from '../../config/component-types'
import type { FilterItem } from '../../config/filter-types'
import { currentTimes } from '../../core/dates'
import { isGiven } from '../../core/values'
import type { Choice } from '../../core/pickers'
import type { Session } from '../../core/session'
import { faultOf } from '../../core/verify'
import { isHidden, type FormData } from '../../screens/form-fields'
import { firstChoice } from '../../screens/form-start'
import { kindOf } from './kind'
import { asField, nameOf, write } from './values'

/** What the panel opens with. Every opening starts from the configured defaults. */
export function startFilters(items: readonly FilterItem[], session: Session): FormData {
  return Object.assign({}, ...items.map((item) => start(item, session)))
}

function start(item: FilterItem, session: Session): FormData {
  const { member } = session
  switch (item.defaultvalue) {
    case 'Member': return write(item, member.UserID, member.UserName)
    case 'OrgID': return write(item, member.CurrentOrgID, member.OrgName)
    case 'currentTimes': return write(item, currentTimes(), currentTimes())
  }
  return kindOf(item.FilterType).start?.(item, session) ?? write(item, '', '请选择')
}

/** Fills an item that starts at its list's first choice, once the list is there. */
export const firstFilterChoice = (item: FilterItem, choices: readonly Choice[]): FormData =>
  firstChoice(asField(item), choices)

export const isFilterShown = (item: FilterItem, data: FormData): boolean => !isHidden(item, data)

/** The panel's answer, or what the user has to put right. Hidden items take part. */
export function answer(items: readonly FilterItem[], data: FormData): FilterAnswer | string {
  const [fault] = items.flatMap((item) => kindOf(item.FilterType).fault?.(item, data) ?? [])
  return fault ?? conditionsOf(items, data)
}

export const fieldFault = (item: FilterItem, data: FormData): string | undefined =>
  (item.checktype ? faultOf(data[nameOf(item)], item.checktype, item.errorMsg ?? `${item.label}: 您当前还未选择`) : undefined)

/** What the items that hold anything stand for: parameters, and texts that tell them. A range typed in two fields has one text. */
export function conditionsOf(items: readonly FilterItem[], data: FormData): FilterAnswer {
  const result: FilterAnswer = { fliters: {}, flitersMsg_List: [], flitersAll: {} }
  const ends: string[] = []
  for (const item of items) {
    const name = nameOf(item)
    const { sends, told } = kindOf(item.FilterType)
    const value = sends ? sends(item, data) : data[name]
    if (!isGiven(value)) continue
    const text = String(data[`${name}_text`] ?? '')
    if ((item.layer ?? 1) > 1) {
      for (const { field, fieldname, refer } of item.levelparam ?? []) {
        if (refer) result.fliters[field] = data[field]
        result.flitersAll[field] = { value: data[field], text: String(data[fieldname] ?? '') }
      }
    } else {
      result.fliters[name] = value
      result.flitersAll[name] = { value, text }
    }
    if (item.segment) ends.push(`${value}${item.suffix ?? ''}`)
    else result.flitersMsg_List.push(told ? told(item, value) : text)
  }
  if (ends.length) result.flitersMsg_List.push(ends.join(' - '))
  return result
}
