import type { FieldKind } from '../kind'
import InputField from './InputField.vue'

/** One line, typed in place. Where each field is saved at once, the single-field editor takes it. */
export default { component: InputField } satisfies FieldKind
