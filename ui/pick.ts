import type { Ref } from 'vue'
import type { FilterItem } from '../config/filter-types'
import { openFor } from '../core/open-page'
import type { Opening, PageAddress } from '../core/page-types'
import { topWindow } from '../platform/page-window'
import type { Params } from '../records/catalogue'
import type { GoodsLine } from '../records/goods'
import type { Conditions } from '../records/patient-search'
import { merged } from './entries'

/** Opens a page for selecting something. Undefined if the user leaves it. */
const pick = <Address extends PageAddress>(page: Opening<Address>) => openFor(page, topWindow())

/** Selects a guest from today's, from a search, or by registering a new one. */
export const pickPatient = ({ addable = true } = {}) => pick({ url: 'app/common/comm_Patientselect', extras: { isnoAddPatient: !addable } })

/** Registers a guest, or returns the existing one. `typed`: the keyword that the user searched for. */
export const addPatient = (typed = '') => pick({ url: 'app/common/PatientAdd', extras: { typed } })

/** Selects a member from today's new ones, from a search, or by registering a new one. */
export const pickMember = () => pick({ url: 'app/common/comm_Customerselect' })

/** Selects an employee. */
export const pickUser = async (options: Omit<AppPages['app/common/comm_selectdata']['extras'], 'selecttype'> = {}) =>
  (await pick({ url: 'app/common/comm_selectdata', extras: { selecttype: 'single', ...options } }))?.[0]

/** Selects a product for a goods receipt, or registers a new one. */
export const pickProduct = async () => (await pick({ url: 'app/common/comm_storgselect', extras: { soucetype: 'InStorage' } }))?.goods

/** Selects goods to issue. `defaultList` contains the previous selection. */
export const pickIssueLines = async (defaultList: GoodsLine[] = []) =>
  (await pick({ url: 'app/common/comm_storgselect', extras: { soucetype: 'OutStorage', title: '添加出库产品', defaultList } }))?.lines

/** Selects goods to purchase. */
export const pickPurchaseLines = async (defaultList: GoodsLine[] = []) =>
  (await pick({ url: 'app/common/comm_storgselect', extras: { soucetype: 'Purchase', title: '添加采购明细', defaultList } }))?.lines

/**
 * Selects several rows of a short list: objects to sterilise, employees, or the objects of one task (`listfliter` with its
 * `SterilizeID`). `defaultList` contains the initial selection: records that refer to the rows, or the rows themselves with
 * `pageSetion` "add".
 */
export const pickSeveral = (Action: 'objects' | 'executors' | 'taskObjects', { defaultList = [], ...options }: { defaultList?: object[]; pageSetion?: 'add'; listfliter?: Params } = {}) =>
  pick({ url: 'app/commless/comm_check', extras: { Action, defaultList: defaultList.map((one) => ({ ...one })), ...options } })

/** Asks for a list's search conditions. `defaults`: the ones to change. */
export async function pickConditions(title: string, itemlist: readonly FilterItem[], defaults?: Conditions['entered']): Promise<Conditions | undefined> {
  const answer = await pick({ url: 'app/common/comm_filters', extras: { fliterOption: { title, itemlist }, defaults } })
  return answer && { fliters: answer.fliters, texts: answer.flitersMsg_List, entered: answer.entered }
}

type TextOptions = AppPages['app/common/modify_edit']['extras']

/** Opens the editor for a text that it saves by itself. `ParamValue` is the initial text. */
export const askText = (options: TextOptions) => pick({ url: 'app/common/modify_edit', extras: { type: 1, ...options } })

/** Opens the editor for a text of this page, which changes while the user types. It is restored if they leave the editor. */
export async function editText(text: Ref<string | undefined>, options: TextOptions): Promise<void> {
  const seen = { text: text.value }
  /** The page's text before the user types. A reload that was under way can still change it after the editor has opened. */
  let before: typeof seen | undefined
  const page = { url: 'app/common/modify_edit', extras: { type: 1, ...options, ParamValue: seen.text } } as const
  const typed = await openFor(page, topWindow(), (now) => {
    before ??= { text: text.value }
    text.value = now
  })
  if (!before) return
  const { label = '内容', type = 1 } = options
  const read = () => Promise.resolve(before!)
  const entry = { label, fields: ['text'], isLong: type === 1 }
  text.value = typed === undefined ? before.text : (await merged({ from: seen, mine: { text: typed } }, read, [entry])).mine.text as string
}

/** Asks for a signature, as the data address of a PNG. `canvasValue` is the initial one. An empty text if the user removed it. */
export const askSignature = (canvasValue = '') => pick({ url: 'app/common/canvas_signature', extras: { canvasValue } })
