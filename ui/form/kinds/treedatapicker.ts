import { getpickerdataFromtree } from '../../../core/pickers'
import { pickItems } from '../../../platform/pickers'
import type { FieldKind } from '../kind'

export interface Keys {
  TreeType?: string | number
}

/** A choice from one of the server's trees, at its lowest level. */
export default {
  placeholder: '请选择',
  async tap(field, form) {
    const { data: tree } = await form.page.request('GetTreeList', { TreeType: field.TreeType }, { only: true })
    const { data, level: layer } = getpickerdataFromtree(tree?.items ?? [])
    const chosen = await pickItems(data, { layer, title: field.label, chosen: form.data[field.field_value] })
    const choice = chosen?.findLast(({ text }) => text !== undefined)
    if (choice) await form.change(field, { [field.field_value]: choice.value, [field.field_text]: choice.text })
  },
} satisfies FieldKind
