import type { FieldKind } from '../kind'

/** A line of text. */
export default { text: () => '' } satisfies FieldKind
