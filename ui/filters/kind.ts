import type { Component } from 'vue'
import type { FilterItem } from '../../config/filter-types'
import type { Session } from '../../config/session'
import type { Page } from '../../core/page'
import type { PickerItem } from '../../platform/pickers'

/**
 * The panel's values and texts. An item named F holds its value under F, and under F_text what its row shows
 * and what the list tells of it.
 */
export type Values = Record<string, unknown>

export interface FilterPanel {
  page: Pick<Page, 'kzcFun' | 'openFor'>
  values: Readonly<Values>
  write(values: Values): void
  /** An item's choices; waits for them while they are on their way. */
  choices(item: FilterItem): Promise<PickerItem[]>
}

/** A kind of filter item. What it doesn't say is as with most: an empty start, and a row that only shows. */
export interface FilterKind {
  start?(item: FilterItem, session: Session): Values
  /** Lets the user change the item. */
  tap?(item: FilterItem, panel: FilterPanel): Promise<unknown>
  /** Drawn in place of the ordinary row. */
  component?: Component
  /** What the user reads when the item can't be searched for as it stands. */
  fault?(item: FilterItem, values: Values): string | undefined
}

export const nameOf = ({ FieldName = '' }: FilterItem): string => FieldName

/** A value with its text. */
export const both = (item: FilterItem, value: unknown, text: unknown = value): Values => ({
  [nameOf(item)]: value,
  [`${nameOf(item)}_text`]: text,
})
