/*
 * Checks the form rules as plain functions, without rendering anything: visibility, storing and
 * losing choices, building columns, submitting and error messages. Two factories supply complete
 * items, so each test names only the properties that matter to it.
 */
import { expect, test } from 'vitest'
import { faultIn } from './checks'
import { choiceValues, isItemShown, lostChoice, sourceOf, submitData, type SchemaItem, type PickerFormItem } from './schema'

/**
 * `own` is spread last and replaces whole properties, so a given pickerConfig or config isn't
 * merged with the default.
 */
const picker = (own: Partial<PickerFormItem> = {}): PickerFormItem => ({
  component: 'picker', label: '科室', filed_value: 'Room', filed_text: 'Room_Name', config: {}, pickerColumnsConfig: { type: 'custom' }, ...own,
})
const text = (own: Partial<SchemaItem>): SchemaItem => ({ component: 'field', label: '备注', filed_value: 'Note', filed_text: 'Note', config: {}, ...own }) as SchemaItem

// Values are compared loosely: 0 matches the empty string but not undefined, and 3 matches '3'.
// Without showValue, 1 or '1' shows the item.
test.each([
  [undefined, 1, true], [undefined, '1', true], [undefined, 0, false],
  [[0], '', true], [[0], undefined, false], [[2, 3], '3', true],
])('an item linked to the values %j is shown for %j: %s', (showValue, value, shown) => {
  expect(isItemShown(text({ showLink: 'Link', showValue }), { Link: value })).toBe(shown)
})

test('a choice is stored with its text, and fills the linked fields', () => {
  // The text of each column is followed by a space, even the last one, so the expected texts end
  // with a space.
  expect(choiceValues(picker({ changeLink: { Floor: 'floor' } }), [{ value: 3, text: '三诊室', floor: 2 }]))
    .toEqual({ Room: 3, Room_Name: '三诊室 ', Floor: 2 })
  const house = [{ value: 7, text: '总院' }, { value: 3, text: '三诊室' }]
  // Without layer_param only the last column's value is stored, here 3, while the text joins both
  // columns. With layer_param, each column has a field of its own.
  expect(choiceValues(picker({ pickerConfig: { layer: 2 }, changeLink: { Floor: 'floor' } }), house)).toEqual({ Room: 3, Room_Name: '总院 三诊室 ' })
  expect(choiceValues(picker({ pickerConfig: { layer: 2, layer_param: ['House', 'Room'] } }), house)).toMatchObject({ House: 7, Room: 3 })
})

test('a choice that no longer exists is emptied, with its linked fields', () => {
  const item = picker({ changeLink: { Floor: 'floor' } })
  const values = { Room: 3, Room_Name: '三诊室 ', Floor: 2 }
  expect(lostChoice(item, values, [{ value: 3, text: '三诊室' }])).toEqual({})
  // The value decides, not the text: 三诊室 is still offered, but as 4 instead of 3, so the choice
  // counts as lost.
  expect(lostChoice(item, values, [{ value: 4, text: '三诊室' }])).toEqual({ Room: '', Room_Name: '', Floor: '' })
})

test('independent columns offer every combination of their choices', () => {
  const columns = [{ values: [{ name: '上午', no: 0 }, { name: '下午', no: 1 }] }, { values: [{ name: '一诊室', no: 1 }] }]
  // value_key and submit_key name the properties that become text and value, so 上午 with no 0 turns
  // into the value 0.
  const { choices } = sourceOf(picker({ pickerConfig: { layer: 2, value_key: 'name', submit_key: 'no', columns } })) as { choices: object[] }
  const room = { text: '一诊室', value: 1 }
  expect(choices).toMatchObject([{ text: '上午', value: 0, children: [room] }, { text: '下午', value: 1, children: [room] }])
})

test("0 and false are sent, empty values and read-only fields aren't", () => {
  const items = ['A', 'B', 'C', 'D'].map((filed_value) => text({ filed_value }))
  const shownOnly = [text({ filed_value: 'E', isJustShow: true }), text({ filed_value: 'F', isJustShow: true, isSubmit: true })]
  // C is empty and D has no value, so both are left out. E is only shown; F is too, but isSubmit
  // sends it anyway.
  expect(submitData([...items, ...shownOnly], { A: 0, B: false, C: '', E: 5, F: 6 })).toEqual({ A: 0, B: false, F: 6 })
})

// The number 13800000001 has 11 digits but fails, because the phone check accepts only strings. An
// empty value fails both rules and gets the message of `required`, which comes first.
test.each([
  ['', '手机号', '请填写手机号'],
  ['1380000', '手机号', '手机号必须是11位手机号码'],
  [13800000001, '手机号', '手机号必须是11位手机号码'],
  ['19912345678', '手机号', undefined],
  ['', 'telphone', 'telphone不得为空'],
])('the message for %j in the field %s is %s', (value, label, fault) => {
  expect(faultIn(value, { required: true, phone: true }, label)).toBe(fault)
})
