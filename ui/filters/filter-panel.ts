import { computed } from 'vue'
import type { FilterAnswer } from '../../config/component-types'
import type { FilterItem } from '../../config/filter-types'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { complain } from '../../platform/dialogs'
import type { FormData } from '../../screens/form-fields'
import { choiceLists } from '../choices'
import { answer, firstFilterChoice, isFilterShown, startFilters } from './conditions'
import { filterKind, type FilterPanel } from './kind'

/** The state of a filter panel, which starts with the page's `defaults`. `read` returns its answer or a message about an invalid value. */
export function useFilterPanel(items: readonly FilterItem[], read = answer) {
  const page = usePage<{ defaults?: FormData }, FilterAnswer>()
  const { defaults } = page.extras
  const values = page.info_data
  const write: FilterPanel['write'] = (some) => void Object.assign(values, some)
  write(startFilters(items, currentSession(), defaults))

  const choices = choiceLists(page.request)
  /** Loads all lists at once. Only items that start with the first choice wait for theirs. */
  const starting = items.filter(({ FilterType }) => filterKind(FilterType).hasChoices).flatMap((item) => {
    const list = choices(item)
    return item.defaultvalue === 'firstData' ? list.then((all) => write(firstFilterChoice(item, all, defaults))) : []
  })

  const panel: FilterPanel = { page, values, write, choices }
  return {
    panel,
    shown: computed(() => items.filter((item) => isFilterShown(item, values))),
    async confirm() {
      await Promise.allSettled(starting)
      const result = read(items, values)
      if (typeof result === 'string') return complain(result)
      page.handBack(result)
    },
  }
}
