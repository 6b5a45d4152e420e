import { defineAsyncComponent, type Component } from 'vue'
import { present } from '../overlay'

/** One entry of every picker list, one to three levels deep. */
export interface PickerItem {
  value?: unknown
  text?: string
  children?: PickerItem[]
  [own: string]: unknown
}

const ItemPicker = defineAsyncComponent(() => import('./ItemPicker.vue') as Promise<{ default: Component }>)
const DayPicker = defineAsyncComponent(() => import('./DayPicker.vue') as Promise<{ default: Component }>)
const ClockPicker = defineAsyncComponent(() => import('./ClockPicker.vue') as Promise<{ default: Component }>)

/**
 * The pop-up picker: each column lists the children of the item chosen to its left.
 * Answers the item of every level, an empty one where a level has none; undefined when the user leaves it.
 */
export function pickItems(
  items: PickerItem[],
  options: { layer?: number; title?: string; chosen?: unknown } = {},
): Promise<PickerItem[] | undefined> {
  return present(ItemPicker, { items, ...options })
}

/** A day as "YYYY-MM-DD". */
export function pickDate(options: { title?: string; value?: string; min?: string | Date; max?: string | Date } = {}): Promise<string | undefined> {
  return present(DayPicker, options)
}

/** A time of day as "HH:mm:00". */
export function pickTime(options: { title?: string; value?: string } = {}): Promise<string | undefined> {
  return present(ClockPicker, options)
}
