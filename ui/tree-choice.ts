import type { Page } from '../core/page'
import { getpickerdataFromtree, type Choice } from '../lib/pickers'
import { waitFor } from '../platform/overlay'
import { pickItems } from '../platform/pickers'

/** Selects an item from the lowest level of one of the server's trees. */
export async function pickFromTree(request: Page['request'], TreeType: unknown, options: { title?: string; chosen?: unknown }): Promise<Partial<Choice> | undefined> {
  const { data: tree } = await waitFor(request('GetTreeList', { TreeType }))
  const { data, level: layer } = getpickerdataFromtree(tree?.items ?? [])
  const chosen = await pickItems(data, { layer, ...options })
  return chosen?.findLast(({ text }) => text !== undefined)
}
