import type { FieldKind } from '../kind'
import PersonField from '../PersonField.vue'

/** A member, with some of what the member's record says. */
export default { component: PersonField } satisfies FieldKind
