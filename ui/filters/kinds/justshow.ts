import type { FilterKind } from '../kind'
import { write } from '../values'

/** A condition that the user can't change. */
export default {
  start: (item) => write(item, item.defaultvalue, item.defaulttext),
} satisfies FilterKind
