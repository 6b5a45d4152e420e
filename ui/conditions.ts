import { computed, reactive, shallowRef } from 'vue'
import type { FilterItem } from '../config/filter-types'
import { withoutAll, type Conditions } from '../records/patient-search'
import { pickConditions } from './pick'

interface Search {
  /** The title of the filter page and its items. */
  title: string
  items: () => readonly FilterItem[] | Promise<readonly FilterItem[]>
  /** The initial conditions. Without them the list is empty until the user searches. */
  initial?: () => Conditions
}

/**
 * The search conditions of a list. The user's conditions replace the initial ones. Lists that use `fliters` for their
 * requests always follow them.
 */
export function useConditions({ title, items, initial }: Search) {
  const chosen = shallowRef<Conditions>()
  const current = computed(() => chosen.value ?? initial?.())
  const ask = async (before?: Conditions) => void (chosen.value = await pickConditions(title, await items(), before?.entered) ?? chosen.value)
  return reactive({
    chosen,
    fliters: computed(() => current.value && withoutAll(current.value.fliters)),
    texts: computed(() => current.value?.texts ?? []),
    /** Starts a new search. */
    search: () => ask(),
    /** Opens the search with the chosen conditions. */
    change: () => ask(chosen.value),
    clear: () => void (chosen.value = undefined),
  })
}

export type ListConditions = ReturnType<typeof useConditions>
