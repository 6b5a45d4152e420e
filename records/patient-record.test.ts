/*
 * Checks the age, referral and allergy rules of a guest's form.
 */
import { expect, test } from 'vitest'
import { ageAtRegistration, knownAllergy, recordFault } from './patient-record'

// Only years count: 2020 - 1990 gives 30 before the birthday, and -1 is raised to 0. `RegAge`
// matters only without a birthday and keeps its type.
test.each([
  [{ Birthday: '1990-12-31', RegAge: 5 }, 30],
  [{ Birthday: '2021-01-01' }, 0],
  [{ Birthday: '', RegAge: '42' }, '42'],
  [{ RegAge: 0 }, ''],
  // Older versions stored this text.
  [{ RegAge: '（须登记）' }, ''],
])('the age at the registration in 2020 with %o is %o', (values, age) => {
  expect(ageAtRegistration({ ...values, Createtime: '2020-03-01 10:00:00' })).toBe(age)
})

// For source 3 the name decides, not `RecommendUser`.
test.each([
  [{ PatientSource: '3' }, '请选择联系员工, 不可为空'],
  [{ PatientSource: 3, RecommendUser: 5, RecommendUserName: '李护士' }, undefined],
  [{ PatientSource: 9, SourceNote: '' }, '请输入来源说明, 不可为空'],
  [{ PatientSource: 1 }, undefined],
  [{ PatientSource: '' }, undefined],
])('the message about a record with %o is %s', (data, fault) => expect(recordFault(data)?.fault).toBe(fault))

// A denial must fill the whole note: 无花果过敏 merely starts with 无, so it still warns.
test.each([
  [undefined, undefined],
  ['无', undefined],
  ['否认药物过敏史。', undefined],
  ['无花果过敏', '无花果过敏'],
  ['无食物过敏史，青霉素过敏', '无食物过敏史，青霉素过敏'],
  ['青霉素', '青霉素'],
])('the allergy note "%s" causes the warning %s', (noted, warning) => expect(knownAllergy(noted)).toBe(warning))
