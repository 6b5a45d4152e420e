import type { FilterAnswer } from '../config/component-types'
import type { ListContext, ListExtras, ListFilter } from '../config/list-types'
import type { Step } from '../config/types'
import type { Session } from '../core/session'
import { default_ListApi, dictionaryItems, type Choice } from '../lib/pickers'
import type { Params } from '../records/catalogue'
import { patientLine, type Whose } from '../records/patient-record'

/** The initial filter of a list. */
export function defaultFilter({ DefaultFlag, defliters = [], defaultListFliters, isflitersMsg }: Step, session: Session): ListFilter {
  if (DefaultFlag) return { fliters: { DefaultFlag: 1, ...defaultListFliters }, texts: [] }
  const { pagefliter, flitersMsg_List } = default_ListApi(defliters, session)
  return { fliters: { ...pagefliter, ...defaultListFliters }, texts: isflitersMsg ? flitersMsg_List : [] }
}

/** The filter from the panel's answer. Without conditions the initial one applies again. */
export function answeredFilter({ fliters, flitersMsg_List: texts }: FilterAnswer, step: Step, session: Session): ListFilter {
  if (!Object.keys(fliters).length) return defaultFilter(step, session)
  return { fliters: step.filtered?.(fliters) ?? fliters, texts, chosen: true }
}

/** The choices that the search button offers directly, if the step is configured so. */
export function filterChoices({ fliterlist = [], is_CurrentPage_Fliter }: Step, session: Session): Choice[] {
  const [item, ...others] = fliterlist
  if (!is_CurrentPage_Fliter || !item || others.length || item.dic_type && item.dic_type !== 'GetDictionary') return []
  const all = { value: -1, text: item.selectall_text ?? '全部' }
  return [...dictionaryItems(session.dictionary, item.dic_name ?? ''), ...(item.selectall ? [all] : [])]
}

export function chosenFilter({ value, text = '' }: Choice, step: Step): ListFilter {
  const [item] = step.fliterlist ?? []
  return {
    fliters: { ...step.Currentfliter, [item?.FieldName ?? '']: value },
    texts: [...(step.Currentfliter_Msg ?? []), value === -1 ? { all: text } : text],
    chosen: true,
  }
}

/**
 * The parameters of a list's request, except for paging. Conditions with -1 stand for all and aren't sent, except for
 * `OrgID` and for the few operations that support it.
 */
export function listParams(step: Step, { extras, session, filter }: ListContext): Params {
  const wanted: Params = {
    ...filter.fliters,
    ...extras.fliter,
    ...step.listfliter,
    ...(step.is_OrgID && { OrgID: session.orgID }),
  }
  const params = Object.fromEntries(
    Object.entries(wanted).filter(([name, value]) => step.sendsAll || name === 'OrgID' || value !== -1),
  )
  if (step.isOrgID_1 && Object.keys(wanted).length) params.OrgID = -1
  return params
}

/** The line above a list with the person it belongs to. */
export function headerNote(step: Step, { PatientNote: guest, CustomerNote: member, titlenav }: ListExtras): string | Whose {
  if (guest) return patientLine(guest)
  if (member) return [String(member.CustomerName ?? ''), String(member.Mobile ?? ''), `会员号：${member.CustomerCode || '无'}`]
  return titlenav ?? step.titlenav ?? ''
}
