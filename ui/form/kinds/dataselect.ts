import type { Row } from '../../../config/row-types'
import { pickUser } from '../../pick'
import type { FieldKind } from '../kind'

export interface Keys {
  selecttitle?: string
  keywordName?: string
  listfields?: { left: readonly string[]; right: readonly string[] }
  /** The employee's fields for the value and the text. */
  apiset?: { field_value: string; field_text: string }
}

/** Selects an employee with the search that the field describes. */
export default {
  placeholder: '请选择',
  async tap(field, form) {
    const { selecttitle: title = '用户查询', keywordName, listfields, apiset = { field_value: 'ID', field_text: 'UserName' } } = field
    const user = await pickUser({ title, keywordName, listfields }) as object as Row | undefined
    if (user) await form.change(field, { [field.field_value]: user[apiset.field_value], [field.field_text]: user[apiset.field_text] })
  },
} satisfies FieldKind
