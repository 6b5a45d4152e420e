/*
 * Opens the tree that `TreeType` names with the field's present value as the chosen one, then
 * stores the choice's value and text together. Without a choice the form stays as it is.
 */
import { pickFromTree } from '../../tree-choice'
import type { FieldKind } from '../kind'

export interface Keys {
  TreeType?: string | number
}

/** Selects from one of the server's trees. */
export default {
  placeholder: '请选择',
  async tap(field, form) {
    const choice = await pickFromTree(form.page.request, field.TreeType, { title: field.label, chosen: form.data[field.field_value] })
    if (choice) await form.change(field, { [field.field_value]: choice.value, [field.field_text]: choice.text })
  },
} satisfies FieldKind
