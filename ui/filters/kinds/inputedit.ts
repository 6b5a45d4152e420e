import type { FilterKind } from '../kind'
import TypedValue from './keywords.vue'

/** A value, typed in place. */
export default { component: TypedValue, told: ({ label }, value) => `${label}:${value}` } satisfies FilterKind
