/*
 * Takes a filter panel from its configured items to the answer for a list. startValues fills one
 * flat object, filterFault checks it, and filterAnswer collects parameters and texts from it.
 * Items share that object by name, so of two items with the same name the later one's initial
 * value wins.
 */
import type { FilterAnswer } from '../../config/component-types'
import type { FilterItem } from '../../config/filter-types'
import type { Session } from '../../config/session'
import { currentTimes } from '../../core/dates'
import { isGiven } from '../../core/lists'
import { kindOf } from '.'
import { both, nameOf, type Values } from './kind'

/** What the items hold before the user touches them. */
export function startValues(items: readonly FilterItem[], session: Session): Values {
  const { member } = session
  // Functions, so that only the matching default is worked out. Any other default finds no entry
  // and adds nothing.
  const named: Record<string, (item: FilterItem) => Values> = {
    Member: (item) => both(item, member.UserID, member.UserName),
    OrgID: (item) => both(item, member.CurrentOrgID, member.OrgName),
    currentTimes: (item) => both(item, currentTimes()),
  }
  // Later spreads win: the empty value first, then the kind's own start, then a named default such
  // as Member.
  return Object.assign({}, ...items.map((item) => ({
    ...both(item, '', ''),
    ...kindOf(item.FilterType).start?.(item, session),
    ...named[String(item.defaultvalue)]?.(item),
  })))
}

/** What keeps the panel from being confirmed. */
export function filterFault(items: readonly FilterItem[], values: Values): string | undefined {
  for (const item of items) {
    const fault = kindOf(item.FilterType).fault?.(item, values)
    if (fault) return fault
  }
}

/** What the list is told: the parameters to ask with, and the texts that say so. Hidden items count too. */
export function filterAnswer(items: readonly FilterItem[], values: Values): FilterAnswer {
  const answer: FilterAnswer = { fliters: {}, flitersMsg_List: [], flitersAll: {} }
  for (const item of items) {
    const name = nameOf(item)
    const { layer = 1, levelparam = [] } = item
    if (!isGiven(values[name])) continue
    const text = String(values[`${name}_text`] ?? '')
    if (text) answer.flitersMsg_List.push(text)
    // A list with one level is treated as a single level that is always sent, so the loop below
    // serves both cases.
    const levels = layer > 1 ? levelparam : [{ field: name, fieldname: `${name}_text`, refer: true }]
    for (const { field, fieldname, refer } of levels) {
      if (refer) answer.fliters[field] = values[field]
      answer.flitersAll[field] = { value: values[field], text: String(values[fieldname] ?? '') }
    }
  }
  return answer
}
