import { pickItems } from '../../../platform/pickers'
import { showWaiting } from '../../../platform/waiting'
import { chooseFilter } from '../../../screens/filter-panel'
import { withAll } from '../../../screens/picker-source'
import type { FilterKind } from '../kind'

/** A choice from a list of one to three levels. */
export default {
  async tap(item, { values, write, choices }) {
    const { layer = 1, label, FieldName = '' } = item
    const list = await choices(item).finally(showWaiting('加载中...'))
    // "All" stands in many places of a tree.
    const stands = layer > 1 && values[FieldName] === -1 ? undefined : values[FieldName]
    const chosen = await pickItems(withAll(list, item), { layer, title: label, chosen: stands })
    if (chosen) write(chooseFilter(item, chosen))
  },
} satisfies FilterKind
