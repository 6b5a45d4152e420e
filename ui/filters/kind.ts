import type { Component } from 'vue'
import type { FilterItem, FilterType } from '../../config/filter-types'
import type { Page } from '../../core/page'
import type { PickerItem } from '../../platform/pickers'
import type { FormData } from '../../screens/form-fields'

export interface FilterPanel {
  page: Pick<Page, 'kzcFun'>
  /** An item named F holds its value under F and its text under F_text. */
  values: Readonly<FormData>
  write(values: FormData): void
  /** An item's choices; waits for them while they are on their way. */
  choices(item: FilterItem): Promise<PickerItem[]>
}

/** How the user changes an item of one kind. */
export interface FilterKind {
  tap?(item: FilterItem, panel: FilterPanel): Promise<unknown>
  /** Drawn in place of the ordinary row. */
  component?: Component
}

const rows = import.meta.glob<FilterKind>('./kinds/*.ts', { eager: true, import: 'default' })
const components = import.meta.glob<Component>('./kinds/*.vue', { eager: true, import: 'default' })

/** Each kind is a file named after it: a component, or what a tap on its row does. Those without one only show. */
export const kindOf = (type: FilterType): FilterKind => rows[`./kinds/${type}.ts`] ?? { component: components[`./kinds/${type}.vue`] }
