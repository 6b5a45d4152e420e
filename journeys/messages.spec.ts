/*
 * Covers sending, scheduling and templates of SMS, and the account that pays for them. Tests write
 * on the page and then compare the message, template and account rows in `demo.clinic`. Several of
 * them lose a reply after the work was done: if the app can still read the data it settles the
 * matter itself, otherwise it warns, keeps the entry and asks at the next attempt. Message and
 * balance counts then prove that nothing was booked twice.
 */
import dayjs from 'dayjs'
import { enterOn, startOn } from './support/opener'
import { expectSaved } from './support/saves'
import { chooseDay, expectRows, field, onTop, openTile, press, row, title, top } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test } from './support/test'

test("an SMS is sent to today's guests or scheduled, but not while a number is invalid", async ({ phone, demo }) => {
  const { clinic } = demo
  const day = dayjs().format('YYYY-MM-DD')
  for (const PatientID of [1, 2, 3]) clinic.visits.add({ PatientID, DoctorID: 2, Createtime: `${day} 09:00:00` })
  // Dated yesterday, so the list shown after sending has to leave it out.
  clinic.messages.add({ Detail: '昨天说过', Createtime: `${dayjs().subtract(1, 'day').format('YYYY-MM-DD')} 09:00:00` })
  const mobiles = [3, 2, 1].map((ID) => clinic.patients.find(ID)!.Mobile)
  // A guest without a visit today, whose number mustn't be offered among today's guests.
  const stranger = clinic.patients.rows.find(({ ID }) => !clinic.visits.rows.some((visit) => visit.PatientID === ID && visit.Createtime.startsWith(day)))!
  const text = top(phone).locator('textarea').first()
  const numbers = top(phone).locator('textarea').last()
  await enterAs(phone, demo)
  await openTile(phone, '短信中心', '业务')
  await expect(top(phone)).toContainText('余额：￥1280')

  await press(phone, '发送短信')
  await press(phone, '短信范文')
  await expectRows(phone, { shown: ['您的复诊时间到了'], hidden: ['就诊提醒'] })
  await row(phone, '您的复诊时间到了').tap()
  await expect(text).toHaveValue(/复诊时间到了/)
  await press(phone, '号码选取')
  await press(phone, '确定')
  await expectRows(phone, { shown: mobiles, hidden: [stranger.Mobile] })
  for (const mobile of mobiles) await row(phone, mobile).first().tap()
  await press(phone, '确定')
  // A pattern matches part of the value, as the field holds the other numbers too.
  await expect(numbers).toHaveValue(new RegExp(mobiles[0]!))

  // Mixes separators, repeats the first number and ends with one that is too short. The single bad
  // number has to stop the whole message, so no request may go out.
  await numbers.fill(`${mobiles.join(', ')}, ${mobiles[0]},12345`)
  await press(phone, '发送短信')
  await expect(phone.getByText('以下号码格式有误')).toContainText('12345')
  expect(demo.sent('MessageRecordNew')).toEqual([])
  await phone.getByRole('button', { name: '确定' }).last().tap()
  await numbers.fill(mobiles.join(', '))
  await press(phone, '发送短信')
  // Spaces after the commas are removed before saving. Three messages cost 0.3: 1280 − 0.3 =
  // 1279.7. The cast just satisfies the type, since a matcher stands where a string is expected.
  await expectSaved(demo, 'MessageRecordNew', {
    messages: { ObjectMobile: mobiles.join(','), Detail: '您好，您的复诊时间到了，请提前与我们预约。', SendTime: expect.any(String) as never },
    messageAccounts: { ID: 1, balance: 1279.7 },
  })
  await expectRows(phone, { shown: ['复诊时间到了'], hidden: ['昨天说过'] })
  await expect(top(phone)).toContainText('余额：￥1279.7')

  await press(phone, '发送短信')
  await text.fill('明天见')
  await numbers.fill(mobiles[0]!)
  await field(phone, '定时发送短信').tap()
  // Scheduling without a time has to be refused, not sent at once.
  await press(phone, '发送短信')
  await expect(phone.getByText('请选择定时发送时间!')).toBeVisible()
  await onTop(phone, /^发送时间/).tap()
  const tomorrow = dayjs().add(1, 'day')
  await chooseDay(phone, tomorrow.format('M月D日'))
  await button(phone, '确定').last().tap()
  await expect(onTop(phone, /^发送时间/)).toContainText(tomorrow.format('YYYY-MM-DD'))
  // The list can still be read, so the app finds the message itself. One row means that it wasn't
  // sent a second time.
  demo.faults.loseAnswer('MessageRecordNew')
  await press(phone, '发送短信')
  await expect(row(phone, '明天见')).toContainText(tomorrow.format('YYYY-MM-DD'))
  expect(clinic.messages.rows.filter(({ Detail }) => Detail === '明天见')).toHaveLength(1)
})

test('after a lost reply, an SMS is only sent again if the user wants that, even to further numbers', async ({ phone, demo }) => {
  const page = 'app/otherlogics/Message_send'
  const numbers = top(phone).locator('textarea').last()
  await enterOn(phone, demo, page)
  await top(phone).locator('textarea').first().fill('明天停诊')
  await numbers.fill('13800001001,13800001002')
  // The message goes out, but both its reply and the list that could prove it are cut off, so the
  // outcome stays open.
  demo.faults.loseAnswer('MessageRecordNew')
  demo.faults.unreachable('MessageRecordList')
  await press(phone, '发送短信')
  await expect(phone.getByText('还不知道刚才的操作是否成功')).toBeVisible()
  demo.faults.clear()
  await startOn(phone, page)
  await expect(numbers).toHaveValue('13800001001,13800001002')
  // A third number makes this a different message, yet the first two would receive the text again.
  // The app therefore has to ask and name them.
  await numbers.fill('13800001001,13800001002,13800001003')
  await press(phone, '发送短信')
  await expect(phone.getByText('上次网络中断前提交的已经成功')).toContainText('13800001001,13800001002')
  await button(phone, '不提交').tap()
  await numbers.fill('13800001003')
  await press(phone, '发送短信')
  await expect(phone.getByText('发送成功!')).toBeVisible()
  expect(demo.clinic.messages.rows.map(({ ObjectMobile }) => ObjectMobile)).toEqual(['13800001001,13800001002', '13800001003'])
})

test('a reminder is restored for its own appointment, not for the next one', async ({ phone, demo }) => {
  // The two reminders go to the same number and differ just in the hour, so the draft has to be
  // tied to the prepared text, not to the recipient.
  const about = (Message_Content: string) => ['app/otherlogics/Message_send', { Message_defaults: { Message_Content, Phone_Mobile: '13800001001' } }] as const
  await enterOn(phone, demo, ...about('您预约了周五09:00'))
  const text = top(phone).locator('textarea').first()
  await text.fill('您预约了周五09:00，请带片子')
  await startOn(phone, ...about('您预约了周五15:00'))
  await expect(text).toHaveValue('您预约了周五15:00')
  await startOn(phone, ...about('您预约了周五09:00'))
  await expect(text).toHaveValue('您预约了周五09:00，请带片子')
})

test('SMS templates are kept in classes, and the SMS account never shows its password', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openTile(phone, '短信中心', '业务')
  await press(phone, '短信设置')
  await press(phone, '添加')
  await phone.getByPlaceholder('请填写').fill('种植提醒')
  await button(phone, '确定').last().tap()
  await row(phone, '种植提醒').tap()
  await expect(top(phone)).toContainText('无子分类')
  await press(phone, '添加')
  await field(phone, '短信内容').tap()
  await top(phone).locator('textarea').fill('请按时复查种植牙')
  await press(phone, '确定')
  await expect(row(phone, '请按时复查种植牙')).toBeVisible()

  await press(phone, '添加')
  // Turns the new entry into a class instead of a text, inside the class that is open.
  await field(phone, '短信分类').tap()
  await top(phone).getByRole('textbox').fill('术后')
  await press(phone, '确定')
  await row(phone, '术后').tap()
  await press(phone, '重命名')
  await phone.getByPlaceholder('请填写').fill('术后护理')
  await button(phone, '确定').last().tap()
  await expect(top(phone)).toContainText('术后护理')
  // Classes and texts share one table, with the class name in `Content`. The newest row is the
  // class just added.
  await expectSaved(demo, 'MessageTapleUpdate', { messageTemplates: { ID: demo.clinic.messageTemplates.rows.at(-1)!.ID, Content: '术后护理' } })
  await press(phone, '返回')
  await expectRows(phone, { shown: ['术后护理', '请按时复查种植牙'], hidden: [] })
  await row(phone, '术后护理').tap()
  await press(phone, '删除')
  // The deletion is carried out without a reply, and the app still has to report success.
  demo.faults.loseAnswer('MessageTapleDelete')
  await button(phone, '确认').last().tap()
  await expect(phone.getByText('删除成功!')).toBeVisible()
  await expectRows(phone, { shown: ['请按时复查种植牙'], hidden: ['术后护理'] })

  await press(phone, '重命名')
  await phone.getByPlaceholder('请填写').fill('种植')
  await button(phone, '确定').last().tap()
  await expect(top(phone)).toContainText('种植')
  await press(phone, '返回')
  await expectRows(phone, { shown: ['种植'], hidden: ['种植提醒'] })
  await press(phone, '返回')
  await press(phone, '返回')

  // Even if the account can't be read, the page has to offer the way to its settings. The fault is
  // cleared before those are opened.
  demo.faults.refuse('MessageSettingInfo', '002', '系统繁忙')
  await openTile(phone, '短信设置')
  await expect(onTop(phone, '设置')).toBeVisible()
  demo.faults.clear()
  await press(phone, '设置')
  await expect(title(phone)).toHaveText('短信账户设置')
  await expect(phone.getByLabel('短信密码')).toHaveValue('')
  await phone.getByLabel('短信账号').fill('anhe_new')
  await press(phone, '提交')
  await expect(top(phone)).toContainText('anhe_new')
  // The password field was left blank, and the stored password has to survive that.
  await expectSaved(demo, 'MessageSettingUpdate', { messageAccounts: { ID: 1, MessageUser: 'anhe_new', MessagePassword: 'anhe_2024' } })

  // With no account left, the same button has to lead to creating one.
  demo.clinic.messageAccounts.remove(1)
  await press(phone, '返回')
  await button(phone, '短信设置').tap()
  await expect(title(phone)).toHaveText('新建短信账户')
})

test('an SMS recharge without a reply is found even if messages were paid from it since, and counts once', async ({ phone, demo }) => {
  const account = demo.clinic.messageAccounts.rows[0]!
  // A copied number, which stays the same while `account.balance` moves.
  const before = account.balance
  const open = ['app/setting/Message_recharge'] as const
  await enterOn(phone, demo, ...open)
  await phone.getByLabel('充值金额').fill('100')
  // The recharge is booked, but the replies to both the update and the check are lost, so the app
  // can't confirm it.
  demo.faults.loseAnswer('MessageSettingUpdate', 'MessageSettingInfo')
  await press(phone, '充值')
  await expect(phone.getByText('还不知道刚才的操作是否成功')).toBeVisible()
  demo.faults.clear()
  // Spends more than the recharge brought: before + 100 − 120 = before − 20. The balance is now
  // lower than at the start, so a simple comparison would suggest that the recharge failed.
  account.balance -= 120

  await startOn(phone, ...open)
  await phone.getByLabel('充值金额').fill('100')
  await press(phone, '充值')
  await expect(phone.getByText(`现在余额：${before - 20}元`)).toBeVisible()
  // The user sees the current balance and says that the money has arrived. Nothing is sent again;
  // a second booking would end at before + 80.
  await press(phone, '已到账')
  await press(phone, '不提交')
  await expect(phone.getByText('充值成功')).toBeVisible()
  expect(account.balance).toBe(before - 20)
})
