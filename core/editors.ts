import { toast } from '../platform/dialogs'
import { pickDate, pickItems, pickTime, type PickerItem } from '../platform/pickers'
import { copy } from '../platform/plain-data'
import type { PageWindow } from '../platform/page-window'
import type { PhraseClass } from '../records/phrases'
import type { Catalogue, CatalogueEntry, OperationName, Params } from './catalogue'
import { openFor } from './open-page'
import { accepted, type kzmuiAjax } from './request'
import type { RuleText } from './verify'

/**
 * The records that editors write back into, `info_data` unless told. A page with several sets
 * `kzcFun.app` before it opens an editor.
 */
export type BoundView = Record<string, Record<string, unknown>>

export interface ModifyEditOptions {
  /** Key of the value; also the parameter's name when it is saved at once. */
  ParamName: string
  ParamValue?: unknown
  /** Key that receives the text; the value's own key unless given. */
  LabelName?: string
  /** Saves at once: `apiData` and the value, through that operation. */
  UpdateOpt?: { apiName?: OperationName; apiData?: Params }
  /** 0 one line, 1 a text block. */
  type?: 0 | 1
  checktype?: RuleText
  errorMsg?: string
  label?: string
  /** Phrase-library steps offered under a text block. */
  CaseFlowArr?: readonly PhraseClass[]
  isnumber?: boolean
  /** The value is shown in hundredths of what is saved. */
  DiscountNum?: boolean
  DepartmentID?: number
  ParentID?: number
  /** Keeps what is typed under this name until it is saved or given up. */
  draft?: string
  id?: string
}

export interface PickerOptions<Form extends 'obj' | 'array' = 'obj'> {
  Pickerdata: PickerItem[]
  /** Levels shown, 1 to 3. */
  layer?: number
  /** "obj": the item of the last level; "array": the items of all levels. */
  returntype?: Form
  /** Saves the choice at once, with the record's id. */
  UpdateOpt?: {
    isupdate: boolean
    updateapi?: CatalogueEntry
    ParamName?: string
    levelparam?: { field: string; refer?: boolean }[]
  }
  IDName?: string
  vueData?: Record<string, unknown>
  title?: string
  /** The value that stands there now. */
  chosen?: unknown
}

export interface DateOptions {
  ParamName: string
  LabelName?: string
  /** The record of the bound view that receives the value. */
  vueParam?: string
  ParamValue?: string | false
  minDate?: string | Date
  datetype?: 'date' | 'time' | 'datetime'
  /** Saves at once. */
  updateOpt?: { apiName: OperationName; apiData?: Params }
}

interface MomentAsked {
  min?: string | Date
  start?: string
}

/** A day, a time of day, or both, beginning at `start` as long as there is no value. Undefined when the user leaves it. */
export async function pickMoment(datetype: DateOptions['datetype'] = 'date', value = '', { min, start }: MomentAsked = {}): Promise<string | undefined> {
  const day = datetype === 'time' ? '' : await pickDate({ value: value || undefined, min, start })
  if (day === undefined) return
  const time = datetype === 'date' ? '' : await pickTime({ value: /\d\d:\d\d/.exec(value || start || '')?.[0] })
  if (time === undefined) toast('您没有选择时间')
  else return [day, time].filter(Boolean).join(' ')
}

/** Everything that lets the user change one value of a page's record. What he leaves answers undefined. */
export function createEditors(page: { window: PageWindow; catalogue: Catalogue; bound: { app: BoundView }; send: typeof kzmuiAjax }) {
  function write(record: string, values: Record<string, unknown>) {
    Object.assign((page.bound.app[record] ??= {}), values)
  }

  /**
   * Writes a result into the page: a value with its text, or a record that a picker handed back, whole, with its
   * member of that name or else its `ID` as the value.
   */
  function showModifyEdit(ParamName: string, LabelName: string, value: unknown, text: unknown = value): void {
    const record = typeof value === 'object' ? value as Record<string, unknown> | null : null
    write('info_data', record
      ? { [LabelName]: record, [ParamName]: record[ParamName] ?? record.ID }
      : { [ParamName]: String(value ?? ''), [LabelName]: String(text ?? '') })
  }

  /** Opens the single-field editor and writes what comes back. */
  async function goModifyEdit({ id = 'modify_edit', ...options }: ModifyEditOptions): Promise<unknown> {
    const LabelName = options.LabelName ?? options.ParamName
    const value = await openFor({ url: 'app/common/modify_edit', id, extras: { type: 0, UpdateOpt: {}, ...options, LabelName } }, page.window)
    if (value === undefined) return
    showModifyEdit(options.ParamName, LabelName, value)
    return value
  }

  async function save(service: CatalogueEntry, data: Params) {
    // A copy: the next save sends its own field only.
    const reply = accepted(await page.send({ ...copy(service), data }))
    toast(reply.msg)
  }

  /** The pop-up picker, with an optional immediate save. */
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

  /** The date or time picker. Writes the value into the page, after saving it where asked to. */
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
