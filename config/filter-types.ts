import type { DateSegment } from '../lib/pickers'
import type { CheckRule } from '../lib/rules'
import type { AllChoices, LevelParam, PickerSource, Value } from './form-types'

/** The kind of a filter item: a file in ui/filters/kinds, which also defines the item's further properties. */
export type FilterType = FilterKindName

interface FilterItemKeys extends AllChoices {
  label: string
  FilterType: FilterType
  /** The request parameter. */
  FieldName?: string
  /** A value (-1 or a text like "所有技师" for all), or Member, OrgID, currentDate, currentTimes, firstData. */
  defaultvalue?: Value
  defaulttext?: string
  Date_segment?: DateSegment
  /** The first selectable day. */
  earliest?: string
  /** Labels for the ends of a range, if the item's label isn't sufficient. */
  ends?: readonly [from: string, to: string]
  /** The initial day: 1: today, 2: the same day next month. */
  date?: 1 | 2
  datetype?: 'date' | 'datetime' | 'time'
  levelparam?: readonly LevelParam[]
  showtype?: 'hidden'
  showlink?: string
  showvalue?: Value | readonly Value[]
  /** Inverts the link: the item is only visible while the field has the value. */
  linkShows?: boolean
  checktype?: readonly CheckRule[]
  errorMsg?: string
  // Used by the filter pages of members and statistics.
  segment?: boolean
  suffix?: string
}

export type FilterItem = FilterItemKeys & FilterKindKeys & PickerSource
