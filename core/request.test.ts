/*
 * Checks how `kzmuiAjax` builds a request, what it does with the reply, and how `accepted` judges
 * it. Both run for real against a stubbed `fetch` and a stubbed phone storage, while the sign-in
 * page and the messages are mocks. Before each test a user with a valid token is signed in at one
 * clinic again, and a test changes only what it is about. The waiting notices are shared state
 * too, so tests that show one let its timers run out.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { complain } from '../platform/dialogs'
import { isHandled, Handled } from '../platform/handled'
import { waiting } from '../platform/waiting'
import { openFor } from '../platform/windows'
import { accepted, kzmuiAjax, masked, onNewerDictionary, type SendOptions, type Service } from './request'
import { settings } from './settings'
import { localStorageUtils } from './storage'
import { stubStorage } from './testing'

vi.mock('../platform/app', () => ({ restart: vi.fn() }))
vi.mock('../platform/dialogs', () => ({ complain: vi.fn() }))
vi.mock('../platform/windows', () => ({ openFor: vi.fn(), findWindow: vi.fn() }))
vi.spyOn(console, 'debug').mockImplementation(() => {})

const kept = stubStorage()
const server = vi.fn<(address: string, request: RequestInit) => Promise<Response>>()
vi.stubGlobal('fetch', server)

const list: Service = { url: '/PatientList', method: 'get', data: {} }

beforeEach(() => {
  // Only `setTimeout` is faked. Replies arrive through promises as usual, while whatever waits for
  // a timer, such as the end of the waiting notice, stands still until a test moves the time on.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  vi.clearAllMocks()
  kept.clear()
  kept.set('RemoteHost', '{"appUrl":"http://clinic/app"}')
  kept.set('MEMBER', '{"UserID":2,"CurrentOrgID":3}')
  localStorageUtils.setParam('MEMBER_TOKEN', 'token')
  Object.assign(settings, { controlCentre: { url: 'http://centre' } })
  // Set again each time, because `clearAllMocks` forgets the calls but keeps an implementation,
  // and the server of one test would answer the next.
  server.mockImplementation(async () => Response.json({ code: '001', data: {} }))
})

/**
 * Sends the list request with some parts replaced and returns what `fetch` received last.
 */
async function sent(service: Partial<Service>, options?: SendOptions) {
  await kzmuiAjax({ ...list, ...service }, options)
  const [address, { method, headers, body }] = server.mock.lastCall!
  return { address, method, headers: headers as Record<string, string>, body }
}

test('parameters are sent in the address or in the body, nested ones as JSON', async () => {
  // One case a field: a blank and an ampersand that need escaping, null that is sent as an empty
  // value, undefined that is left out, and a list that becomes JSON.
  const data = { KeyWord: '王 & 李', Note: null, page: 1, left: undefined, ItemJSON: [{ ID: 1 }] }
  const form = 'KeyWord=%E7%8E%8B+%26+%E6%9D%8E&Note=&page=1&ItemJSON=%5B%7B%22ID%22%3A1%7D%5D'
  expect(await sent({ data })).toMatchObject({ address: `http://clinic/app/PatientList?${form}`, method: 'GET', body: undefined })
  expect(await sent({ data, method: 'post' })).toMatchObject({ address: 'http://clinic/app/PatientList', method: 'POST', body: form })
  // This address already has a query, so the parameters must follow with an ampersand and not with
  // a second question mark.
  expect((await sent({ url: '/ServiceRecordImageList?ImageClass=1', data: { ID: 2 } })).address).toMatch(/List\?ImageClass=1&ID=2$/)
  // With `isnopage` the paging parameters are dropped and the others stay.
  expect((await sent({ data: { page: 1, rows: 10, ID: 2 }, isnopage: true })).address).toMatch(/List\?ID=2$/)
})

// A user without an organisation sends 0, but an empty user record sends no organisation header at
// all.
test.each([
  ['{"CurrentOrgID":3}', { token: 'token', CurrentOrgID: '3' }],
  ['{"UserID":2}', { token: 'token', CurrentOrgID: '0' }],
  ['{}', { token: 'token' }],
])('requests of the user %s have the headers %j', async (user, expected) => {
  kept.set('MEMBER', user)
  // The two fixed headers are taken out, so that the exact comparison of the rest also fails for a
  // header too many.
  const { 'Content-Type': type, Terminalsource, ...own } = (await sent({})).headers
  expect([Terminalsource, own]).toEqual(['app', expected])
  expect(type).toMatch('form-urlencoded')
})

test('requests contain no organisation once the sign-in has expired', async () => {
  // The user record with organisation 3 is still stored. The missing token alone must keep it out
  // of the headers.
  localStorageUtils.removeParam('MEMBER_TOKEN')
  const { headers } = await sent({})
  expect([headers.token, headers.CurrentOrgID]).toEqual(['', undefined])
})

test('requests to the control centre have no clinic headers; without a clinic, all go there', async () => {
  const token = { url: '/GetTempOssToken', method: 'post' as const }
  expect(await sent(token, { headers: {}, isSwitchCenter: true })).toEqual({ address: 'http://centre/GetTempOssToken', method: 'POST', headers: {}, body: undefined })
  // Without an address of a clinic even a request that doesn't ask for the control centre goes
  // there.
  kept.set('RemoteHost', '{}')
  expect((await sent({})).address).toBe('http://centre/PatientList')
})

/**
 * A server for which the sign-in with the value "token" has expired. It refuses that one with 997
 * and accepts every other.
 */
const expired = async (_: string, { headers }: RequestInit) =>
  Response.json({ code: (headers as Record<string, string>).token === 'token' ? '997' : '001' })

test('after an expired sign-in the user signs in once, and all refused requests are repeated', async () => {
  server.mockImplementation(expired)
  vi.mocked(openFor).mockImplementation(async () => {
    // Checked inside the mock, because it has to hold at the moment when the sign-in page opens:
    // the old token is gone, and no waiting notice lies over the page.
    expect([localStorageUtils.getParam('MEMBER_TOKEN'), waiting.length], 'the sign-in page can be reached').toEqual([null, 0])
    localStorageUtils.setParam('MEMBER_TOKEN', 'newer')
    return true
  })
  const file = { ...list, url: '/file', method: 'post' as const }
  // Both requests are refused while only one sign-in may open. The second brings its own headers
  // with the old token, which must be replaced for the repetition, or the server would refuse it
  // again.
  const replies = await Promise.all([kzmuiAjax({ ...list, isShowWaiting: true }), kzmuiAjax(file, { headers: { token: 'token' } })])
  expect(replies).toMatchObject([{ code: '001', apiurl: '/PatientList' }, { code: '001', apiurl: '/file' }])
  expect(vi.mocked(openFor).mock.calls.map(([page]) => page)).toMatchObject([{ url: 'app/login', extras: { before: { UserID: 2 } } }])
  expect(vi.mocked(complain).mock.calls).toEqual([['登录已过期,请重新登录APP!']])
  // Lets the waiting notice end, because the next tests count the same list.
  vi.runAllTimers()
})

test("refused requests aren't repeated if the user doesn't sign in again", async () => {
  server.mockImplementation(expired)
  vi.mocked(openFor).mockResolvedValue(undefined)
  // The caller gets the refusal itself, with the address and the parameters of its request, and
  // not an error.
  expect(await kzmuiAjax(list)).toMatchObject({ code: '997', apiurl: '/PatientList', ajaxparams: list })
  expect(server).toHaveBeenCalledTimes(1)
})

test("a late refusal of an earlier sign-in doesn't end the new one", async () => {
  server.mockImplementation(async () => Response.json({ code: '997' }))
  localStorageUtils.setParam('MEMBER_TOKEN', 'another')
  // Not awaited here, so that the newer token is stored before the refusal arrives.
  const late = kzmuiAjax(list)
  localStorageUtils.setParam('MEMBER_TOKEN', 'newer')
  await late
  expect([localStorageUtils.getParam('MEMBER_TOKEN'), vi.mocked(openFor).mock.calls]).toEqual(['newer', []])
})

test('null values are removed from a reply, also in nested lists', async () => {
  // Null fields and null entries of lists go, at any depth shown here. An empty text and 0 are
  // values and must stay.
  const guest = { PatientName: '李敏', Sex_Name: null, Mobile: '', LeftMoney: 0, Fees: [{ ID: 1, PayTime: null }, null] }
  server.mockImplementation(async () => Response.json({ code: '001', msg: null, data: { items: [guest] } }))
  const { msg, data } = await kzmuiAjax(list)
  // The strict comparison tells a removed field from one that is undefined, which `toEqual` would
  // treat alike.
  expect({ msg, data }).toStrictEqual({ msg: undefined, data: { items: [{ PatientName: '李敏', Mobile: '', LeftMoney: 0, Fees: [{ ID: 1 }] }] } })
})

// A reply can have the code of a success and still lack the record that was asked for. For an Info
// address, null and an empty object both count as missing.
test.each<[url: string, data: unknown, isThere: boolean]>([
  ['/PatientInfo', null, false],
  ['/PatientInfo', {}, false],
  ['/PatientInfo', { ID: 1 }, true],
  // A list may have no rows, a save nothing to tell, an organisation no settings yet.
  ['/PatientList', null, true],
  ['/PatientNew', null, true],
  ['/MessageSettingInfo', null, true],
])('%s answered with %j is accepted: %s', async (url, data, isThere) => {
  server.mockImplementation(async () => Response.json({ code: '001', data }))
  const reply = await kzmuiAjax({ ...list, url })
  // Accepted null data becomes an empty object, so callers can read its fields without a check.
  if (isThere) expect(accepted(reply).data).toEqual(data ?? {})
  else expect(() => accepted(reply)).toThrow(Handled)
  expect(vi.mocked(complain).mock.calls).toEqual(isThere ? [] : [['暂无数据']])
})

// Three failures at different stages: no response, a response with an error status, and one whose
// text can't be parsed. All must end alike.
test.each<[string, () => Promise<Response>]>([
  ['a failed connection', () => Promise.reject(new TypeError('Failed to fetch'))],
  ['an error status', async () => Response.json({}, { status: 500 })],
  ["a reply that isn't JSON", async () => new Response('<html>')],
])('after %s the user sees a message, and the waiting notice ends', async (_what, answer) => {
  server.mockImplementation(answer)
  // Turns the rejection into a value, so that the test can check that it is marked as handled.
  // Callers then know that the user has already been told.
  const failure = await kzmuiAjax({ ...list, isShowWaiting: true }).catch((error: unknown) => error)
  // The notice ends in a timer and not with the failure itself.
  vi.runAllTimers()
  expect([isHandled(failure), waiting.length]).toEqual([true, 0])
  expect(vi.mocked(complain).mock.calls).toEqual([['遇到错误,请稍后再试']])
})

test('the waiting notice stays between a request and one that follows at once', async () => {
  await kzmuiAjax({ ...list, isShowWaiting: true })
  // Starts before the timer that ends the first notice has run. The user should see one steady
  // notice instead of a flicker.
  const next = kzmuiAjax({ ...list, isShowWaiting: true })
  vi.advanceTimersByTime(70)
  // After 70 ms the first notice would be gone. Exactly one is left, so the second request has
  // kept it and hasn't added another.
  expect(waiting.map(({ text }) => text)).toEqual(['加载中...'])
  await next
  vi.advanceTimersByTime(70)
  expect(waiting).toHaveLength(0)
})

// A refresh needs both a version above the stored 6 and a request that asks for the check. An
// equal version does nothing.
test.each([
  [7, true, 1],
  [6, true, 0],
  [7, undefined, 0],
])('a reply with dictionary version %i (checkupdate: %s) refreshes version 6 %i times', async (apiver, checkupdate, times) => {
  const refresh = vi.fn()
  onNewerDictionary(refresh)
  kept.set('LocalDicVer', '6')
  server.mockImplementation(async () => Response.json({ code: '001', apiver }))
  await kzmuiAjax({ ...list, checkupdate })
  expect(refresh).toHaveBeenCalledTimes(times)
})

test('the log shows neither passwords nor tokens', () => {
  // Secrets are found by the names of their fields, also in nested objects. `LoginName` is none
  // and stays legible.
  const secrets = { PasswordSalt: '123456', data: { Token: 'abc', AccessKeySecret: 'def' }, LoginName: 'admin' }
  expect(masked(secrets)).toBe('{"PasswordSalt":"***","data":{"Token":"***","AccessKeySecret":"***"},"LoginName":"admin"}')
})
