/*
 * Follows a template from its stored form through editing to saving and use in a visit.
 * `wholeTemplate` first completes the parts, and the functions for saving and using then choose
 * among them by text, ID and whether they concern teeth. The parameters contain JSON strings, so
 * the tests parse them or compare them literally, where the order of keys counts too.
 */
import { expect, test } from 'vitest'
import { addedTemplate, changedTemplate, isInVisit, newTemplate, usedTemplate, wholeTemplate } from './case-template'
import { wholeToothmap } from './tooth'
import { visitDetail } from './visit'

const part = (ID: number, CaseFlow: number, NameOrDetail: string, CaseFlow_Name = '') => ({ ID, Type: 0, CaseFlow, CaseFlow_Name, NameOrDetail })
/**
 * The parts are stored out of visit order, and number 11 has a name that `partName` replaces with
 * 方案.
 */
const stored = { ID: 30, ParentID: 2, DepartmentName: '口腔内科', NameOrDetail: '深龋', child: [part(32, 10, '深龋', '诊断'), part(31, 7, '冷热刺激痛', '现病史'), part(33, 11, '充填', '计划')] }

/** The template after the user has filled some of its parts. */
const written = (template = wholeTemplate(stored), texts: Record<number, string> = {}) =>
  ({ ...template, child: template.child.map((one) => ({ ...one, NameOrDetail: texts[one.CaseFlow] ?? one.NameOrDetail })) })

// A part that isn't stored gets the ID 0, which later marks it as new when the template is saved.
test('a template shows all nine parts in the order of a visit, also empty ones', () => {
  const { child } = wholeTemplate(stored)
  expect(child.map(({ CaseFlow_Name }) => CaseFlow_Name)).toEqual(['主诉', '现病史', '既往史', '检查', '辅助检查', '诊断', '方案', '处置', '医嘱'])
  expect(child.map(({ ID }) => ID)).toEqual([0, 31, 0, 0, 0, 32, 33, 0, 0])
})

// The texts are given as 4, then 6, but are sent in visit order, 6 before 4. The category moves to
// `DepartmentID`, and the parts get the parent 0 as the template has no ID yet.
test('a new template is stored with the parts that have a text', () => {
  const template = { ...written(newTemplate(), { 4: '探诊敏感', 6: '牙痛' }), ParentID: 2, NameOrDetail: '牙髓炎' }
  const { SampleDetail, ...rest } = addedTemplate(template)
  expect(rest).toEqual({ DepartmentID: 2, NameOrDetail: '牙髓炎' })
  expect(JSON.parse(SampleDetail)).toEqual([
    { Type: 0, ID: 0, ParentID: 0, CaseFlow: 6, NameOrDetail: '牙痛' },
    { Type: 0, ID: 0, ParentID: 0, CaseFlow: 4, NameOrDetail: '探诊敏感' },
  ])
})

// The ID decides the list: part 13 has none and goes to the first, while the emptied part 7 keeps
// 31 and goes to the second, so its stored text is cleared. The template's own row leads the
// second list with its new category 4.
test('a changed template sends new and stored texts separately, also emptied ones', () => {
  const { SampleDetail1, SampleDetail2 } = changedTemplate({ ...written(undefined, { 7: '', 13: '勿用患侧咀嚼' }), ParentID: 4, NameOrDetail: '深龋充填' })
  expect(JSON.parse(SampleDetail1)).toEqual([{ Type: 0, ID: 0, ParentID: 30, CaseFlow: 13, NameOrDetail: '勿用患侧咀嚼' }])
  expect(JSON.parse(SampleDetail2)).toEqual([
    { Type: 1, ID: 30, ParentID: 4, CaseFlow: 0, NameOrDetail: '深龋充填' },
    { Type: 0, ID: 31, ParentID: 30, CaseFlow: 7, NameOrDetail: '' },
    { Type: 0, ID: 32, ParentID: 30, CaseFlow: 10, NameOrDetail: '深龋' },
    { Type: 0, ID: 33, ParentID: 30, CaseFlow: 11, NameOrDetail: '充填' },
  ])
})

// Part 11 is emptied and therefore left out, so it can't overwrite the visit's text.
test('a visit gets the filled texts of a template, those about teeth separately', () => {
  const used = usedTemplate(written(undefined, { 11: '' }).child, ['', '67', '', ''], false)
  expect(used).toEqual({
    ChildFlag: 0, TopRight: '', TopLeft: '67', BottomRight: '', BottomLeft: '',
    ThesaurusSample1: '[{"CaseFlow":7,"NameOrDetail":"冷热刺激痛"}]',
    ThesaurusSample2: '[{"CaseFlow":10,"NameOrDetail":"深龋"}]',
  })
  // Without texts both parameters are absent, not empty lists.
  expect(Object.keys(usedTemplate(newTemplate().child, wholeToothmap(), true))).toEqual(['ChildFlag', 'TopRight', 'TopLeft', 'BottomRight', 'BottomLeft'])
})

// Teeth are compared only for parts about teeth, so for tooth 5 part 7 still matches, but 10 and
// 11 don't. In the last row one missing text is enough to fail.
test.each([
  ["a template is found in a visit's record as it was written", ['', '67', '', ''], {}, true],
  ["a template is found in a visit's record without its outer spaces", ['', '67', '', ''], { 10: ' 深龋\n' }, true],
  ["a template isn't found in a visit's record for another tooth", ['', '5', '', ''], {}, false],
  ["a template isn't found in a visit's record that has only a part of it", ['', '67', '', ''], { 13: '勿用患侧咀嚼' }, false],
] as const)('%s', (_case, toothmap, more, expected) => {
  const record = [{ ...visitDetail, DetailType: 7, ServiceDetail: '冷热刺激痛' }, ...[[10, '深龋'], [11, '充填']].map(([DetailType, ServiceDetail]) =>
    ({ ...visitDetail, DetailType: Number(DetailType), ServiceDetail: String(ServiceDetail), TopLeft: '67' }))]
  expect(isInVisit(record, written(undefined, more).child, [...toothmap])).toBe(expected)
})
