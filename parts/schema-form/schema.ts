import type { DictionaryName, PickerSource } from '../../config/form-types'
import type { PickerListName } from '../../core/dictionary-lists'
import type { PhotoSettings } from '../../core/upload/picture-sizes'
import { looseEq } from '../../lib/values'
import type { Choice, Chosen, PickerRow } from '../../lib/pickers'
import type { WheelLook } from '../../platform/pickers'
import type { OperationName, Params } from '../../records/catalogue'
import type { Rules } from './checks'

export type Values = Record<string, unknown>

interface Base {
  label: string
  /** The record's fields with the value and, if different, the displayed text. */
  filed_value: string
  filed_text: string
  rules?: Rules
  /** Shows the item only if this field equals one of `showValue`, or is true. */
  showLink?: string
  showValue?: readonly unknown[]
  /** Not submitted unless `isSubmit` is set. */
  isJustShow?: boolean
  isSubmit?: boolean
}

type Tap = (item: SchemaItem) => void

interface RowConfig {
  isLink?: boolean
  required?: boolean
  placeholder?: string
  rightIcon?: string
  clickRightIcon?: Tap
}

/** Other properties are passed on to the field: `type`, `maxlength`, `rows` etc. */
interface TextConfig extends RowConfig {
  [own: string]: unknown
  /** False: no clear button. */
  clearable?: boolean
  leftIcon?: string
  clickLeftIcon?: Tap
  slot_button?: { show?: boolean; config: { text: string }; clickFun?: Tap }
  slot_extra?: { show?: boolean; config: string; clickFun?: Tap }
}

/** A column of a picker whose choices don't depend on the others. */
interface Column { values: readonly PickerRow[] }

export interface PickerFormItem extends Base {
  component: 'picker'
  config: RowConfig
  pickerColumnsConfig:
    | { type: 'GetDictionary'; dicname: DictionaryName }
    | { type: 'CustomDic'; dicname: PickerListName }
    | { type: 'Apidata'; apiName: OperationName; apiParam?: Params; getApiParamFun?: () => Params; getApiAfterFun?: (rows: readonly PickerRow[]) => PickerRow[]; value_key_field?: string; submit_key_field?: string }
    | { type: 'custom' }
  pickerConfig?: {
    layer?: number
    /** The field for each column's value. */
    layer_param?: readonly string[]
    /** The properties of a choice with its text and its value. */
    value_key?: string
    submit_key?: string
    columns?: readonly PickerRow[] | readonly Column[]
    title?: string
    default_index?: number
    item_height?: string
    visible_item_count?: number
    swipe_duration?: number
    loading?: boolean
    /** The bar with the title and the buttons. */
    show_toolbar?: boolean
    toolbar_position?: 'top' | 'bottom'
    confirm_button_text?: string
    cancel_button_text?: string
  }
  /** Form fields that take a property of the choice. */
  changeLink?: Readonly<Record<string, string>>
}

export type SchemaItem =
  | Base & { component: 'field'; config: TextConfig }
  | Base & { component: 'switch'; config: { activeValue?: unknown; inactiveValue?: unknown; disabled?: boolean; loading?: boolean; size?: number | string; activeColor?: string; inactiveColor?: string } }
  | Base & { component: 'image'; config?: object; upsetting?: PhotoSettings }
  | PickerFormItem

/** The helpers for a form's own refresh function. */
interface RefreshContext {
  form_data: Values
  /** Reloads a picker's choices and clears its value if it is no longer among them. */
  setPicker: (item: SchemaItem | undefined) => Promise<void>
  loadInfo: () => Promise<unknown>
}

/** A complete form: the source of its record, its items and its callbacks. */
export interface FormConfig {
  infoApi: { name: OperationName; param?: Params; getParamFun?: () => Params; getApiAfterFun?: (record: PickerRow) => PickerRow }
  data: readonly SchemaItem[]
  downLoad?: (context: RefreshContext) => unknown
  downLoad_config?: { isLoadPicker?: boolean }
  /** Replaces `submitData`. */
  set_submit_data?: (values: Values) => Values
  submitApi?: (sent: Values) => Promise<unknown>
  submit_success_callback?: (sent: Values) => void
  submit_fail_callback?: () => void
}

export const isItemShown = ({ showLink, showValue = [true] }: SchemaItem, values: Values): boolean =>
  !showLink || showValue.some((value) => looseEq(values[showLink], value))

/** The source of a picker's choices, in the form of the app's pickers. */
export function sourceOf({ pickerColumnsConfig: source, pickerConfig = {} }: PickerFormItem): PickerSource {
  switch (source.type) {
    case 'GetDictionary': return { dic_name: source.dicname }
    case 'CustomDic': return { dic_type: 'CustomDic', dic_name: source.dicname }
    case 'custom': return { dic_type: 'GetDictionary_Custom', choices: choicesIn(pickerConfig) }
  }
  const { apiName, apiParam, getApiParamFun, getApiAfterFun, value_key_field, submit_key_field } = source
  return {
    dic_type: 'Apidata',
    dic_name: apiName,
    dic_field: value_key_field,
    otherKEY: submit_key_field,
    getFilterFn: () => getApiParamFun?.() ?? { ...apiParam },
    getPickerDataAfter: getApiAfterFun && ((rows) => choicesIn({ ...pickerConfig, columns: getApiAfterFun(rows) })),
  }
}

function choicesIn({ columns = [], value_key = 'text', submit_key = 'value' }: NonNullable<PickerFormItem['pickerConfig']>): Choice[] {
  const read = (row: PickerRow): Choice => ({
    ...row,
    text: row[value_key] as string,
    value: row[submit_key] as number,
    ...(Array.isArray(row.children) && { children: row.children.map(read) }),
  })
  const isColumns = (some: typeof columns): some is readonly Column[] => Boolean(some[0] && 'values' in some[0])
  if (!isColumns(columns)) return columns.map(read)
  // Columns are independent: every choice has all choices of the next column as children.
  return columns.reduceRight<Choice[]>((children, { values }) => values.map((row) => ({ ...read(row), ...(children.length && { children }) })), [])
}

export const wheelsOf = ({ pickerConfig = {} }: PickerFormItem): WheelLook => ({
  optionHeight: pickerConfig.item_height ?? 44,
  visibleOptionNum: pickerConfig.visible_item_count ?? 6,
  swipeDuration: pickerConfig.swipe_duration ?? 100,
  loading: pickerConfig.loading ?? false,
  showToolbar: pickerConfig.show_toolbar ?? true,
  toolbarPosition: pickerConfig.toolbar_position ?? 'top',
  confirmButtonText: pickerConfig.confirm_button_text ?? '确认',
  cancelButtonText: pickerConfig.cancel_button_text ?? '取消',
})

/** The fields with a picker's value, one per column. */
export function valueKeys({ filed_value, pickerConfig: { layer = 1, layer_param } = {} }: PickerFormItem): (string | undefined)[] {
  if (layer === 1) return [filed_value]
  return layer_param?.length ? [...layer_param] : Array.from({ length: layer }, (_, at) => (at === layer - 1 ? filed_value : undefined))
}

/** The field values for a choice. `chosen` has one item per column. */
export function choiceValues(item: PickerFormItem, chosen: Chosen): Values {
  const keys = valueKeys(item)
  const linked = keys.length === 1 ? Object.entries(item.changeLink ?? {}) : []
  return {
    ...Object.fromEntries(chosen.flatMap(({ value }, at) => (keys[at] ? [[keys[at], value]] : []))),
    [item.filed_text]: chosen.map(({ text }) => `${text} `).join(''),
    ...Object.fromEntries(linked.map(([key, member]) => [key, chosen[0]?.[member]])),
  }
}

/** The field values that clear a picker if its value is no longer among the choices. */
export function lostChoice({ filed_value, filed_text, changeLink }: PickerFormItem, values: Values, choices: readonly Choice[]): Values {
  const shown = String(values[filed_text] ?? '').trimEnd()
  if (choices.some(({ text, value }) => text === shown && value === values[filed_value])) return {}
  return Object.fromEntries([filed_value, filed_text, ...Object.keys(changeLink ?? {})].map((key) => [key, '']))
}

/** All non-empty values, including those of hidden items. */
export const submitData = (items: readonly SchemaItem[], values: Values): Values =>
  Object.fromEntries(items
    .filter(({ isJustShow, isSubmit, filed_value }) => (!isJustShow || isSubmit) && (values[filed_value] ?? '') !== '')
    .map(({ filed_value }) => [filed_value, values[filed_value]]))
