import { reactive } from 'vue'
import type { Ask } from '../core/ask'
import { signedIn } from '../core/user'
import type { AskOptions } from '../core/page'
import { stop } from '../platform/dialogs'
import type { OperationName, Params } from '../records/catalogue'
import { ownersIn } from '../records/new-record'
import { ofOrganisation } from '../records/operations'
import { useDraft } from './draft'
import { settled } from './entries'

type Stored = Readonly<Record<string, unknown>>

/** Each organisation has one record of settings, which needs no `ID`. */
const settings: OperationName = 'SettingUpdate'

/** The stored record that an operation changes. */
async function readStored(request: Ask<AskOptions>, operation: OperationName, { ID, ...params }: Params): Promise<Stored> {
  const { info, list } = (await import('../core/arrival')).recordOf(operation)
  if (info) return (await request<Stored>(info, { ID })).data
  // Tables without an `Info` operation are short, so that the whole list can be searched.
  const organisation = ofOrganisation.includes(list) && { OrgID: signedIn().CurrentOrgID }
  const { data } = await request<{ items?: Stored[] }>(list, { ...ownersIn(params), page: -1, rows: -1, ...organisation })
  return data.items?.find((one) => one.ID === ID) ?? stop('记录不存在或已被删除！')
}

interface Typed {
  /** The text that the user started from. */
  seen: string
  text: string
}

interface Written extends Typed {
  /** The operation that saves the text, with its parameters. */
  operation: OperationName
  params: Params
  /** The text's field. */
  name: string
  label?: string
  isLong?: boolean
}

/** Merges what the user has typed with the text as it is now. Asks them if somebody else has changed it since they started. */
export const mergedText = async ({ label = '内容', seen, text, isLong }: Omit<Written, 'operation' | 'params' | 'name'>, now: string): Promise<Typed> =>
  ({ seen: now, text: (await settled({ text: seen }, { text }, { text: now }, [{ label, fields: ['text'], isLong }])).text })

/** The same with the stored text. Returns the text to save. */
export async function settledText(request: Ask<AskOptions>, { operation, params, name, ...typed }: Written): Promise<Typed> {
  if (!(params.ID || operation === settings)) return typed
  const { [name]: stored = '' } = await readStored(request, operation, params)
  return mergedText(typed, String(stored))
}

/**
 * The text of an editor page, with its draft. `seen`: the stored text that the user started from. `of`: the record that the
 * text belongs to, or the page that waits for it.
 */
export function useTypedText({ ParamName, ParamValue, label, type, draft }: AppPages['app/common/modify_edit']['extras'], of: unknown) {
  const start = String(ParamValue ?? '')
  const typed = reactive({ text: start, seen: start })
  const name = draft ?? JSON.stringify([of, ParamName, label])
  if (type === 1) useDraft(() => (typed.text === start ? undefined : { ...typed }), (kept) => Object.assign(typed, kept), name)
  return typed
}
