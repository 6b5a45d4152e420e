import type { FilterKind } from '../kind'
import TypedValue from './keywords.vue'

/** A typed value. */
export default { component: TypedValue, summary: ({ label }, value) => `${label}:${value}` } satisfies FilterKind
