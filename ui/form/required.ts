import type { FormItem } from '../../config/form-types'

/** The field can't stay empty, or at its picker's prompt. */
export const isRequired = ({ checktype = [] }: Pick<FormItem, 'checktype'>): boolean =>
  checktype.includes('require') || checktype.includes('checkPicker')
