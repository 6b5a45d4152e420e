import type { FieldKind } from '../kind'
import TextField from './TextField.vue'

/** A text of any length, written in the single-field editor or, where the step says so, in place. */
export default { component: TextField } satisfies FieldKind
