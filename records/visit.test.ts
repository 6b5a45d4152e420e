import { expect, test } from 'vitest'
import type { Rights } from './rights'
import { mayOpenVisit, ownRole, visitAccess } from './visit'

const visit = { OrgID: 7, DoctorID: 2, AidNurse1ID: 4, AidNurse2ID: 0, NegotiatorID: 3, ReferralID: 6, CreateUser: 9, DoctorVerifyFlag: 0 }
const viewer = (UserID: number, rights: Rights) => ({ orgID: 7, rights, user: { UserID } })

test.each<[string, object, number, Rights, boolean]>([
  ['his own', {}, 4, {}, true],
  ['one that he entered', {}, 9, {}, true],
  ['a colleague\'s', {}, 5, {}, false],
  ['a colleague\'s, with the right to change it', {}, 5, { ServiceRecordEditAndDelete: 1 }, true],
  ['his own elsewhere', { OrgID: 8 }, 4, { ServiceRecordEditAndDelete: 1 }, false],
  ['any, with the right to all', { OrgID: 8 }, 5, { ServiceRecordAllList: '1' }, true],
])('a visit of the day: %s', (_what, more, UserID, rights, opens) => {
  expect(mayOpenVisit({ ...visit, ...more }, viewer(UserID, rights))).toBe(opens)
})

test.each<[string, object, number, Rights, allowed: string]>([
  ['his own', {}, 2, {}, 'read change'],
  ['one that he referred', {}, 6, {}, 'read change'],
  ['his own, signed off', { DoctorVerifyFlag: 1 }, 2, { ServiceRecordEditAndDelete: 1 }, 'read'],
  ['a colleague\'s', {}, 5, {}, ''],
  ['a colleague\'s, with the right to all', {}, 5, { ServiceRecordAllList: 1 }, 'read'],
  ['a colleague\'s, with the right to change it', {}, 5, { ServiceRecordEditAndDelete: 1 }, 'read change'],
  ['his own elsewhere', { OrgID: 8 }, 2, { ServiceRecordEditAndDelete: 1 }, ''],
  ['his own elsewhere, with the right to all', { OrgID: 8 }, 2, { ServiceRecordAllList: 1, ServiceRecordEditAndDelete: 1 }, 'read'],
])('a visit\'s page: %s', (_what, more, UserID, rights, allowed) => {
  const { mayRead, mayChange } = visitAccess({ ...visit, ...more }, viewer(UserID, rights))
  expect([mayRead && 'read', mayChange && 'change'].filter(Boolean).join(' ')).toBe(allowed)
})

test('who registers a visit has his own part in it', () => {
  expect([{ Doctor: 1, Nurse: 1 }, { Nurse: 1, Talk: 1 }, { Talk: '1' }, {}].map(ownRole)).toEqual(['DoctorID', 'AidNurse1ID', 'NegotiatorID', undefined])
})
