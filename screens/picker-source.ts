/*
 * Turns the configuration of a picker into request parameters, and the rows that come back into
 * choices. `pickerParams` serves the request, `pickerChoices` its rows, and `withAll` then adds
 * entries for all. In the choices added here, the value 0 stands for none and -1 for all.
 */
import type { AllChoices, PickerSource } from '../config/form-types'
import type { Row } from '../config/row-types'
import type { Choice } from '../lib/pickers'
import { catalogue, orderOf, type Params } from '../records/catalogue'

type ListSource = Extract<PickerSource, { dic_type: 'Apidata' }>

/**
 * The parameters of a picker's list operation. They request all rows, because choices on a second page couldn't be
 * selected.
 */
export function pickerParams(source: ListSource, user: { CurrentOrgID?: number } = {}): Params {
  const { dic_name, dic_filter, getFilterFn, isnoPaging } = source
  // The result of `getFilterFn` replaces `dic_filter` entirely, unless it is null or undefined.
  // Filter values override the order.
  const own: Params = { ...orderOf(dic_name), ...getFilterFn?.(user) ?? dic_filter }
  // Set last, the undefined values also cancel a page or row count from the filter.
  if (isnoPaging) return { ...own, page: undefined, rows: undefined }
  // Here `own` comes last, so a filter can still set its own paging.
  return catalogue[dic_name].data.rows ? { page: -1, rows: -1, ...own } : own
}

/** The choices from the operation's rows. */
export function pickerChoices(source: ListSource, rows: readonly Row[]): Choice[] {
  const { dic_field = 'name', dic_fix = [], extra_field = [], otherKEY = 'ID', getPickerDataAfter } = source
  if (getPickerDataAfter) return getPickerDataAfter(rows)
  const fields = [dic_field].flat()
  // An empty field keeps its place: 'a' and null give 'a - '. Extra fields are spread last, so one
  // named `value` or `text` would replace the standard one.
  return rows.map((row) => ({
    value: row[otherKEY] as number,
    text: fields.map((name, i) => `${dic_fix[i]?.prefix ?? ''}${row[name] ?? ''}${dic_fix[i]?.suffix ?? ''}`).join(' - '),
    ...Object.fromEntries([extra_field].flat().map((name) => [name, row[name]])),
  }))
}

export const noChoice: Choice = { value: 0, text: '无' }

const all = (text = '', children?: Choice[]): Choice => ({ value: -1, text: `全部${text}`, ...(children && { children }) })

/** Adds the choices that stand for all. */
export function withAll(choices: readonly Choice[], { layer = 1, selectall, selectall_text, layerTopAll }: AllChoices): Choice[] {
  if (!selectall) return [...choices]
  const top = { value: -1, text: selectall_text ?? '全部' }
  if (layer === 1) return [top, ...choices]
  return [...(layerTopAll ? [top] : []), ...choices.map((choice) => withAllBelow(choice, layer))]
}

function withAllBelow({ children, ...choice }: Choice, layer: 2 | 3): Choice {
  if (!children?.length) return { ...choice, children }
  if (layer === 2) return { ...choice, children: [all(choice.text), ...children] }
  // With three layers, the entry for all needs a child of its own so that a choice can be made on
  // the last layer. The children are then treated as two-layer choices.
  return { ...choice, children: [all(choice.text, [all()]), ...children.map((child) => withAllBelow(child, 2))] }
}
