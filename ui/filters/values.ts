import type { FilterItem } from '../../config/filter-types'
import type { Chosen } from '../../core/pickers'
import type { FormData } from '../../screens/form-fields'
import { choose, type Choosing } from '../../screens/form-start'

export const nameOf = ({ FieldName = '' }: FilterItem) => FieldName

/** A filter's value stands under its parameter's name, its text under that name and "_text". */
export const write = (item: FilterItem, value: unknown, text?: unknown): FormData => ({ [nameOf(item)]: value, [`${nameOf(item)}_text`]: text })

export const asField = (item: FilterItem): Choosing => ({ ...item, field_value: nameOf(item), field_text: `${nameOf(item)}_text` })

export const chooseFilter = (item: FilterItem, chosen: Chosen): FormData => choose(asField(item), chosen)

/** The prompts of a range that is still open. */
export const unchosen = ['请选择起始日期', '请选择截止日期'] as const

/** A range's two ends, as the panel shows them, and the one parameter that carries both. Months travel without a day. */
export function setPeriod(item: FilterItem, start: unknown, end: unknown): FormData {
  const day = item.FilterType === 'monthRangepicker' ? '-00' : ''
  const isOpen = start === unchosen[0] && end === unchosen[1]
  return {
    ...write(item, isOpen ? '' : `${start}${day} - ${end}${day}`, `${start} 至 ${end}`),
    [`${nameOf(item)}_begin`]: start,
    [`${nameOf(item)}_end`]: end,
  }
}
