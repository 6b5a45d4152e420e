import type { FilterAnswer } from '../config/component-types'
import type { FilterItem } from '../config/filter-types'
import { compareTime, currentTimes, get_currentDate } from '../core/dates'
import { isGiven } from '../core/values'
import { periodDays, type PickerItem } from '../core/pickers'
import type { Session } from '../core/session'
import { faultOf } from '../core/verify'
import { isHidden, type FormData } from './form-fields'
import { choose, firstChoice, type Choosing } from './form-start'

/** A filter's value stands under its parameter's name, its text under that name and "_text". */
type Chosen = [value: unknown, text?: unknown]

const name = ({ FieldName = '' }: FilterItem) => FieldName
const write = (item: FilterItem, [value, text]: Chosen): FormData => ({ [name(item)]: value, [`${name(item)}_text`]: text })

const unchosen = ['请选择起始日期', '请选择截止日期']

/** A range's two ends, as the panel shows them, and the one parameter that carries both. Months travel without a day. */
export const setPeriod = (item: FilterItem, start: unknown, end: unknown): FormData => ({
  ...write(item, [item.FilterType === 'monthRangepicker' ? `${start}-00 - ${end}-00` : `${start} - ${end}`, `${start} 至 ${end}`]),
  [`${name(item)}_begin`]: start,
  [`${name(item)}_end`]: end,
})

/** What the panel opens with. Every opening starts from the configured defaults. */
export function startFilters(items: readonly FilterItem[], session: Session): FormData {
  return Object.assign({}, ...items.map((item) => start(item, session)))
}

function start(item: FilterItem, session: Session): FormData {
  const { member, today } = session
  const { FilterType, defaultvalue, defaulttext, layer = 1, levelparam = [] } = item
  switch (defaultvalue) {
    case 'Member': return write(item, [member.UserID, member.UserName])
    case 'OrgID': return write(item, [member.CurrentOrgID, member.OrgName])
    case 'currentTimes': return write(item, [currentTimes(), currentTimes()])
  }
  if (FilterType === 'dateRangepicker') {
    const [from, to] = (defaultvalue === 'currentDate' && periodDays(item.Date_segment, today)) || unchosen
    return setPeriod(item, from, to)
  }
  if (FilterType === 'monthRangepicker') {
    const [from, to] = (periodDays(item.Date_segment, today) ?? []).map((day) => day.slice(0, 7))
    return setPeriod(item, from, to)
  }
  if (FilterType === 'numRange') return { [`${name(item)}_min`]: item.min?.defaultvalue, [`${name(item)}_max`]: item.max?.defaultvalue }
  if (FilterType === 'datepicker' && defaultvalue === 'currentDate' && item.date) {
    const day = get_currentDate(item.date, today)
    return write(item, [day, day])
  }
  if (FilterType === 'justshow') return write(item, [defaultvalue, defaulttext])
  if (FilterType !== 'datapicker' || defaultvalue === 'firstData') return write(item, ['', '请选择'])
  if (layer === 1) {
    return /所有|全部/.test(String(defaultvalue)) ? write(item, [-1, defaultvalue]) : write(item, [defaultvalue, defaulttext])
  }
  const levels = levelparam.flatMap((level) => [
    [level.field, level.defaultvalue ?? -1],
    [level.fieldname, level.defaulttext ?? ''],
  ])
  const texts = levelparam.map((level) => level.defaulttext).filter(Boolean)
  return { [`${name(item)}_text`]: texts.join(' - '), ...Object.fromEntries(levels) }
}

const asField = (item: FilterItem): Choosing => ({ ...item, field_value: name(item), field_text: `${name(item)}_text` })

/** What a choice writes. A level below "all" stands for all as well. */
export const chooseFilter = (item: FilterItem, chosen: readonly PickerItem[]): FormData => choose(asField(item), chosen, -1)

/** Fills an item that starts at its list's first choice, once the list is there. */
export const firstFilterChoice = (item: FilterItem, choices: readonly PickerItem[]): FormData =>
  firstChoice(asField(item), choices)

export const isFilterShown = (item: FilterItem, data: FormData): boolean => !isHidden(item, data)

/** The panel's answer, or what the user has to put right. Hidden items take part. */
export function answer(items: readonly FilterItem[], data: FormData): FilterAnswer | string {
  const chosen: FilterItem[] = []
  for (const item of items) {
    if (item.FilterType === 'dateRangepicker') {
      const value = data[name(item)]
      const missing = unchosen.filter((prompt) => String(value).includes(prompt))
      if (missing.length === unchosen.length) continue
      if (missing.length) return missing[0]!
      const [from = '', to = ''] = String(value).split(' - ')
      const word = (item.datetype ?? 'date') === 'date' ? '日期' : '时间'
      if (!compareTime(from, to)) return `筛选起始${word}不可大于截至${word} !`
    }
    chosen.push(item)
  }
  return conditionsOf(chosen, data)
}

export const fieldFault = (item: FilterItem, data: FormData): string | undefined =>
  (item.checktype ? faultOf(data[name(item)], item.checktype, item.errorMsg ?? `${item.label}: 您当前还未选择`) : undefined)

/** What the items that hold anything stand for: parameters, and texts that tell them. A range typed in two fields has one text. */
export function conditionsOf(items: readonly FilterItem[], data: FormData): FilterAnswer {
  const result: FilterAnswer = { fliters: {}, flitersMsg_List: [], flitersAll: {} }
  const ends: string[] = []
  for (const item of items.filter((one) => isGiven(data[name(one)]))) {
    const value = data[name(item)]
    const text = String(data[`${name(item)}_text`] ?? '')
    if ((item.layer ?? 1) > 1) {
      for (const { field, fieldname, refer } of item.levelparam ?? []) {
        if (refer) result.fliters[field] = data[field]
        result.flitersAll[field] = { value: data[field], text: String(data[fieldname] ?? '') }
      }
    } else {
      result.fliters[name(item)] = value
      result.flitersAll[name(item)] = { value, text }
    }
    if (item.segment) ends.push(`${value}${item.suffix ?? ''}`)
    else result.flitersMsg_List.push(typedText(item, value) ?? text)
  }
  if (ends.length) result.flitersMsg_List.push(ends.join(' - '))
  return result
}

function typedText({ FilterType, label }: FilterItem, value: unknown): string | undefined {
  if (FilterType === 'keywords') return String(value)
  return FilterType === 'inputedit' || FilterType === 'numRange' ? `${label}:${value}` : undefined
}
