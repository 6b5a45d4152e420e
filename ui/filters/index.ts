import type { FilterType } from '../../config/filter-types'
import type { FilterKind } from './kind'
import { datapicker } from './kinds/datapicker'
import { datepicker } from './kinds/datepicker'
import { dateRangepicker } from './kinds/dateRangepicker'
import { justshow } from './kinds/justshow'
import { keywords } from './kinds/keywords'
import { userselect } from './kinds/userselect'

const kinds: Partial<Record<FilterType, FilterKind>> = { keywords, datepicker, dateRangepicker, datapicker, userselect, justshow }

/** Kinds that the general panel doesn't know show their text and do nothing. */
export const kindOf = (type: FilterType): FilterKind => kinds[type] ?? {}
