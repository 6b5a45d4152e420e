import type { FilterItem } from '../../config/filter-types'
import type { Chosen } from '../../lib/pickers'
import type { FormData } from '../../screens/form-fields'
import { chosenData, type Choosing } from '../../screens/form-start'

export const nameOf = ({ FieldName = '' }: FilterItem) => FieldName

/** Stores a filter's value under its parameter's name, and its text under that name and "_text". */
export const write = (item: FilterItem, value: unknown, text?: unknown): FormData => ({ [nameOf(item)]: value, [`${nameOf(item)}_text`]: text })

export const asField = (item: FilterItem): Choosing => ({ ...item, field_value: nameOf(item), field_text: `${nameOf(item)}_text` })

export const chooseFilter = (item: FilterItem, chosen: Chosen): FormData => chosenData(asField(item), chosen)

/** Sets a range's start and end, which may be empty, and the parameter that combines them. Months have no day. */
export function setPeriod(item: FilterItem, start = '', end = ''): FormData {
  const day = item.FilterType === 'monthRangepicker' ? '-00' : ''
  return {
    ...write(item, start || end ? `${start}${day} - ${end}${day}` : '', `${start} 至 ${end}`),
    [`${nameOf(item)}_begin`]: start,
    [`${nameOf(item)}_end`]: end,
  }
}
