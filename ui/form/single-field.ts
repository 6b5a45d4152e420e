import type { ModifyEditOptions } from '../../core/editors'
import type { Field } from '../../screens/form-fields'
import type { Form } from './form'

/** Opens the text editor for a field. It writes the text into the form, and saves it if the form saves field by field. */
export function editField(field: Field, { page, step, data, each }: Form, options: Partial<ModifyEditOptions>): Promise<unknown> {
  return page.kzcFun.goModifyEdit({
    ParamName: field.field_value,
    LabelName: field.field_text,
    ParamValue: data[field.field_value] ?? '',
    label: field.label,
    errorMsg: field.errorMsg,
    ...options,
    ...(each && {
      UpdateOpt: { apiName: step.updateApiname, apiData: { ID: each.ID } },
      checktype: field.checktype,
      DiscountNum: step.DiscountNum === field.field_value,
    }),
  })
}
