import { beforeEach, expect, test, vi } from 'vitest'
import { restart } from '../platform/app'
import { storedUser, type SignedInUser } from './user'
import { signIn } from './sign-in'
import { stubStorage } from './testing'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('../platform/dialogs', () => ({ toast: vi.fn(), stop: vi.fn() }))
vi.spyOn(console, 'debug').mockImplementation(() => {})
beforeEach(() => vi.clearAllMocks())

test.each<[who: string, UserID: number, startsAnew: boolean, CurrentOrgID: number]>([
  ['a user who signs in again stays in the organisation selected before', 2, false, 5],
  ['another user restarts the app, in their own organisation', 3, true, 1],
])('%s', async (_, UserID, startsAnew, CurrentOrgID) => {
  const before: SignedInUser = { UserID: 2, UserName: '王丽娜', OrgID: 5, OrgName: '分院', CurrentOrgID: 5, CurrentOrgName: '分院' }
  const kept = stubStorage()
  for (const [name, text] of Object.entries({ RemoteHost: '{"appUrl":"http://clinic"}', OssPath: 'http://bucket/', MEMBER: JSON.stringify(before) })) kept.set(name, text)
  const data = { Token: 'new', UserID, UserName: '王丽娜', OrgID: 1, OrgName: '总院' }
  const server = vi.fn(async (_address: string, _request: RequestInit) => Response.json({ code: '001', data }))
  vi.stubGlobal('fetch', server)
  await signIn({ LoginName: 'a', PasswordSalt: 'b' }, before)
  expect(server.mock.calls[0]![1].headers).not.toHaveProperty('CurrentOrgID')
  expect(kept.get('ServerFile')).toBe('{"OssPath":"http://bucket/"}')
  expect(restart).toHaveBeenCalledTimes(startsAnew ? 1 : 0)
  expect(storedUser()).toMatchObject({ UserID, CurrentOrgID, OrgID: CurrentOrgID })
})
