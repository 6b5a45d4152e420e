import type { FieldKind } from '../kind'
import CompositeLine from './CompositeLine.vue'

/** A line put together from several fields of the record. */
export default { component: CompositeLine } satisfies FieldKind
