import type { PickerSource } from '../config/form-types'
import type { Row } from '../config/row-types'
import type { Params } from '../core/catalogue'
import { DicUpdate, get_datapickerForapi } from '../core/dictionary'
import type { Page } from '../core/page'
import { dictionaryItems, type Choice } from '../core/pickers'
import { currentSession } from '../core/session'
import { pickerChoices, pickerParams } from '../screens/picker-source'

/** The choices of a picker, from wherever its table says. Rejects when the server refuses, of which the user has read. */
async function loadChoices(source: PickerSource & { fliter?: Params }, { request }: Pick<Page, 'request'>): Promise<Choice[]> {
  const { member, dictionary } = currentSession()
  switch (source.dic_type) {
    case 'CustomDic': return DicUpdate.loadApidic(source.dic_name, { request })
    case 'Apidata': {
      const { data } = await request<{ items?: Row[] }>(source.dic_name, pickerParams(source, member))
      return pickerChoices(source, data?.items ?? [])
    }
    case 'Apidatalevel': {
      const { dic_name: apiName, levelfield, fliter } = source
      return (await get_datapickerForapi({ apiName, levelfield, fliter, params: source }, { request })).pickerdata
    }
    case 'GetDictionary_Custom': return [...source.choices]
    default: return dictionaryItems(dictionary, source.dic_name ?? '')
  }
}

/** A page's picker lists, each asked for once, whatever shares it. One that didn't come is asked for again with the next tap. */
export function choiceLists(page: Pick<Page, 'request'>) {
  const lists = new Map<unknown, Promise<Choice[]>>()
  /** Records are chosen by their numbers. */
  function choices(source: PickerSource & { dic_type: 'CustomDic' | 'Apidata' }): Promise<Choice<number>[]>
  function choices(source: PickerSource, options?: { anew?: boolean }): Promise<Choice[]>
  function choices(source: PickerSource, { anew = false } = {}): Promise<Choice[]> {
    const key = source.dic_type === 'CustomDic' ? source.dic_name : source
    const known = anew ? undefined : lists.get(key)
    if (known) return known
    const list = loadChoices(source, page)
    lists.set(key, list)
    list.catch(() => lists.delete(key))
    return list
  }
  return choices
}
