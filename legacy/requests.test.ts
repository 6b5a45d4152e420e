/*
 * Drives `muiHelperAjax` from call to outcome with a fake `fetch` and stubbed storage, network
 * state and page. A test prepares `kept`, `phone` and `server`, awaits a request, then checks the
 * address, the mocks or the storage. The hook restores storage, network state and settings before
 * a test, but not the state inside the requests module, so the order of the tests matters.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { DicUpdate } from '../core/dictionary'
import { settings } from '../core/settings'
import { stubStorage } from '../core/testing'
import { restart } from '../platform/app'
import { toast } from '../platform/dialogs'
import { service } from './operations'
import { muiHelperAjax, scrollers } from './requests'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('../platform/dialogs', () => ({ toast: vi.fn() }))
vi.mock('../core/dictionary', () => ({ DicUpdate: { init: vi.fn() } }))
vi.spyOn(console, 'debug').mockImplementation(() => {})

const kept = stubStorage()
const server = vi.fn<typeof fetch>()
vi.stubGlobal('fetch', server)
const phone = { onLine: true }
vi.stubGlobal('navigator', phone)
vi.stubGlobal('document', { getElementById: () => null })

beforeEach(() => {
  vi.clearAllMocks()
  kept.clear()
  phone.onLine = true
  settings.legacy = { RemoteHost: 'http://old', DebugHost: 'http://trial', RemoteHostResource: '' }
})

test('a request has the headers token and CurrentUnitID, and a newer dictionary is loaded', async () => {
  kept.set('CURRENT_UNIT_ID', '7')
  const heard = vi.fn()
  // Nothing is stored as LocalDicVer, so the local version counts as 1: 1 is not newer, undefined
  // becomes NaN and compares false, and 2 starts the update.
  for (const dictionaryVersion of [1, undefined, 2]) {
    server.mockResolvedValueOnce(Response.json({ code: '001', dictionaryVersion }))
    await muiHelperAjax(undefined, true, service.ServiceList!, heard)
  }
  expect(server.mock.calls[0]).toMatchObject(['http://old/ServiceList?page=1&rows=10', { method: 'GET', headers: { token: '', CurrentUnitID: '7' } }])
  expect(heard).toHaveBeenCalledTimes(3)
  expect(DicUpdate.init).toHaveBeenCalledTimes(1)
})

test('an expired sign-in clears the storage and restarts the app', async () => {
  kept.set('RemoteHost', '{}')
  // A browser's localStorage shows its entries as own properties; this gives the stub the same for
  // the entry kept above.
  vi.stubGlobal('localStorage', Object.assign(localStorage, Object.fromEntries(kept)))
  server.mockResolvedValueOnce(Response.json({ code: '997' }))
  await muiHelperAjax(undefined, false, service.FeeList!)
  expect(kept.size).toBe(0)
  expect(restart).toHaveBeenCalled()
})

// With `flag` false a failure ends the list's pull instead of closing the waiting notice. No
// element is named, so the message goes to `toast`.
test('a failed request shows a message and ends the pull-down of the list', async () => {
  const list = { beginPulldown: vi.fn(), endPulldown: vi.fn(), resetPullup: vi.fn(), endPullup: vi.fn() }
  scrollers.set('pullrefresh', list)
  server.mockRejectedValueOnce(new TypeError('no line'))
  await muiHelperAjax(undefined, false, service.FeeList!)
  expect(list.endPulldown).toHaveBeenCalled()
  expect(toast).toHaveBeenLastCalledWith('网络连接或服务器错误,稍后重试一下')

  // Offline, the request stops before `fetch` and gives false, whereas the failed request above
  // still resolves to true.
  phone.onLine = false
  server.mockClear()
  expect(await muiHelperAjax(undefined, false, service.FeeList!)).toBe(false)
  expect(server).not.toHaveBeenCalled()
})

test('the switch to the trial server stays on after the storage is cleared', async () => {
  kept.set('MEMBER_appDebug', '1')
  // Builds a new Response per call, because a body can be read only once.
  server.mockImplementation(async () => Response.json({ code: '001' }))
  await muiHelperAjax(undefined, false, service.FeeInfo!)
  kept.clear()
  await muiHelperAjax(undefined, false, service.Login!)
  expect(server.mock.calls.map(([address]) => address)).toEqual(['http://trial/FeeInfo', 'http://trial/Login'])
})
