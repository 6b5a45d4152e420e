import type { PhotoSettings } from '../core/upload/picture-sizes'
import type { Chosen } from '../lib/pickers'
import type { Params } from '../records/catalogue'
import type { FormItem, PickerSource, Value } from './form-types'

/** Fields that are sent but not shown. */
export const hidden = (...fields: string[]): FormItem[] => fields.map((field_value) => ({ label: '', field_value, showtype: 'hidden' }))

/** One photo in its original size and in the standard size for display. */
export const onePhoto: PhotoSettings = {
  orgsize: true,
  orgfname: true,
  pictype: '_m',
  imgfrom: 0,
  maximum: 5,
  thumb_width: 100,
  stand: true,
  stand_width: 300,
  max_width: 0,
  levellist: 'm,o',
}

/** All charge categories except registrations. */
export const chargeCategories = {
  dic_type: 'Apidata', dic_name: 'DepartmentList', dic_field: 'DepartmentName', dic_filter: { BuiltIn: 0, sidx: 'BuiltIn desc,Createtime', sord: '' },
} as const satisfies PickerSource

/** The employees who treat guests in the current organisation. */
export const technicians = { dic_type: 'CustomDic', dic_name: 'GetUserOperation_Doctor' } as const satisfies PickerSource

/** The current organisation's shifts, by their numbers. */
export const shifts = {
  dic_type: 'Apidata', dic_name: 'JobSchedulingUnitList', dic_field: 'ScheduleName', otherKEY: 'ScheduleNo', getFilterFn: ({ CurrentOrgID }) => ({ OrgID: CurrentOrgID }),
} as const satisfies PickerSource

/** Sets the laboratory's number along with the laboratory. */
export const factoryMobile = ([{ value = 0, Mobile } = {}]: Chosen): Params => ({ FinishedFactoryMobile: Number(value) > 0 ? (Mobile ?? '') : '' })

/** Turns a record's fields into those of a form for new records, with initial values or pairs of value and text. */
export function withDefaults(
  items: readonly FormItem[],
  values: Record<string, Value | [value: Value, text: string]>,
): FormItem[] {
  return items.map((item) => {
    const preset = item.field_value === undefined ? undefined : values[item.field_value]
    if (preset === undefined) return item
    return Array.isArray(preset)
      ? { ...item, defaultvalue: preset[0], defaulttext: preset[1] }
      : { ...item, defaultvalue: preset }
  })
}
