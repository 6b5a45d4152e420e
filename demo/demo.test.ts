import { afterEach, beforeEach, expect, test } from 'vitest'
import { createCatalogue, type OperationName } from '../core/catalogue'
import { startDemo, type Demo } from '.'
import { appSettings } from './app-settings'

const catalogue = createCatalogue()
let demo: Demo
let now = new Date('2026-03-04T10:00:00+08:00')
beforeEach(async () => {
  now = new Date('2026-03-04T10:00:00+08:00')
  demo = await startDemo({ now: () => now })
})
afterEach(() => demo.close())

interface Data {
  Token: string
  OrgID: number
  CheckToken: string
  PasswordSalt: string
  FeeCenter: number
  items: object[]
}

interface Reply {
  code: string
  ID: number
  records: number
  rows: object[]
  data: Data & readonly Data[]
}

async function request(path: string, method: string, params: object, headers: Record<string, string> = {}): Promise<Reply> {
  const form = new URLSearchParams(Object.entries(params).map(([name, value]) => [name, String(value)]))
  const address = `${demo.url}${path}${method === 'get' ? `?${form}` : ''}`
  return (await fetch(address, { method, headers, body: method === 'get' ? undefined : form })).json()
}

const ask = (operation: OperationName, params: object = {}, headers = {}) =>
  request(`/clinic/${operation}`, catalogue[operation].method, params, headers)

async function signIn(LoginName: string) {
  const { data } = await ask('Login', { LoginName, PasswordSalt: '123456' })
  const headers = { token: data.Token, CurrentOrgID: String(data.OrgID) }
  return (operation: OperationName, params: object = {}, more = {}) => ask(operation, params, { ...headers, ...more })
}

test('what one page saves, the next one shows', async () => {
  const admin = await signIn('admin')
  const { ID } = await admin('ProductTypeNew', { ProductTypeName: '漱口水', CanSales: 1 })
  const product = await admin('ProductNew', { ProductTypeID: ID, ProductName: '薄荷漱口水', SalePricePerSaleUnit: '35.5' })
  // A list of children carries its parent's ID along.
  const { data, records } = await admin('ProductList', { ID, ProductTypeID: ID, page: 1, rows: 20, sidx: 'Createtime', sord: 'desc' })
  expect(records).toBe(1)
  expect(data.items[0]).toMatchObject({ ID: product.ID, SalePricePerSaleUnit: 35.5, IsUsing: 1, ProductType_Name: '漱口水' })

  await admin('ProductUpdate', { ID: product.ID, IsUsing: 0 })
  expect((await admin('ProductInfo', { ID: product.ID })).data).toMatchObject({ IsUsing: 0, ProductName: '薄荷漱口水' })
  expect(await admin('ProductTypeDelete', { ID })).toMatchObject({ code: '002' })
  await admin('ProductDelete', { ID: product.ID })
  expect(await admin('ProductTypeDelete', { ID })).toMatchObject({ code: '001' })
})

test('lists keep to the current organisation, and -1 opens them', async () => {
  const admin = await signIn('admin')
  demo.clinic.appointments.add({ OrgID: 2, PatientID: 1, PredateStartTime: '2026-03-04 09:00:00' })
  const today = { PatientID: 1, PredateStartTime: '2026-03-04 - 2026-03-04' }
  expect((await admin('PredatepList', today)).records).toBe(1)
  expect((await admin('PredatepList', today, { CurrentOrgID: '2' })).data.items).toMatchObject([{ PatientName: '张伟' }])
  expect((await admin('PredatepList', { ...today, OrgID: -1 })).records).toBe(2)
})

test('a session: sign-in, password and token', async () => {
  expect(await ask('Login', { LoginName: 'admin', PasswordSalt: 'wrong' })).toMatchObject({ code: '002', msg: '用户名或密码错误！' })
  expect(await ask('UserInfo', { ID: 1 }, { token: 'unknown' })).toMatchObject({ code: '997' })
  const admin = await signIn('admin')
  demo.clinic.sessions.clear()
  expect(await admin('UserInfo', { ID: 1 })).toMatchObject({ code: '997' })
})

test('a password is never told, and a form that sends the mask back keeps it', async () => {
  const admin = await signIn('admin')
  const { data } = await admin('UserInfo', { ID: 2 })
  expect(JSON.stringify(await admin('UserList')) + JSON.stringify(data)).not.toContain('123456')
  await admin('UserUpdate', { ID: 2, UserName: '林小雯', PasswordSalt: data.PasswordSalt })
  expect(await ask('Login', { LoginName: 'doctor', PasswordSalt: '123456' })).toMatchObject({ code: '001', data: { UserName: '林小雯' } })
})

test('the server checks rights and organisation itself', async () => {
  const reception = await signIn('reception')
  const refused = { code: '002', msg: '您无权限进行此操作！' }
  expect(await reception('DepartmentNew', { DepartmentName: '美白' })).toMatchObject(refused)
  expect(await reception('UserUpdate', { ID: 2, Status: 9 })).toMatchObject(refused)
  expect(await reception('UserRoleUpdate', { UserID: 5, OrgID: 1, DetailList: '1' })).toMatchObject(refused)
  expect(await reception('PatientList', {}, { CurrentOrgID: '2' })).toMatchObject({ code: '002', msg: '您不属于该单位，请重新登录！' })
  expect(await reception('UserUpdate', { ID: 5, Workstation: 2 })).toMatchObject({ code: '001' })
})

test('rights follow the roles and what a user has beside them', async () => {
  const admin = await signIn('admin')
  const nurse = await signIn('nurse')
  const right = async () => (await nurse('GetAuth')).data[0]!.FeeCenter
  expect(await right()).toBe(0)
  await admin('UserOperationUpdate', { UserID: 4, OrgID: 1, DetailListAdd: 30 })
  expect(await right()).toBe(1)
  await admin('UserOperationUpdate', { UserID: 4, OrgID: 1, DetailListDec: 30 })
  await admin('UserRoleUpdate', { UserID: 4, OrgID: 1, DetailList: '3, 4' })
  expect(await right()).toBe(0)
  expect((await admin('UserRoleList', { UserID: 4, OrgID: 1 })).rows).toMatchObject([{ name: '辅助人员' }, { name: '前台' }])
})

test('a check code proves a number once and for three minutes', async () => {
  const Mobile = '13900000088'
  const CheckCode = '123456'
  expect(await ask('Regist_App1', { Mobile, CheckCode })).toMatchObject({ code: '002' })
  await ask('GetMessageCheck', { Mobile })
  now = new Date(now.getTime() + 181_000)
  expect(await ask('Regist_App1', { Mobile, CheckCode })).toMatchObject({ code: '002' })
  await ask('GetMessageCheck', { Mobile })
  const { data } = await ask('Regist_App1', { Mobile, CheckCode })
  const account = { UserName: '钱小宁', PasswordSalt: 'abc123', Mobile, CheckToken: data.CheckToken, LoginNote: '前台', OrgID: 1 }
  expect(await ask('Regist_App2', account)).toMatchObject({ code: '001' })
  expect(await ask('Login', { LoginName: Mobile, PasswordSalt: 'abc123' })).toMatchObject({ code: '001' })
})

test('guests are checked for duplicates, numbered, and their numbers masked', async () => {
  const reception = await signIn('reception')
  const guest = { PatientName: '张伟', Mobile: '13811112222', Sex: 1, nationality: '汉族' }
  expect(await reception('PatientNew', { ...guest, IsCheckRepeat: 1 })).toMatchObject({ code: '108', data: { items: [{ ID: 1 }] } })
  const { ID } = await reception('PatientNew', { ...guest, IsCheckRepeat: 0 })
  expect((await reception('PatientInfo', { ID })).data).toMatchObject({ DocumentCode: '000041', Mobile: '13811112222' })
  const nurse = await signIn('nurse')
  expect((await nurse('PatientList', { KeyWord: '13811112222' })).data.items).toMatchObject([{ ID, Mobile: '138****2222' }])
  await nurse('PatientUpdate', { ID, Mobile: '138****2222', Note: '怕疼' })
  expect(demo.clinic.patients.find(ID)).toMatchObject({ Mobile: '13811112222', Note: '怕疼' })
})

test('a void receipt leaves the stock, and only with a reason', async () => {
  const admin = await signIn('admin')
  const held = () => demo.clinic.stocks.rows.find(({ ProductID }) => ProductID === 1)!.Quantity
  const before = held()
  const { ID } = await admin('InStorageNew', { ProductID: 1, Num: 5, InPrice: 9, TotalPrice: 45 })
  expect(held()).toBe(before + 5)
  expect(await admin('InStorageDelete', { ID, ToVoidNote: '' })).toMatchObject({ code: '002' })
  await admin('InStorageDelete', { ID, ToVoidNote: '数量有误' })
  expect(await admin('InStorageDelete', { ID, ToVoidNote: '再来' })).toMatchObject({ code: '002' })
  expect(held()).toBe(before)
})

test('the home tab counts what the records hold', async () => {
  const doctor = await signIn('doctor')
  const before = (await doctor('HomePageStatics')).data.items
  expect(before).toMatchObject({ TotalPredateNum: 14, TotalMyPredateNum: 3, TotalBirthdayNum: 1 })
  demo.clinic.appointments.add({ PatientID: 9, DoctorID: 2, PredateStartTime: '2026-03-04 18:00:00' })
  expect((await doctor('HomePageStatics')).data.items).toMatchObject({ TotalPredateNum: 15, TotalMyPredateNum: 4 })
})

test('the control centre leads to the clinic from wherever it is asked', async () => {
  const { data } = await request('/controlcenter/centerlogin', 'post', appSettings.controlCentre)
  const headers = { Token: data.Token, 'X-Forwarded-Proto': 'https', 'X-Forwarded-Host': 'clinic.example' }
  const found = await request('/controlcenter/salecustomer/list', 'get', { keyword: appSettings.demonstration.customCode }, headers)
  expect(found).toMatchObject({ code: 1200, data: { total: 1, list: [{ ip: 'https://clinic.example/clinic' }] } })
  expect(await request('/controlcenter/salecustomer/list', 'get', {})).toMatchObject({ code: 1401 })
  const { LoginName, PasswordSalt } = appSettings.demonstration
  expect(await ask('Login', { LoginName, PasswordSalt })).toMatchObject({ code: '001' })
})

test('an app from another address may ask', async () => {
  const asked = { Origin: 'https://app.example', 'Access-Control-Request-Method': 'GET', 'Access-Control-Request-Headers': 'token,currentorgid,terminalsource' }
  const reply = await fetch(`${demo.url}/clinic/UserInfo`, { method: 'OPTIONS', headers: asked })
  expect(Object.fromEntries(reply.headers)).toMatchObject({
    'access-control-allow-origin': '*', 'access-control-allow-headers': expect.stringContaining('currentorgid'),
  })
})

test('the file store takes uploads of signed-in users and shows them to signed-in users', async () => {
  const { data: { Token } } = await ask('Login', { LoginName: 'admin', PasswordSalt: '123456' })
  const upload = async (token: string) => {
    const body = new FormData()
    for (const field of ['key', 'name']) body.append(field, '20260304/1.svg')
    body.append('file', new File(['<svg onload="alert(1)"/>'], 'x', { type: 'image/svg+xml' }))
    return (await fetch(`${demo.url}/clinic/file`, { method: 'post', body, headers: { token } })).json()
  }
  expect(await upload('unknown')).toMatchObject({ code: '997' })
  const { data: { path } } = await upload(Token)
  const show = (token: string) => fetch(`${demo.url}/clinic/file?Token=${token}&img_file_path=upload/${path}`)
  expect((await show('unknown')).status).toBe(401)
  const shown = await show(Token)
  expect(await shown.text()).toContain('<svg')
  expect(Object.fromEntries(shown.headers)).toMatchObject({ 'content-type': 'application/octet-stream', 'x-content-type-options': 'nosniff' })
})

test('faults', async () => {
  const admin = await signIn('admin')
  demo.faults.refuse('OrgInfo', '002', '请稍后')
  expect(await admin('OrgInfo', { ID: 1 })).toEqual({ code: '002', msg: '请稍后' })
  demo.faults.delay('UserInfo', 80)
  const start = performance.now()
  await admin('UserInfo', { ID: 1 })
  expect(performance.now() - start).toBeGreaterThan(75)
  demo.faults.unreachable('PatientList')
  await expect(admin('PatientList')).rejects.toThrow()
  demo.faults.unreachable('all')
  await expect(admin('UserInfo', { ID: 1 })).rejects.toThrow()
  demo.faults.clear()
  expect(await admin('PatientList')).toMatchObject({ code: '001' })
  expect(demo.sent('OrgInfo')).toMatchObject([{ params: { ID: '1' }, headers: { currentorgid: '1' } }])
})

test('an operation that is not there yet says which', async () => {
  const admin = await signIn('admin')
  expect(await admin('VideoList')).toMatchObject({ code: '404', msg: expect.stringContaining('VideoList') })
})
