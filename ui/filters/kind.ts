import type { Component } from 'vue'
import type { FilterItem, FilterType } from '../../config/filter-types'
import type { Page } from '../../core/page'
import type { Session } from '../../core/session'
import type { Choice } from '../../lib/pickers'
import type { FormData } from '../../screens/form-fields'

export interface FilterPanel {
  page: Pick<Page, 'openView' | 'request'>
  /** The value of an item named F is under F, its text under F_text. */
  values: Readonly<FormData>
  write(values: FormData): void
  /** An item's choices. Waits if they are still loading. */
  choices(item: FilterItem): Promise<Choice[]>
}

/** The properties of a kind of filter. All are optional: the default is a read-only row. */
export interface FilterKind {
  /** Replaces the default row. */
  component?: Component
  tap?(item: FilterItem, panel: FilterPanel): Promise<unknown>
  /** The choices load before the user taps the item. */
  hasChoices?: boolean
  /** The initial value; by default a prompt to choose. */
  start?(item: FilterItem, session: Session): FormData | undefined
  /** A message about an invalid value. */
  fault?(item: FilterItem, data: FormData): string | undefined
  /** The parameter's value, if it differs from the item's. */
  sends?(item: FilterItem, data: FormData): unknown
  /** The condition's text; by default the item's text. */
  summary?(item: FilterItem, value: unknown): string
}

const rows = import.meta.glob<FilterKind>('./kinds/*.ts', { eager: true, import: 'default' })
const components = import.meta.glob<{ default: Component; kind?: FilterKind }>('./kinds/*.vue', { eager: true })

/** The kind with the given name. Each is a file: a component, or the properties of its row. */
export function filterKind(type: FilterType): FilterKind {
  const { default: component, kind } = components[`./kinds/${type}.vue`] ?? {}
  return rows[`./kinds/${type}.ts`] ?? { component, ...kind }
}
