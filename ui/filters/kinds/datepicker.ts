import type { FilterKind } from '../kind'

/** One day, or one point in time. */
export default {
  tap: ({ FieldName = '', datetype }, { page, values }) =>
    page.kzcFun.comDateSelect({
      ParamName: FieldName,
      LabelName: `${FieldName}_text`,
      ParamValue: String(values[FieldName] || ''),
      datetype,
    }),
} satisfies FilterKind
