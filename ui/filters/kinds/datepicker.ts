import { get_currentDate } from '../../../core/dates'
import { both, nameOf, type FilterKind } from '../kind'

/** One day, or one point in time. */
export const datepicker: FilterKind = {
  start: (item) => (item.defaultvalue === 'currentDate' && item.date ? both(item, get_currentDate(item.date)) : {}),
  tap: (item, { page, values }) =>
    page.kzcFun.comDateSelect({
      ParamName: nameOf(item),
      LabelName: `${nameOf(item)}_text`,
      ParamValue: String(values[nameOf(item)] || ''),
      datetype: item.datetype,
    }),
}
