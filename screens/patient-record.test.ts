/*
 * Checks a guest's form from loading to saving. `saved` lays test values over a stored record,
 * loads it, adds the totals and saves, which yields either `params` or a `fault` message. The last
 * test covers `fromList`, which compares a stored choice with the choices that exist now.
 */
import { expect, test } from 'vitest'
import { CasePatient } from '../config/defaultlogics/case-patient'
import { session } from '../core/testing'
import type { FormData } from './form-fields'
import { recordForm } from './form-page'
import { fromList } from './form-start'

const form = (rights = { nomaldefault: 1, ViewMobile: 1 }) =>
  recordForm({ pagesetting: CasePatient.PatientInfo, fliter: { ID: 9 } }, session({ rights }), () => ({}))

const stored = {
  ID: 9, PatientName: '王芳', Mobile: '13800001008', Sex: 2, Sex_Name: '女', Birthday: '1990-12-31', Createtime: '2020-03-01 10:00:00',
  RegAge: 5, FirstDoctor: 0, CardType: 0, CardCode: '', PatientSource: 1,
}

/** The parameters that the form sends for a guest's record with these values. */
function saved(values: FormData, rights?: { nomaldefault: 1; ViewMobile: 0 | 1 }) {
  const model = form(rights)
  // `save` gets the loaded data with the totals on top, so a computed value replaces a loaded one
  // of the same name.
  const { data } = model.load({ ...stored, ...values })
  return model.save({ ...data, ...model.total(data) })
}

test('"无" is a valid choice, and an identity document needs its number', () => {
  // RegAge is sent as 30 instead of the stored 5: the years of Createtime and Birthday differ by
  // 2020 - 1990 = 30.
  expect(saved({})).toMatchObject({ params: { ID: 9, FirstDoctor: 0, CardType: 0, RegAge: 30, CardCode: undefined, SourceNote: undefined } })
  // 0 is the deliberate choice "无", but an empty string means that nothing was chosen and is
  // refused.
  expect(saved({ FirstDoctor: '' })).toMatchObject({ fault: '请输入正确初次服务技师' })
  expect(saved({ CardType: 1 })).toMatchObject({ fault: '证件号：请输入最多100个字符或者为空！' })
})

test('details of a source are saved even without the source', () => {
  expect(saved({ PatientSource: '', SourceNote: '路过' })).toMatchObject({ params: { SourceNote: '路过' } })
})

test("users who may not see phone numbers don't send them, but can't save a guest without one", () => {
  const blind = { nomaldefault: 1, ViewMobile: 0 } as const
  // The key itself must be absent, not merely undefined.
  expect(saved({}, blind).params).not.toHaveProperty('Mobile')
  for (const Mobile of ['', ' ']) expect(saved({ Mobile }, blind)).toMatchObject({ fault: '手机/电话: 请输入不可为空！' })
  // With two invalid fields, the message is the one for the name.
  expect(saved({ PatientName: '', Mobile: '' }, blind)).toMatchObject({ fault: '姓名: 请最多输入30个字符，不可为空！' })
})

test('a platform is shown with its current name, and removed when it is switched off', () => {
  const field = form().fields.find(({ field_value }) => field_value === 'RecommendPlatform')!
  const data = { RecommendPlatform: 3, RecommendPlatformName: '旧名' }
  expect(fromList(field, data, [{ value: 3, text: '新名' }])).toEqual({ RecommendPlatform: 3, RecommendPlatformName: '新名' })
  // 3 is no longer among the choices, so the ID and the name are both reset. In the next case 0
  // refers to no platform, so there is nothing to change.
  expect(fromList(field, data, [])).toEqual({ RecommendPlatform: 0, RecommendPlatformName: '' })
  expect(fromList(field, { RecommendPlatform: 0 }, [])).toEqual({})
})
