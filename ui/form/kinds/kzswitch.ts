import type { FieldKind } from '../kind'
import SwitchField from './SwitchField.vue'

/** On or off: 1 or 0. */
export default { component: SwitchField } satisfies FieldKind
