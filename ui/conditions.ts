import { computed, reactive, shallowRef } from 'vue'
import type { FilterItem } from '../config/filter-types'
import { withoutAll, type Conditions } from '../records/patient-search'
import { pickConditions } from './pick'

interface Search {
  /** The filter page's title, and what it asks for. */
  title: string
  items: () => readonly FilterItem[] | Promise<readonly FilterItem[]>
  /** What is listed until the user searches. Without it nothing is. */
  first?: () => Conditions
}

/**
 * What a list is searched by. The conditions that the user chooses take the place of the first ones: a list that asks
 * with `fliters` can't miss them.
 */
export function useConditions({ title, items, first }: Search) {
  const chosen = shallowRef<Conditions>()
  const current = computed(() => chosen.value ?? first?.())
  return reactive({
    chosen,
    fliters: computed(() => current.value && withoutAll(current.value.fliters)),
    texts: computed(() => current.value?.texts ?? []),
    async search() {
      chosen.value = await pickConditions(title, await items()) ?? chosen.value
    },
    clear: () => void (chosen.value = undefined),
  })
}

export type ListConditions = ReturnType<typeof useConditions>
