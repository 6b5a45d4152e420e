/*
 * Checks how the fields of a row become lines of text with a left and a right side. `draw` lays
 * out one row for a step and a style, and `read` flattens each line to "left | right", so
 * expectations are plain strings. The tests go from single display filters to the placement of
 * small texts, and then to layouts from the real configuration. Styles matter: older pages place
 * the same texts differently.
 */
import { describe, expect, test } from 'vitest'
import { CasePatient } from '../config/defaultlogics/case-patient'
import { displayFilters } from '../config/display-filters'
import type { Row, RowContent } from '../config/row-types'
import { Patient_FeeMoney_List, Patient_PayList_patient } from '../config/rows/fees'
import { Department } from '../config/settings/charges'
import { Product } from '../config/settings/products'
import { Roleset } from '../config/settings/roles'
import type { SmallPiece, Step } from '../config/types'
import { session } from '../core/testing'
import { childRows, newRows, oldRows, rowLayout, signRows, type RowStyle } from './row-layout'

/** The texts at the left and right of each line. */
const read = ({ lines }: RowContent) =>
  lines.map(({ left, right }) => [left, right].map((side) => side.map(({ text }) => text).join('')).join(' | '))

/**
 * `rowLayout` returns a function that takes the row, hence the second call.
 */
const draw = (step: Step, row: Row, style: RowStyle = newRows) => read(rowLayout(step, style, session())(row))

describe('display filters', () => {
  const show = displayFilters()
  // The limit for `ellipsis` is 12 characters: 12 stay whole, while 13 become the first 12 and
  // "…". A status in 【】 is kept after the cut. `getorder` pads to three digits but leaves 0 and
  // empty values blank, whereas `formatPrice` rounds to two decimals, drops trailing zeros and
  // shows empty values as 0.
  test.each([
    [show.getdate('2024-02-10 09:05:00'), '2024-02-10'],
    [show.getdateTime('2024-02-10 09:05:00'), '2024-02-10 09:05'],
    [show.getTime('2024-02-10 09:05:00'), '09:05'],
    [show.ellipsis('十二个字的项目名称不截断'), '十二个字的项目名称不截断'],
    [show.ellipsis('十三个字的项目名称要被截断'), '十三个字的项目名称要被截…'],
    [show.ellipsis('十三个字的项目名称要被截断【停用】'), '十三个字的项目名称要被截…【停用】'],
    [show.ellipsis(null), ''],
    [show.getType('到店收费'), '到店'],
    [[7, '12', 123, 0, ''].map(show.getorder).join(), '007,012,123,,'],
    [[3.456, '12.50', '', null].map(show.formatPrice).join(), '3.46,12.5,0,0'],
    [['欧阳小明', '王芳'].map(show.name).join(), '欧阳小,王芳'],
    [oldRows.filters.name('欧阳小明'), '欧阳小…'],
  ])('a value is shown as $1', (shown, expected) => {
    expect(shown).toBe(expected)
  })
})

describe('the small texts of a row', () => {
  // The small fields contain their own names, so an expected line shows directly which piece
  // landed where.
  const row = { name: '主', value: '值', a: 'a', b: 'b', c: 'c' }
  const piece = (value: string, more: Partial<SmallPiece> = {}): SmallPiece => ({ type: 'field', value, ...more })
  const step = (...small_value: SmallPiece[]): Step => ({
    list_item: { label: piece('name'), label_value: piece('value'), small_value },
  })

  // Without `randset`, small texts fill the lines below the label in pairs, left then right; a
  // single one goes to the right. With it, a text moves up to the label or value, but its presence
  // still matters: the b after it starts on the left, although it is the only one on its line. The
  // same happens when `link_field` removes a text. Older pages swap the sides of a pair and keep
  // all texts that join the label, where newer ones keep the last.
  test.each<[string, SmallPiece[], RowStyle, string[]]>([
    ['two share a line', [piece('a'), piece('b')], newRows, ['主 | 值', 'a | b']],
    ['two begin on the right on the older pages', [piece('a'), piece('b')], oldRows, ['主 | 值', 'b | a']],
    ['a single one stands on the right', [piece('a')], newRows, ['主 | 值', ' | a']],
    ['the third starts a new line', [piece('a'), piece('b'), piece('c')], newRows, ['主 | 值', 'a | b', 'c | ']],
    ['one after a text that joins the label starts its line on the left', [piece('a', { randset: 'label_right' }), piece('b')], newRows, ['主a | 值', 'b | ']],
    ['several can follow the value', [piece('a', { randset: 'labelvalue_right' }), piece('b', { randset: 'labelvalue_right' })], newRows, ['主 | 值ab']],
    ['only the last one that joins the label is shown', [piece('a', { randset: 'label_right' }), piece('b', { randset: 'withlabel' })], newRows, ['b主 | 值']],
    ['all that join the label are shown on the older pages', [piece('a', { randset: 'withlabel' }), piece('b', { randset: 'withlabel' }), piece('c', { randset: 'withlabel_value' })], oldRows, ['ba主 | c值']],
    ['one can have others on both sides', [piece('a', { prefix: '(', Suffix: ')', randleft: piece('c'), randright: piece('b') })], newRows, ['主 | 值', ' | c(a)b']],
    ['one linked to an empty field is left out', [piece('a', { link_field: 'none' }), piece('b')], newRows, ['主 | 值', 'b | ']],
  ])('%s', (_case, pieces, style, expected) => {
    expect(draw(step(...pieces), row, style)).toEqual(expected)
  })
})

test('a product out of use is marked, but its record keeps the plain name', () => {
  const rows = [
    { ProductName: '牙刷', IsUsing: 0, Style: '软毛', SalePricePerSaleUnit: 12, SaleUnit: '支' },
    { ProductName: '牙线', IsUsing: 1 },
  ]
  // The signed rows come back in the order of the input, so the first is the product with IsUsing
  // 0.
  const [old, current] = signRows(rows, Product.step2.addSign)
  expect(draw(Product.step2, old!, childRows)).toEqual(['牙刷【停用】 | ￥12', '软毛 | 支'])
  // The mark must not end up in ProductName, or whatever reads the name from this row would get it
  // too.
  expect(old!.ProductName).toBe('牙刷')
  expect(draw(Product.step2, current!, childRows)[0]).toBe('牙线 | ')
})

// Similar cases differ on purpose. A charge item out of use has its mark in front of the name,
// unlike a product. The organisation's name appears only on rows from elsewhere: first on a memo,
// last on a fee sheet. A fee sheet with a LeftMoneySheetID shows its TotalFee of 40 as a payment
// of arrears.
test.each<[string, Pick<Step, 'draw'>, Row, string[]]>([
  ['a charge item', Department.TinfoAndSlist, { ServiceName: '洗牙', IsUsing: true, Unit: '次', CommonPrice: 80 }, ['洗牙 次 | ￥80']],
  ['a charge item out of use', Department.TinfoAndSlist, { ServiceName: '会诊', IsUsing: 0, NonStandartPayFlag: 1 }, ['【停用】会诊 | 非标准项目']],
  ['a role', Roleset.page_list, { RoleName: '前台', BuiltIn: '是' }, ['前台 (内置) | 权限设置']],
  ['a memo', CasePatient.PatientTips_List, { OrgID: '总院', Createtime: '2024-02-10 09:00', TipTitle: '怕痛', CreateUser: '王' }, ['怕痛 | 2024-02-10', '填写人:王 | ']],
  ['a memo of another organisation', CasePatient.PatientTips_List, { OrgID: '分院', Createtime: '2024-02-10 09:00', TipTitle: '怕痛', CreateUser: '王' }, ['(分院) | ', '怕痛 | 2024-02-10', '填写人:王 | ']],
  ['a sheet with arrears', { draw: Patient_FeeMoney_List }, { Createtime: '2024-02-10', PayFlag_Name: '已结账', DepartmentID_Name: '综合', DoctorID_Name: '陈', TotalFee: 100, PayMoney: 60, LeftMoney: 40, OrgID: 7 }, ['2024-02-10 已结账 | 综合 技师：陈', '应收100，实收60元，欠款40 | ']],
  ['a fee sheet', { draw: Patient_PayList_patient }, { Createtime: '2024-02-10', PayFlag: 1, PayFlag_Name: '已提交', PayIO: 0, PayIO_Name: '收费', LeftMoneySheetID: 3, TotalFee: 40, FeeSheetType_Name: '到店收费', DoctorID_Name: '陈', OrgID: 8, OrgID_Name: '分院' }, ['2024-02-10 已提交 | 补缴欠款￥40', '到店收费 | 技师：陈', '(分院) | ']],
])('%s has its own row layout', (_what, { draw: own }, row, expected) => {
  // Passes on nothing but `draw`, so other settings of the step, such as `list_item`, can't
  // influence the lines.
  expect(draw({ draw: own }, row)).toEqual(expected)
})
