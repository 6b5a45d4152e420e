import type { FilterKind } from '../kind'
import DateRange from './DateRange.vue'

/** From one day to another, both included. */
export default { component: DateRange } satisfies FilterKind
