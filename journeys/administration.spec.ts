/*
 * Tests what administrators do: roles and rights, the approval of new users, and clinic settings
 * that show up on other pages. Steps go through the phone's screens, while changes by a second
 * administrator are made directly in the rows of demo.clinic, at the moment when the page holds
 * older data. The results are checked on the screen, in the stored rows and in the requests sent.
 * Where nothing may happen, the tests also check that no request was sent.
 */
import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import { rightRecords } from '../records/right-groups'
import type { Right } from '../records/rights'
import { enterOn, startOn } from './support/opener'
import { expectSaved } from './support/saves'
import { choose, chooseDay, field, openTile, press, row, title, top } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test, untilIdle } from './support/test'

/**
 * Looks within top(phone) and for the whole placeholder, so '姓名' finds '请输入姓名' and no longer text.
 */
const fill = (phone: Page, label: string, text: string) => top(phone).getByPlaceholder(`请输入${label}`, { exact: true }).fill(text)
/**
 * An exact name is needed, since a short one such as '设置' is also part of longer labels.
 */
const toggle = (phone: Page, name: string) => top(phone).getByRole('switch', { name, exact: true })
/**
 * Turns the code of a right into the ID that the rows store. The code must exist in rightRecords,
 * otherwise reading ID throws.
 */
const idOf = (right: Right) => rightRecords.find(({ OperationCode }) => OperationCode === right)!.ID

/**
 * Flips the switch and confirms. The argument on is the expected result, not a command: the switch
 * must be in the opposite state before, or the check fails.
 */
async function turn(phone: Page, name: string, on: boolean) {
  await toggle(phone, name).tap()
  await press(phone, '确认')
  await expect(toggle(phone, name)).toBeChecked({ checked: on })
}

test('a new colleague sees only what their role grants', async ({ phone, demo, browser, baseURL }) => {
  const { clinic } = demo
  await enterAs(phone, demo)
  await openTile(phone, '员工角色')
  await press(phone, '添加')
  await fill(phone, '角色名称', '实习前台')
  await press(phone, '提交')
  await row(phone, '实习前台').tap()
  // The role has just been added, so it is the last row. Its row on the screen shows that saving
  // has finished.
  const { ID: RoleID } = clinic.roles.rows.at(-1)!

  await row(phone, '档案管理').tap()
  await turn(phone, '档案中心', true)
  await press(phone, '返回')
  await row(phone, '收费管理').tap()
  await expect(toggle(phone, '收银中心')).toBeVisible()
  // Another administrator has the same role open.
  clinic.roleRights.add({ RoleID, OperationID: idOf('PredatepCenter') })
  await turn(phone, '收银中心', true)
  // The page was opened before the colleague's right was added, and yet all three rights must be
  // there: saving one switch may not write back an old list. The numeric sort is needed because
  // sort compares as text by default.
  expect(clinic.roleRights.rows.filter((one) => one.RoleID === RoleID).map(({ OperationID }) => OperationID).sort((a, b) => a - b))
    .toEqual([idOf('CaseCenter'), idOf('PredatepCenter'), idOf('FeeCenter')])
  for (let page = 0; page < 3; page++) await press(phone, '返回')

  await button(phone, '员工管理').tap()
  await press(phone, '添加')
  await fill(phone, '姓名', '吴桐')
  await fill(phone, '密码', '123456')
  await fill(phone, '手机', '13712345678')
  await press(phone, '提交')
  await expect(title(phone)).toHaveText('审核设置')
  // With no role ticked, approval is refused.
  await press(phone, '确定')
  await expect(phone.getByText('请至少选择一个角色！')).toBeVisible()
  await top(phone).getByRole('checkbox', { name: '实习前台' }).tap()
  // The role couldn't be saved, so the user isn't approved. The button repeats both steps.
  demo.faults.refuse('UserRoleUpdate', '002', '系统繁忙')
  await press(phone, '确定')
  await expect(phone.getByText('系统繁忙')).toBeVisible()
  demo.faults.clear()
  await press(phone, '确定')
  await expect(title(phone)).toHaveText('用户信息')
  // A role belongs to an organisation, so its ID has to go along, even when the step is repeated.
  expect(demo.sent('UserRoleUpdate').at(-1)!.params.OrgID, 'the organisation of the role').toBe('1')
  await expect(top(phone)).toContainText('正常')
  await press(phone, '返回')
  await expect(row(phone, '吴桐')).toBeVisible()

  // A separate context has its own storage, so the colleague signs in while the administrator
  // stays signed in on the other page.
  const own = await browser.newContext({ baseURL })
  const his = await own.newPage()
  await enterAs(his, demo, '吴桐')
  await expect(his.locator('nav button')).toHaveText(['首页', '业务', '我的'])
  await button(his, '业务').tap()
  const tiles = top(his).locator('.tiles button')
  // A list of texts must be found in this order, but other tiles may stand between them. That is
  // why the next check names the tiles that must be absent.
  await expect(tiles).toContainText(['收银中心', '档案中心', '客户中心', '预约中心', '到店记录'])
  await expect(tiles.filter({ hasText: /会员中心|短信中心|库存/ })).toHaveCount(0)
  await own.close()
})

test("a colleague's decision about a new user isn't overwritten without a question", async ({ phone, demo }) => {
  const newcomer = demo.clinic.users.rows.find(({ LoginName }) => LoginName === 'newcomer')!
  await enterOn(phone, demo, 'app/setting/user_message', { fliter: { ID: newcomer.ID } })
  await expect(top(phone)).toContainText('未审核')
  await expect(row(phone, '审核信息')).toBeHidden()
  // Another administrator has approved the user in the meantime, so they can't be deleted any more.
  await press(phone, '删除')
  // The status changes while the question is on the screen. The page has to look again after the
  // confirmation, and then finds a user who can't be deleted.
  newcomer.Status = 1
  await button(phone, '确认').tap()
  await expect(row(phone, '审核信息')).toBeVisible()
  expect(demo.sent('UserDelete')).toEqual([])

  newcomer.Status = 0
  await press(phone, '设置')
  await expect(button(phone, '不通过')).toBeVisible()
  // The buttons were opened for status 0, but the row now says 2. Approving would overwrite a
  // refusal, so the page asks first, and taking one's own decision stores 1.
  newcomer.Status = 2
  await press(phone, '通过')
  await expect(phone.getByText('“当前状态”刚被他人修改')).toBeVisible()
  await button(phone, '用我的').tap()
  await expectSaved(demo, 'UserUpdate', { users: { ID: newcomer.ID, Status: 1 } })

  await row(phone, '审核信息').tap()
  // These are 16 Chinese characters, yet the limit of 30 refuses them, so each counts for more
  // than one: at two each they make 32. The missing start date is reported first, and this error
  // follows once a day is chosen.
  await fill(phone, '工号', '一二三四五六七八九十一二三四五六')
  await press(phone, '提交')
  await expect(phone.getByText('请输入正确上岗日期')).toBeVisible()
  await field(phone, '上岗日期').tap()
  // Taken once and used for both the day to tap and the date expected in the request, which have
  // different formats.
  const today = dayjs()
  await chooseDay(phone, today.format('M月D日'))
  await press(phone, '提交')
  await expect(phone.getByText('工号: 请最多输入30个字符或者为空')).toBeVisible()
  await fill(phone, '工号', 'A07')
  await field(phone, '员工类型').tap()
  await choose(phone, '管理员')
  await press(phone, '提交')
  await expectSaved(demo, 'UserUpdate', { users: { ID: newcomer.ID, UserType: 1, StartWorkDate: today.format('YYYY-MM-DD'), StuffCode: 'A07' } })
})

test("users can't lock themselves out", async ({ phone, demo }) => {
  demo.clinic.organisations.rows[0]!.DutyFunction = 1
  // With a start date, the form gets past its date check and reaches the rule about one's own
  // account.
  demo.clinic.users.rows[0]!.StartWorkDate = '2020-03-01'
  await enterOn(phone, demo, 'app/setting/user_message', { fliter: { ID: 1 } })
  await row(phone, '审核信息').tap()
  await field(phone, '仅限上班时间使用').tap()
  await press(phone, '提交')
  await expect(phone.getByText('您自己不可限制自己的使用时间 !')).toBeVisible()
  await press(phone, '返回')
  // The form has an unsaved change, so going back asks before it is dropped.
  await press(phone, '离开')
  await press(phone, '设置')
  await press(phone, '停用')
  await expect(phone.getByText('您自己不可禁用自己 !')).toBeVisible()
  expect(demo.sent('UserUpdate')).toEqual([])
})

test('a new user whom a colleague refuses meanwhile gets no roles', async ({ phone, demo }) => {
  const newcomer = demo.clinic.users.rows.find(({ LoginName }) => LoginName === 'newcomer')!
  // Opens the approval page directly, in the state it has after a user was added.
  await enterOn(phone, demo, 'app/setting/examineSetting', { fliter: { ID: newcomer.ID }, Action: 'add' })
  await top(phone).getByRole('checkbox', { name: '管理员' }).tap()
  // The refusal comes after the page was loaded. Taking the colleague's decision ends the approval
  // before the roles are sent.
  newcomer.Status = 2
  await press(phone, '确定')
  await button(phone, '用对方的').tap()
  await expect(title(phone)).toHaveText('用户信息')
  await expect(top(phone)).toContainText('审核未通过')
  await expect(button(phone, '删除')).toBeVisible()
  expect(demo.sent('UserRoleUpdate')).toEqual([])
})

test("a user's roles are removed one at a time, also on a slow connection", async ({ phone, demo }) => {
  const { userRoles } = demo.clinic
  // Together with the role 2 that the user already has, this makes three. The test removes 4 and
  // 5, and 2 must remain.
  for (const RoleID of [4, 5]) userRoles.add({ UserID: 3, OrgID: 1, RoleID })
  demo.clinic.users.find(3)!.OrgID = 2
  await enterOn(phone, demo, 'app/setting/user_message', { fliter: { ID: 3 } })
  await expect(row(phone, '角色')).toBeVisible()
  await expect(button(phone, '设置')).toHaveCount(0)
  await row(phone, '角色').tap()
  await expect(button(phone, '删除洽谈师')).toBeVisible()
  // Keeps the reply back until answer() is called, so the test can act while the first removal is
  // under way.
  const answer = demo.faults.hold('UserRoleUpdate')
  await press(phone, '删除前台')
  await button(phone, '确认').tap()
  await expect.poll(() => demo.sent('UserRoleUpdate').length).toBe(1)
  // Skips the check that the button can be tapped, because the page may block it during the
  // request.
  await button(phone, '删除洽谈师').tap({ force: true })
  // The absence of a dialog is true at once, even if one is about to open. Waiting for the page to
  // settle gives that check a meaning.
  await untilIdle(phone)
  await expect(button(phone, '确认')).toBeHidden()
  answer()
  await expect(button(phone, '删除前台')).toBeHidden()

  // Without a reply the page shows the stored state.
  demo.faults.loseAnswer('UserRoleUpdate')
  await press(phone, '删除洽谈师')
  await button(phone, '确认').tap()
  // The role was removed although no reply came, so its button has to go.
  await expect(button(phone, '删除洽谈师')).toBeHidden()
  expect(userRoles.rows.filter(({ UserID }) => UserID === 3).map(({ RoleID }) => RoleID)).toEqual([2])
})

test('the settings tab disappears when users remove their own last right to it', async ({ phone, demo }) => {
  // Gives the nurse the right personally. It is the right that the test then has her remove from
  // herself.
  demo.clinic.userRights.add({ UserID: 4, OrgID: 1, OperationID: idOf('User'), Held: 1 })
  await enterAs(phone, demo, 'nurse')
  await openTile(phone, '员工管理')
  await row(phone, '赵小燕').tap()
  await row(phone, '权限').tap()
  await row(phone, '设置').tap()
  await turn(phone, '员工管理', false)
  // Four pages were opened above the tab: the list, the user, the groups of rights and one group.
  for (let page = 0; page < 4; page++) await press(phone, '返回')
  await expect(phone.locator('nav button')).toHaveText(['首页', '业务', '我的'])
  // The tab from which she came is gone, so the app has to move to another one.
  await expect(button(phone, '首页')).toHaveAttribute('aria-current', 'page')
})

test('users can read their own roles and rights, but not change them', async ({ phone, demo }) => {
  await enterAs(phone, demo, 'doctor')
  await button(phone, '我的').tap()
  await phone.getByText('基本信息').tap()
  await expect(row(phone, '角色')).toBeVisible()
  await expect(top(phone).getByRole('button', { name: '设置' })).toBeHidden()
  await row(phone, '权限').tap()
  await row(phone, '档案管理').tap()
  await expect(toggle(phone, '技师')).toBeChecked()
  // The switch shows the right but doesn't react: after the page has settled, no question may have
  // opened.
  await toggle(phone, '技师').tap()
  await untilIdle(phone)
  await expect(button(phone, '确认')).toBeHidden()
})

test('a new clinic name, file number and receipt title show on the pages that use them', async ({ phone, demo }) => {
  const { clinic } = demo
  await enterAs(phone, demo)
  await openTile(phone, '单位设置')
  await fill(phone, '单位名称', '')
  await press(phone, '提交')
  await expect(phone.getByText('单位名称: 请输入最多100个字符，不可为空！')).toBeVisible()
  expect(demo.sent('AppSetupUpdate')).toEqual([])
  await fill(phone, '单位名称', '安和口腔旗舰院')
  // Unlike the name, the telephone number may be empty, and it is stored as an empty text.
  await fill(phone, '联系方式', '')
  await fill(phone, '个性化系统名称', '安和口腔旗舰系统')
  await press(phone, '提交')
  await expectSaved(demo, 'OrgUpdate', { organisations: { ID: 1, OrgName: '安和口腔旗舰院', Telephone: '' } })
  expect(clinic.appSetup.PersonalizedSystemName).toBe('安和口腔旗舰系统')
  await button(phone, '单位设置').tap()
  // An empty system name is filled in from the clinic's name, here '安和口腔旗舰院' followed by '信息管理系统'.
  await fill(phone, '个性化系统名称', '')
  await press(phone, '提交')
  await expect.poll(() => clinic.appSetup.PersonalizedSystemName).toBe('安和口腔旗舰院信息管理系统')

  await button(phone, '档案号设置').tap()
  await fill(phone, '客人累积编号类型数字位数', '4')
  // Five digits don't fit in the four set above, so saving is refused. '500' fits.
  await fill(phone, '客人累积编号类型当前数字', '12345')
  await press(phone, '保存')
  await expect(phone.getByText('编号当前数字: 不可以超过设定的位数！')).toBeVisible()
  await fill(phone, '客人累积编号类型当前数字', '500')
  await press(phone, '保存')
  await expectSaved(demo, 'OrgUpdate', { organisations: { ID: 1, DocumentCodeNum: 4, CurrentDocumentCode: '500' } })
  await button(phone, '档案号设置').tap()
  await fill(phone, '档案号前缀', 'QJ')
  await press(phone, '保存')
  await expectSaved(demo, 'OrgUpdate', { organisations: { ID: 1, ExDocumentCode: 'QJ' } })
  // The next file number isn't sent, because a guest may register at the same time.
  const { params } = demo.sent('OrgUpdate').at(-1)!
  // A request without changes to the number leaves it out, while the unchanged name is still sent.
  expect([params.CurrentDocumentCode, params.OrgName]).toEqual([undefined, '安和口腔旗舰院'])

  await button(phone, '首页').tap()
  await expect(button(phone, '安和口腔旗舰院')).toBeVisible()
  await openTile(phone, '客户中心', '业务')
  await press(phone, '添加客人')
  await fill(phone, '姓名', '新来的')
  await fill(phone, '手机/电话', '13911112222')
  await press(phone, '提交')
  // The prefix QJ, then the number after 500, filled up to four digits: 0501.
  await expect(top(phone).getByPlaceholder('请输入档案号')).toHaveValue('QJ0501')

  // Any paid sheet with an amount above zero will do, since the test needs a receipt to print.
  const { ID } = clinic.fees.rows.find(({ PayFlag, PayMoney }) => PayFlag === 3 && PayMoney > 0)!
  await startOn(phone, 'app/print/receipt', { receipt: 'fee', fliter: { ID } })
  await press(phone, '打印设置')
  await fill(phone, '收据标题', '安和口腔结算单')
  await field(phone, 'PC端收据打印格式').tap()
  await choose(phone, 'A5纸')
  demo.faults.refuse('PrintSetupUpdate', '002', '系统繁忙')
  await press(phone, '提交')
  await expect(phone.getByText('系统繁忙')).toBeVisible()
  demo.faults.clear()
  // After the refusal the form still holds what was entered, so sending it again is enough.
  await press(phone, '提交')
  await expect(top(phone)).toContainText('安和口腔结算单')
  await expectSaved(demo, 'PrintSetupUpdate', { printSetups: { ID: 1, ReceiptTitle: '安和口腔结算单', ReceiptStyle: 0 } })
})

test("the settings for reopening sheets and for assistants' pay take effect on other pages", async ({ phone, demo }) => {
  // Picks the last sheet that is paid, has an amount and passes the other two filters. It is
  // opened at the very end, after the settings have changed.
  const { ID } = demo.clinic.fees.rows.findLast(({ PayFlag, PayMoney, PayIO, FeeSheetType }) => PayFlag === 3 && PayMoney > 0 && !PayIO && FeeSheetType < 2)!
  await enterAs(phone, demo)
  await openTile(phone, '数据控制')
  await field(phone, '数据可取消操作时效 (天数)').tap()
  await top(phone).getByRole('textbox').fill('0')
  await press(phone, '确定')
  // With zero days, the paid sheet below can still be refunded, but its payment can't be cancelled
  // any more.
  await expectSaved(demo, 'OrgUpdate', { organisations: { ID: 1, CancelPayDays: 0 } })
  // The number of days appears once automatic messages are switched on, which the next tap does.
  await expect(field(phone, '提前发送预约短信天数')).toBeHidden()
  await field(phone, '自动发送预约成功短信').tap()
  await field(phone, '提前发送预约短信天数').tap()
  await choose(phone, '提前三天')
  await expectSaved(demo, 'OrgUpdate', { organisations: { ID: 1, DaysBeforePredateMessage: 3 } })
  await press(phone, '返回')

  await expect(button(phone, '绩效项目')).toBeVisible()
  await button(phone, '提成和积分').tap()
  await press(phone, /^预付费销售提成/)
  // Lies between 0 and 1, but has three decimals where two are allowed.
  await top(phone).getByRole('textbox').fill('0.555')
  await press(phone, '确定')
  await expect(phone.getByText('请输入0.00~1.00之间的小数，不可为空')).toBeVisible()
  await top(phone).getByRole('textbox').fill('0.05')
  await press(phone, '确定')
  await expect(button(phone, /^预付费销售提成/)).toContainText('0.05')
  await press(phone, /会员推荐积分/)
  await fill(phone, '积分值', '12.5')
  await press(phone, '提交')
  await expect(button(phone, /^【启用】会员推荐积分/)).toContainText('12.5')
  await press(phone, /^收费项目提成方法/)
  await top(phone).getByText('按总比例固定提成', { exact: true }).tap()
  // Leaving with an unsaved choice brings up a question. Going on with the form must keep the
  // choice, because it is saved without being made again.
  await press(phone, '返回')
  await button(phone, '继续填写').tap()
  await press(phone, '保存')
  await expect(button(phone, /^收费项目提成方法/)).toContainText('按总比例固定提成')
  await press(phone, /^辅助人员收入计算方法/)
  await field(phone, '辅助人员收入计算方法').tap()
  await choose(phone, '不计算')
  await press(phone, '提交')
  await expectSaved(demo, 'SettingUpdate', { businessSettings: { ID: 1, Assessment: 0 } })
  await press(phone, '返回')
  // Assistants' pay is no longer calculated, so the tile for it disappears. It was visible before
  // the change.
  await expect(button(phone, '绩效项目')).toBeHidden()

  await startOn(phone, 'app/defaultlogics/FeePay_over', { fliter: { ID } })
  await expect(button(phone, '退费')).toBeVisible()
  await expect(button(phone, '取消结账')).toBeHidden()
})
