import { pickerLevels, type Choice, type PickerLevel, type PickerRow } from '../lib/pickers'
import { stop } from '../platform/dialogs'
import { catalogue, type OperationName, type Params } from '../records/catalogue'
import { namedLists, type PickerListName } from './dictionary-lists'
import { signedIn } from './user'
import { accepted, kzmuiAjax, onNewerDictionary, type SendOptions } from './request'
import { localStorageUtils } from './storage'

/** A page's request function, which rejects if the server refuses. */
type Request = (operation: OperationName, data: Params) => Promise<{ data: unknown }>

/** Loads all code lists and stores them with their version. */
async function loadDictionary(options: SendOptions = {}): Promise<void> {
  const service = { url: '/GetDictionary', method: 'get' as const, data: { Type: 'all' } }
  const reply = await kzmuiAjax<{ items?: unknown[] }>(service, { timeout: 30000, ...options })
  const { items } = reply.data
  if (!items) {
    accepted(reply, options.quiet)
    stop(undefined, options.quiet)
  }
  // The lists are valid whatever the reply's code.
  localStorageUtils.setParam('GetDictionary', JSON.stringify(items))
  localStorageUtils.setParam('LocalDicVer', String(reply.dictionaryVersion ?? ''))
}

/** Loads a named picker list. */
async function loadApidic(name: PickerListName, request: Request): Promise<Choice[]> {
  const list = namedLists[name]
  const asker = { user: signedIn(), orgID: Number(localStorageUtils.getParam('CURRENT_OrgID')) }
  const replies: PickerRow[] = []
  for (const { operation, data } of list.asks(asker)) replies.push((await request(operation, data)).data as PickerRow)
  return list.build(replies, asker)
}

interface LevelOptions<Item> {
  apiName: OperationName
  levelfield: readonly PickerLevel[]
  /** The form or filter item for the list. It is returned with the list. */
  params: Item
  /** Omits the operation's default parameters. */
  isResetFliter?: boolean
  fliter?: Params
}

/** The picker list for the rows of a list operation. */
export async function get_datapickerForapi<Item extends { isResetFliter?: boolean; dic_param?: Params }>(
  { apiName, levelfield, params, isResetFliter, fliter }: LevelOptions<Item>,
  request: Request,
): Promise<{ params: Item; pickerdata: Choice[] }> {
  const defaults = isResetFliter || params.isResetFliter ? {} : catalogue[apiName].data
  const { data } = await request(apiName, { ...defaults, ...(fliter ?? params.dic_param) })
  return { params, pickerdata: pickerLevels((data as { items?: PickerRow[] }).items ?? [], levelfield) }
}

export const DicUpdate = {
  loadDictionary,
  /** Refreshes the code lists in the background. */
  init: () => loadDictionary({ quiet: true }),
  loadApidic,
}

let refresh: Promise<void> | undefined
onNewerDictionary(() => {
  refresh ??= DicUpdate.init().finally(() => (refresh = undefined))
})
