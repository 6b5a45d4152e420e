/*
 * Runs `signIn` with stubbed storage and a faked server, then checks in which organisation the
 * user lands and whether the app restarts. The user before is number 2 in organisation 5, and the
 * reply names organisation 1 as the user's own. The rows vary who signs in, whether pages are open
 * and which branches the server lists.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { restart } from '../platform/app'
import { storedUser, type SignedInUser } from './user'
import { signIn } from './sign-in'
import { stubStorage } from './testing'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('../platform/dialogs', () => ({ toast: vi.fn(), stop: vi.fn() }))
vi.spyOn(console, 'debug').mockImplementation(() => {})
beforeEach(() => vi.clearAllMocks())

test.each<[who: string, UserID: number, hasPages: boolean, branches: number[], CurrentOrgID: number]>([
  ['a user who returns to open pages stays in the organisation selected before', 2, true, [1, 5], 5],
  ['a user who no longer belongs to it starts in their own organisation', 2, true, [1], 1],
  ['a user without open pages starts in their own organisation', 2, false, [1, 5], 1],
  ['another user starts in their own organisation', 3, true, [1, 5], 1],
])('%s', async (_, UserID, hasPages, branches, CurrentOrgID) => {
  const before: SignedInUser = { UserID: 2, UserName: '王丽娜', OrgID: 5, OrgName: '分院', CurrentOrgID: 5, CurrentOrgName: '分院' }
  const kept = stubStorage()
  for (const [name, text] of Object.entries({ RemoteHost: '{"appUrl":"http://clinic"}', OssPath: 'http://bucket/', MEMBER: JSON.stringify(before) })) kept.set(name, text)
  const data = { Token: 'new', UserID, UserName: '王丽娜', OrgID: 1, OrgName: '总院' }
  // One function answers both requests and tells them apart by the address.
  const server = vi.fn(async (address: string, _request: RequestInit) =>
    Response.json({ code: '001', data: address.includes('OrgList') ? { items: branches.map((ID) => ({ ID })) } : data }))
  vi.stubGlobal('fetch', server)
  await signIn({ LoginName: 'a', PasswordSalt: 'b' }, before, hasPages)
  // `list` is undefined in the last two rows: without open pages, or for another user, `signIn`
  // doesn't ask for the branches.
  const [login, list] = server.mock.calls.map(([, { headers }]) => headers)
  expect(login).not.toHaveProperty('CurrentOrgID')
  // The server refuses requests from organisations to which the user doesn't belong.
  if (list) expect(list).toMatchObject({ token: 'new', CurrentOrgID: '1' })
  // The reply has no `OssPath`, so the stored one must survive. `JSON.stringify` drops the
  // undefined mode and name.
  expect(kept.get('ServerFile')).toBe('{"OssPath":"http://bucket/"}')
  // Only the first row ends with the same user in organisation 5, so the others restart.
  expect(restart).toHaveBeenCalledTimes(CurrentOrgID === 5 ? 0 : 1)
  expect(storedUser()).toMatchObject({ UserID, CurrentOrgID, OrgID: CurrentOrgID })
})
