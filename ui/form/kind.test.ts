/*
 * Tests two kinds of field without drawing them. The guest's tests build a form with the real
 * `fieldKind`, so its starting values and its message come from the kind itself. The tests of
 * composite lines pass a configuration and a record straight to `linesOf`.
 */
import { expect, test } from 'vitest'
import type { FormItem } from '../../config/form-types'
import { session } from '../../core/testing'
import { addForm, type AddFormExtras } from '../../screens/form-page'
import { fieldKind } from './kind'
import { linesOf, type Keys } from './kinds/CustomeLine.vue'

test("a form can't be saved before its guest is selected, unless the guest is optional", () => {
  const guest = { label: '客人', field_value: 'PatientID', showtype: 'Patientselect' } as const
  const adding = (extras: Partial<AddFormExtras> = {}, field: FormItem = guest) =>
    addForm({ ...extras, pagesetting: { form_item: [field] } } as AddFormExtras, session(), fieldKind)
  const form = adding()
  // Without a guest the form starts with an empty `PatientID`, which is refused with the kind's
  // own message.
  expect(form.save(form.start())).toEqual({ fault: '您还没有选择客人', field: 'PatientID' })
  // Only the guest is passed; the 9 is taken from it as the starting `PatientID`.
  const chosen = adding({ PatientselectInfo: { PatientID: 9, PatientName: '赵选取' } })
  expect(chosen.save(chosen.start()).params).toEqual({ PatientID: 9 })
  const placeholder = { ...guest, defaulttext: '请选择' }
  // The `defaulttext` makes the guest optional, so the empty ID is sent and not refused.
  const optional = adding({}, placeholder)
  expect(optional.save(optional.start()).params).toEqual({ PatientID: '' })
  // An appointment may be without a guest.
  const unknown = adding({ PatientselectInfo: { PatientID: 0 } }, { ...placeholder, checktype: ['require'] })
  // The ID 0 is kept as a starting value, since only null or undefined becomes empty. With
  // `require` it counts as no guest, even though the field has a `defaulttext`.
  expect(unknown.save(unknown.start()).fault).toBe('您还没有选择客人')
})

const second = { linefield: ['Money'], linebefore: [{ prefix: '￥' }], line_label: '合计', line_labelfield: ['Num'], lineLabelbefore: [{ prefix: '(', Suffix: ')' }] }

// In the record `Num` is 3 and `Left` is 0. `line_dynamic` decides whether there is a second line
// at all, while `dynamic` only decides how it ends: ' 余3' for `Num`, or the fixed text for `Left`.
test.each<[string, Keys & { field_text?: string }, string[][]]>([
  ['shows fields around the label, and its own text last', { field_label: 'Name', labelfield: ['Sex'], leftbefore: [{ prefix: '，' }], rightfield: ['Num'], rightbefore: [{ Suffix: '次' }], field_text: 'Note' }, [['会员王，女', '3次好']]],
  ['has a second line if the linked field has a value', { ...second, line_dynamic: 'Num' }, [['会员', ''], ['合计(3)', '￥20']]],
  ['has no second line if the linked field is empty', { ...second, line_dynamic: 'Left' }, [['会员', '']]],
  ['adds a field to its second line', { ...second, line_prefix: ' 余', field_line: 'Num', dynamic: 'Num' }, [['会员', ''], ['合计(3)', '￥20 余3']]],
  ['shows a text instead of an empty field in its second line', { ...second, line_prefix: ' 余', field_line: 'Left', dynamic: 'Left', dynamic_text: ' 已用完' }, [['会员', ''], ['合计(3)', '￥20 已用完']]],
])('a line of several fields %s', (_what, keys, lines) => {
  expect(linesOf({ label: '会员', ...keys }, { Name: '王', Sex: '女', Num: 3, Note: '好', Money: 20, Left: 0 })).toEqual(lines)
})
