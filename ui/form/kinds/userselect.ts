/*
 * Stores the picked employee's `ID` as the value and `UserName` as the text; without a pick
 * nothing changes.
 */
import { pickUser } from '../../pick'
import type { FieldKind } from '../kind'

/** Selects an employee. */
export default {
  placeholder: '请选择',
  async tap(field, form) {
    const user = await pickUser()
    if (user) await form.change(field, { [field.field_value]: user.ID, [field.field_text]: user.UserName })
  },
} satisfies FieldKind
