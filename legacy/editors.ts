import type { Page } from '../core/page'
import { openFor } from '../core/open-page'
import { accepted } from '../core/request'
import type { PickerItem } from '../lib/pickers'
import { copy } from '../lib/plain-data'
import { toast } from '../platform/dialogs'
import { pickItems, pickMoment } from '../platform/pickers'
import { catalogue, type CatalogueEntry, type OperationName, type Params } from '../records/catalogue'

type TextOptions = AppPages['app/common/modify_edit']['extras']

interface PickerOptions<Form extends 'obj' | 'array' = 'obj'> {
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
}

interface DateOptions {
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

/** Editors that write into the page's records instead of returning what the user enters. */
export function createEditors({ window, info_data, send }: Pick<Page, 'window' | 'info_data' | 'send'>) {
  /** The records by name. A page with several sets its own. */
  const bound: { app: Record<string, Record<string, unknown>> } = { app: { info_data } }

  function write(record: string, values: Record<string, unknown>) {
    Object.assign((bound.app[record] ??= {}), values)
  }

  /** Writes a value and its text, or a complete record. The value is then the record's field with the same name. */
  function showModifyEdit(ParamName: string, LabelName: string, value: unknown, text: unknown = value): void {
    const record = typeof value === 'object' ? value as Record<string, unknown> | null : null
    write('info_data', record
      ? { [LabelName]: record, [ParamName]: record[ParamName] }
      : { [ParamName]: String(value ?? ''), [LabelName]: String(text ?? '') })
  }

  /** Opens the text editor. */
  async function goModifyEdit({ id, ParamName = '', LabelName = ParamName, ...options }: TextOptions & { id?: string; LabelName?: string }): Promise<void> {
    const text = await openFor({ url: 'app/common/modify_edit', id, extras: { type: 0, ParamName, ...options } }, window)
    if (text !== undefined) showModifyEdit(ParamName, LabelName, text)
  }

  async function save(service: CatalogueEntry, data: Params) {
    toast(accepted(await send({ ...copy(service), data })).msg)
  }

  /** Asks for an item, and saves it if configured. */
  async function creatPicker<Form extends 'obj' | 'array' = 'obj'>(
    { Pickerdata, layer = 1, returntype, UpdateOpt, IDName = 'ID', vueData = {}, title }: PickerOptions<Form>,
  ): Promise<(Form extends 'array' ? PickerItem[] : PickerItem) | undefined> {
    const chosen = await pickItems(Pickerdata, { layer, title })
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
    return (returntype === 'array' ? chosen : last) as Form extends 'array' ? PickerItem[] : PickerItem
  }

  /** Asks for a day or a time. Saves it first if configured. */
  async function comDateSelect({ ParamName, LabelName = ParamName, vueParam = 'info_data', updateOpt, ...options }: DateOptions): Promise<void> {
    const value = await pickMoment(options.datetype, options.ParamValue || '', { min: options.minDate })
    if (value === undefined) return
    if (updateOpt) await save(catalogue[updateOpt.apiName], { ...updateOpt.apiData, [ParamName]: value })
    write(vueParam, { [ParamName]: value, ...(!updateOpt && { [LabelName]: value }) })
  }

  return Object.assign(bound, { showModifyEdit, goModifyEdit, creatPicker, comDateSelect })
}
