/*
 * Plays through the life of an account on a phone page: registration, a forgotten password, a new
 * mobile number, signing out, deletion and updating the app. Each test gets a page and a demo
 * backend. It acts through visible Chinese labels, then checks the screen, the requests in
 * demo.sent or the rows in demo.clinic. Many tests make the backend lose a reply through
 * demo.faults, to check that the app recovers when the work was done but not confirmed.
 */
import type { Page } from '@playwright/test'
import { installNewerBuild } from './support/newer-build'
import { button, chooseClinic, enterAs, signIn, signInButton } from './support/sign-in'
import { expect, test } from './support/test'

/**
 * Finds the field by its accessible name, which the placeholder provides here. A text name also
 * matches as a part of a longer one.
 */
const fill = (phone: Page, placeholder: string, text: string) => phone.getByRole('textbox', { name: placeholder }).fill(text)

/** Opens the page with version, sign-out and account deletion from the home tab. */
async function openSettings(phone: Page) {
  // The last step waits for the version text, so that callers tap on a page that has opened.
  await button(phone, '我的').tap()
  await phone.getByText('关于系统').tap()
  await expect(phone.getByText('当前版本')).toBeVisible()
}

test('a new user registers and signs in after the approval', async ({ phone, demo }) => {
  // The fake clock must be in place before the countdown starts, or it couldn't be skipped later.
  await phone.clock.install()
  await chooseClinic(phone, demo)
  await button(phone, '注册').tap()
  const submit = button(phone, '确认提交')
  // Seven digits are too few, so no code is requested and the alert appears.
  await fill(phone, '请填写手机号码', '1371234')
  await button(phone, '获取验证码').tap()
  await expect(phone.getByRole('alert')).toHaveText('请输入正确的手机号码，不可为空')
  await fill(phone, '请填写手机号码', '')
  // Arrives in one piece, like a paste, in the field that fill has just focused. The country code
  // and the spaces are dropped.
  await phone.keyboard.insertText('+86 137 1234 5678')
  await expect(phone.getByPlaceholder('请填写手机号码')).toHaveValue('13712345678')
  await button(phone, '获取验证码').tap()
  await expect(button(phone, /^\d+s后重发$/)).toBeDisabled()
  await fill(phone, '请输入验证码', demo.smsCode)
  await expect(submit).toBeDisabled()
  await phone.getByText('已阅读，并同意').tap()
  // The backend may have used up the code although no reply came, so the page asks for a new one
  // instead of going on.
  demo.faults.loseAnswer('Regist_App1')
  await submit.tap()
  await expect(phone.getByText('验证码可能已失效')).toBeVisible()
  demo.faults.clear()
  // Skips the wait for another code. The countdown seen afterwards shows that a second one was
  // requested.
  await phone.clock.fastForward(61_000)
  await button(phone, '获取短信验证码').tap()
  await expect(button(phone, /^\d+s后重发$/)).toBeDisabled()
  await submit.tap()

  await fill(phone, '真实姓名', '钱小雨')
  // Five characters, one fewer than the minimum. 'rain26' below has six.
  await fill(phone, '请输入密码', 'rain2')
  await phone.getByText('所属单位').tap()
  await button(phone, '安和口腔总院').tap()
  await fill(phone, '请输入相关自我说明信息', '新来的前台')
  await submit.tap()
  await expect(phone.getByRole('alert')).toHaveText('密码: 请输入至少6位密码 (字母或数字)')
  await fill(phone, '请输入密码', 'rain26')
  // Two failures with different outcomes: when the backend can't be reached, the form stays and
  // asks to try again. When just the reply is lost, registration counts as done and the sign-in
  // form is filled.
  demo.faults.unreachable('Regist_App2')
  await submit.tap()
  await expect(phone.getByText('刚才的操作没有成功，请重试')).toBeVisible()
  demo.faults.clear()
  demo.faults.loseAnswer('Regist_App2')
  await submit.tap()

  await expect(phone.getByText('完善注册信息')).toHaveCount(0)
  await expect(phone.getByPlaceholder('请输入用户名')).toHaveValue('13712345678')
  await expect(phone.getByPlaceholder('请输入密码')).toHaveValue('rain26')
  // Stands for the administrator's approval. The new user is the last row, which also shows that
  // the registration was stored despite the lost reply.
  demo.clinic.users.rows.at(-1)!.Status = 1
  await signInButton(phone).tap()
  await expect(phone.getByText('欢迎：钱小雨登录APP')).toBeVisible()
})

test('going back from the second registration step keeps what was typed', async ({ phone, demo }) => {
  await chooseClinic(phone, demo)
  // Needed twice, because going back leaves the registration altogether and the number has to be
  // confirmed again.
  const firstStep = async () => {
    await button(phone, '注册').tap()
    await fill(phone, '请填写手机号码', '13712345678')
    await button(phone, '获取验证码').tap()
    await fill(phone, '请输入验证码', demo.smsCode)
    await phone.getByText('已阅读，并同意').tap()
    await button(phone, '确认提交').tap()
  }
  await firstStep()
  await fill(phone, '真实姓名', '钱小雨')
  await phone.goBack()
  await expect(phone.getByText('注册手机号')).toHaveCount(0)
  await expect(signInButton(phone)).toBeVisible()
  await firstStep()
  await expect(phone.getByPlaceholder('真实姓名')).toHaveValue('钱小雨')
})

test('a forgotten password is replaced with the help of an SMS code', async ({ phone, demo }) => {
  const { Mobile } = demo.clinic.users.rows[0]!
  await chooseClinic(phone, demo)
  await button(phone, '忘记密码').tap()
  await fill(phone, '请输入手机号', Mobile)
  await fill(phone, '请输入新密码', 'better1')
  // The page asks whether the SMS has come. Answering that it has must not send a second request,
  // hence the count of one.
  demo.faults.loseAnswer('GetMessageCheck')
  await button(phone, '获取短信验证码').tap()
  await button(phone, '已收到').tap()
  expect(demo.sent('GetMessageCheck')).toHaveLength(1)
  await button(phone, '重置密码').tap()
  await expect(phone.getByRole('alert')).toHaveText('请输入短信验证码')
  await fill(phone, '请填写收到的短信验证码', '000000')
  await button(phone, '重置密码').tap()
  await expect(phone.getByText('验证码错误或已失效！')).toBeVisible()
  await fill(phone, '请填写收到的短信验证码', demo.smsCode)
  // The code is used, but the reply is lost. The new password is valid all the same.
  demo.faults.loseAnswer('ModifyPwd')
  // The password field is expected to be empty afterwards, so signing in with 'better1' proves
  // that the backend took the new password.
  await button(phone, '重置密码').tap()
  await expect(phone.getByPlaceholder('请输入用户名')).toHaveValue(Mobile)
  await expect(phone.getByPlaceholder('请输入密码')).toHaveValue('')
  await signIn(phone, Mobile, 'better1')
  await expect(button(phone, '首页')).toBeVisible()
})

test('a new mobile number is bound only with the old password', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await button(phone, '我的').tap()
  await phone.getByText('绑定手机').tap()
  await button(phone, '更换手机').tap()
  await fill(phone, '请输入新手机号', '13712345678')
  await fill(phone, '请输入原密码', 'guess99')
  await button(phone, '获取验证码').tap()
  await fill(phone, '请输入短信验证码', demo.smsCode)
  await button(phone, '确定').tap()
  await expect(phone.getByText('用户名或密码错误！')).toBeVisible()
  // The wrong old password is noticed before the binding is requested, so the number can't have
  // changed.
  expect(demo.sent('BindingPhone')).toHaveLength(0)
  await fill(phone, '请输入原密码', '123456')
  demo.faults.loseAnswer('BindingPhone')
  await button(phone, '确定').tap()

  await expect(phone.getByPlaceholder('请输入用户名')).toHaveValue('13712345678')
  // After reloading, the number can come only from storage, not from the memory of the page.
  await phone.reload()
  await expect(phone.getByPlaceholder('请输入用户名')).toHaveValue('13712345678')
  await signInButton(phone).tap()
  await expect(button(phone, '首页')).toBeVisible()
})

test("signing out keeps the sign-in form filled; users can't delete a clinic's account", async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openSettings(phone)
  await phone.getByText('注销账户').tap()
  await expect(phone.getByText('若本账户需注销，请联系')).toBeVisible()
  await button(phone, '确认').tap()
  await button(phone, '退出登录').tap()
  await button(phone, '确认').tap()
  await expect(phone.getByPlaceholder('请输入用户名')).toHaveValue('admin')
  const password = phone.getByPlaceholder('请输入密码')
  await expect(password).toHaveValue('123456')
  // In a clinic the page just names whom to contact, and confirming that sends no deletion.
  expect(demo.sent('UserDelete')).toHaveLength(0)

  // A stored password can't be shown, only a typed one.
  await expect(button(phone, '显示密码')).toHaveCount(0)
  // Emptying the field first discards the stored password. What is typed next may be shown.
  await password.fill('')
  await password.fill('mine1')
  await button(phone, '显示密码').tap()
  await expect(password).toHaveAttribute('type', 'text')
})

test('users can delete their own account of the demonstration, but not the shared one', async ({ phone, demo }) => {
  // Starts from the first page each time, so the second round can sign in as another user although
  // the first is still signed in.
  const enter = async () => {
    await phone.goto('/')
    await button(phone, '试用体验').tap()
    await button(phone, '试用登录').tap()
    await expect(signInButton(phone)).toBeVisible()
  }
  await enter()
  await signInButton(phone).tap()
  await openSettings(phone)
  await phone.getByText('注销账户').tap()
  await expect(phone.getByText('若本账户需注销，请联系')).toBeVisible()

  await enter()
  await signIn(phone, 'talk')
  await openSettings(phone)
  await phone.getByText('注销账户').tap()
  await expect(phone.getByText('注销后账号及所有信息将会清空')).toBeVisible()
  await button(phone, '确认').tap()
  await expect(button(phone, '试用体验')).toBeVisible()
  expect(demo.clinic.users.rows.some(({ LoginName }) => LoginName === 'talk')).toBe(false)
})

test('a newer version is offered, fetched and started', async ({ phone, demo }) => {
  // Of the two versions in this text, the first is the one offered.
  demo.centre.version.zxapkversion = '9.0.0,9.0.1'
  await enterAs(phone, demo)
  await openSettings(phone)
  const offer = phone.getByText('当前有新版本9.0.0，请下载')
  await phone.getByText('检查更新').tap()
  // An announced version isn't enough: until the newer build can be fetched, the page says that it
  // is up to date.
  await expect(phone.getByText('当前已经是最新版本!')).toBeVisible()

  await installNewerBuild(phone)
  await phone.getByText('检查更新').tap()
  await expect(offer).toBeVisible()
  await expect(phone.getByText('有新版本', { exact: true })).toBeVisible()
  // Takes the newer build away between the offer and the download, which makes the download fail.
  await phone.unroute('/')
  await button(phone, '立即更新').tap()
  await expect(phone.getByText('下载更新失败！')).toBeVisible()

  await installNewerBuild(phone)
  await phone.getByText('检查更新').tap()
  await button(phone, '立即更新').tap()
  await expect(phone.getByText('更新完成！')).toBeVisible()
  // Starts listening before the tap, because the load could otherwise be over before anyone waits
  // for it.
  const restarted = phone.waitForEvent('load')
  await button(phone, '确定').tap()
  await restarted
  await expect(button(phone, '首页')).toBeVisible()
})
