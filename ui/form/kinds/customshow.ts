import type { FieldKind } from '../kind'

/** A label without a value. */
export default { text: () => '' } satisfies FieldKind
