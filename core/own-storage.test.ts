import { expect, test, vi } from 'vitest'
import { ownerKey, ownNote, ownStorage } from './own-storage'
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
  expect([...kept.values()].join()).not.toContain('李芳')
  expect([signInAs(6), signInAs(5, 8), signInAs(5, 7, 'https://two.example')]).toEqual([undefined, undefined, undefined])
  // Written for the first user while the second one signs in.
  note.write('李芳怕冷怕热')
  expect(signInAs(5)).toBe('李芳怕冷怕热')
  vi.setSystemTime(new Date(2026, 3, 2))
  expect(signInAs(5)).toBeUndefined()
})

test('a note about a record is no note about a member with the same number', () => {
  signInAs(5)
  ownNote('drafts', ['PrepaySaleNew', { ID: 17 }]).write('金额有误')
  expect(ownNote('drafts', ['PrepaySaleNew', { CustomerID: 17 }]).read()).toBeUndefined()
  expect(ownNote('drafts', ['PrepaySaleNew', { CustomerID: 3, ID: 17 }]).read()).toBe('金额有误')
  // The same for the classes of phrases.
  ownNote('drafts', ['ThesaurusNew', { CaseFlow: 1, ParentID: 17 }]).write('无过敏史')
  expect(ownNote('drafts', ['ThesaurusNew', { CaseFlow: 2 }]).read()).toBeUndefined()
  expect(ownNote('drafts', ['ThesaurusNew', { CaseFlow: 1, ParentID: 18 }]).read()).toBeUndefined()
})

test('a page without a draft leaves those alone that the phone is still decrypting', () => {
  signInAs(9)
  const name = `vault:own:${ownerKey()}7 drafts`
  kept.set(name, 'encrypted')
  ownNote('drafts', ['PrepaySaleNew', { ID: 18 }]).write(undefined)
  expect(kept.get(name)).toBe('encrypted')
})
