import { early, present } from '../overlay'

/** One entry of every picker list, one to three levels deep. */
export interface PickerItem {
  value?: unknown
  text?: string
  children?: PickerItem[]
  [own: string]: unknown
}

const ItemList = early(() => import('./ItemList.vue'))
const ItemWheels = early(() => import('./ItemWheels.vue'))

/**
 * The pop-up picker. One level is a list, and a tap on an item chooses it; several are wheels, each with the
 * children of the item chosen to its left.
 * Answers the item of every level, an empty one where a level has none; undefined when the user leaves it.
 */
export function pickItems(
  items: PickerItem[],
  options: { layer?: number; title?: string; chosen?: unknown } = {},
): Promise<PickerItem[] | undefined> {
  return present(items.length && (options.layer ?? 1) > 1 ? ItemWheels : ItemList, { items, ...options })
}
