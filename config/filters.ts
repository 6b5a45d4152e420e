import type { DateSegment } from '../lib/pickers'
import type { FilterItem } from './filter-types'
import type { PickerSource } from './form-types'

/** A filter with choices from a list. Initially none is selected. */
export const choiceFilter = (label: string, FieldName: string, all: string, source: PickerSource): FilterItem =>
  ({ label, FieldName, FilterType: 'datapicker', ...source, selectall: true, selectall_text: all, defaultvalue: -1, defaulttext: all })

/** A filter with a range of days, by default only today. */
export const daysFilter = (label: string, FieldName: string, Date_segment: DateSegment = '1-1'): FilterItem =>
  ({ label, FieldName, FilterType: 'dateRangepicker', defaultvalue: 'currentDate', Date_segment })
