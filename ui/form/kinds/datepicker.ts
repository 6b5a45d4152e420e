import { pickMoment } from '../../../platform/pickers'
import type { FieldKind } from '../kind'

export interface Keys {
  datetype?: 'date' | 'datetime' | 'time'
  /** The initial position of the picker for an empty field; by default the current time. */
  wheelstart?: string
}

/** A day, a time of day, or both. */
export default {
  placeholder: '请选择',
  async tap(field, form) {
    const { field_value, datetype, wheelstart } = field
    const current = String(form.data[field_value] ?? '')
    const moment = await pickMoment(datetype, /\d/.test(current) ? current : '', { start: wheelstart })
    if (moment) await form.change(field, form.choose(field, [{ value: moment, text: moment }]))
  },
} satisfies FieldKind
