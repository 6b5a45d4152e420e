/*
 * Tests the whole demonstration server over real connections: requests with fetch, the chat with
 * WebSockets. Each test starts its own server and closes it afterwards. The server reads its time
 * from `now`, so a test can move the clock by assigning to it. `request` sends any request, `ask`
 * one to the clinic, and `signIn` returns a version of `ask` with the headers of a signed-in user.
 */
import { once } from 'node:events'
import { get } from 'node:http'
import type { Socket } from 'node:net'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { WebSocket } from 'ws'
import { catalogue, type OperationName } from '../records/catalogue'
import { startDemo, type Demo } from '.'
import { appSettings } from './app-settings'

let demo: Demo
let now = new Date('2026-03-04T10:00:00+08:00')
beforeEach(async () => {
  // Set again for each test, because one of them moves the clock. The server gets a function and
  // so sees later changes too.
  now = new Date('2026-03-04T10:00:00+08:00')
  demo = await startDemo({ now: () => now })
})
afterEach(() => demo.close())

interface Reply {
  code: string
  data: { Token: string; OrgID: number; CheckToken: string }
}

async function request(path: string, method: string, params: object, headers: Record<string, string> = {}): Promise<Reply> {
  // A form holds only texts, so numbers are converted. GET requests carry it in the address,
  // others in the body.
  const form = new URLSearchParams(Object.entries(params).map(([name, value]) => [name, String(value)]))
  const address = `${demo.url}${path}${method === 'get' ? `?${form}` : ''}`
  return (await fetch(address, { method, headers, body: method === 'get' ? undefined : form })).json()
}

const ask = (operation: OperationName, params: object = {}, headers = {}) =>
  request(`/clinic/${operation}`, catalogue[operation].method, params, headers)

async function signIn(LoginName: string) {
  const { data } = await ask('Login', { LoginName, PasswordSalt: '123456' })
  const headers = { token: data.Token, CurrentOrgID: String(data.OrgID) }
  return (operation: OperationName, params?: object) => ask(operation, params, headers)
}

test('a request needs the token of a sign-in with the right password', async () => {
  expect(await ask('Login', { LoginName: 'admin', PasswordSalt: 'wrong' })).toMatchObject({ code: '002', msg: '用户名或密码错误！' })
  expect(await ask('UserInfo', { ID: 1 }, { token: 'unknown' })).toMatchObject({ code: '997' })
  const admin = await signIn('admin')
  // The headers held by `admin` stay the same; only the server forgets the session.
  demo.clinic.sessions.clear()
  expect(await admin('UserInfo', { ID: 1 })).toMatchObject({ code: '997' })
})

test('a check code confirms a phone number for three minutes', async () => {
  const Mobile = '13900000088'
  const CheckCode = '123456'
  // No code has been sent to this number yet, so even the right one is refused.
  expect(await ask('Regist_App1', { Mobile, CheckCode })).toMatchObject({ code: '002' })
  await ask('GetMessageCheck', { Mobile })
  // 181 seconds, one more than the three minutes for which a code is valid.
  now = new Date(now.getTime() + 181_000)
  expect(await ask('Regist_App1', { Mobile, CheckCode })).toMatchObject({ code: '002' })
  await ask('GetMessageCheck', { Mobile })
  const { data } = await ask('Regist_App1', { Mobile, CheckCode })
  // The `CheckToken` from the first step connects the second step with the confirmed number.
  const account = { UserName: '钱小宁', PasswordSalt: 'abc123', Mobile, CheckToken: data.CheckToken, LoginNote: '前台', OrgID: 1 }
  expect(await ask('Regist_App2', account)).toMatchObject({ code: '001' })
  expect(await ask('Login', { LoginName: Mobile, PasswordSalt: 'abc123' })).toMatchObject({ code: '001' })
})

test("the control centre returns the clinic's address under the host that the app has used", async () => {
  const { data } = await request('/controlcenter/centerlogin', 'post', appSettings.controlCentre)
  const headers = { Token: data.Token, 'X-Forwarded-Proto': 'https', 'X-Forwarded-Host': 'clinic.example' }
  const found = await request('/controlcenter/salecustomer/list', 'get', { keyword: appSettings.demonstration.customCode }, headers)
  // The address has the protocol and host of the forwarded headers, not those at which the test
  // reached the server.
  expect(found).toMatchObject({ code: 1200, data: { total: 1, list: [{ ip: 'https://clinic.example/clinic' }] } })
  expect(await request('/controlcenter/salecustomer/list', 'get', {})).toMatchObject({ code: 1401 })
  const { LoginName, PasswordSalt } = appSettings.demonstration
  expect(await ask('Login', { LoginName, PasswordSalt })).toMatchObject({ code: '001' })
})

test('the server accepts requests from an app at another address', async () => {
  // A browser asks this before a request with custom headers to another origin. It sends no token
  // with it, so the server has to answer without a sign-in.
  const asked = { Origin: 'https://app.example', 'Access-Control-Request-Method': 'GET', 'Access-Control-Request-Headers': 'token,currentorgid,terminalsource' }
  const reply = await fetch(`${demo.url}/clinic/UserInfo`, { method: 'OPTIONS', headers: asked })
  expect(Object.fromEntries(reply.headers)).toMatchObject({
    'access-control-allow-origin': '*', 'access-control-allow-headers': expect.stringContaining('currentorgid'),
  })
})

test('files are stored and shown only with a valid sign-in', async () => {
  const { data: { Token } } = await ask('Login', { LoginName: 'admin', PasswordSalt: '123456' })
  const upload = async (token: string) => {
    const body = new FormData()
    for (const field of ['key', 'name']) body.append(field, '20260304/1.svg')
    // An SVG image can contain a script, which would run with the app's origin if a browser opened
    // the file as an image document.
    body.append('file', new File(['<svg onload="alert(1)"/>'], 'x', { type: 'image/svg+xml' }))
    return (await fetch(`${demo.url}/clinic/file`, { method: 'post', body, headers: { token } })).json()
  }
  expect(await upload('unknown')).toMatchObject({ code: '997' })
  const { data: { path } } = await upload(Token)
  // The token is in the address, because an image element can't send headers of its own.
  const show = (token: string) => fetch(`${demo.url}/clinic/file?Token=${token}&img_file_path=upload/${path}`)
  expect((await show('unknown')).status).toBe(401)
  const shown = await show(Token)
  expect(await shown.text()).toContain('<svg')
  // The uploaded type is not repeated. With a neutral type and `nosniff`, the browser doesn't
  // treat the file as an SVG.
  expect(Object.fromEntries(shown.headers)).toMatchObject({ 'content-type': 'application/octet-stream', 'x-content-type-options': 'nosniff' })
})

test('an endless upload is refused', async () => {
  let sent = 0
  const body = new ReadableStream({
    pull(stream) {
      stream.enqueue(new Uint8Array(1_000_000))
      // Ends after 200 chunks of 1 MB, so that the test would finish even if the server accepted
      // everything.
      if (++sent === 200) stream.close()
    },
  })
  // Fetch needs `duplex` for a body that is a stream. It may reject when the server breaks off,
  // which is fine here: what counts is how much was sent.
  await fetch(`${demo.url}/oss/`, { method: 'POST', body, duplex: 'half' } as RequestInit).catch(() => {})
  expect(sent).toBeLessThan(200)
})

test('the chat continues after invalid frames', async () => {
  const path = '/chat/msg/anhe/1/0'
  const headers = { Connection: 'Upgrade', Upgrade: 'websocket', 'Sec-WebSocket-Version': 13, 'Sec-WebSocket-Key': btoa('0123456789abcdef') }
  // The upgrade is done by hand to get the bare socket; a WebSocket client would wrap the text in
  // a valid frame. `resume` discards incoming data, without which the socket might not close.
  const [, socket] = await once(get({ port: demo.port, path, headers }), 'upgrade') as [unknown, Socket]
  socket.resume().write('no frame')
  await once(socket, 'close')

  // A second connection shows that the server survived the first one's error.
  const line = new WebSocket(demo.url + path)
  await once(line, 'open')
  // The first four must cause neither an error nor a message: broken JSON, no object, and values
  // that can't be converted to texts. So the first message received belongs to the fifth frame.
  for (const frame of ['{', 'null', '{"readvisitorid":{"toString":0}}', '{"msgsign":"1","visitorid":{"toString":0}}', '{"msgsign":"1","visitorid":"wx-zhang","orgid":1,"content":"在的"}']) line.send(frame)
  expect(String(await once(line, 'message'))).toContain('在的')
  line.close()
})

test('demo.faults refuses, delays and drops requests until it is cleared', async () => {
  const admin = await signIn('admin')
  demo.faults.refuse('OrgInfo', '002', '请稍后')
  // Compared with `toEqual`, so the refusal must have no further fields.
  expect(await admin('OrgInfo', { ID: 1 })).toEqual({ code: '002', msg: '请稍后' })
  const order: string[] = []
  // Holds back one reply until the returned function is called. The second request to the same
  // operation passes.
  const answer = demo.faults.hold('UserInfo', 1)
  const late = admin('UserInfo', { ID: 1 }).then(() => order.push('first'))
  // The first request must have arrived before the second is sent, or the wrong one might be held.
  await expect.poll(() => demo.sent('UserInfo')).toHaveLength(1)
  await admin('UserInfo', { ID: 1 }).then(() => order.push('second'))
  answer()
  await late
  expect(order).toEqual(['second', 'first'])
  demo.faults.unreachable('PatientList')
  // The request itself fails here, whereas a refusal is a reply with a code.
  await expect(admin('PatientList')).rejects.toThrow()
  demo.faults.unreachable('all')
  await expect(admin('UserInfo', { ID: 1 })).rejects.toThrow()
  demo.faults.clear()
  expect(await admin('PatientList')).toMatchObject({ code: '001' })
  // Refused requests are recorded too. Values are texts and header names are in lower case,
  // although the test sent a number and `CurrentOrgID`.
  expect(demo.sent('OrgInfo')).toMatchObject([{ params: { ID: '1' }, headers: { currentorgid: '1' } }])
})
