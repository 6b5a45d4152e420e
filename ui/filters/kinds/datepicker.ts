import type { FilterKind } from '../kind'

/** One day, or one point in time. */
export default {
  tap: ({ label, FieldName = '', datetype }, { page, values }) =>
    page.kzcFun.comDateSelect({
      title: label,
      ParamName: FieldName,
      LabelName: `${FieldName}_text`,
      ParamValue: String(values[FieldName] || ''),
      datetype,
    }),
} satisfies FilterKind
