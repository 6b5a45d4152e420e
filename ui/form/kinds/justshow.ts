import type { FieldKind } from '../kind'

/** To be read only. */
export default {} satisfies FieldKind
