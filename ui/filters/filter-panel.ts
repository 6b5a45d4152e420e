import { computed } from 'vue'
import type { FilterItem } from '../../config/filter-types'
import { isHidden } from '../../config/form-fields'
import { loadChoices } from '../../core/choices'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { toast } from '../../platform/dialogs'
import type { PickerItem } from '../../platform/pickers'
import { filterAnswer, filterFault, startValues } from './filter-values'
import type { FilterPanel, Values } from './kind'
import { choose, firstBranch } from './kinds/datapicker'

/** A panel of filter items. Its answer goes to the page that opened it. */
export function useFilterPanel(items: readonly FilterItem[]) {
  const page = usePage()
  const values = page.info_data
  const write = (some: Values) => void Object.assign(values, some)
  write(startValues(items, currentSession()))

  const lists = new Map<FilterItem, Promise<PickerItem[]>>()
  function choices(item: FilterItem): Promise<PickerItem[]> {
    const list = lists.get(item) ?? loadChoices(item, page)
    lists.set(item, list)
    // A list that didn't come is asked for again with the next tap.
    list.catch(() => lists.delete(item))
    return list
  }

  /** Items that start at their list's first choice. */
  const starting = items.filter(({ defaultvalue }) => defaultvalue === 'firstData').map(async (item) => {
    const first = firstBranch(await choices(item), item.layer)
    if (first.length) write(choose(item, first))
  })
  for (const item of items) if (item.FilterType === 'datapicker') void choices(item)

  const panel: FilterPanel = { page, values, write, choices }
  return {
    panel,
    shown: computed(() => items.filter((item) => !isHidden(item, values))),
    async confirm() {
      await Promise.allSettled(starting)
      const fault = filterFault(items, values)
      if (fault) return toast(fault)
      page.opener.fire('dofilter', filterAnswer(items, values))
      page.close()
    },
  }
}
