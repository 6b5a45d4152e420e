import { expect, test, vi } from 'vitest'
import { member, type Member } from './member'
import { signIn } from './sign-in'
import { stubStorage } from './testing'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('../platform/dialogs', () => ({ toast: vi.fn(), stop: vi.fn() }))
vi.spyOn(console, 'debug').mockImplementation(() => {})

test.each<[who: string, UserID: number, isBack: boolean, CurrentOrgID: number]>([
  ['who comes back stays in the organisation that he had gone over to', 2, true, 5],
  ['anyone else begins in his own', 3, false, 1],
])('%s', async (_, UserID, isBack, CurrentOrgID) => {
  stubStorage().set('RemoteHost', '{"appUrl":"http://clinic"}')
  const data = { Token: 'new', UserID, UserName: '王丽娜', OrgID: 1, OrgName: '总院' }
  vi.stubGlobal('fetch', async () => Response.json({ code: '001', data }))
  const interrupted: Member = { UserID: 2, UserName: '王丽娜', OrgID: 5, OrgName: '分院', CurrentOrgID: 5, CurrentOrgName: '分院' }
  expect(await signIn({ LoginName: 'a', PasswordSalt: 'b' }, interrupted)).toBe(isBack)
  expect(member.getMember()).toMatchObject({ UserID, CurrentOrgID, OrgID: CurrentOrgID })
})
