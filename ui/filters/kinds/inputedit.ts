import type { FilterKind } from '../kind'
import KeywordField from './KeywordField.vue'

/** A value, typed in place. */
export default { component: KeywordField } satisfies FilterKind
