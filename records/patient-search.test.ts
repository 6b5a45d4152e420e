/*
 * Checks how typed or selected search input becomes list parameters, matching rows and the
 * beginning of a new guest. The functions under test take plain values and return plain values, so
 * no server or page is set up. Expected results are compared with `toEqual`, which ignores the
 * order of the keys in `fliters` but not the order of the entries in `texts`.
 */
import { expect, test } from 'vitest'
import { answeringTo, namedBy, patientListParams, searchConditions, type SearchForm } from './patient-search'

// The third column holds the conditions or, for invalid input, the message. Values are read as
// strings, so `PatientSourceFlag: 0` becomes the truthy '0' and stays, while `SexFlag: -1` becomes
// '-1' and is dropped.
test.each<[string, SearchForm, object | string]>([
  ['no conditions', { SexFlag: -1, NameWords: '' }, { fliters: { QueryFlag: 1 }, texts: [{ all: '所有条件' }] }],
  ['a name alone', { NameWords: '王' }, { fliters: { NameWords: '王', QueryFlag: 1 }, texts: ['王'] }],
  [
    'many conditions, in the order of the page',
    {
      SexFlag: '2', SexFlag_text: '女', PatientSourceFlag: 0, PatientSourceFlag_text: '自然到店', Age_min: '0', Age_max: '3',
      Birthday_begin: '2020-01-01', Birthday_end: '2023-12-31', Createtime_begin: '2024-02-10', Createtime_end: '2024-02-10',
    },
    {
      fliters: {
        Createtime: '2024-02-10 - 2024-02-10', BirthdayWords: '2020-01-01 - 2023-12-31',
        PatientSourceFlag: '0', AgeStartEnd: '0-3', SexFlag: '2', QueryFlag: 1,
      },
      texts: ['登记: 2024-02-10至2024-02-10', '出生日期: 2020-01-01 至 2023-12-31', '自然到店', '0岁-3岁', '女'],
    },
  ],
  ['an incomplete period', { Createtime_begin: '2024-02-10' }, '登记时间：请输入完整'],
  ['a reversed period', { Birthday_begin: '2024-02-10', Birthday_end: '2024-02-09' }, '出生起始时间不可大于终止时间 !'],
  ['an incomplete age', { Age_max: '5' }, '请选择年龄段 !'],
  ['reversed ages', { Age_min: '20', Age_max: '5' }, '年龄段最小值不能大于最大值 !'],
])('the detailed search with %s returns $2', (_what, form, expected) => expect(searchConditions(form)).toEqual(expected))

test('known guests are found once, by name, initials and numbers', () => {
  const zhang = { ID: 1, PatientName: '张伟', Mobile: '13800001001', DocumentCode: '000001' }
  // A visit has its own `ID` 77 but refers to guest 1. `patientID` gives 1 for it and for `zhang`,
  // so the two rows count as one guest and the first is kept.
  const visit = { ...zhang, ID: 77, PatientID: 1 }
  const wang = { ID: 2, PatientName: '王芳', Mobile: '13800001008' }
  const found = (keyword: string) => answeringTo(keyword, [visit, wang, zhang]).map(({ PatientName }) => PatientName)
  expect(found('ZW')).toEqual(['张伟'])
  // As a surname the character has a different pronunciation.
  expect(answeringTo('zl', [{ ID: 3, PatientName: '曾莉' }])).toHaveLength(1)
  expect(found('芳')).toEqual(['王芳'])
  expect(found('13800001')).toEqual(['张伟', '王芳'])
  // `wang` has no `DocumentCode`. A missing text doesn't match, so this guest is found through the
  // phone number.
  expect(found('0001')).toEqual(['张伟', '王芳'])
  expect(found('x')).toEqual([])
})

test('guests shared between organisations are found only by a keyword', () => {
  const at = { today: '2024-02-10', OrgID: 7, isShared: true }
  expect(patientListParams(undefined, at)).toEqual({ Createtime: '2024-02-10 - 2024-02-10', OrgID: 7 })
  expect(patientListParams({ keyword: 'wf' }, at)).toEqual({ KeyWord: 'wf' })
  expect(patientListParams({ keyword: 'wf' }, { ...at, isShared: false })).toEqual({ KeyWord: 'wf', OrgID: 7 })
  // The choice -1 is removed, and `OrgID` is sent although guests are shared.
  expect(patientListParams({ fliters: { SexFlag: 1, CardTypeFlag: -1 }, texts: [] }, at)).toEqual({ SexFlag: 1, OrgID: 7 })
})

// '王芳2' is a name despite its digit, because `\w` doesn't cover Chinese characters.
test.each([
  ['139 1111 2222', { Mobile: '13911112222' }],
  ['+86 139 1111 2222', { Mobile: '13911112222' }],
  ['欧阳修', { PatientName: '欧阳修' }],
  ['John Smith', { PatientName: 'John Smith' }],
  ['0571-8765 4321', { Mobile: '057187654321' }],
  ['王芳2', { PatientName: '王芳2' }],
  // Initials, a part of a phone number, and the numbers of a file and an identity card.
  ['oyx', {}],
  ['1391111', {}],
  ['A0003', {}],
  ['110101 19900307 123X', {}],
])('a new guest after a search for "%s" starts with %o', (typed, begins) => expect(namedBy(typed)).toEqual(begins))
