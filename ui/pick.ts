import type { FilterItem } from '../config/filter-types'
import type { Params } from '../core/catalogue'
import type { ModifyEditOptions } from '../core/editors'
import { openFor } from '../core/open-page'
import type { Opening, PageAddress } from '../core/page-types'
import type { GoodsLine } from '../records/goods'
import type { Conditions } from '../records/patient-search'
import { topWindow } from '../platform/page-window'

/** Opens a page on which the user chooses something, and waits for it. Undefined when he leaves the page. */
const pick = <Address extends PageAddress>(page: Opening<Address>) => openFor(page, topWindow())

/** A guest: one of today's, one found, or one registered on the spot. */
export const pickPatient = ({ addable = true } = {}) => pick({ url: 'app/common/comm_Patientselect', extras: { isnoAddPatient: !addable } })

/** Registers a guest, or takes the one who is already there. `typed` is what he was looked for by. */
export const addPatient = (typed = '') => pick({ url: 'app/common/PatientAdd', extras: { typed } })

/** A member: one who joined today, one found, or one registered on the spot. */
export const pickMember = () => pick({ url: 'app/common/comm_Customerselect' })

/** A member of staff. */
export const pickUser = async (options: Omit<AppPages['app/common/comm_selectdata']['extras'], 'selecttype'> = {}) =>
  (await pick({ url: 'app/common/comm_selectdata', extras: { selecttype: 'single', ...options } }))?.[0]

/** A product that is taken into stock: one there is, or one registered on the spot. */
export const pickProduct = async () => (await pick({ url: 'app/common/comm_storgselect', extras: { soucetype: 'InStorage' } }))?.goods

/** What is to leave the stock. `defaultList` holds the lines chosen earlier. */
export const pickIssueLines = async (defaultList: GoodsLine[] = []) =>
  (await pick({ url: 'app/common/comm_storgselect', extras: { soucetype: 'OutStorage', title: '添加出库产品', defaultList } }))?.lines

/** What is to be bought. */
export const pickPurchaseLines = async (defaultList: GoodsLine[] = []) =>
  (await pick({ url: 'app/common/comm_storgselect', extras: { soucetype: 'Purchase', title: '添加采购明细', defaultList } }))?.lines

/** What the clinic sterilises, its staff, and what one task sterilises: `listfliter` names it as `SterilizeID`. */
const several = { objects: 0, executors: 1, taskObjects: 3 } as const

/**
 * Several rows of a short list. Those of `defaultList` are ticked already: records that refer to the list's rows,
 * or with `pageSetion` "add" the rows themselves.
 */
export const pickSeveral = (of: keyof typeof several, { defaultList = [], ...options }: { defaultList?: object[]; pageSetion?: 'add'; listfliter?: Params } = {}) =>
  pick({ url: 'app/commless/comm_check', extras: { Action: several[of], defaultList: defaultList.map((one) => ({ ...one })), ...options } })

/** What a list is searched by, in the general filter panel. */
export async function pickConditions(title: string, itemlist: readonly FilterItem[]): Promise<Conditions | undefined> {
  const answer = await pick({ url: 'app/common/comm_filters', extras: { fliterOption: { title, itemlist } } })
  return answer && { fliters: answer.fliters, texts: answer.flitersMsg_List }
}

/** A text of any length, written on a page of its own. `ParamValue` is the one there was. */
export const askText = (options: Partial<ModifyEditOptions>) => pick({ url: 'app/common/modify_edit', extras: { type: 1, ...options } })

/** A signature: a PNG as a data address. `canvasValue` is the one there was. */
export const askSignature = (canvasValue = '') => pick({ url: 'app/common/canvas_signature', extras: { canvasValue } })
