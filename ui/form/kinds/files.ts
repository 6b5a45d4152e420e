import type { FieldKind } from '../kind'
import FilesField from './FilesField.vue'

/** Documents, each kept as its own name and its stored one. */
export default { component: FilesField } satisfies FieldKind
