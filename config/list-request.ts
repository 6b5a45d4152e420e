import type { Params } from '../core/catalogue'
import { looseEq } from '../core/lists'
import { default_ListApi, dictionaryItems, type PickerItem } from '../core/pickers'
import type { FilterAnswer } from './component-types'
import type { ListContext } from './list-context'

/** What a list is filtered by, and the texts that say so. */
export interface ListFilter {
  fliters: Params
  texts: string[]
  /** The user chose it, so that he can drop it. */
  chosen?: boolean
}

/** What a list is filtered by until the user filters it. */
export function defaultFilter({ step, session }: ListContext): ListFilter {
  const { DefaultFlag, defliters = [], isflitersMsg, defaultListFliters } = step
  if (DefaultFlag) return { fliters: { DefaultFlag: 1, ...defaultListFliters }, texts: [] }
  const { pagefliter, flitersMsg_List } = default_ListApi(defliters, session)
  return { fliters: { ...pagefliter, ...defaultListFliters }, texts: isflitersMsg ? flitersMsg_List : [] }
}

/** The filter after the filter panel's answer. Without any condition the list is back at its defaults. */
export function answeredFilter({ fliters, flitersMsg_List: texts }: FilterAnswer, context: ListContext): ListFilter {
  if (!Object.keys(fliters).length) return defaultFilter(context)
  // Cards are sold and returned: the period counts for both.
  const isCardSales = context.extras.pagesetName === 'PreferType'
  return { fliters: isCardSales ? { ...fliters, ReturnTime: fliters.Createtime } : fliters, texts, chosen: true }
}

/** The choices that the search button offers on the page itself, where the step asks for that. */
export function filterChoices({ step, session }: ListContext): PickerItem[] {
  const [item, ...others] = step.fliterlist ?? []
  if (!step.is_CurrentPage_Fliter || !item || others.length || item.dic_type !== 'GetDictionary') return []
  const all = { value: -1, text: item.selectall_text ?? '全部' }
  return [...dictionaryItems(session.dictionary, item.dic_name ?? ''), ...(item.selectall ? [all] : [])]
}

export function chosenFilter({ value, text = '' }: PickerItem, { step }: ListContext): ListFilter {
  const [item] = step.fliterlist ?? []
  return {
    fliters: { ...step.Currentfliter, [item?.FieldName ?? '']: value },
    texts: [...(step.Currentfliter_Msg ?? []), text],
    chosen: true,
  }
}

const takesAll = ['UserList', 'UserOperationList', 'UserRoleList']

/**
 * The parameters of a list's request, beside its page. -1 stands for all and is left out, but for `OrgID` and
 * the few lists whose operations know it.
 */
export function listParams({ fliters }: ListFilter, { step, extras, session }: ListContext): Params {
  const isGuestsSheets = extras.pagesetName === 'PayFee' && extras.stepname === 'PayList_patient'
  const sendsAll = isGuestsSheets || takesAll.includes(step.listApiname ?? '')
  const wanted: Params = {
    ...fliters,
    ...extras.fliter,
    ...step.listfliter,
    ...(step.is_OrgID && { OrgID: session.orgID }),
  }
  const params = Object.fromEntries(
    Object.entries(wanted).filter(([name, value]) => sendsAll || name === 'OrgID' || !looseEq(value, -1)),
  )
  if (isGuestsSheets && step.listApiname === 'FeeList') params.sidx = 'fid'
  if (step.isOrgID_1 && Object.keys(wanted).length) params.OrgID = -1
  return params
}
