import { beforeEach, expect, test, vi } from 'vitest'
import { Handled } from '../platform/handled'
import { ask } from './ask'
import { DicUpdate } from './dictionary'
import { openTab } from './main-tabs'
import { loginAuth, logindo, refreshRights, tabFlags, withModules } from './rights'
import { stubStorage } from './testing'

vi.mock('./ask')
vi.mock('./dictionary', () => ({ DicUpdate: { loadDictionary: vi.fn() } }))
vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('../platform/dialogs', () => ({ stop: () => { throw new Error('told') } }))

const kept = stubStorage()
const stored = (name: string) => JSON.parse(kept.get(name)!)

let replies: Record<string, unknown>
beforeEach(() => {
  kept.clear()
  kept.set('MEMBER', '{"UserID":2}')
  replies = { GetAuth: [{ CaseCenter: 1, User: 0 }], OrgInfo: { Register: 1 }, UserInfo: { CooperateDoctor: 0 }, AppSetupInfo: { IsUseWeChat: 0 } }
  vi.mocked(DicUpdate.loadDictionary).mockResolvedValue()
  vi.mocked(ask).mockImplementation(async (operation) => {
    if (!replies[operation]) throw new Handled(operation)
    return { data: replies[operation] } as never
  })
})

test.each([
  ['registration off', { Doctor: 1, RegisterRecordCenter: 1, Doctor_Register: 1 }, { Register: 0, CooperateDoctor: 3 }, [0, 0]],
  ['a technician', { Doctor: 1 }, { Register: 1, CooperateDoctor: 0 }, [1, 0]],
  ['works with a technician', { Doctor: 0 }, { Register: 1, CooperateDoctor: 3 }, [1, 0]],
  ['works alone', {}, { Register: 1, CooperateDoctor: 0 }, [0, 0]],
  ['front desk', { RegisterRecordCenter: '1' }, { Register: 1, CooperateDoctor: 0 }, [0, 1]],
])('call queue and registration centre: %s', (_case, rights, modules, derived) => {
  const { Doctor_Register, RegisterRecordCenter_Register } = withModules(rights, modules)
  expect([Doctor_Register, RegisterRecordCenter_Register]).toEqual(derived)
})

test('a tab shows as soon as one of its rights is held', () => {
  expect(tabFlags({ Stock: 1, BaseSetup: '1' })).toEqual({ logics: true, statistics: false, setting: true })
  expect(tabFlags({ Stock: 1, BaseSetup: '1' }, true)).toEqual({ logics: false, statistics: false, setting: false })
})

test('who was let in off duty keeps the home and mine tabs, whoever refreshes the rights', async () => {
  await logindo(true)
  await loginAuth()
  await logindo()
  expect(stored('TabBar')).toMatchObject({ logics: false, statistics: false, setting: false })
  await logindo(false)
  expect(stored('TabBar')).toMatchObject({ logics: true })
})

test('what the way in has just read counts, and is not asked for again', async () => {
  delete replies.OrgInfo
  delete replies.UserInfo
  await logindo(false, {}, { Register: 1, CooperateDoctor: 3 })
  expect(stored('GetAuth')).toMatchObject({ Register: 1, Doctor_Register: 1 })
})

test('a refresh adds to the newest rights', async () => {
  await logindo(false)
  const refreshing = loginAuth()
  kept.set('GetAuth', '{"FinancialData":1}')
  await refreshing
  expect(stored('GetAuth')).toMatchObject({ FinancialData: 1, Register: 1 })
  expect(stored('TabBar')).toMatchObject({ logics: false, statistics: true })
})

test('rights that were changed stay so, whichever answer comes last', async () => {
  openTab.value = 'setting'
  let arrive = () => {}
  vi.mocked(DicUpdate.loadDictionary).mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)))
  replies.GetAuth = [{ User: 1 }]
  const older = logindo()
  replies.GetAuth = [{ CaseCenter: 1, User: 0 }]
  await refreshRights()
  expect(openTab.value).toBe('home')
  arrive()
  await older
  expect(stored('GetAuth')).toMatchObject({ CaseCenter: 1, User: 0 })
  expect(stored('TabBar')).toMatchObject({ logics: true, setting: false })
})

test.each(['GetAuth', 'OrgInfo', 'UserInfo', 'AppSetupInfo'])('when %s fails, rights and tabs stay as they were', async (operation) => {
  await logindo(false)
  const before = new Map(kept)
  replies.GetAuth = [{ User: 1 }]
  delete replies[operation]
  await expect(logindo(false)).rejects.toThrow()
  expect(kept).toEqual(before)
})
