import type { FilterKind } from '../kind'
import Range from './dateRangepicker.vue'

/** From one month to another. */
export default { component: Range } satisfies FilterKind
