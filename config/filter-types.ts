import type { DateSegment } from '../core/pickers'
import type { CheckRule } from '../core/rules'
import type { AllChoices, LevelParam, PickerSource, Value } from './form-types'

/** How the user changes an item: the files in ui/filters/kinds, which say what else an item of theirs can have. */
export type FilterType = FilterKindName

interface FilterItemKeys extends AllChoices {
  label: string
  FilterType: FilterType
  /** The request parameter that the item fills. */
  FieldName?: string
  /** A plain value, a text with 所有 or 全部 for all, or Member, OrgID, currentDate, currentTimes, firstData. */
  defaultvalue?: Value
  defaulttext?: string
  Date_segment?: DateSegment
  /** The first day that can be chosen. */
  earliest?: string
  /** What the ends of a range are called, where its label alone doesn't say it. */
  ends?: readonly [from: string, to: string]
  /** Preset of a single date: 1 today, 2 the same day of next month. */
  date?: 1 | 2
  datetype?: 'date' | 'datetime' | 'time'
  levelparam?: readonly LevelParam[]
  showtype?: 'hidden'
  showlink?: string
  showvalue?: Value | readonly Value[]
  /** The other way round: the item shows only while the field holds the value. */
  linkShows?: boolean
  checktype?: readonly CheckRule[]
  errorMsg?: string
  // The members' and the statistics' filter pages
  segment?: boolean
  suffix?: string
}

export type FilterItem = FilterItemKeys & FilterKindKeys & PickerSource
