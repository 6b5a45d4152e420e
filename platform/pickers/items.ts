import type { PickerProps } from 'vant'
import type { PickerItem } from '../../lib/pickers'
import { early, present, waitFor } from '../overlay'

/** The appearance and behaviour of wheels with a bar of their own. */
export type WheelLook = Pick<PickerProps, 'optionHeight' | 'visibleOptionNum' | 'swipeDuration' | 'loading' | 'showToolbar' | 'toolbarPosition' | 'confirmButtonText' | 'cancelButtonText'>

interface PickerOptions {
  layer?: number
  title?: string
  chosen?: unknown
  /** The index of the item that shows first if nothing is selected. */
  initial?: number
  /** Shows wheels for a single level, too. */
  wheels?: WheelLook
}

const ItemList = early(() => import('./ItemList.vue'))
const ItemWheels = early(() => import('./ItemWheels.vue'))

/**
 * Shows a picker. One level is a list, where a tap selects; several levels are wheels, each with the children of the item
 * selected to its left. Returns one item per level, an empty one for a level without items, or undefined if the user
 * leaves the picker. Waits for a list that is still loading.
 */
export async function pickItems<Item extends PickerItem>(
  list: readonly Item[] | Promise<readonly Item[]>,
  options: PickerOptions = {},
): Promise<[Item, ...Partial<Item>[]] | undefined> {
  const items = list instanceof Promise ? await waitFor(list) : list
  return present(items.length && ((options.layer ?? 1) > 1 || options.wheels) ? ItemWheels : ItemList, { items, ...options })
}
