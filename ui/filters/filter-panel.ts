import { computed } from 'vue'
import { answer, chooseFilter, isFilterShown, startFilters } from '../../config/filter-panel'
import type { FilterItem } from '../../config/filter-types'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { toast } from '../../platform/dialogs'
import type { PickerItem } from '../../platform/pickers'
import { loadChoices } from '../choices'
import type { FilterPanel } from './kind'

/** A panel of filter items. Its answer goes to the page that opened it. */
export function useFilterPanel(items: readonly FilterItem[]) {
  const page = usePage()
  const values = page.info_data
  const write: FilterPanel['write'] = (some) => void Object.assign(values, some)
  write(startFilters(items, currentSession()))

  const lists = new Map<FilterItem, Promise<PickerItem[]>>()
  function choices(item: FilterItem): Promise<PickerItem[]> {
    const list = lists.get(item) ?? loadChoices(item, page)
    lists.set(item, list)
    // A list that didn't come is asked for again with the next tap.
    list.catch(() => lists.delete(item))
    return list
  }

  const starting = items.filter(({ FilterType }) => FilterType === 'datapicker').map(async (item) => {
    const list = await choices(item)
    if (item.defaultvalue === 'firstData' && list.length) write(chooseFilter(item, firstBranch(list, item.layer)))
  })

  const panel: FilterPanel = { page, values, write, choices }
  return {
    panel,
    shown: computed(() => items.filter((item) => isFilterShown(item, values))),
    async confirm() {
      await Promise.allSettled(starting)
      const told = answer(items, values)
      if (typeof told === 'string') return toast(told)
      page.opener.fire('dofilter', told)
      page.close()
    },
  }
}

/** The first choice of every level. */
function firstBranch(items: readonly PickerItem[], layer = 1): PickerItem[] {
  const [first] = items
  return first && layer ? [first, ...firstBranch(first.children ?? [], layer - 1)] : []
}
