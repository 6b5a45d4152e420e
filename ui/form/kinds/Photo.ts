import type { FieldKind } from '../kind'
import PhotoField from './PhotoField.vue'

/** Pictures, kept as their stored names. */
export default { component: PhotoField } satisfies FieldKind
