import type { Component } from 'vue'
import type { FilterItem, FilterType } from '../../config/filter-types'
import type { Page } from '../../core/page'
import type { Session } from '../../core/session'
import type { Choice } from '../../core/pickers'
import type { FormData } from '../../screens/form-fields'

export interface FilterPanel {
  page: Pick<Page, 'kzcFun' | 'request'>
  /** An item named F holds its value under F and its text under F_text. */
  values: Readonly<FormData>
  write(values: FormData): void
  /** An item's choices; waits for them while they are on their way. */
  choices(item: FilterItem): Promise<Choice[]>
}

/** What a kind of filter has of its own. Without anything it is a row that only shows. */
export interface FilterKind {
  /** Drawn in place of the ordinary row. */
  component?: Component
  tap?(item: FilterItem, panel: FilterPanel): Promise<unknown>
  /** Its list is asked for before the user taps. */
  hasChoices?: boolean
  /** What an item opens with; the prompt to choose unless given. */
  start?(item: FilterItem, session: Session): FormData | undefined
  /** What the user has to put right. */
  fault?(item: FilterItem, data: FormData): string | undefined
  /** What is asked for, where that isn't the item's value as it stands. */
  sends?(item: FilterItem, data: FormData): unknown
  /** How the list tells it; by the item's text unless given. */
  told?(item: FilterItem, value: unknown): string
}

const rows = import.meta.glob<FilterKind>('./kinds/*.ts', { eager: true, import: 'default' })
const components = import.meta.glob<{ default: Component; kind?: FilterKind }>('./kinds/*.vue', { eager: true })

/** Each kind is a file named after it: a component, or what it has of its own as a row. */
export function kindOf(type: FilterType): FilterKind {
  const { default: component, kind } = components[`./kinds/${type}.vue`] ?? {}
  return rows[`./kinds/${type}.ts`] ?? { component, ...kind }
}
