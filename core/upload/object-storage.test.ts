/*
 * Runs the credential cache and the form upload against one mock server that answers both token
 * requests and uploads. Its recorded calls therefore show the order in which the two kinds of
 * request were sent. The clock stands still at `now`, so lifetimes in seconds can be compared
 * exactly with the margin in `credentials`. Settings, customer code and server record are written
 * again before each test, while the stored credentials are set by the tests that depend on them.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { Handled } from '../../platform/handled'
import { settings } from '../settings'
import { localStorageUtils } from '../storage'
import { stubStorage } from '../testing'
import { credentials, putObject } from './object-storage'

vi.mock('../../platform/app', () => ({ restart: vi.fn() }))
vi.mock('../../platform/dialogs', () => ({ toast: vi.fn() }))
vi.spyOn(console, 'debug').mockImplementation(() => {})

const { signal } = new AbortController()
const kept = stubStorage()
const now = Date.UTC(2020, 4, 7, 12)
/**
 * Credentials that expire the given number of seconds after the frozen clock: `granted(60)` ends
 * at 12:01:00 UTC.
 */
const granted = (seconds: number) => ({
  AccessKeyId: 'id', AccessKeySecret: 'secret', SecurityToken: 'token', Expiration: new Date(now + seconds * 1000).toISOString(),
})
const server = vi.fn<(address: string, request: RequestInit) => Promise<Response>>()
vi.stubGlobal('fetch', server)
// Vitest moves this call above the imports, so `server` is read only when a form is posted. Naming
// it directly in the factory could touch the constant before it is initialised.
vi.mock('../../platform/post-form', () => ({ postForm: (address: string, request: RequestInit) => server(address, request) }))

beforeEach(() => {
  // Only `Date` is faked. Real timers and promises go on, so awaited replies need no manual
  // advancing.
  vi.useFakeTimers({ now, toFake: ['Date'] })
  Object.assign(settings, { controlCentre: { url: 'http://centre' } })
  kept.set('SaleCustomCode', 'A&B')
  kept.set('ServerFile', JSON.stringify({ ServerMode: 0, ServerName: 'anhe', OssPath: 'https://bucket/' }))
  server.mockReset()
})

// The margin is 50 seconds: 60 left keeps the stored credentials without a request, 40 left
// fetches new ones. The expiry is written in UTC, so the phone's zone must not shift the
// comparison.
test.each(['Asia/Shanghai', 'America/New_York'])('in %s, credentials are renewed shortly before they expire', async (zone) => {
  vi.stubEnv('TZ', zone)
  localStorageUtils.setParam('ossSetting', JSON.stringify(granted(60)))
  expect(await credentials()).toEqual(granted(60))
  expect(server).not.toHaveBeenCalled()

  localStorageUtils.setParam('ossSetting', JSON.stringify(granted(40)))
  server.mockResolvedValue(Response.json({ code: 1200, data: granted(3600) }))
  expect(await credentials()).toEqual(granted(3600))
  const [address, { headers }] = server.mock.calls[0]!
  // An unescaped `&` in the customer code would end the parameter after "A".
  expect([address, headers]).toEqual(['http://centre/GetTempOssToken?salecustomcode=A%26B', {}])
  vi.unstubAllEnvs()
})

test('an upload contains the signed policy, but never the secret', async () => {
  server.mockResolvedValue(new Response())
  const content = new Blob(['%PDF'], { type: 'image/jpeg' })
  expect(await putObject({ name: '20200507/1.pdf', content, isDocument: true }, signal, granted(3600))).toBe('tmp/anhe/20200507/1.pdf')
  const [address, { body, headers }] = server.mock.calls[0]!
  const form = body as FormData
  expect([address, headers]).toEqual(['https://bucket/', { _filetype: '1' }])
  expect([...form.keys()]).toEqual(['key', 'name', 'policy', 'OSSAccessKeyId', 'success_action_status', 'signature', 'x-oss-security-token', 'file'])
  // The limit is 1000 * 1024 * 1024 = 1048576000 bytes. The text is compared whole, so the order
  // of the policy's fields counts too.
  expect(atob(String(form.get('policy')))).toBe(
    `{"expiration":"${granted(3600).Expiration}","conditions":[["content-length-range",0,1048576000]]}`)
  expect([...form.values()]).not.toContain('secret')
})

test("the login page of a WLAN doesn't count as the storage's reply", async () => {
  // A `Response` has status 200 by default, so only its non-empty body tells this page from a
  // stored file.
  server.mockResolvedValue(new Response('<html>请登录</html>'))
  await expect(putObject({ name: '1.jpg', content: new Blob() }, signal, granted(3600))).rejects.toThrow()
})

test('a refused upload is repeated once, with new credentials', async () => {
  const refused = () => new Response('', { status: 403 })
  const renewed = granted(7200)
  // These are still valid for an hour by the phone's clock. Unless the refusal removes them from
  // storage, `credentials` would return them again and the retry would fail likewise.
  localStorageUtils.setParam('ossSetting', JSON.stringify(granted(3600)))
  // The replies in order: the upload is refused, the token request succeeds, the second upload is
  // accepted.
  server.mockResolvedValueOnce(refused()).mockResolvedValueOnce(Response.json({ code: 1200, data: renewed })).mockResolvedValueOnce(new Response())
  expect(await putObject({ name: '1.jpg', content: new Blob() }, signal, granted(3600))).toBe('tmp/anhe/1.jpg')
  expect(atob(String((server.mock.lastCall![1].body as FormData).get('policy')))).toContain(renewed.Expiration)
  expect(await credentials()).toEqual(renewed)

  // Replies now depend on the address, so every upload is refused however many are tried.
  server.mockReset().mockImplementation(async (address) => (address.includes('GetTempOssToken') ? Response.json({ code: 1200, data: renewed }) : refused()))
  await expect(putObject({ name: '1.jpg', content: new Blob() }, signal, renewed), 'no automatic attempts follow').rejects.toThrow(Handled)
  // Upload, token request, upload.
  expect(server).toHaveBeenCalledTimes(3)
})
