import type { FieldKind } from '../kind'
import ArchiveFileField from './ArchiveFileField.vue'

/** One picture or one document: its stored name, with `FileType` and `FileDirectory` beside it. */
export default { component: ArchiveFileField } satisfies FieldKind
