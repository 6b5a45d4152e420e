import type { FieldKind } from '../kind'
import { editField } from '../single-field'

/** A text of any length, written in the single-field editor. */
export default {
  placeholder: '请输入',
  tap: (field, form) => editField(field, form, { type: 1, CaseFlowArr: field.CaseFlow ? [...(field.CaseFlowArr ?? [])] : [] }),
} satisfies FieldKind
