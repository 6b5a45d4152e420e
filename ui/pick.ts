import type { FilterAnswer } from '../config/component-types'
import type { FilterItem } from '../config/filter-types'
import type { Params } from '../core/catalogue'
import type { ModifyEditOptions } from '../core/editors'
import type { PageAddress } from '../core/page-types'
import type { MemberRow } from '../records/cards'
import type { Goods, GoodsLine } from '../records/goods'
import type { PatientRow } from '../records/patient'
import type { Conditions } from '../records/patient-search'
import type { UserRow } from '../records/user'
import type { ToothMap } from '../records/tooth'
import { topWindow, type Extras } from '../platform/page-window'
import { openFor } from '../platform/windows'

/** Opens a page on which the user chooses something, and waits for it. Undefined when he leaves the page. */
const pick = <Chosen>(url: PageAddress, extras?: Extras): Promise<Chosen | undefined> =>
  openFor<Chosen>({ url, extras }, topWindow())

/** A guest: one of today's, one found, or one registered on the spot. His `PatientID` is there in any case. */
export const pickPatient = ({ addable = true } = {}) =>
  pick<PickedPatient>('app/common/comm_Patientselect', { isnoAddPatient: !addable })

export type PickedPatient = PatientRow & { PatientID: number }

/** Registers a guest, or takes the one who is already there. */
export const addPatient = () => pick<PickedPatient>('app/common/PatientAdd')

/** A member: one who joined today, one found, or one registered on the spot. */
export const pickMember = () => pick<MemberRow>('app/common/comm_Customerselect')

/** A member of staff. */
export const pickUser = (options: { title?: string; keywordName?: string } = {}) =>
  pick<UserRow>('app/common/comm_selectdata', { selecttype: 'single', ...options })

/** Several members of staff, in the order in which they were ticked. */
export const pickUsers = () => pick<UserRow[]>('app/common/comm_selectdata')

/** A product that is taken into stock: one there is, or one registered on the spot. */
export const pickProduct = () => pick<Goods>('app/common/comm_storgselect', { soucetype: 'InStorage' })

/** What is to leave the stock. `defaultList` holds the lines chosen earlier. */
export const pickIssueLines = (defaultList: GoodsLine[] = []) =>
  pick<GoodsLine[]>('app/common/comm_storgselect', { soucetype: 'OutStorage', title: '添加出库产品', defaultList })

/** What is to be bought. */
export const pickPurchaseLines = (defaultList: GoodsLine[] = []) =>
  pick<GoodsLine[]>('app/common/comm_storgselect', { soucetype: 'Purchase', title: '添加采购明细', defaultList })

interface Several {
  /** What the clinic sterilises. */
  objects: { ID: number; SterilizeObject: string }
  executors: UserRow
  /** What one task sterilises: `listfliter` names it as `SterilizeID`. */
  taskObjects: { ID: number; SterilizeObjectID: number; SterilizeObject: string }
}
const severalActions = { objects: 0, executors: 1, taskObjects: 3 } as const

/**
 * Several rows of a short list. Those of `defaultList` are ticked already: records that refer to the list's rows,
 * or with `pageSetion` "add" the rows themselves.
 */
export const pickSeveral = <Name extends keyof Several>(
  of: Name,
  options: { defaultList?: object[]; pageSetion?: 'add'; listfliter?: Params } = {},
) => pick<Several[Name][]>('app/commless/comm_check', { Action: severalActions[of], ...options })

/** What a list is searched by, in the general filter panel. */
export async function pickConditions(title: string, itemlist: readonly FilterItem[]): Promise<Conditions | undefined> {
  const answer = await pick<FilterAnswer>('app/common/comm_filters', { fliterOption: { title, itemlist } })
  return answer && { fliters: answer.fliters, texts: answer.flitersMsg_List }
}

/** A text of any length, written on a page of its own. `ParamValue` is the one there was. */
export const askText = (options: Partial<ModifyEditOptions>) => pick<string>('app/common/modify_edit', { type: 1, ...options })

/** The teeth that something concerns, marked on the chart. */
export const pickTeeth = (toothmap?: ToothMap) => pick<ToothMap>('app/common/toothlocal', { toothmap })

/** A signature: a PNG as a data address. `canvasValue` is the one there was. */
export const askSignature = (canvasValue = '') => pick<string>('app/common/canvas_signature', { canvasValue })
