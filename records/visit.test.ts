import { expect, test } from 'vitest'
import type { Rights } from './rights'
import { mayOpenVisit } from './visit'

const visit = { OrgID: 7, DoctorID: 2, AidNurse1ID: 4, AidNurse2ID: 0, CreateUser: 9 }

test.each<[string, object, number, Rights, boolean]>([
  ['his own', {}, 4, {}, true],
  ['one that he entered', {}, 9, {}, true],
  ['a colleague\'s', {}, 5, {}, false],
  ['a colleague\'s, with the right to change it', {}, 5, { ServiceRecordEditAndDelete: 1 }, true],
  ['his own elsewhere', { OrgID: 8 }, 4, { ServiceRecordEditAndDelete: 1 }, false],
  ['any, with the right to all', { OrgID: 8 }, 5, { ServiceRecordAllList: '1' }, true],
])('a visit: %s', (_what, more, UserID, rights, opens) => {
  expect(mayOpenVisit({ ...visit, ...more }, { orgID: '7', rights, member: { UserID } })).toBe(opens)
})
