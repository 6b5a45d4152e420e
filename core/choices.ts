import type { PickerSource } from '../config/form-types'
import { createCatalogue, type Params } from './catalogue'
import { DicUpdate, get_datapickerForapi, type AskingPage } from './dictionary'
import { dictionaryItems, type PickerItem, type Row } from './pickers'
import { currentSession } from './session'

/** The choices of a picker, from wherever its table says. Rejects when the server refuses, of which the user has read. */
export async function loadChoices(source: PickerSource & { fliter?: Params }, { request }: Pick<AskingPage, 'request'>): Promise<PickerItem[]> {
  switch (source.dic_type) {
    // What such a list leaves in the catalogue stays out of the page's own requests.
    case 'CustomDic': return DicUpdate.loadApidic(source.dic_name, { request, catalogue: createCatalogue() })
    case 'Apidata': return operationChoices(source, request)
    case 'Apidatalevel': {
      const { dic_name: apiName, levelfield, fliter } = source
      return (await get_datapickerForapi({ apiName, levelfield, fliter, params: source }, { request })).pickerdata
    }
    default: return dictionaryItems(currentSession().dictionary, source.dic_name ?? '')
  }
}

type OperationSource = Extract<PickerSource, { dic_type: 'Apidata' }>

async function operationChoices(source: OperationSource, request: AskingPage['request']): Promise<PickerItem[]> {
  const { dic_name, dic_filter, getFilterFn, getPickerDataAfter, otherKEY = 'ID', extra_field = [] } = source
  const filter = getFilterFn?.(currentSession().member) ?? dic_filter
  // Every row is a choice, whatever page the operation would begin with.
  const { data } = await request(dic_name, { page: undefined, rows: undefined, ...filter }, { only: false })
  const rows = (data as { items?: Row[] } | undefined)?.items ?? []
  if (getPickerDataAfter) return getPickerDataAfter(rows as Record<string, string | number>[])
  const carried = [extra_field].flat()
  return rows.map((row) => ({
    ...Object.fromEntries(carried.map((name) => [name, row[name]])),
    value: row[otherKEY],
    text: textOf(row, source),
  }))
}

/** One member of the row, or several, each in its own words: "洗牙 - 50元". */
function textOf(row: Row, { dic_field = '', dic_fix = [] }: OperationSource): string {
  return [dic_field].flat()
    .map((name, at) => `${dic_fix[at]?.prefix ?? ''}${row[name] ?? ''}${dic_fix[at]?.suffix ?? ''}`)
    .join(' - ')
}
