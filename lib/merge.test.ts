import { expect, test } from 'vitest'
import { merge } from './merge'

type Fields = Record<string, unknown>

test.each<[what: string, read: Fields, mine: Fields, theirs: Fields, merged: Fields, both?: string[]]>([
  ['nobody changed anything', { Note: '甲' }, { Note: '甲' }, { Note: '甲' }, { Note: '甲' }],
  ['only I changed it', { Note: '甲' }, { Note: '乙' }, { Note: '甲' }, { Note: '乙' }],
  ['only the other did', { Note: '甲' }, { Note: '甲' }, { Note: '丙' }, { Note: '丙' }],
  ['both, alike', { Note: '甲' }, { Note: '乙' }, { Note: '乙' }, { Note: '乙' }],
  ['both, each in his own way', { Note: '甲' }, { Note: '乙' }, { Note: '丙' }, { Note: '乙' }, ['Note']],
  ['I emptied what the other changed', { Note: '甲' }, { Note: '' }, { Note: '丙' }, { Note: '' }, ['Note']],
  ['each another field', { Note: '甲', Age: 5 }, { Note: '乙', Age: 5 }, { Note: '甲', Age: 6 }, { Note: '乙', Age: 6 }],
  ['a number and its text are the same', { Age: 5 }, { Age: '5' }, { Age: 6 }, { Age: 6 }],
  ['an amount and a text are stored as they read', { Money: 5, Note: '甲', Time: '' }, { Money: '12.50', Note: ' 乙\n', Time: '2026-03-04 10:30' },
    { Money: 12.5, Note: '乙', Time: '2026-03-04 10:30:00' }, { Money: '12.50', Note: ' 乙\n', Time: '2026-03-04 10:30' }],
  ['I added to a note that begins with a day', { Note: '2026-12-01 拔除右下8' }, { Note: '2026-12-01 拔除右下8\n2027-01-02 复诊' }, { Note: '2026-12-01 拔除右下8' },
    { Note: '2026-12-01 拔除右下8\n2027-01-02 复诊' }],
  ['I added to a day', { Note: '2026-12-01' }, { Note: '2026-12-01 拔牙' }, { Note: '2026-12-01' }, { Note: '2026-12-01 拔牙' }],
  ['I only broke the line', { Note: '甲 乙' }, { Note: '甲\n乙' }, { Note: '甲 乙' }, { Note: '甲\n乙' }],
  ['what I emptied is stored as 0', { Age: 5 }, { Age: '' }, { Age: 0 }, { Age: '' }],
  ['numbers of files aren\'t amounts', { Code: '7' }, { Code: '007' }, { Code: '07' }, { Code: '007' }, ['Code']],
  ['nothing and an empty text are the same, and 0 is a value', { Note: null, Age: '' }, { Note: '', Age: 0 }, { Note: '丙', Age: '' }, { Note: '丙', Age: 0 }],
  ['a code travels with its text, which may have been renamed', { DoctorID: 2, DoctorID_Name: '王' }, { DoctorID: 3, DoctorID_Name: '李' }, { DoctorID: 2, DoctorID_Name: '王医生' }, { DoctorID: 3, DoctorID_Name: '李' }],
  ['a text follows its code', { DoctorID: 2, DoctorID_Name: '王' }, { DoctorID: 2, DoctorID_Name: '王' }, { DoctorID: 3, DoctorID_Name: '李' }, { DoctorID: 3, DoctorID_Name: '李' }],
  ['my time doesn\'t go to their day', { Day: 4, Time: 9 }, { Day: 4, Time: 10 }, { Day: 5, Time: 9 }, { Day: 4, Time: 10 }, ['Day', 'Time']],
  ['what stands in the form alone isn\'t touched', { Note: '甲' }, { Note: '甲', Own: 1 }, { Note: '丙' }, { Note: '丙' }],
  ['a record within the record', { Guest: { ID: 1 } }, { Guest: { ID: 1 } }, { Guest: { ID: 2 } }, { Guest: { ID: 2 } }],
])('%s', (_what, read, mine, theirs, merged, both = []) => {
  expect(merge(read, mine, theirs, [{ fields: ['DoctorID'], texts: ['DoctorID_Name'] }, { fields: ['Day', 'Time'] }])).toEqual({ merged, both })
})
