import { both, type FilterKind } from '../kind'

/** A value that the list's page has set. */
export const justshow: FilterKind = {
  start: (item) => both(item, item.defaultvalue, item.defaulttext),
}
