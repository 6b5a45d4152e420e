/*
 * Runs merge on one table of cases, each with a record as it was read, the form's version, the
 * server's version and the expected outcome. All cases share one assertion and the same field
 * groups, so a case tests grouping simply by using the grouped names. Cases without a conflict
 * list expect an empty one.
 */
import { expect, test } from 'vitest'
import { merge } from './merge'

type Fields = Record<string, unknown>

// A conflict needs three differences: mine from read, theirs from read, and theirs from mine. The
// last is judged by isStored, so the amount case has none: the form's '12.50' counts as stored
// when the server has 12.5, and merged keeps the form's notation. Only names found in theirs are
// copied, which is why Own disappears.
test.each<[what: string, read: Fields, mine: Fields, theirs: Fields, merged: Fields, both?: string[]]>([
  ['a value stays without changes', { Note: '甲' }, { Note: '甲' }, { Note: '甲' }, { Note: '甲' }],
  ["the user's change is kept", { Note: '甲' }, { Note: '乙' }, { Note: '甲' }, { Note: '乙' }],
  ["a colleague's change is taken over", { Note: '甲' }, { Note: '甲' }, { Note: '丙' }, { Note: '丙' }],
  ['the same change by both is no conflict', { Note: '甲' }, { Note: '乙' }, { Note: '乙' }, { Note: '乙' }],
  ['different changes by both are a conflict', { Note: '甲' }, { Note: '乙' }, { Note: '丙' }, { Note: '乙' }, ['Note']],
  ['emptying what a colleague has changed is a conflict', { Note: '甲' }, { Note: '' }, { Note: '丙' }, { Note: '' }, ['Note']],
  ['changes to different fields are both kept', { Note: '甲', Age: 5 }, { Note: '乙', Age: 5 }, { Note: '甲', Age: 6 }, { Note: '乙', Age: 6 }],
  ['a number and its text are the same value', { Age: 5 }, { Age: '5' }, { Age: 6 }, { Age: 6 }],
  ['an amount, a text and a time in another format are no conflict', { Money: 5, Note: '甲', Time: '' }, { Money: '12.50', Note: ' 乙\n', Time: '2026-03-04 10:30' },
    { Money: 12.5, Note: '乙', Time: '2026-03-04 10:30:00' }, { Money: '12.50', Note: ' 乙\n', Time: '2026-03-04 10:30' }],
  ['an addition to a note that begins with a date is kept', { Note: '2026-12-01 拔除右下8' }, { Note: '2026-12-01 拔除右下8\n2027-01-02 复诊' }, { Note: '2026-12-01 拔除右下8' },
    { Note: '2026-12-01 拔除右下8\n2027-01-02 复诊' }],
  ['an addition to a date is kept', { Note: '2026-12-01' }, { Note: '2026-12-01 拔牙' }, { Note: '2026-12-01' }, { Note: '2026-12-01 拔牙' }],
  ['a new line break is a change', { Note: '甲 乙' }, { Note: '甲\n乙' }, { Note: '甲 乙' }, { Note: '甲\n乙' }],
  ['an emptied number that is stored as 0 is no conflict', { Age: 5 }, { Age: '' }, { Age: 0 }, { Age: '' }],
  ['file numbers that differ in their zeros are different', { Code: '7' }, { Code: '007' }, { Code: '07' }, { Code: '007' }, ['Code']],
  ['null and an empty text are the same, but 0 is a value', { Note: null, Age: '' }, { Note: '', Age: 0 }, { Note: '丙', Age: '' }, { Note: '丙', Age: 0 }],
  ['a code that the user has chosen keeps its text', { DoctorID: 2, DoctorID_Name: '王' }, { DoctorID: 3, DoctorID_Name: '李' }, { DoctorID: 2, DoctorID_Name: '王医生' }, { DoctorID: 3, DoctorID_Name: '李' }],
  ["a colleague's code comes with its text", { DoctorID: 2, DoctorID_Name: '王' }, { DoctorID: 2, DoctorID_Name: '王' }, { DoctorID: 3, DoctorID_Name: '李' }, { DoctorID: 3, DoctorID_Name: '李' }],
  ["the user's time isn't combined with a colleague's day", { Day: 4, Time: 9 }, { Day: 4, Time: 10 }, { Day: 5, Time: 9 }, { Day: 4, Time: 10 }, ['Day', 'Time']],
  ["values that only the form has aren't merged", { Note: '甲' }, { Note: '甲', Own: 1 }, { Note: '丙' }, { Note: '丙' }],
  ['a record inside the record is merged as a whole', { Guest: { ID: 1 } }, { Guest: { ID: 1 } }, { Guest: { ID: 2 } }, { Guest: { ID: 2 } }],
])('%s', (_what, read, mine, theirs, merged, both = []) => {
  // Groups whose names are absent from theirs add nothing, so they don't disturb the other cases.
  // With Day 4 and Time 10 against Day 5 and Time 9, the changed time makes the whole pair mine,
  // and both fields are listed. Texts such as DoctorID_Name follow their code but are neither
  // compared nor listed.
  expect(merge(read, mine, theirs, [{ fields: ['DoctorID'], texts: ['DoctorID_Name'] }, { fields: ['Day', 'Time'] }])).toEqual({ merged, both })
})
