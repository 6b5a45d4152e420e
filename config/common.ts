import type { Params } from '../core/catalogue'
import type { Chosen } from '../core/pickers'
import type { PhotoSettings } from '../core/upload/picture-sizes'
import type { FormItem, PickerSource, Value } from './form-types'

/** Kept by the form and sent, but never shown. */
export const hidden = (...fields: string[]): FormItem[] => fields.map((field_value) => ({ label: '', field_value, showtype: 'hidden' }))

/** One photo, kept as it was taken and in a standard size that the screens show. */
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

/** All but that of registrations. */
export const chargeCategories = {
  dic_type: 'Apidata', dic_name: 'DepartmentList', dic_field: 'DepartmentName', dic_filter: { BuiltIn: 0, sidx: 'BuiltIn desc,Createtime', sord: '' },
} as const satisfies PickerSource

/** Who treats guests in the current organisation. */
export const technicians = { dic_type: 'CustomDic', dic_name: 'GetUserOperation_Doctor' } as const satisfies PickerSource

/** The laboratory's number comes with its choice. */
export const factoryMobile = ([{ value = 0, Mobile } = {}]: Chosen): Params => ({ FinishedFactoryMobile: Number(value) > 0 ? (Mobile ?? '') : '' })

/** An add form's fields: those of the record, with what a new one starts with: a value, or a value and its text. */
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
