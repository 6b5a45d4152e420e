/*
 * Browser tests of the main tabs and the pages they lead to, from the day's figures and the user's
 * rights to greetings, scanning and workstations. A test signs in through enterAs, changes the
 * demo's rows or makes its requests fail, and then checks the screen or the recorded requests. A
 * change to the rows doesn't reach the screen by itself, so several tests leave a tab with goTo
 * and come back to make the app read again. Faults and data that concern the first load are set
 * before the app starts.
 */
import type { Page } from '@playwright/test'
import { businessMenu } from '../config/menus'
import { rightsMap } from '../demo/rights'
import { installNewerBuild } from './support/newer-build'
import { startOn } from './support/opener'
import { expectSaved } from './support/saves'
import { beAway, expectRows, row } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, narrowPhone, test, untilIdle } from './support/test'

const tabs = (phone: Page) => phone.getByRole('navigation').getByRole('button')
const goTo = (phone: Page, tab: string) => tabs(phone).filter({ hasText: tab }).tap()
/**
 * Several windows can be in the document at once, with the same names and buttons in them.
 * Searching inside one window keeps a locator from matching its neighbours.
 */
const page = (phone: Page, id: string) => phone.locator(`[data-window="${id}"]`)
const tiles = (phone: Page, tab: string) => page(phone, tab).locator('.tiles button')

/** A card's text without extra white space. */
const reading = async (phone: Page, card: string) => (await button(phone, new RegExp(card)).innerText()).replace(/\s+/g, ' ')

test("the home tab shows the day's figures, and they lead to their lists", async ({ phone, demo }) => {
  // Refused before sign-in, so that the very first load of the figures fails and the offer to
  // retry appears.
  demo.faults.refuse('HomePageStatics', '002', '系统繁忙')
  await enterAs(phone, demo, 'doctor')
  await expect(phone.getByText('林晓雯：您好！')).toBeVisible()
  await expect(button(phone, /当前工位/)).toBeVisible()
  const readAgain = button(phone, '加载失败，点击重试')
  await expect(readAgain).toBeVisible()
  demo.faults.clear()
  // While this list is held, the figures must appear without it. The list's own heading is
  // expected after the release.
  const answer = demo.faults.hold('HealthPlanInformList')
  await readAgain.tap()
  await expect(button(phone, /今日收费/)).toBeVisible()
  answer()
  await expect(phone.getByText('今日保健')).toBeVisible()
  expect(await reading(phone, '今日预约')).toBe('今日预约 总预约 15人 我的 4人')
  // Without the right to the stock, its card isn't a button.
  await expect(phone.getByText('库存报警')).toBeVisible()
  // The check before this one waits for the card. A count of zero alone would also pass on a page
  // that hasn't loaded yet.
  await expect(button(phone, /库存报警/)).toHaveCount(0)

  // With no appointments left, the card has to disappear once the home tab has been left and
  // opened again.
  demo.clinic.appointments.rows.length = 0
  await goTo(phone, '我的')
  await goTo(phone, '首页')
  await expect(phone.getByText('今日预约')).toBeHidden()

  await button(phone, /今日收费/).tap()
  await expect(page(phone, 'PayFee_list')).toBeVisible()
})

test("an organisation's own picture is complete, beside the greeting", async ({ phone, demo }) => {
  Object.assign(demo.clinic.organisations.rows[0]!, { FileDirectory: `${demo.url}/icons/`, EnterprisePicfile: 'icon-512.png' })
  await enterAs(phone, demo)
  const picture = phone.getByRole('button', { name: '查看单位图片' }).locator('img')
  // The natural width is 0 until an image has loaded, so 512 proves that the file arrived and
  // could be decoded.
  await expect(picture).toHaveJSProperty('naturalWidth', 512)
  const [greeting, shown] = await Promise.all([phone.getByText('陈思远：您好！'), picture].map((part) => part.boundingBox()))
  // The picture may start no further left than the greeting ends: for a greeting at x = 20 that is
  // 150 wide, at 170 or more.
  expect(shown!.x).toBeGreaterThanOrEqual(greeting!.x + greeting!.width)
  // The image's parent is checked, since a mask there would cut off parts of the picture.
  await expect(picture.locator('..')).toHaveCSS('mask-image', 'none')
})

test('rights, tabs and figures change with the organisation, or stay if the change fails', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  // The role changes for this user in organisation 2 alone, so the rights differ between the two
  // organisations. With role 4, three tabs remain there, as checked below.
  const branch = demo.clinic.userRoles.rows.find(({ UserID, OrgID }) => UserID === 1 && OrgID === 2)!
  branch.RoleID = 4
  const switchTo = async (name: string) => {
    await button(phone, name).tap()
    await button(phone, '确认').tap()
  }

  await button(phone, '安和口腔总院').tap()
  demo.faults.refuse('GetAuth', '002', '系统繁忙')
  // Two faults act on the same request: it is held while the back key is pressed, and answer()
  // then lets the refusal through.
  const answer = demo.faults.hold('GetAuth')
  await switchTo('安和口腔滨江分院')
  // The back key doesn't interrupt the change of organisation.
  await phone.goBack()
  answer()
  await expect(phone.getByText('系统繁忙')).toBeVisible()
  demo.faults.clear()
  await button(phone, '返回').tap()
  // Going to another tab and back would reveal a change that was half made. The tab 统计, the old
  // name and the old figures must still be there.
  await goTo(phone, '统计')
  await goTo(phone, '首页')
  await expect(button(phone, '安和口腔总院')).toBeVisible()
  await expect(phone.getByText('今日到店')).toBeVisible()

  await button(phone, '安和口腔总院').tap()
  await switchTo('安和口腔滨江分院')
  await expect(phone.getByText('切换成功')).toBeVisible()
  await expect(page(phone, 'home').getByText('安和口腔滨江分院')).toBeVisible()
  await expect(tabs(phone)).toHaveText(['首页', '业务', '我的'])
  await expect(phone.getByText('今日到店')).toBeHidden()
  await goTo(phone, '业务')
  await button(phone, '到店记录').tap()
  // The new organisation must also reach later requests. Until the first one is sent, at(-1) gives
  // undefined and the poll simply tries again.
  await expect.poll(() => demo.sent('ServiceRecordList').at(-1)?.params.OrgID, 'the organisation of the visits').toBe('2')
})

test('users who are off duty in another organisation get two tabs there, or go back', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  demo.clinic.users.rows[0]!.DutySettingFlag = 1
  demo.clinic.organisations.rows[1]!.DutyFunction = 1
  // The shift covers the whole day, so the result doesn't depend on the hour at which the test
  // runs.
  demo.clinic.shifts.add({ OrgID: 2, ScheduleNo: 0, StartTime: '00:00:00', EndTime: '23:59:59' })

  const toBranch = async () => {
    // More than one button can bear this name, and a tap needs a single match, hence first().
    await button(phone, '安和口腔总院').first().tap()
    await button(phone, '安和口腔滨江分院').tap()
    await button(phone, '确认').tap()
    await expect(phone.getByText('陈思远，您好！')).toBeVisible()
  }
  await toBranch()
  // The way back leads through two windows and must end in the old organisation, from where the
  // second attempt starts.
  await page(phone, 'nologin').getByRole('button', { name: '返回' }).tap()
  await page(phone, 'check_Org').getByRole('button', { name: '返回' }).tap()
  await expect(page(phone, 'check_Org')).toHaveCount(0)
  await expect(button(phone, '安和口腔总院')).toBeVisible()

  await toBranch()
  await button(phone, '继续').tap()
  await expect(tabs(phone)).toHaveText(['首页', '我的'])
  await expect(phone.getByText('只能进入“首页”和“我的”')).toBeVisible()
  await expect(page(phone, 'check_Org')).toHaveCount(0)
  await expect(phone.getByText('今日收费')).toBeHidden()
})

for (const { who, shown } of [
  { who: 'admin', shown: ['首页', '业务', '统计', '设置', '我的'] },
  { who: 'doctor', shown: ['首页', '业务', '我的'] },
  { who: 'reception', shown: ['首页', '业务', '我的'] },
]) {
  test(`${who} has only the tabs and tiles that their rights allow`, async ({ phone, demo }) => {
    await enterAs(phone, demo, who)
    await expect(tabs(phone)).toHaveText(shown)
    await goTo(phone, '业务')
    const { ID } = demo.clinic.users.rows.find(({ LoginName }) => LoginName === who)!
    const held = rightsMap(demo.clinic, ID, 1)
    // The expected labels come from the menu and the demo's rights, so they follow changes to
    // either. An item stays if its Auth has a truthy value in `held`. Given a list, toHaveText
    // also checks the number of tiles and their order.
    await expect(tiles(phone, 'logics')).toHaveText(businessMenu.flatMap(({ itemlist }) => itemlist).filter(({ Auth }) => held[Auth]).map(({ label }) => label))
    // The other users have no tabs 设置 and 统计, so the rest can't be run for them.
    if (who !== 'admin') return

    await goTo(phone, '设置')
    await expect(tiles(phone, 'setting').filter({ hasText: '绩效项目' })).toBeVisible()
    demo.clinic.businessSettings.rows[0]!.Assessment = 0
    // The tab 设置 is open already, so it must be left and opened again before the changed setting
    // can show.
    await goTo(phone, '统计')
    await goTo(phone, '设置')
    await expect(tiles(phone, 'setting').filter({ hasText: '绩效项目' })).toHaveCount(0)
    await goTo(phone, '统计')
    // Waits for the tiles to be drawn, or the zero count on the next line would prove nothing.
    await expect(tiles(phone, 'statistics').first()).toBeVisible()
    await expect(tiles(phone, 'statistics').filter({ hasText: '助手绩效' })).toHaveCount(0)
  })
}

test('changed rights update the tab bar and leave the open tab in place', async ({ phone, demo }) => {
  await enterAs(phone, demo, 'doctor')
  await expect(tabs(phone)).toHaveText(['首页', '业务', '我的'])
  // Overwrites the stored rights behind the app's back. They take effect at the next change of
  // tab: 业务 is lost and 统计 is gained.
  await phone.evaluate(() => localStorage.setItem('GetAuth', JSON.stringify({ nomaldefault: 1, FinancialData: 1 })))
  await goTo(phone, '业务')
  await expect(tabs(phone)).toHaveText(['首页', '统计', '我的'])
  // The tab bar no longer offers 业务, but the page the user has just opened must not vanish.
  await expect(page(phone, 'logics').getByText('业务')).toBeVisible()
  await goTo(phone, '统计')
  await expect(tiles(phone, 'statistics').first()).toBeVisible()
})

test('birthday greetings go out once, and a refused one can be sent again', async ({ phone, demo }) => {
  const [celebrating] = demo.clinic.patients.rows.filter(({ PatientName }) => PatientName === '陈静')
  // Two more guests now share this birthday, which makes three to greet.
  for (const at of [0, 1]) demo.clinic.patients.rows[at]!.Birthday = celebrating!.Birthday
  // A number with a hyphen must not keep its owner from being greeted.
  demo.clinic.patients.rows[0]!.Mobile = '0510-8888888'
  // Neither last year's greeting nor another SMS of today counts as a greeting.
  const { Mobile: ObjectMobile } = celebrating!
  demo.clinic.messages.add({ ObjectMobile, MsgType: 2, Createtime: '2026-01-01 09:00:00', Detail: '祝您生日快乐！' })
  demo.clinic.messages.add({ ObjectMobile, MsgType: 0, Detail: '请按时复诊。' })
  const sent = () => demo.sent('MessageRecordNew').map(({ params }) => params)

  await enterAs(phone, demo, 'reception')
  await button(phone, /今日生日/).tap()
  const text = phone.locator('textarea')
  await text.fill('到店送牙刷一支。')
  await button(phone, '发送短信').tap()
  // Without a chosen guest there is a message and no request, which the total of four further down
  // confirms.
  await expect(phone.getByText('您还未选择客人,请先选择客人!')).toBeVisible()

  demo.faults.refuse('MessageRecordNew', '002', '短信余额不足')
  await phone.getByText('张伟').tap()
  await beAway(phone)
  await untilIdle(phone)
  // Neither the text nor the chosen guest is entered again, so both must have survived the time
  // away.
  await button(phone, '发送短信').tap()
  await expect(row(phone, '张伟')).toContainText('短信余额不足')
  demo.faults.clear()
  await phone.goBack()
  // The user chooses to stay, and the text typed earlier must still be there to be saved as the
  // template.
  await button(phone, '继续填写').tap()
  await button(phone, '保存范文').tap()
  await expectSaved(demo, 'SettingUpdate', { businessSettings: { ID: 1, BirthdayMessageSale: '到店送牙刷一支。' } })

  // The others get theirs if a number is refused.
  await phone.route('**/MessageRecordNew', (route) => route.fulfill({ json: { code: '002', msg: '号码已停机' } }), { times: 1 })
  await button(phone, '全选').tap()
  // Both clicks happen in one go inside the page, which leaves the app no time to redraw the
  // button in between. Playwright's own taps would be too far apart to test this.
  await button(phone, '发送短信').evaluate((send: HTMLElement) => {
    send.click()
    send.click()
  })
  // 张伟 has been greeted and leaves the list, while the guest whose number was refused stays with
  // the reason.
  await expectRows(phone, { shown: ['号码已停机'], hidden: ['张伟'] })
  await button(phone, '发送短信').tap()
  await expect(phone.getByText('今日所有生日客人均已发送')).toBeVisible()
  // Five attempts were made: one refused by the demo, three for the whole list and one repeat. The
  // one answered by the route above never reached the demo, which leaves four.
  expect(sent()).toHaveLength(4)
  // The two dots stand for a name of two characters. The typed text follows the fixed greeting
  // after one space.
  expect(sent().at(-1)!.Detail).toMatch(/^..您好，\d+月\d+日是您的生日，祝您生日快乐！ 到店送牙刷一支。$/)

  await phone.getByRole('tab', { name: '已发送' }).tap()
  // Three guests, three entries: the refused attempts must not be listed as sent.
  await expect(phone.getByText('发送人: 王丽娜')).toHaveCount(3)
})

test("a birthday greeting is complete without the organisation's text or the guest's name", async ({ phone, demo }) => {
  demo.clinic.businessSettings.rows[0]!.BirthdayMessageSale = ''
  const nameless = demo.clinic.patients.rows.find(({ PatientName }) => PatientName === '陈静')!
  // `nameless` is the demo's own row, so the change reaches the app, and its number still serves
  // to find the guest on the page.
  nameless.PatientName = ''
  await enterAs(phone, demo, 'reception')
  await button(phone, /今日生日/).tap()
  await expect(phone.getByPlaceholder('接口未返回参数')).toHaveValue('')
  await phone.getByText(nameless.Mobile).tap()
  await button(phone, '发送短信').tap()
  await expect(phone.getByText('发送成功')).toBeVisible()
  // The anchors matter: nothing may stand before 您好 in place of the name, and no space may trail
  // where the organisation's text would follow.
  expect(demo.sent('MessageRecordNew')[0]!.params.Detail).toMatch(/^您好，.*祝您生日快乐！$/)
})

test('a scanned code signs the user in on a desktop', async ({ phone, demo }) => {
  await phone.addInitScript(() => {
    // The camera is refused as if the user had denied it, which leads to typing the code by hand.
    // The script must be added before the app loads, or the page would start with the real camera
    // function.
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  })
  await enterAs(phone, demo)
  const scan = async () => {
    await button(phone, '扫一扫').tap()
    await button(phone, '手动输入条码').tap()
    await phone.getByPlaceholder('请输入条码').fill('desk-7')
    await button(phone, '确定').tap()
    await expect(phone.getByText('扫码成功，您的PC端将使用当前账号登录！')).toBeVisible()
  }
  await scan()
  await button(phone, '关闭').tap()
  await expect(phone.getByText('扫描登录')).toBeHidden()
  // Closing the question must not sign anyone in. The same scan is then repeated and agreed to, so
  // the first request found below belongs to the second scan.
  expect(demo.sent('LoginScan')).toHaveLength(0)

  await scan()
  await button(phone, '同意').tap()
  await expect(phone.getByText('登录成功')).toBeVisible()
  expect(demo.sent('LoginScan')[0]!.params).toEqual({ Code: 'desk-7', Type: '0' })
})

test('a newer version is announced until the user changes to another tab', async ({ phone, demo }) => {
  demo.centre.version.zxapkversion = '99.0.0,0.0.1'
  await installNewerBuild(phone)
  await enterAs(phone, demo)
  const notice = phone.getByText('已有新版本，强烈建议您到应用商店升级！')
  await notice.tap()
  await expect(phone.getByText('APP更新提示')).toBeVisible()
  await button(phone, /取/).tap()
  await goTo(phone, '业务')
  // The notice belongs to the home tab, so its absence means something only once that tab is open
  // again.
  await goTo(phone, '首页')
  await expect(notice).toHaveCount(0)
})

test('a new workstation is renamed, selected and shown on the home tab', async ({ phone, demo }) => {
  await enterAs(phone, demo, 'nurse')
  await phone.getByText('当前工位').tap()
  await button(phone, '管理工位').tap()
  await button(phone, '添加工位').tap()
  await phone.getByPlaceholder('请输入工位名称').fill('洗牙室')
  await button(phone, '确定').tap()
  await page(phone, 'set_Workstation').getByText('洗牙室').tap()
  await page(phone, 'edit_Workstation').getByRole('textbox').fill('洁牙室')
  await page(phone, 'edit_Workstation').getByRole('button', { name: /保存|确定|提交/ }).tap()
  // The list under the editor must show the new name without being opened again.
  await expect(page(phone, 'set_Workstation').getByText('洁牙室')).toBeVisible()
  await page(phone, 'set_Workstation').getByRole('button', { name: '返回' }).tap()
  await page(phone, 'check_Workstation').getByText('洁牙室').tap()
  // Tapping a workstation only selects it; the home tab is checked after this confirmation.
  await button(phone, '确认设置').tap()
  await expect(page(phone, 'home').getByText('洁牙室')).toBeVisible()
})

test("the mine tab leads to the user's own appointments, roster and leave", async ({ phone, demo }) => {
  await enterAs(phone, demo, 'doctor')
  await goTo(phone, '我的')
  // The window opened last comes last in the document, so last() picks its back button rather than
  // one underneath.
  const back = () => phone.getByRole('button', { name: '返回' }).last().tap()

  // Without `exact`, 预约 would also match longer texts such as 今日预约 on the home tab.
  await phone.getByText('预约', { exact: true }).tap()
  await expect(page(phone, 'Predate').locator('.list-row', { hasText: '张伟' })).toContainText('初诊')
  await back()
  await phone.getByText('排班', { exact: true }).tap()
  await expect(phone.getByRole('row', { name: '周一 上班 上班' })).toBeVisible()
  await back()
  await phone.getByText('休假', { exact: true }).tap()
  await expect(phone.getByText('暂无记录')).toBeVisible()
  await back()

  // Once the organisation's duty function is off, the roster must be gone when the tab is opened
  // again.
  demo.clinic.organisations.rows[0]!.DutyFunction = 0
  await goTo(phone, '首页')
  await goTo(phone, '我的')
  await expect(phone.getByText('排班', { exact: true })).toBeHidden()
})

test("late replies don't move the home tab's figures, and the first one fits a small screen", async ({ phone, demo }) => {
  await phone.setViewportSize(narrowPhone.viewport)
  demo.clinic.organisations.rows[0]!.Note = '今天下午三点全体员工在一楼会议室开会，请各位提前安排好客人，不要迟到。'
  await enterAs(phone, demo, 'nurse')
  // The holds are set after sign-in, so that they delay the fresh start below and not the sign-in
  // itself. `late` keeps the two functions that release them.
  const late = (['UserInfo', 'OrgInfo'] as const).map((one) => demo.faults.hold(one))
  await startOn(phone, 'app/main')
  const visits = button(phone, /今日到店/)
  const places: unknown[] = []
  // The first entry releases nothing, so the card is measured before either reply, after the
  // user's and after the organisation's.
  for (const answer of [() => {}, ...late]) {
    answer()
    await untilIdle(phone)
    // The card may not be there yet in an early round. Such a round is skipped, since only a card
    // that has been shown can move.
    if (await visits.isVisible()) places.push(await visits.boundingBox())
  }
  await expect(phone.getByText('配合技师')).toBeVisible()
  // Compares position and size with the final ones, so a card that was pushed down by a late reply
  // fails here.
  for (const place of places) expect(place).toEqual(await visits.boundingBox())
  // A ratio of 1 means that the whole figure is on the small screen without scrolling, even with
  // the long note set above.
  await expect(phone.getByText('2540')).toBeInViewport({ ratio: 1 })
})
