import { get_currentDate } from '../../../lib/dates'
import type { FilterKind } from '../kind'
import { write } from '../values'

/** A day, or a day with a time. */
export default {
  start(item, { today }) {
    if (item.defaultvalue !== 'currentDate' || !item.date) return
    const day = get_currentDate(item.date, today)
    return write(item, day, day)
  },
  tap: ({ FieldName = '', datetype }, { page, values }) =>
    page.kzcFun.comDateSelect({
      ParamName: FieldName,
      LabelName: `${FieldName}_text`,
      ParamValue: String(values[FieldName] || ''),
      datetype,
    }),
} satisfies FilterKind
