import { pickMoment } from '../../../core/editors'
import type { FieldKind } from '../kind'

/** A day, a time of day, or both. */
export default {
  placeholder: '请选择',
  async tap(field, form) {
    const moment = await pickMoment(field.datetype, String(form.data[field.field_value] || ''))
    if (moment) await form.change(field, { [field.field_value]: moment, [field.field_text]: moment })
  },
} satisfies FieldKind
