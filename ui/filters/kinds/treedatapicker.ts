/*
 * Opens a tree picker with the filter's stored value marked, then writes the picked value and
 * text; without a choice the filter keeps its values.
 */
import { pickFromTree } from '../../tree-choice'
import type { FilterKind } from '../kind'
import { nameOf, write } from '../values'

export interface Keys {
  TreeType?: string | number
}

/** Selects from one of the server's trees. */
export default {
  async tap(item, { page, values, write: update }) {
    const choice = await pickFromTree(page.request, item.TreeType, { title: item.label, chosen: values[nameOf(item)] })
    if (choice) update(write(item, choice.value, choice.text))
  },
} satisfies FilterKind
