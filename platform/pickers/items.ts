import { early, present } from '../overlay'

/** One entry of every picker list, one to three levels deep. */
export interface PickerItem {
  value?: unknown
  text?: string
  children?: PickerItem[]
  [own: string]: unknown
}

/** How the wheels look and turn. */
export interface WheelLook {
  itemHeight?: number | string
  visibleOptionNum?: number | string
  swipeDuration?: number | string
  loading?: boolean
  /** The item of the first wheel that shows while nothing is chosen. */
  first?: number
  confirm?: string
  /** A button beside it, in place of the cross. */
  cancel?: string
}

const ItemList = early(() => import('./ItemList.vue'))
const ItemWheels = early(() => import('./ItemWheels.vue'))

/**
 * The pop-up picker. One level is a list, and a tap on an item chooses it; several are wheels, each with the
 * children of the item chosen to its left.
 * Answers the item of every level, an empty one where a level has none; undefined when the user leaves it.
 */
export function pickItems<Item extends PickerItem>(
  items: readonly Item[],
  options: { layer?: number; title?: string; chosen?: unknown; wheels?: WheelLook } = {},
): Promise<[Item, ...Partial<Item>[]] | undefined> {
  return present(items.length && (options.layer ?? 1) > 1 ? ItemWheels : ItemList, { items, ...options })
}
