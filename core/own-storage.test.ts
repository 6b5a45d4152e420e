/*
 * Checks what is kept on the phone for a signed-in user: who can read it, how the name of a draft
 * or a note follows from its subject, and how notes of saves replace those of an older build. All
 * tests share one stubbed storage, `kept`, and switch users in it with `signInAs`, so that what
 * one user wrote is still there when another signs in.
 */
import { expect, test, vi } from 'vitest'
import { get_currentDate } from '../lib/dates'
import { ownerKey, ownValue, ownStorage } from './own-storage'
import { clearStorageKeys } from './storage'
import { stubStorage } from './testing'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('../platform/dialogs', () => ({ toast: vi.fn() }))

const kept = stubStorage()

/** Signs in after the previous user has signed out. */
function signInAs(UserID: number, CurrentOrgID = 7, appUrl = 'https://one.example') {
  clearStorageKeys()
  kept.set('MEMBER', JSON.stringify({ UserID, CurrentOrgID }))
  kept.set('RemoteHost', JSON.stringify({ appUrl }))
  return ownStorage('note').read()
}

test('a stored note is found for a month, only by the same user in the same organisation and clinic', () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 1) })
  signInAs(5)
  const note = ownStorage('note')
  note.write('李芳怕冷')
  // Looks at the stored texts themselves, because `read()` returns the plain note and couldn't
  // show whether it is legible on the phone.
  expect([...kept.values()].join()).not.toContain('李芳')
  // Each sign-in differs from the writer's in one part of the key: the user, the organisation, the
  // clinic's address.
  expect([signInAs(6), signInAs(5, 8), signInAs(5, 7, 'https://two.example')]).toEqual([undefined, undefined, undefined])
  // Written for the first user while the second one signs in.
  note.write('李芳怕冷怕热')
  expect(signInAs(5)).toBe('李芳怕冷怕热')
  // Months count from 0, so this is 2 April, 32 days after the note was written on 1 March.
  vi.setSystemTime(new Date(2026, 3, 2))
  expect(signInAs(5)).toBeUndefined()
})

test('a note about a record is no note about a member with the same number', () => {
  signInAs(5)
  ownValue('drafts', ['PrepaySaleNew', { ID: 17 }]).write('金额有误')
  expect(ownValue('drafts', ['PrepaySaleNew', { CustomerID: 17 }]).read()).toBeUndefined()
  // An `ID` alone makes the name, here "PrepaySaleNew ID 17", so the additional `CustomerID`
  // changes nothing.
  expect(ownValue('drafts', ['PrepaySaleNew', { CustomerID: 3, ID: 17 }]).read()).toBe('金额有误')
})

test('the draft of a new record returns to a form that starts with the same values, whatever the time is', () => {
  signInAs(5)
  const begun = { CustomerID: 17, PrepayMoney: 900, Note: '', Createtime: '2026-03-04 09:00:00' }
  ownValue('drafts', ['PrepaySaleNew', begun]).write('生日当天')
  const read = (other: object) => ownValue('drafts', ['PrepaySaleNew', { ...begun, ...other }]).read()
  // Another amount or a further field makes another name. `Createtime` isn't part of it, because
  // its text begins with a date.
  expect([read({ PrepayMoney: 5000 }), read({ FreeMoney: 50 }), read({ Createtime: '2026-03-05 10:00:00' })]).toEqual([undefined, undefined, '生日当天'])
})

test('the note of a save is found in all organisations, and that of an older build in its own', () => {
  const note = () => ownValue('saves', ['PrepaySaleNew', { CustomerID: 17 }])
  signInAs(5)
  const notes = ownStorage('saves')
  notes.write({ 'PrepaySaleNew CustomerID 17': { value: '￥900', day: get_currentDate() } })
  expect(note().read()).toBe('￥900')
  note().write('￥5000')
  signInAs(5, 8)
  expect(note().read()).toBe('￥5000')
  note().write(undefined)
  signInAs(5)
  // The write of ￥5000 also removed the old ￥900 from organisation 7. Otherwise this read would
  // fall back to it.
  expect([note().read(), notes.read()]).toEqual([undefined, undefined])
  // Every organisation has an SMS account of its own.
  notes.write({ MessageSettingUpdate: { value: '￥50', day: get_currentDate() } })
  const recharge = (OrgID: number) => ownValue('saves', ['MessageSettingUpdate', { OrgID }]).read()
  // The sign-in stands between the two reads to change the organisation. Its own undefined is the
  // missing note of organisation 8.
  expect([recharge(7), signInAs(5, 8), recharge(8)]).toEqual(['￥50', undefined, undefined])
})

test('a page without a draft leaves those alone that the phone is still decrypting', () => {
  signInAs(9)
  const name = `vault:own:${ownerKey()}7 drafts`
  kept.set(name, 'encrypted')
  // There is nothing to remove under this name, so the write must end early. Storing the empty
  // rest would delete the whole entry.
  ownValue('drafts', ['PrepaySaleNew', { ID: 18 }]).write(undefined)
  expect(kept.get(name)).toBe('encrypted')
})
