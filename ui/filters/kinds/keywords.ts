import type { FilterKind } from '../kind'
import KeywordField from './KeywordField.vue'

/** A word, typed in place. */
export default { component: KeywordField } satisfies FilterKind
