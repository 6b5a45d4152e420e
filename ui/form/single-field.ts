import { computed } from 'vue'
import type { Field } from '../../screens/form-fields'
import { askText, editText } from '../pick'
import type { Form } from './form'

/** Opens the text editor for a field. If the form saves field by field, the editor saves the text. */
export async function editField(field: Field, { step, data, each }: Form, options: Parameters<typeof askText>[0]): Promise<void> {
  const { field_value, field_text, label, errorMsg, checktype } = field
  const text = () => data[field_value] as string | undefined
  const write = (now?: string) => Object.assign(data, { [field_value]: now, [field_text]: now })
  const shown = { type: 0, label, errorMsg, ...options } as const
  if (!each) return editText(computed({ get: text, set: write }), shown)
  write(await askText({
    ...shown,
    ParamName: field_value,
    ParamValue: text() ?? '',
    UpdateOpt: { apiName: step.updateApiname, apiData: { ID: each.ID } },
    checktype,
    DiscountNum: step.DiscountNum === field_value,
  }) ?? text())
}
