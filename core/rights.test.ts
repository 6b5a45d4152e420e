/*
 * Checks how the user's rights and the organisation's modules turn into stored rights and visible
 * tabs, also when replies are late or fail. Before each test, storage is emptied and `replies` is
 * rebuilt. `ask` answers from that table and rejects for an operation without an entry, so a test
 * changes or deletes entries to steer the code, then reads the result through `stored`.
 */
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
// `readRights` uses `data[0]` right after its call of `stop`, so this replacement mustn't return
// either.
vi.mock('../platform/dialogs', () => ({ stop: () => { throw new Error('told') } }))

const kept = stubStorage()
const stored = (name: string) => JSON.parse(kept.get(name)!)

let replies: Record<string, unknown>
beforeEach(() => {
  kept.clear()
  kept.set('MEMBER', '{"UserID":2}')
  replies = { GetAuth: [{ CaseCenter: 1, User: 0 }], OrgInfo: { ID: 1, Register: 1 }, UserInfo: { ID: 2, CooperateDoctor: 0 }, AppSetupInfo: { IsUseWeChat: 0 } }
  vi.mocked(DicUpdate.loadDictionary).mockResolvedValue()
  vi.mocked(ask).mockImplementation(async (operation) => {
    if (!replies[operation]) throw new Handled(operation)
    return { data: replies[operation] } as never
  })
})

// The last column is the expected [Doctor_Register, RegisterRecordCenter_Register]. The first row
// passes in a `Doctor_Register` of 1, which has to be overwritten with 0.
test.each([
  ['nobody has the call queue or the registration centre while registration is off', { Doctor: 1, RegisterRecordCenter: 1, Doctor_Register: 1 }, { Register: 0, CooperateDoctor: 3 }, [0, 0]],
  ['technicians have the call queue', { Doctor: 1 }, { Register: 1, CooperateDoctor: 0 }, [1, 0]],
  ['employees who work with a technician have the call queue', { Doctor: 0 }, { Register: 1, CooperateDoctor: 3 }, [1, 0]],
  ['employees who work alone have neither the call queue nor the registration centre', {}, { Register: 1, CooperateDoctor: 0 }, [0, 0]],
  ['the front desk has the registration centre', { RegisterRecordCenter: '1' }, { Register: 1, CooperateDoctor: 0 }, [0, 1]],
])('%s', (_case, rights, modules, derived) => {
  const { Doctor_Register, RegisterRecordCenter_Register } = withModules(rights, modules)
  expect([Doctor_Register, RegisterRecordCenter_Register]).toEqual(derived)
})

test('a tab is shown if the user has one of its rights', () => {
  expect(tabFlags({ Stock: 1, BaseSetup: '1' })).toEqual({ logics: true, statistics: false, setting: true })
  expect(tabFlags({ Stock: 1, BaseSetup: '1' }, true)).toEqual({ logics: false, statistics: false, setting: false })
})

// `logindo(true)` stores the flag that `loginAuth` and a plain `logindo()` read again. Only an
// explicit `false` lifts it, and then `CaseCenter` brings `logics` back.
test('a user who enters off duty sees no business tabs, also after the rights are refreshed', async () => {
  await logindo(true)
  await loginAuth()
  await logindo()
  expect(stored('TabBar')).toMatchObject({ logics: false, statistics: false, setting: false })
  await logindo(false)
  expect(stored('TabBar')).toMatchObject({ logics: true })
})

test("data that was read during the sign-in isn't requested again", async () => {
  delete replies.OrgInfo
  delete replies.UserInfo
  // `GetAuth` grants no `Doctor` here, so `Doctor_Register` can only come from the
  // `CooperateDoctor` passed in.
  await logindo(false, {}, { Register: 1, CooperateDoctor: 3 })
  expect(stored('GetAuth')).toMatchObject({ Register: 1, Doctor_Register: 1 })
})

test('a refresh of the rights keeps those stored in the meantime', async () => {
  await logindo(false)
  const refreshing = loginAuth()
  // Written while `loginAuth` still waits for its replies. It reads the stored rights after them,
  // so `CaseCenter` is gone and `logics` turns false.
  kept.set('GetAuth', '{"FinancialData":1}')
  await refreshing
  expect(stored('GetAuth')).toMatchObject({ FinancialData: 1, Register: 1 })
  expect(stored('TabBar')).toMatchObject({ logics: false, statistics: true })
})

test("a late reply doesn't bring old rights back", async () => {
  openTab.value = 'setting'
  let arrive = () => {}
  vi.mocked(DicUpdate.loadDictionary).mockReturnValueOnce(new Promise((resolve) => (arrive = resolve)))
  replies.GetAuth = [{ User: 1 }]
  // This call has already taken `User: 1` from `replies` and now waits for the dictionary.
  // `refreshRights` doesn't load the dictionary, so it overtakes with a higher turn, and the older
  // result is dropped.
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
  // A copy, because `kept` itself changes. The different `GetAuth` reply below would make a
  // partial update visible.
  const before = new Map(kept)
  replies.GetAuth = [{ User: 1 }]
  delete replies[operation]
  await expect(logindo(false)).rejects.toThrow()
  expect(kept).toEqual(before)
})
