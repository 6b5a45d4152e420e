import type { Field } from '../../screens/form-fields'
import { askText } from '../pick'
import type { Form } from './form'

/** Opens the text editor for a field. If the form saves field by field, the editor saves the text. */
export async function editField(field: Field, { step, data, each }: Form, options: Parameters<typeof askText>[0]): Promise<void> {
  const { field_value, field_text, label, errorMsg } = field
  const text = await askText({
    type: 0,
    ParamName: field_value,
    ParamValue: data[field_value] ?? '',
    label,
    errorMsg,
    ...options,
    ...(each && {
      UpdateOpt: { apiName: step.updateApiname, apiData: { ID: each.ID } },
      checktype: field.checktype,
      DiscountNum: step.DiscountNum === field_value,
    }),
  })
  if (text !== undefined) Object.assign(data, { [field_value]: text, [field_text]: text })
}
