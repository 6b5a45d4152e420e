import type { PickerSource } from '../config/form-types'
import type { Row } from '../config/row-types'
import { DicUpdate, get_datapickerForapi } from '../core/dictionary'
import type { Page } from '../core/page'
import { currentSession } from '../core/session'
import { dictionaryItems, type Choice } from '../lib/pickers'
import type { Params } from '../records/catalogue'
import { pickerChoices, pickerParams } from '../screens/picker-source'

/** Loads the choices of a picker from its configured source. Rejects after a message if the server refuses. */
async function loadChoices(source: PickerSource & { fliter?: Params }, request: Page['request']): Promise<Choice[]> {
  const { user, dictionary } = currentSession()
  switch (source.dic_type) {
    case 'CustomDic': return DicUpdate.loadApidic(source.dic_name, request)
    case 'Apidata': {
      const { data } = await request<{ items?: Row[] }>(source.dic_name, pickerParams(source, user))
      return pickerChoices(source, data?.items ?? [])
    }
    case 'Apidatalevel': {
      const { dic_name: apiName, levelfield, fliter } = source
      return (await get_datapickerForapi({ apiName, levelfield, fliter, params: source }, request)).pickerdata
    }
    case 'GetDictionary_Custom': return [...source.choices]
    default: return dictionaryItems(dictionary, source.dic_name ?? '')
  }
}

/** The picker lists of a page. Each list loads once, even if several fields use it. A failed one loads again at the next tap. */
export function choiceLists(request: Page['request']) {
  const lists = new Map<unknown, Promise<Choice[]>>()
  /** Choices from records have numbers as values. */
  function choices(source: PickerSource & { dic_type: 'CustomDic' | 'Apidata' }): Promise<Choice<number>[]>
  function choices(source: PickerSource, options?: { anew?: boolean }): Promise<Choice[]>
  function choices(source: PickerSource, { anew = false } = {}): Promise<Choice[]> {
    const key = source.dic_type === 'CustomDic' ? source.dic_name : source
    const known = anew ? undefined : lists.get(key)
    if (known) return known
    const list = loadChoices(source, request)
    lists.set(key, list)
    list.catch(() => lists.delete(key))
    return list
  }
  return choices
}
