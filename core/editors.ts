import { toast } from '../platform/dialogs'
import type { PickerItem } from '../lib/pickers'
import { pickDate, pickItems, pickTime } from '../platform/pickers'
import { copy } from '../lib/plain-data'
import type { PageWindow } from '../platform/page-window'
import type { PhraseClass } from '../records/phrases'
import type { Catalogue, CatalogueEntry, OperationName, Params } from '../records/catalogue'
import { openFor } from './open-page'
import { accepted, type kzmuiAjax } from './request'
import type { RuleText } from '../lib/verify'

/**
 * The records that editors write into; by default `info_data`. A page with several records sets `kzcFun.app` before it opens
 * an editor.
 */
export type BoundView = Record<string, Record<string, unknown>>

export interface ModifyEditOptions {
  /** The name of the value, which is also the parameter for saving it. */
  ParamName: string
  ParamValue?: unknown
  /** The name of the text; by default the same as the value's. */
  LabelName?: string
  /** Saves the value immediately with this operation and `apiData`. */
  UpdateOpt?: { apiName?: OperationName; apiData?: Params }
  /** 0: one line, 1: several lines. */
  type?: 0 | 1
  checktype?: RuleText
  errorMsg?: string
  label?: string
  /** The parts of the visit's record whose phrases are offered. */
  CaseFlowArr?: readonly PhraseClass[]
  isnumber?: boolean
  /** Shows the saved fraction as a percentage. */
  DiscountNum?: boolean
  DepartmentID?: number
  ParentID?: number
  /** The name for keeping a draft until the text is saved or discarded. */
  draft?: string
  id?: string
}

export interface PickerOptions<Form extends 'obj' | 'array' = 'obj'> {
  Pickerdata: PickerItem[]
  /** The number of levels, from 1 to 3. */
  layer?: number
  /** "obj": returns the last level's item, "array": the items of all levels. */
  returntype?: Form
  /** Saves the choice immediately, with the record's id. */
  UpdateOpt?: {
    isupdate: boolean
    updateapi?: CatalogueEntry
    ParamName?: string
    levelparam?: { field: string; refer?: boolean }[]
  }
  IDName?: string
  vueData?: Record<string, unknown>
  title?: string
  /** The current value. */
  chosen?: unknown
}

export interface DateOptions {
  ParamName: string
  LabelName?: string
  /** The record that receives the value. */
  vueParam?: string
  ParamValue?: string | false
  minDate?: string | Date
  datetype?: 'date' | 'time' | 'datetime'
  /** Saves the value immediately. */
  updateOpt?: { apiName: OperationName; apiData?: Params }
}

interface MomentAsked {
  min?: string | Date
  start?: string
}

/** Asks for a day, a time or both. Starts at `start` if there is no value. Undefined if the user leaves the picker. */
export async function pickMoment(datetype: DateOptions['datetype'] = 'date', value = '', { min, start }: MomentAsked = {}): Promise<string | undefined> {
  const day = datetype === 'time' ? '' : await pickDate({ value: value || undefined, min, start })
  if (day === undefined) return
  const time = datetype === 'date' ? '' : await pickTime({ value: /\d\d:\d\d/.exec(value || start || '')?.[0] })
  if (time === undefined) toast('您没有选择时间')
  else return [day, time].filter(Boolean).join(' ')
}

/** The editors for single values of a page's record. They return undefined if the user leaves them. */
export function createEditors(page: { window: PageWindow; catalogue: Catalogue; bound: { app: BoundView }; send: typeof kzmuiAjax }) {
  function write(record: string, values: Record<string, unknown>) {
    Object.assign((page.bound.app[record] ??= {}), values)
  }

  /**
   * Writes a result into the page: a value and its text, or a complete record from a picker. The value is then the record's
   * field with the same name, or its `ID`.
   */
  function showModifyEdit(ParamName: string, LabelName: string, value: unknown, text: unknown = value): void {
    const record = typeof value === 'object' ? value as Record<string, unknown> | null : null
    write('info_data', record
      ? { [LabelName]: record, [ParamName]: record[ParamName] ?? record.ID }
      : { [ParamName]: String(value ?? ''), [LabelName]: String(text ?? '') })
  }

  /** Opens the text editor and writes the result into the page. */
  async function goModifyEdit({ id = 'modify_edit', ...options }: ModifyEditOptions): Promise<unknown> {
    const LabelName = options.LabelName ?? options.ParamName
    const value = await openFor({ url: 'app/common/modify_edit', id, extras: { type: 0, UpdateOpt: {}, ...options, LabelName } }, page.window)
    if (value === undefined) return
    showModifyEdit(options.ParamName, LabelName, value)
    return value
  }

  async function save(service: CatalogueEntry, data: Params) {
    // A copy, so that the next save doesn't include this field.
    const reply = accepted(await page.send({ ...copy(service), data }))
    toast(reply.msg)
  }

  /** Opens a picker. Can save the choice immediately. */
  async function creatPicker<Form extends 'obj' | 'array' = 'obj'>(
    options: PickerOptions<Form>,
  ): Promise<(Form extends 'array' ? PickerItem[] : PickerItem) | undefined> {
    const { Pickerdata, layer = 1, UpdateOpt, IDName = 'ID', vueData = {} } = options
    const chosen = await pickItems(Pickerdata, { layer, title: options.title, chosen: options.chosen })
    if (!chosen) return
    const last = chosen.at(-1) ?? ({} as PickerItem)
    if (UpdateOpt?.isupdate && UpdateOpt.updateapi) {
      const data: Params = { [IDName]: vueData[IDName] }
      const levels = (UpdateOpt.levelparam ?? []).slice(0, layer > 1 ? layer : 0)
      levels.forEach(({ field, refer }, level) => {
        if (refer && chosen[level]?.value !== undefined) data[field] = chosen[level].value
      })
      if (UpdateOpt.ParamName && !levels.some(({ refer }) => refer)) data[UpdateOpt.ParamName] = last.value
      await save(UpdateOpt.updateapi, data)
    }
    return (options.returntype === 'array' ? chosen : last) as Form extends 'array' ? PickerItem[] : PickerItem
  }

  /** Asks for a day or a time and writes it into the page, after saving it if configured. */
  async function comDateSelect(options: DateOptions): Promise<string | undefined> {
    const { ParamName, LabelName = ParamName, vueParam = 'info_data', updateOpt } = options
    const value = await pickMoment(options.datetype, options.ParamValue || '', { min: options.minDate })
    if (value === undefined) return
    if (updateOpt) {
      await save(page.catalogue[updateOpt.apiName], { ...updateOpt.apiData, [ParamName]: value })
      write(vueParam, { [ParamName]: value })
    } else write(vueParam, { [ParamName]: value, [LabelName]: value })
    return value
  }

  return { showModifyEdit, goModifyEdit, creatPicker, comDateSelect }
}
