import type { Params } from '../core/catalogue'
import type { CheckRule } from '../core/rules'
import type { LevelParam, PickerSource, Value } from './form-types'
import type { ModuleQuery, PageAddress } from './pages'

/** Today to today, today to next month, this month so far, this month, today and the next seven days. */
export type DateSegment = '1-1' | '1-2' | '0-1' | '0-2' | '1-days7'

export type FilterType =
  | 'keywords'
  | 'datepicker'
  | 'dateRangepicker'
  | 'datapicker'
  | 'userselect'
  | 'justshow'
  // Known to the members' and the statistics' filter pages only
  | 'inputedit'
  | 'monthRangepicker'
  | 'numRange'
  | 'otherEdit'

interface FilterItemKeys {
  label: string
  FilterType: FilterType
  /** The request parameter that the item fills. */
  FieldName?: string
  /** A plain value, a text with 所有 or 全部 for all, or Member, OrgID, currentDate, currentTimes, firstData. */
  defaultvalue?: Value
  defaulttext?: string
  Date_segment?: DateSegment
  /** Preset of a single date: 1 today, 2 the same day of next month. */
  date?: 1 | 2
  datetype?: 'date' | 'datetime' | 'time'
  layer?: 1 | 2 | 3
  levelparam?: readonly LevelParam[]
  /** Offers an "all" choice (-1). */
  selectall?: boolean
  selectall_text?: string
  layerTopAll?: boolean
  showtype?: 'hidden'
  showlink?: string
  showvalue?: Value
  checktype?: readonly CheckRule[]
  errorMsg?: string
  // The members' and the statistics' filter pages
  segment?: boolean
  suffix?: string
  min?: { label: string; defaultvalue: Value }
  max?: { label: string; defaultvalue: Value }
  verify?: { checktype: readonly CheckRule[]; errorMsg: string }
  nextstep?: {
    steppath: PageAddress
    stepname: string
    pagesetName?: string
    ispagesetting?: boolean
    fliter?: Params
    pagetitle?: string
  }
  urlParam?: ModuleQuery
}

export type FilterItem = FilterItemKeys & PickerSource

/** A condition that holds until the user filters. */
export interface DefaultFilter {
  field_key: string
  /** A plain value, or currentDate, Member, OrgID, Status. -1 stands for all. */
  field_value: Value
  Date_segment?: Exclude<DateSegment, '1-days7'>
  msgText?: string
  /** False keeps `msgText` where a worked-out text would be shown. */
  msgShow?: boolean
  allText?: string
  value?: string
}
