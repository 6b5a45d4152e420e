/*
 * Checks who may open, read or change a visit, and which role a new visit gives its user. Each
 * case overrides a few fields of one shared visit and pairs it with a viewer from organisation 7,
 * so a case differs from the others only in the fields, user and rights it lists.
 */
import { expect, test } from 'vitest'
import type { Rights } from './rights'
import { mayOpenVisit, ownRole, visitAccess } from './visit'

/**
 * The employees have different numbers, so a viewer's number picks out one role: 2 is the
 * technician, 6 the referrer. Number 5 matches none and stands for a colleague.
 */
const visit = { OrgID: 7, DoctorID: 2, AidNurse1ID: 4, AidNurse2ID: 0, NegotiatorID: 3, ReferralID: 6, CreateUser: 9, DoctorVerifyFlag: 0 }
const viewer = (UserID: number, rights: Rights) => ({ orgID: 7, rights, user: { UserID } })

// Taking part or holding the right to change counts only within the viewer's own organisation,
// while the right to all passes that check.
test.each<[string, object, number, Rights, boolean]>([
  ["the user's own visit opens", {}, 4, {}, true],
  ['a visit that the user entered opens', {}, 9, {}, true],
  ["a colleague's visit doesn't open", {}, 5, {}, false],
  ["a colleague's visit opens with the right to change it", {}, 5, { ServiceRecordEditAndDelete: 1 }, true],
  ["the user's own visit in another organisation doesn't open", { OrgID: 8 }, 4, { ServiceRecordEditAndDelete: 1 }, false],
  ['any visit opens with the right to all', { OrgID: 8 }, 5, { ServiceRecordAllList: '1' }, true],
])('in the lists of the day, %s', (_what, more, UserID, rights, opens) => {
  expect(mayOpenVisit({ ...visit, ...more }, viewer(UserID, rights))).toBe(opens)
})

// Signing off blocks changes even with the right to change. The right to all gives reading only,
// so in another organisation it never leads to 'change'.
test.each<[string, object, number, Rights, allowed: string]>([
  ["the user's own visit can be changed", {}, 2, {}, 'read change'],
  ['a visit that the user referred can be changed', {}, 6, {}, 'read change'],
  ["the user's own visit can only be read once it is signed off", { DoctorVerifyFlag: 1 }, 2, { ServiceRecordEditAndDelete: 1 }, 'read'],
  ["a colleague's visit can't be read", {}, 5, {}, ''],
  ["a colleague's visit can be read with the right to all", {}, 5, { ServiceRecordAllList: 1 }, 'read'],
  ["a colleague's visit can be changed with the right to it", {}, 5, { ServiceRecordEditAndDelete: 1 }, 'read change'],
  ["the user's own visit in another organisation can't be read", { OrgID: 8 }, 2, { ServiceRecordEditAndDelete: 1 }, ''],
  ["the user's own visit in another organisation can be read with the right to all", { OrgID: 8 }, 2, { ServiceRecordAllList: 1, ServiceRecordEditAndDelete: 1 }, 'read'],
])('%s', (_what, more, UserID, rights, allowed) => {
  const { mayRead, mayChange } = visitAccess({ ...visit, ...more }, viewer(UserID, rights))
  expect([mayRead && 'read', mayChange && 'change'].filter(Boolean).join(' ')).toBe(allowed)
})

test('a new visit has the user in the role that their rights give', () => {
  // Rights are tried in the order Doctor, Nurse, Talk, so the first one held decides when a user
  // has several.
  expect([{ Doctor: 1, Nurse: 1 }, { Nurse: 1, Talk: 1 }, { Talk: '1' }, {}].map(ownRole)).toEqual(['DoctorID', 'AidNurse1ID', 'NegotiatorID', undefined])
})
