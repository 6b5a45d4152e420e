/*
 * Journeys from the start of the app to its tabs, and back to the sign-in page when a session,
 * password, role or shift no longer holds. Tests go through the real pages with chooseClinic and
 * signIn, or take enterAs and openPage when the way in isn't the subject. They then change the
 * clinic's records, empty its sessions or make requests fail through demo.faults, and let the app
 * notice by a reload, a return from another app or a save. What a user may do is read from the
 * tabs that show.
 */
import type { Locator, Page, Request } from '@playwright/test'
import type { Demo } from '../demo'
import type { Clinic } from '../demo/clinic'
import type { OperationName } from '../records/catalogue'
import { rightRecords } from '../records/right-groups'
import { openPage } from './support/opener'
import { beAway, field, openTile, press, row, windowsOf } from './support/screens'
import { button, chooseClinic, enterAs, signIn, signInButton } from './support/sign-in'
import { expect, test, untilIdle } from './support/test'

/**
 * Read in their order on the screen, so comparing the texts also checks the order and that no
 * other tab is there.
 */
const tabs = (phone: Page) => phone.getByRole('navigation').getByRole('button')
const everyTab = ['首页', '业务', '统计', '设置', '我的']

/** Returns to the app from another one, repeatedly until this shows. */
const returnToApp = (phone: Page, shows: Locator) => expect(async () => {
  // The page is never really hidden; the event alone makes the app run its checks. As the block is
  // repeated until it passes, the app may see more than one return.
  await phone.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  // A short wait, so that a return without effect is soon followed by another one.
  await expect(shows).toBeVisible({ timeout: 1000 })
}).toPass()

test('a new phone reaches the home tab after one sign-in, and starts there the next time', async ({ phone, demo }) => {
  let files = 0
  let weight = 0
  const weigh = async (request: Request) => {
    files++
    if (['script', 'stylesheet'].includes(request.resourceType())) weight += (await request.sizes()).responseBodySize
  }
  // Listening starts before the first navigation, so that the document itself is counted too.
  phone.on('requestfinished', weigh)
  await phone.goto('/')
  await expect(button(phone, '正式使用')).toBeVisible()
  expect(files, 'files until the first page shows').toBeLessThan(13)
  await button(phone, '正式使用').tap()
  const name = phone.getByPlaceholder('请输入提供的正式使用的系统名称')
  await name.fill('没有这家诊所')
  await button(phone, '进入系统').tap()
  await expect(phone.getByText('不存在此机构，请核实正确机构名称后重试')).toBeVisible()

  // Another clinic's name starts with the same text and is found first.
  await name.fill(` ${demo.systemName} `)
  // The spaces around the name must not matter, and the longer name must not be chosen in its
  // place.
  await button(phone, '进入系统').tap()
  await expect(phone.getByText(demo.systemName, { exact: true })).toBeVisible()
  // What loads from here on, during and after the sign-in, has no part in the limit.
  phone.off('requestfinished', weigh)
  expect(weight, 'bytes of scripts and styles until the sign-in page shows').toBeLessThan(95_000)

  await signInButton(phone).tap()
  await expect(phone.getByRole('alert')).toHaveText('请输入用户手机号')
  await phone.getByPlaceholder('请输入用户名').fill('admin')
  // Enter in the name field moves on to the password and clears the earlier alert. Enter in the
  // password field signs in, as used below.
  await phone.keyboard.press('Enter')
  await expect(phone.getByPlaceholder('请输入密码')).toBeFocused()
  await expect(phone.getByRole('alert')).toHaveCount(0)
  await signIn(phone, 'admin', 'wrong1')
  await expect(phone.getByText('用户名或密码错误！')).toBeVisible()
  await phone.getByPlaceholder('请输入密码').fill('123456')
  await phone.keyboard.press('Enter')
  await expect(phone.getByText('欢迎：陈思远登录APP')).toBeVisible()
  await expect(tabs(phone)).toHaveText(everyTab)
  // The launch page stays open below.
  await expect(windowsOf(phone, 'app/APPfirst').locator('.van-loading')).toHaveCount(0)

  // The stored sign-in is enough to start at the tabs, without the pages for the clinic and the
  // password.
  await phone.reload()
  await expect(tabs(phone)).toHaveText(everyTab)
  // Looks through the whole storage as one text. Neither the password nor the session's key may be
  // readable in it.
  const secrets = await phone.evaluate(() => JSON.stringify(localStorage))
  expect(secrets).not.toContain('123456')
  expect(secrets).not.toContain([...demo.clinic.sessions.keys()][0])
})

test("users who aren't approved yet read why they can't enter, also at the next start", async ({ phone, demo }) => {
  await chooseClinic(phone, demo)
  await signIn(phone, 'newcomer')
  await expect(phone.getByText('孙一凡，您好！')).toBeVisible()
  await expect(phone.getByText('尚未审核通过')).toBeVisible()
  // Going back leads to the sign-in page, which still has the name and can be used at once.
  await button(phone, '返回').last().tap()
  await expect(phone.getByPlaceholder('请输入用户名')).toHaveValue('newcomer')
  await expect(signInButton(phone)).toBeEnabled()

  // The next start must explain the refusal again instead of failing silently or showing tabs.
  await phone.reload()
  await button(phone, '我已知晓，去登录').tap()
  await expect(signInButton(phone)).toBeVisible()
  await expect(phone.getByText('登录提示')).toBeHidden()
})

/** Gives a user a shift that lasts all day. */
function beginShift({ shifts, duties }: Clinic, UserID: number) {
  // Leaves a single shift, which then covers the whole day on all seven weekdays. The tests that
  // use it don't depend on when they run.
  shifts.rows.splice(1)
  Object.assign(shifts.rows[0]!, { StartTime: '00:00:00', EndTime: '23:59:59' })
  for (const WeekNo of [1, 2, 3, 4, 5, 6, 7]) duties.add({ UserID, WeekNo, WeekScheduleNo: 0 })
}

test('users who are off duty can enter, but only have the home and mine tabs until their shift begins', async ({ phone, demo, context }) => {
  await chooseClinic(phone, demo)
  await signIn(phone, 'offduty')
  await expect(phone.getByText('由于当前时间您没有排班或者处于休假')).toBeVisible()

  // Continuing loads the rights. If that is refused, the notice has to stay usable, so that the
  // same button works afterwards.
  demo.faults.refuse('GetAuth', '002', '系统繁忙')
  await button(phone, '继续').tap()
  await expect(phone.getByText('系统繁忙')).toBeVisible()
  demo.faults.clear()
  await button(phone, '继续').tap()
  await expect(tabs(phone)).toHaveText(['首页', '我的'])

  await phone.reload()
  await button(phone, '继续').tap()
  await expect(tabs(phone)).toHaveText(['首页', '我的'])

  await phone.reload()
  // The notice is on the screen before the shift begins. Continuing must therefore check the duty
  // again and not rely on what was loaded with the notice.
  await expect(button(phone, '继续')).toBeVisible()
  const { ID } = demo.clinic.users.rows.find(({ LoginName }) => LoginName === 'offduty')!
  beginShift(demo.clinic, ID)
  await button(phone, '继续').tap()
  await expect(tabs(phone)).toHaveText(['首页', '业务', '我的'])

  const { rows } = demo.clinic.duties
  // Empties the array in place and keeps its entries, as the demo goes on reading this same array.
  // The shift comes back with push.
  const shift = rows.splice(0)
  await phone.reload()
  await button(phone, '继续').tap()
  await expect(tabs(phone)).toHaveText(['首页', '我的'])
  // A second page on the same storage. It gets no event of its own later, but has to show the new
  // tab after the first page has noticed the shift.
  const other = await context.newPage()
  await other.goto('/')
  await button(other, '继续').tap()
  await expect(tabs(other)).toHaveText(['首页', '我的'])
  await button(phone, '我的').tap()
  rows.push(...shift)
  await returnToApp(phone, button(phone, '业务'))
  // The tab moves from second to third place when 业务 appears before it. It must remain the
  // selected one, so the selection can't hang on the position.
  await expect(button(phone, '我的')).toHaveAttribute('aria-current', 'page')
  await expect(tabs(other)).toHaveText(['首页', '业务', '我的'])
})

/**
 * The requests that follow Login on the way to the tabs. The test below refuses them one at a
 * time.
 */
const road: OperationName[] = ['UserInfo', 'OrgInfo', 'JobSchedulingUnitList', 'JobSchedulingStuffList', 'GetAuth', 'AppSetupInfo', 'GetDictionary']

test('the user can try again after any request fails during the sign-in or the start', async ({ phone, demo }) => {
  const user = demo.clinic.users.rows.find(({ LoginName }) => LoginName === 'reception')!
  // Puts this user under the duty check, so that the two JobScheduling requests are made at all.
  // The shift then lets the user pass.
  user.DutySettingFlag = 1
  beginShift(demo.clinic, user.ID)

  await chooseClinic(phone, demo)
  for (const operation of ['Login', ...road] as const) {
    // The message contains the operation's name, for example GetAuth拒绝, so seeing it proves that
    // this very request was reached and its refusal shown.
    demo.faults.refuse(operation, '002', `${operation}拒绝`)
    await signIn(phone, 'reception')
    await expect(phone.getByText(`${operation}拒绝`)).toBeVisible()
    await expect(signInButton(phone), operation).toBeEnabled()
    demo.faults.clear()
  }

  // The same during a start instead of a sign-in: one unreachable request leads to an alert with a
  // way to sign in again.
  demo.faults.unreachable('GetDictionary')
  await phone.reload()
  await expect(phone.getByRole('alert')).toHaveText('遇到错误,请稍后再试')
  await button(phone, '重新登录').tap()
  await expect(signInButton(phone)).toBeVisible()

  // Without any connection a new sign-in would be no help, so a retry is offered instead.
  demo.faults.unreachable('all')
  await phone.reload()
  await expect(button(phone, '重试')).toBeVisible()
  demo.faults.clear()
  // Held back so that the running attempt can be seen: the button has to disappear while the
  // answer is pending.
  const answer = demo.faults.hold('GetAuth')
  await button(phone, '重试').tap()
  await expect(button(phone, '重试')).toBeHidden()
  answer()
  await expect(tabs(phone)).toHaveText(['首页', '业务', '我的'])
})

test('a text is saved after the user renews an expired sign-in, but not if somebody else signs in', async ({ phone, demo }) => {
  // heard() gives what the opened page has reported to the page that opened it, here the result of
  // the edit.
  const { heard } = await openPage(phone, {
    url: 'app/common/modify_edit',
    extras: { ParamName: 'ThesaurusName', ParamValue: demo.clinic.phrases.find(1)?.ThesaurusName, type: 1, UpdateOpt: { apiName: 'ThesaurusUpdate', apiData: { ID: 1 } } },
  }, demo)
  const text = phone.locator('textarea')
  const expire = async () => {
    // The session ends on the server alone. The app learns of it when the save is refused, and
    // leads to the sign-in page with the name filled in.
    demo.clinic.sessions.clear()
    await button(phone, '确定').tap()
    await expect(phone.getByText('登录已过期,请重新登录APP!')).toBeVisible()
    await expect(phone.getByPlaceholder('请输入用户名')).toHaveValue('admin')
  }
  await text.fill('无过敏史，家属已确认')
  await expire()
  await signInButton(phone).tap()
  // Nobody taps the save button again: after the same user has signed in, the waiting save is
  // carried out and reported.
  await expect.poll(async () => (await heard())[0]).toEqual(['result', '无过敏史，家属已确认'])
  expect(demo.clinic.phrases.find(1)?.ThesaurusName).toBe('无过敏史，家属已确认')

  await button(phone, '打开页面').tap()
  await text.fill('别人的话')
  await expire()
  await phone.evaluate(() => sessionStorage.removeItem('first-page'))
  await signIn(phone, 'reception')
  await expect(phone.getByText('欢迎：王丽娜登录APP')).toBeVisible()
  // The unsaved text belongs to the previous user. Its page has to be gone, and the record below
  // must still have the first text.
  await expect(text).toHaveCount(0)
  expect(demo.clinic.phrases.find(1)?.ThesaurusName).toBe('无过敏史，家属已确认')
})

test('a page that opens while the sign-in expires stays below the sign-in page', async ({ phone, demo }) => {
  await openPage(phone, { url: 'app/defaultlogics/PatientCenter' }, demo)
  await press(phone, '添加客人')
  await phone.getByPlaceholder('请输入姓名').fill('贺小满')
  await phone.getByPlaceholder('请输入手机/电话').fill('13912340001')
  // The list reloads while the new guest's page opens.
  await phone.route('**/PatientList*', (route) => {
    // The session ends just before the list's request goes on to the server. That refusal brings
    // up the sign-in page while the guest's page is opening.
    demo.clinic.sessions.clear()
    return route.continue()
  }, { times: 1 })
  await press(phone, '提交')
  // The sign-in button can be tapped, so its page lies on top. After the sign-in the guest's page
  // must have survived below it.
  await signInButton(phone).tap()
  await expect(field(phone, '建档年龄')).toBeVisible()
})

// The role is lost at two different moments. In the first case the session ends as well and the
// app returns from the background; in the second, the session is left alone and the start itself
// finds that the user no longer belongs to the branch.
for (const [when, comeBack] of [
  ['while its pages are open', async (phone: Page, { clinic }: Demo) => {
    clinic.sessions.clear()
    await beAway(phone)
  }],
  ['before the next start', async (phone: Page) => {
    await phone.reload()
    await expect(phone.getByRole('alert')).toHaveText('您不属于该单位，请重新登录！')
    await button(phone, '重新登录').tap()
  }],
] as const) test(`users who lose their role at a branch ${when} sign in at their own organisation`, async ({ phone, demo }) => {
  const { rows } = demo.clinic.userRoles
  await enterAs(phone, demo)
  await button(phone, '安和口腔总院').tap()
  await button(phone, '安和口腔滨江分院').tap()
  await button(phone, '确认').tap()
  await expect(phone.getByText('切换成功')).toBeVisible()
  // Removed after the switch, so the phone still remembers branch 2 when it comes back. A sign-in
  // there would fail, hence the one at the user's own organisation.
  rows.splice(rows.findIndex(({ UserID, OrgID }) => UserID === 1 && OrgID === 2), 1)
  await comeBack(phone, demo)
  await signInButton(phone).tap()
  await expect(button(phone, '安和口腔总院')).toBeVisible()
  await expect(tabs(phone)).toHaveText(everyTab)
})

test('an expired sign-in leads to the sign-in page, which works without the control centre', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  demo.clinic.sessions.clear()
  await phone.reload()
  await expect(signInButton(phone)).toBeVisible()
  // An expired session isn't a connection error, so no retry is offered.
  await expect(button(phone, '重试')).toHaveCount(0)

  demo.faults.unreachable('centerlogin')
  // Waiting begins before the tap, as the failure may come before the welcome text. It also proves
  // that the control centre was really asked.
  const failed = phone.waitForEvent('requestfailed')
  await signInButton(phone).tap()
  await expect(phone.getByText('欢迎：陈思远登录APP')).toBeVisible()
  await failed
  // Lets a late error message appear, if there is one, before its absence is checked.
  await untilIdle(phone)
  await expect(phone.getByText('遇到错误')).toHaveCount(0)
})

test('the user chooses among clinics with similar names, and can change the choice later', async ({ phone, demo }) => {
  await phone.goto('/')
  await button(phone, '正式使用').tap()
  const name = phone.getByPlaceholder('请输入提供的正式使用的系统名称')
  await name.fill('安和')
  await button(phone, '进入系统').tap()
  const others = demo.centre.customers.filter(({ customfullname }) => customfullname.includes('安和'))
  // Guards the test's own data: with a single match there would be nothing to choose from.
  expect(others.length).toBeGreaterThan(1)
  await button(phone, others[0]!.customfullname).tap()
  await expect(signInButton(phone)).toBeVisible()

  await button(phone, others[0]!.customfullname).last().tap()
  // The first name page is still open below the new one, so from here on the last one is meant.
  await expect(name).toHaveCount(2)
  await name.last().fill(demo.systemName)
  await button(phone, '进入系统').last().tap()
  await expect(button(phone, demo.systemName)).toBeVisible()
  // The new choice must not leave a second sign-in page in the stack.
  await expect(signInButton(phone)).toHaveCount(1)
  await signIn(phone, 'admin')
  await expect(tabs(phone)).toHaveText(everyTab)
})

test('a password changed elsewhere needs a new sign-in, which keeps what was typed', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openTile(phone, '收费设置')
  await button(phone, '添加').tap()
  const typed = phone.getByPlaceholder('请填写')
  await typed.fill('口腔美容')
  const warning = phone.getByText('您的账号或密码已修改，请重新登录后使用！')
  await returnToApp(phone, typed)
  // The first Login came from entering. Returning to the app makes the second one in the
  // background, while the form stays as it is.
  await expect.poll(() => demo.sent('Login').length).toBe(2)
  // A failed check in the background is reported, but must not end the sign-in or close the form.
  demo.faults.unreachable('Login')
  await returnToApp(phone, phone.getByText('遇到错误,请稍后再试'))
  demo.faults.clear()

  demo.clinic.users.rows[0]!.PasswordSalt = 'changed1'
  await returnToApp(phone, warning)
  // The warning is already open at this second return, which must not put another one on top.
  await returnToApp(phone, warning)
  await expect(warning).toHaveCount(1)
  await phone.getByRole('button', { name: '确认', exact: true }).last().tap()
  await returnToApp(phone, signInButton(phone))
  await signIn(phone, 'admin', 'changed1')
  // The form was kept below the sign-in page, so its text can now be saved.
  await expect(typed).toHaveValue('口腔美容')
  await button(phone, '确定').tap()
  await expect(row(phone, '口腔美容')).toBeVisible()
})

test("renewing a sign-in checks rights and duty, returning to the app doesn't check duty", async ({ phone, demo }) => {
  const { users, userRights, duties, sessions } = demo.clinic
  const admin = users.find(1)!
  await enterAs(phone, demo)
  // The last tab loads in the background. Its requests would ask for the sign-in too early.
  await expect(windowsOf(phone, 'app/mainframe/mycenter').and(phone.locator(':not(.loading)'))).toBeAttached()
  await untilIdle(phone)
  /** Signs in again after the session has expired on a form. */
  const renew = async () => {
    // An open form with unsaved text shows whether the save is completed after the renewal. The
    // function ends with the tap, as each caller expects something different next.
    await openTile(phone, '收费设置')
    await button(phone, '添加').tap()
    await phone.getByPlaceholder('请填写').fill('口腔美容')
    sessions.clear()
    await button(phone, '确定').tap()
    await signInButton(phone).tap()
  }

  const seesFigures = ({ OperationCode }: { OperationCode: string }) => ['FinancialData', 'OperationalData'].includes(OperationCode)
  // Takes both rights to figures from the user by setting Held to 0. The tabs keep their old state
  // until the rights are read again, and then 统计 is missing.
  for (const { ID: OperationID } of rightRecords.filter(seesFigures)) userRights.add({ UserID: 1, OrgID: 1, OperationID, Held: 0 })
  // Reading the rights is part of the renewal. If it fails, the user stays on the sign-in page and
  // can try again, and the form's save still waits.
  demo.faults.refuse('GetAuth', '002', '系统繁忙')
  await renew()
  await expect(phone.getByText('系统繁忙')).toBeVisible()
  demo.faults.clear()
  await signInButton(phone).tap()
  await expect(row(phone, '口腔美容')).toBeVisible()
  await phone.goBack()
  await expect(tabs(phone)).toHaveText(['首页', '业务', '设置', '我的'])

  // The shift ends while the user is still busy.
  admin.DutySettingFlag = 1
  duties.rows.splice(0)
  // Taken before the return, so that the next wait sees a new Login and not an earlier one.
  const signIns = demo.sent('Login').length
  await returnToApp(phone, button(phone, '业务'))
  await expect.poll(() => demo.sent('Login').length).toBeGreaterThan(signIns)
  await untilIdle(phone)
  // Covers the whole test so far. The first sign-ins made no such request because DutySettingFlag
  // wasn't set, and the return to the app must not make one either.
  expect(demo.sent('JobSchedulingUnitList')).toEqual([])

  await renew()
  await expect(phone.getByText('由于当前时间您没有排班或者处于休假')).toBeVisible()
  await button(phone, '继续').tap()
  await expect(tabs(phone)).toHaveText(['首页', '我的'])
})

test('the demonstration is entered with its own account, and not remembered for the next start', async ({ phone, demo }) => {
  await phone.goto('/')
  await button(phone, '试用体验').tap()
  // Scrolling to this entry makes the list load its remaining part, up to the text that marks its
  // end.
  await phone.getByText('海棠口腔门诊部').scrollIntoViewIfNeeded()
  await expect(phone.getByText('没有更多了~')).toBeAttached()
  await button(phone, '试用登录').tap()
  await signInButton(phone).tap()
  await expect(tabs(phone)).toHaveText(everyTab)
  // Unlike with a real account, the return must not sign in again. The count of 1 at the end shows
  // it.
  await returnToApp(phone, button(phone, '首页'))
  await phone.reload()
  await expect(button(phone, '正式使用')).toBeVisible()
  expect(demo.sent('Login')).toHaveLength(1)
})

test('on a root page the first back press shows a hint, and the second one leaves the app', async ({ phone }) => {
  await phone.goto('/')
  await button(phone, '正式使用').tap()
  // The first press just closes the page for the clinic's name. The hint belongs to the next one,
  // on the root page.
  await phone.goBack()
  await expect(button(phone, '正式使用')).toBeVisible()
  await phone.goBack()
  await expect(phone.getByText('再按一次返回键退出应用')).toBeVisible()
  await phone.goBack()
  await expect(phone).toHaveURL('about:blank')
})

test('two quick back presses neither leave the app nor cancel a running request', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openTile(phone, '班次设置')
  await expect(phone.getByRole('heading', { name: '使用设置' })).toBeVisible()
  // GetAuth was already asked while entering, so the test waits for a higher number instead of the
  // first request.
  const asked = demo.sent('GetAuth').length
  const answer = demo.faults.hold('GetAuth')
  // Not awaited yet, because the answer is still held. Both presses run in the same step as the
  // fetch, with no pause in which the app could react between them.
  const answered = phone.evaluate(() => {
    const answered = fetch('clinic/GetAuth', { method: 'POST' }).then(({ ok }) => ok, () => false)
    history.back()
    history.back()
    return answered
  })
  await expect.poll(() => demo.sent('GetAuth').length).toBeGreaterThan(asked)
  answer()
  // The fetch would give false if leaving the page had cancelled it.
  expect(await answered).toBe(true)
  // One press has closed the settings page. The other one had no further effect: the tabs are
  // still there.
  await expect(phone.getByRole('heading', { name: '使用设置' })).toHaveCount(0)
  await expect(button(phone, '首页')).toBeVisible()
})
