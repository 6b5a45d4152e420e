/*
 * Assigns each filter type the component and functions that filter-values.ts works with.
 */
import type { FilterType } from '../../config/filter-types'
import type { FilterKind } from './kind'
import { datapicker } from './kinds/datapicker'
import { datepicker } from './kinds/datepicker'
import DateRange from './kinds/DateRange.vue'
import KeywordField from './kinds/KeywordField.vue'
import { userselect } from './kinds/userselect'

const kinds: Partial<Record<FilterType, FilterKind>> = {
  keywords: { component: KeywordField },
  datepicker,
  dateRangepicker: { component: DateRange },
  datapicker,
  userselect,
  justshow: {},
}

/**
 * A type without an entry gets an empty object, so callers must expect start and fault to be
 * missing.
 */
export const kindOf = (type: FilterType): FilterKind => kinds[type] ?? {}
