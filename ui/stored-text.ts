import { reactive, type Ref } from 'vue'
import type { Subject } from '../core/own-storage'
import { signedIn } from '../core/user'
import type { Page } from '../core/page'
import { stop } from '../platform/dialogs'
import type { OperationName, Params } from '../records/catalogue'
import { ownersIn } from '../records/new-record'
import { ofOrganisation } from '../records/operations'
import { merged, useEntries } from './entries'

type Stored = Readonly<Record<string, unknown>>

/** The stored record that an operation changes. */
export async function readStored(request: Page['request'], operation: OperationName, { ID, ...params }: Params): Promise<Stored> {
  const { info, list } = (await import('../core/arrival')).recordOf(operation)
  if (info) return (await request<Stored>(info, { ID })).data
  // Tables without an `Info` operation are short, so that the whole list can be searched.
  const organisation = ofOrganisation.includes(list) && { OrgID: signedIn().CurrentOrgID }
  const { data } = await request<{ items?: Stored[] }>(list, { ...ownersIn(params), page: -1, rows: -1, ...organisation })
  return data.items?.find((one) => one.ID === ID) ?? stop('记录不存在或已被删除！')
}

/**
 * Merges the text of a prompt with the stored one at each attempt to save it. Asks if somebody else has changed that since the
 * user started from `seen`. `name`: the text's field.
 */
export function textMerge(request: Page['request'], name: string, seen: string) {
  let from: Stored = { [name]: seen }
  let sent: Stored = {}
  /** The text to save with this operation. */
  return async (operation: OperationName, params: Params, text: string): Promise<string> => {
    const read = () => readStored(request, operation, params)
    const { stored, mine } = await merged({ from, mine: { [name]: text }, sent }, read, [{ label: '内容', fields: [name] }])
    from = stored
    sent = mine
    return String(mine[name] ?? '')
  }
}

/** Keeps a long text of the page as a draft. `about`: what it is written to. Returns whether the user has changed it. */
export function useTextDraft(name: string, text: Ref<string>, about: Subject): () => boolean {
  const { take, isChanged } = useEntries(reactive({ [name]: text }), [{ fields: [name], isLong: true }], about)
  take({})
  return isChanged
}
