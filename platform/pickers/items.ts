import type { PickerItem } from '../../lib/pickers'
import { early, present } from '../overlay'

/** The appearance and behaviour of wheels. */
export interface WheelLook {
  itemHeight?: number | string
  visibleOptionNum?: number | string
  swipeDuration?: number | string
  loading?: boolean
  /** The index of the item that shows first if nothing is selected. */
  first?: number
  confirm?: string
  /** A cancel button in place of the cross. */
  cancel?: string
}

const ItemList = early(() => import('./ItemList.vue'))
const ItemWheels = early(() => import('./ItemWheels.vue'))

/**
 * Shows a picker. One level is a list, where a tap selects; several levels are wheels, each with the children of the item
 * selected to its left. Returns one item per level, an empty one for a level without items, or undefined if the user
 * leaves the picker.
 */
export function pickItems<Item extends PickerItem>(
  items: readonly Item[],
  options: { layer?: number; title?: string; chosen?: unknown; wheels?: WheelLook } = {},
): Promise<[Item, ...Partial<Item>[]] | undefined> {
  return present(items.length && (options.layer ?? 1) > 1 ? ItemWheels : ItemList, { items, ...options })
}
