/*
 * Follows the money, rights and records of clinic members through the member pages, the cash desk
 * and the SMS form. The balance tests are chains: each expected figure builds on the one before,
 * so changing an amount or the order of steps shifts all later figures. Tests change rows in
 * `demo.clinic` behind the open page to play colleagues, and use `demo.faults` to refuse, delay or
 * lose replies. What counts in the end is the number of booked movements and the live member row,
 * not just the message on the page.
 */
import type { Page } from '@playwright/test'
import { rightRecords } from '../records/right-groups'
import { amount, chooseItems } from './support/fees'
import { enterOn, startOn } from './support/opener'
import { expectSaved } from './support/saves'
import { expectRows, field, onTop, openTile, press, row, top, write } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test } from './support/test'

/**
 * Takes the last match, as other 确认 buttons may come earlier in the document.
 */
const confirm = (phone: Page) => button(phone, '确认').last().tap()
const titled = (phone: Page, title: string) => expect(top(phone).getByRole('heading', { name: title, exact: true })).toBeVisible()
/**
 * Waiting for the title first also proves that the app has returned to the member page. The text
 * is compared as a whole, so an expected 0 isn't met by 1050, and amounts are written without
 * trailing zeros.
 */
const balance = async (phone: Page, money: string) => {
  await titled(phone, '会员信息')
  await expect(top(phone).locator('.head-figure p')).toHaveText(`现有预付费￥${money}`)
}

test("a member's balance is right after recharges, payments, card sales and refunds", async ({ phone, demo }) => {
  // Triples the time limit, as this one test walks through the whole life of a balance.
  test.slow()
  const guest = demo.clinic.patients.rows.find(({ PatientName }) => PatientName === '白露')!
  await enterAs(phone, demo)
  await openTile(phone, '会员中心', '业务')
  await onTop(phone, '添加').tap()
  await phone.getByPlaceholder('请输入会员姓名').fill('白露妈妈')
  await phone.getByPlaceholder('请输入手机号码').fill('13700009001')
  await onTop(phone, '提交').tap()
  await row(phone, '白露妈妈').tap()
  await balance(phone, '0')
  await expect(top(phone).getByText('无关联客人')).toBeVisible()

  await onTop(phone, '设置').tap()
  await onTop(phone, '添加关联客人').tap()
  // Binding with no guest chosen has to be refused before the real choice is made.
  await onTop(phone, '绑定').tap()
  await expect(phone.getByText('您还没有选择客人')).toBeVisible()
  await amount(phone, '请选择客人').tap()
  await top(phone).getByRole('tab', { name: '查询客人' }).tap()
  // The phone number picks out the guest, so the row tapped next doesn't depend on names. `last()`
  // passes over earlier fields whose placeholder also mentions a name.
  await phone.getByPlaceholder(/姓名/).last().fill(guest.Mobile)
  await row(phone, guest.Mobile).tap()
  await onTop(phone, '绑定').tap()
  await confirm(phone)
  await expect(onTop(phone, '解绑白露')).toBeVisible()
  await onTop(phone, '返回').tap()
  await expect(onTop(phone, /^白露/)).toBeVisible()

  // 1000 with a bonus of 50 and a discount of 5 %. The price has just been changed.
  const silver = demo.clinic.prepayTypes.rows.find(({ PrepayTypeName }) => PrepayTypeName === '银卡会员')!
  silver.PrepayMoney = 900
  await onTop(phone, '充值').tap()
  await expectRows(phone, { shown: ['银卡会员'], hidden: ['开业特惠'] })
  // The list was loaded while the price was 900. The limit of 1000 further down shows that the
  // next page works with the current price, not with the one from the list.
  silver.PrepayMoney = 1000
  await row(phone, '银卡会员').tap()
  // One cent above the price is refused, the exact price is accepted.
  await phone.getByLabel('付款金额').fill('1000.01')
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('付款金额不能大于￥1000！')).toBeVisible()
  await phone.getByLabel('付款金额').fill('1000')
  await onTop(phone, '提交').tap()
  // 0 + 1000 paid + 50 bonus = 1050.
  await balance(phone, '1050')
  await expect(amount(phone, '折扣')).toHaveText('折扣 (%)95')

  await onTop(phone, '购买优惠卡').tap()
  await expect(field(phone, '洁牙年卡')).toBeVisible()
  await onTop(phone, '提交').tap()
  // Buying the card leaves the balance alone; it isn't paid from the prepaid money.
  await balance(phone, '1050')

  // The sheet of 198 with a discount of 5 % is paid from the balance.
  const centre = async (way: string) => {
    await startOn(phone, 'app/main')
    await openTile(phone, '收银中心', '业务')
    await onTop(phone, '新增收费').tap()
    await button(phone, way).tap()
    await titled(phone, '查询客人')
    await top(phone).getByRole('tab', { name: '查询客人' }).tap()
    await phone.getByPlaceholder(/姓名/).last().fill(guest.Mobile)
    // Today's visits come first.
    await row(phone, guest.Mobile).last().tap()
  }
  // Opens the newest member, which is the one created above as long as nobody adds another in
  // between.
  const openMember = async () => {
    await startOn(phone, 'app/otherlogics/Customer_info', { fliter: { ID: demo.clinic.members.rows.at(-1)!.ID } })
  }
  await centre('到店收费')
  await onTop(phone, '提交').tap()
  await chooseItems(phone, '超声洁牙')
  await onTop(phone, '提交').tap()
  await onTop(phone, '结账支付').tap()
  // 198 × 0.95 = 188.1, and 1050 − 188.1 leaves the 861.9 expected on the member page.
  await expect(amount(phone, '预付费')).toContainText('188.1')
  await onTop(phone, '完成支付').tap()
  await titled(phone, '收费单详情（已结账）')
  await openMember()
  await balance(phone, '861.9')

  await centre('使用优惠卡')
  await row(phone, '可用4次').tap()
  await button(phone, /^牙周护理 陈思远/).tap()
  await onTop(phone, '提交').tap()
  await onTop(phone, '提交').tap()
  await onTop(phone, '确定使用').tap()
  await confirm(phone)
  await titled(phone, '优惠卡收费单详情（已结账）')
  // The title has been awaited, so the sheet exists by now. It has to be of the card kind and
  // belong to the newest visit.
  expect(demo.clinic.fees.rows.at(-1)).toMatchObject({ FeeSheetType: 2, ServerRecordID: demo.clinic.visits.rows.at(-1)!.ID })
  // Some members have no number.
  demo.clinic.members.rows.at(-1)!.CustomerCode = ''
  await openMember()
  // Using the card costs one of its four uses and nothing from the balance.
  await balance(phone, '861.9')

  // Three of four uses are left, and their price is refunded.
  await onTop(phone, '购买记录').tap()
  await expect(row(phone, '洁牙年卡')).toContainText('3/4次')
  await row(phone, '洁牙年卡').tap()
  await onTop(phone, '退卡').tap()
  // 373.50 for three uses is 124.50 each. The input shows two decimals, the list below drops the
  // trailing zero.
  await expect(top(phone).getByLabel('退卡金额')).toHaveValue('373.50')
  await phone.getByPlaceholder('填写退卡原因').fill('搬家')
  await onTop(phone, '确认退卡').tap()
  await expect(row(phone, '【退】洁牙年卡')).toContainText('退: 373.5元')
  await onTop(phone, '返回').tap()

  await onTop(phone, '退会员费').tap()
  // One cent more than the balance. The refusal comes after the confirmation, so the question has
  // to be answered first.
  await phone.getByLabel('退费金额').fill('861.91')
  await onTop(phone, '退费').tap()
  await confirm(phone)
  await expect(phone.getByText('退费金额不可大于账户余额！')).toBeVisible()
  await phone.getByLabel('退费金额').fill('861.9')
  await onTop(phone, '退费').tap()
  await confirm(phone)
  await balance(phone, '0')
  // Paying out the whole balance also ends the member's discount.
  await expect(amount(phone, '折扣')).toContainText('无折扣')

  // The refund is cancelled, and the balance is restored once.
  await onTop(phone, '充值记录').tap()
  await row(phone, '会员退费').tap()
  await onTop(phone, '取消退费').tap()
  await confirm(phone)
  // Opened a second time to see that the cancelled refund offers no further cancellation. A double
  // booking would give 861.9 + 861.9 = 1723.8 instead of 861.9.
  await row(phone, '会员退费').tap()
  await expect(top(phone).getByText('本次退费已取消！')).toBeVisible()
  await expect(onTop(phone, '取消退费')).toBeHidden()
  await onTop(phone, '返回').tap()
  await onTop(phone, '返回').tap()
  await balance(phone, '861.9')
})

test("a lost reply or a second tap doesn't book a recharge or a refund twice", async ({ phone, demo }) => {
  // `Object.assign` returns the row itself, so `member.Balance` shows later bookings and can be
  // changed to play another user.
  const member = Object.assign(demo.clinic.members.rows[0]!, { Balance: 1000 })
  // Counts this member's bookings made since the test began. It reads `last`, which is declared on
  // the next line, so it mustn't be called before that.
  const movements = () => demo.clinic.prepaySales.rows.filter(({ CustomerID, ID }) => CustomerID === member.ID && ID > last).length
  const last = demo.clinic.prepaySales.rows.at(-1)!.ID
  await enterOn(phone, demo, 'app/otherlogics/Customer_info', { fliter: { ID: member.ID } })
  await balance(phone, '1000')

  await onTop(phone, '充值').tap()
  await row(phone, '自定义充值').tap()
  await button(phone, '充值').last().tap()
  await expect(phone.getByText('充值金额: 请输入')).toBeVisible()
  // The page turns 88 into a factor of 0.88. The 200 is just the offer's amount: what is booked is
  // the 180 paid plus the 20.5 bonus.
  await phone.getByLabel('充值金额').fill('200')
  await phone.getByLabel('收费折扣').fill('88')
  await phone.getByLabel('赠送金额').fill('20.5')
  await button(phone, '充值').last().tap()

  // After a refusal the entries stay.
  await phone.getByLabel('付款金额').fill('180')
  demo.faults.refuse('PrepaySaleNew', '002', '系统正在结算')
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('系统正在结算')).toBeVisible()
  await expect(phone.getByLabel('付款金额')).toHaveValue('180')
  demo.faults.clear()

  // The request never arrives, so nothing is saved, even if the member pays elsewhere in the meantime.
  const sent = demo.sent('PrepaySaleNew').length
  demo.faults.unreachable('PrepaySaleNew')
  // Holds the request until `cutOff()` is called. Waiting until it has been sent makes sure the
  // other booking falls between the start and the failure.
  const cutOff = demo.faults.hold('PrepaySaleNew')
  await onTop(phone, '提交').tap()
  await expect.poll(() => demo.sent('PrepaySaleNew').length).toBe(sent + 1)
  // Same member, but another amount and user. The app mustn't take this row for its own recharge
  // and report success.
  const elsewhere = demo.clinic.prepaySales.add({ CustomerID: member.ID, PrepayMoney: 50, OriginalPrepayMoney: 50, CreateUser: 2 })
  cutOff()
  await expect(phone.getByText('刚才的操作没有成功，请重试')).toBeVisible()
  demo.faults.clear()
  // Taken out again so that it doesn't count as a movement; none may be left from the failed
  // attempt.
  demo.clinic.prepaySales.remove(elsewhere.ID)
  expect(movements()).toBe(0)

  // The reply is lost after a slow request. The recharge counts once.
  demo.faults.loseAnswer('PrepaySaleNew')
  const answer = demo.faults.hold('PrepaySaleList')
  await onTop(phone, '提交').tap()
  // `force` skips Playwright's check that the button can be tapped, so the tap is made even while
  // the button is blocked.
  await top(phone).locator('.page-footer button').tap({ force: true })
  await phone.goBack()
  await expect(phone.getByText('正在提交，请稍候')).toBeVisible()
  answer()
  // 1000 + 180 + 20.5 = 1200.5. A recharge booked twice would show 1401.
  await balance(phone, '1200.5')
  demo.faults.clear()
  expect(movements()).toBe(1)
  // The paid amount and the bonus are kept apart: 180 goes into the total paid, 20.5 into the
  // total given. Discount and type of the member follow the new recharge.
  await expectSaved(demo, 'PrepaySaleNew', {
    prepaySales: { CustomerID: member.ID, PrepayMoney: 180, OriginalPrepayMoney: 180, FreeMoney: 20.5, PrepayDiscount: 0.88, PrepayTypeOld: 1, PayMoneyPerson: '张伟' },
    members: { ID: member.ID, Balance: 1200.5, PrepayMoneyTotal: 1180, SendMoneyTotal: 70.5, Discount: 0.88, PrepayType: 0 },
  })

  // The member has paid from the balance since the page was opened.
  await onTop(phone, '退会员费').tap()
  await phone.getByLabel('退费金额').fill('1200.5')
  // Changed behind the open page. The first attempt stops because the balance shown is outdated,
  // the second because 1200.5 is more than 1200. Neither may book anything.
  member.Balance = 1200
  await onTop(phone, '退费').tap()
  await confirm(phone)
  await expect(phone.getByText('账户余额有变化，请核对后重试')).toBeVisible()
  await expect(amount(phone, '账户余额')).toContainText('1200元')
  await onTop(phone, '退费').tap()
  await confirm(phone)
  await expect(phone.getByText('退费金额不可大于账户余额！')).toBeVisible()
  await phone.getByLabel('退费金额').fill('100')
  await write(phone, field(phone, '备注'), '搬去外地')
  // The list stays reachable this time, so the app can find the refund itself and go on. 1200 −
  // 100 = 1100, with two movements in all.
  demo.faults.loseAnswer('PrepaySaleNew')
  await onTop(phone, '退费').tap()
  await confirm(phone)
  await balance(phone, '1100')
  demo.faults.clear()
  expect(movements()).toBe(2)
  expect(demo.clinic.prepaySales.rows.at(-1)).toMatchObject({ PrepayIO: 2, PrepayMoney: 100, Note: '搬去外地' })

  // The corrected recharge: 185 paid, no bonus.
  await onTop(phone, '充值记录').tap()
  await row(phone, '充值 ￥180').tap()
  await onTop(phone, '编辑').tap()
  await phone.getByLabel('付款金额').fill('185')
  // An emptied bonus counts as zero.
  await phone.getByLabel('赠送金额').fill('')
  await onTop(phone, '提交').tap()
  await row(phone, '充值 ￥185').tap()
  // The old recharge is taken back in full before the new one counts: 1100 − 200.5 + 185 = 1084.5.
  expect(member.Balance).toBe(1084.5)

  // Somebody else has cancelled the recharge in the meantime.
  await onTop(phone, '取消充值').tap()
  // Spaces alone don't count as a reason.
  await phone.getByPlaceholder('请输入取消充值原因').fill('  ')
  await onTop(phone, '取消充值').tap()
  await expect(phone.getByText('请输入内容，不可为空！')).toBeVisible()
  await phone.getByPlaceholder('请输入取消充值原因').fill('金额有误')
  // Found by its corrected amount, so this has to come after the edit. It's the live row, changed
  // below to play a colleague.
  const recharge = demo.clinic.prepaySales.rows.find(({ OriginalPrepayMoney }) => OriginalPrepayMoney === 185)!
  // First another amount, then a mark that the recharge is already cancelled. Both have to be
  // noticed before anything is sent, which the check on `ReturnPrepayID` confirms.
  recharge.OriginalPrepayMoney = 190
  await onTop(phone, '取消充值').tap()
  await expect(phone.getByText('金额刚刚有变化，请核对后重试')).toBeVisible()
  recharge.OriginalPrepayMoney = 185
  recharge.ReturnID = 99
  await onTop(phone, '取消充值').tap()
  await expect(phone.getByText('该记录已取消，不能重复取消！')).toBeVisible()
  expect(demo.sent('PrepaySaleNew').filter(({ params }) => params.ReturnPrepayID)).toHaveLength(0)
  // With the row back as it was, the same tap goes through, and the reason typed earlier is still
  // there. 1084.5 − 185 = 899.5.
  recharge.ReturnID = 0
  await onTop(phone, '取消充值').tap()
  await titled(phone, '预付费充值记录')
  await onTop(phone, '返回').tap()
  await balance(phone, '899.5')

  // A withdrawn right is gone when the next member opens, without a new sign-in.
  const refunds = rightRecords.find(({ OperationCode }) => OperationCode === 'FeeRetund')!
  demo.clinic.userRights.add({ UserID: 1, OrgID: 1, OperationID: refunds.ID, Held: 0 })
  // Opens the page again until the button is gone, as the change may not show at the first
  // opening. The balance is checked first, because a page that hasn't loaded would hide the button
  // too. The short limit ends a failed round quickly.
  await expect(async () => {
    await startOn(phone, 'app/otherlogics/Customer_info', { fliter: { ID: member.ID } })
    await balance(phone, '899.5')
    await expect(onTop(phone, '退会员费')).toBeHidden({ timeout: 1000 })
  }).toPass()
})

test("members' phone numbers are masked for users without the right, and kept in edited records", async ({ phone, demo }) => {
  const { ID: OperationID } = rightRecords.find(({ OperationCode }) => OperationCode === 'ViewMobile')!
  // Withdrawn before the sign-in, so every page below is opened without the right.
  demo.clinic.userRights.add({ UserID: 1, OrgID: 1, OperationID, Held: 0 })
  // Card, member and recharge all belong together, so one number can be looked for on each page.
  const card = demo.clinic.cards.rows[0]!
  const { ID, Mobile } = demo.clinic.members.find(card.CustomerID)!
  const recharge = demo.clinic.prepaySales.rows.find(({ CustomerID }) => CustomerID === ID)!
  await enterAs(phone, demo)
  for (const [url, extras] of [
    ['app/otherlogics/Customer_info', { fliter: { ID } }],
    ['app/otherlogics/preferInfo', { fliter: { ID: card.ID } }],
    ['app/otherlogics/PrepaySale_info', { fliter: { ID: recharge.ID } }],
    ['app/common/comm_Customerselect', {}],
    ['app/common/comm_info', { screen: 'otherlogics.Customer.Customer_message', fliter: { ID } }],
  ] as const) {
    await startOn(phone, url, extras)
    // Looks for the form 138****1001: three digits, four stars, four digits. It has to be visible
    // before the next line, which an empty page would pass as well. The URL names the page that
    // failed.
    await expect(top(phone).getByText(/\d{3}\*{4}\d{4}/).first(), url).toBeVisible()
    await expect(top(phone), url).not.toContainText(Mobile)
  }
  // Goes on with the edit form, the last page of the loop, so that entry has to stay at the end.
  await write(phone, field(phone, '备注'), '常客')
  await press(phone, '提交')
  await expectSaved(demo, 'CustomerUpdate', { members: { ID, Note: '常客' } })

  // Some servers don't mask guests' numbers. The app still recognises a guest who is the member.
  const guest = demo.clinic.patients.add({ PatientName: demo.clinic.members.find(ID)!.CustomerName, Mobile, CustomerID: ID })
  // Lets the real request through and replaces just the number in its reply. The app then holds
  // the guest's full number beside a masked one of the member, and still has to see that they
  // match.
  await phone.route('**/PatientInfo*', async (route) => {
    const reply = await route.fetch()
    const { data, ...rest } = await reply.json()
    await route.fulfill({ json: { ...rest, data: { ...data, Mobile } } })
  })
  await startOn(phone, 'app/defaultlogics/Patient_and_Customer', { fliter: { ID: guest.ID } })
  await expect(onTop(phone, '关联其他会员')).toBeVisible()
  // Checked after the other button is visible, so the page has been drawn by then.
  await expect(onTop(phone, '建立本人会员')).toHaveCount(0)
})

test('the user reads how many of the members found get an SMS before it is sent', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openTile(phone, '会员中心', '业务')
  await titled(phone, '今日会员')
  await expect(phone.getByText('记录数: 1')).toBeVisible()

  await onTop(phone, '查询').tap()
  await field(phone, '查询类型').tap()
  await phone.getByText('按积分查询').tap()
  await phone.getByLabel('积分最小值').fill('100')
  await onTop(phone, '确定').tap()
  // A lower limit alone isn't enough; both ends of the range are needed.
  await expect(phone.getByText('积分最大值: 请输入正整数')).toBeVisible()
  await phone.getByLabel('积分最大值').fill('500')
  await onTop(phone, '确定').tap()
  await titled(phone, '会员中心')
  await expect(top(phone).getByText('100分 - 500分')).toBeVisible()
  await expect(phone.getByText('记录数: 5')).toBeVisible()
  // A tap on the conditions changes them, the search button starts a new search.
  await top(phone).getByText('100分 - 500分').tap()
  await expect(phone.getByLabel('积分最大值')).toHaveValue('500')
  await onTop(phone, '返回').tap()
  await onTop(phone, '查询').tap()
  await expect(phone.getByLabel('姓名/手机号')).toHaveValue('')
  await onTop(phone, '返回').tap()

  // Members of other branches aren't listed.
  demo.clinic.members.add({ CustomerName: '江边客', Mobile: '13700009002', PointsLeft: 300, OrgID: 2 })
  await onTop(phone, '发送').tap()
  await button(phone, '发送短信').tap()
  await expect(phone.getByText('请输入短信内容！')).toBeVisible()
  await phone.getByPlaceholder('请输入短信内容').fill('积分将于月底到期，欢迎使用。')
  await button(phone, '发送短信').tap()
  await expect(phone.getByText('将向5位会员发送短信')).toBeVisible()
  await confirm(phone)
  await expect(phone.getByText('发送成功')).toBeVisible()
  // Compares the whole message table: one row for each of the five members, and none from the
  // attempt without text.
  expect(demo.clinic.messages.rows.map(({ Detail }) => Detail)).toEqual(Array(5).fill('积分将于月底到期，欢迎使用。'))

  await onTop(phone, '清除筛选').tap()
  await titled(phone, '今日会员')
  await expect(phone.getByText('记录数: 1')).toBeVisible()
})

test('a member gets points for recommending a new one, and can be unlinked from a guest', async ({ phone, demo }) => {
  const { members, patients } = demo.clinic
  const member = members.rows[0]!
  const guest = patients.rows.find(({ CustomerID }) => CustomerID === member.ID)!
  await enterAs(phone, demo)
  // Both guests get 7 points, but just the first belongs to the member. The fee added below has no
  // points and its own date, so that date can show that it isn't listed.
  for (const { ID: PatientID } of [guest, patients.rows.at(-1)!]) demo.clinic.fees.add({ PatientID, PayFlag: 3, GetPoints: 7, PayTime: '2026-03-04 10:00:00' })
  demo.clinic.fees.add({ PatientID: guest.ID, PayFlag: 3, GetPoints: 0, PayTime: '2026-03-03 10:00:00' })
  await startOn(phone, 'app/otherlogics/CustomerFee_List', { member })
  await expectRows(phone, { shown: [guest.PatientName], hidden: [patients.rows.at(-1)!.PatientName, '2026-03-03'] })
  await startOn(phone, 'app/otherlogics/Customer_info', { fliter: { ID: member.ID } })
  await press(phone, '设置')
  await press(phone, `解绑${guest.PatientName}`)
  await confirm(phone)
  // A `CustomerID` of 0 means that the guest has no member.
  await expectSaved(demo, 'CustomerBindNew', { patients: { ID: guest.ID, CustomerID: 0 } })
  await expect(onTop(phone, `解绑${guest.PatientName}`)).toBeHidden()
  await press(phone, '返回')

  await press(phone, '积分获取记录')
  await top(phone).getByRole('tab', { name: '推荐会员获取积分' }).tap()
  // Seen empty first, so the 50 points at the end can only come from the new member.
  await expect(top(phone).getByText('未有记录')).toBeVisible()
  await press(phone, '返回')
  await press(phone, '推荐新会员')
  await phone.getByPlaceholder('请输入会员姓名').fill('新朋友')
  await phone.getByPlaceholder('请输入手机号码').fill('13700009003')
  await press(phone, '提交')
  // `FromMember` ties the new member to the one who recommended them.
  await expect.poll(() => members.rows.at(-1)).toMatchObject({ CustomerName: '新朋友', Mobile: '13700009003', FromMember: member.ID })
  await startOn(phone, 'app/otherlogics/CustomerFee_List', { member })
  await top(phone).getByRole('tab', { name: '推荐会员获取积分' }).tap()
  await expect(row(phone, /./)).toHaveText(/推荐会员：新朋友.*积分：50分/)
})

test('what was entered for a recharge or a card is only restored for the same offer', async ({ phone, demo }) => {
  const { members, prepayTypes, cardTypes } = demo.clinic
  const CustomerInfo = members.rows[0]!
  // Needs at least two seeded offers and two cards, in this order, as their prices are written
  // into the loop. A recharge is opened with the whole offer, a card with just its ID.
  const [silver, gold] = prepayTypes.rows.map((offer) => ({ CustomerInfo, pagetype: 'Prepay', offer }))
  const [yearly, fluoride] = cardTypes.rows.map(({ ID }) => ({ CustomerInfo, pagetype: 'Prefer', fliter: { ID } }))
  const paid = field(phone, '付款金额').getByRole('textbox')
  await enterAs(phone, demo)
  for (const [offer, other, price] of [[silver, gold, '5000'], [yearly, fluoride, '600']] as const) {
    const open = (extras?: object) => startOn(phone, 'app/otherlogics/PreferAndPrepayTo', extras)
    await open(offer)
    // 450 differs from both prices, so a restored entry can't be confused with a default. The
    // other offer has to show its own price, and coming back has to bring 450 and the note again.
    await paid.fill('450')
    await write(phone, field(phone, '备注'), '老客户')
    await open(other)
    await expect(paid).toHaveValue(price)
    await expect(field(phone, '备注')).not.toContainText('老客户')
    await open(offer)
    await expect(paid).toHaveValue('450')
    await expect(field(phone, '备注')).toContainText('老客户')
  }
})
