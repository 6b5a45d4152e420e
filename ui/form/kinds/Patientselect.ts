import type { FieldKind } from '../kind'
import PersonField from '../PersonField.vue'

/** A guest, with some of what his record says. */
export default { component: PersonField } satisfies FieldKind
