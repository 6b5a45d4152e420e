/*
 * Follows money through the cashier's pages: charging, arrears, refunds, cards, cancellations and
 * the statistics about them. Each test prepares rows in the demo clinic, taps through the pages as
 * staff would, and checks both the screen and the rows. Those rows are live objects, so a test can
 * change one behind the page's back and can see what a save did to it. Replies can be refused,
 * lost or held, and the fault has to be set before the tap that it should affect and cleared
 * before the next try.
 */
import type { Page } from '@playwright/test'
import type { Demo } from '../demo'
import { amount, chooseItems, payWith, takingsAtHome } from './support/fees'
import { openPage } from './support/opener'
import { expectSaved } from './support/saves'
import { expectRows, field, fillPrompt, onTop, openTile, row, top, write } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, narrowPhone, test, untilIdle } from './support/test'

/**
 * When a dialog lies over other buttons with the same name, the last one is taken.
 */
const confirm = (phone: Page) => button(phone, '确认').last().tap()
/** The totals of the settled sheets in the cashier centre. */
const totals = (phone: Page) => top(phone).locator('.paid-totals')
/**
 * The match is exact because one title can contain another: 优惠卡收费单详情（已结账） ends with 收费单详情（已结账）.
 */
const titled = (phone: Page, title: string) => expect(top(phone).getByRole('heading', { name: title, exact: true })).toBeVisible()

/** Returns from the cashier centre to the home tab with the day's takings. */
async function goHome(phone: Page) {
  await onTop(phone, '返回').tap()
  // Waiting for this title keeps the second tap from landing on the page that is just closing.
  await titled(phone, '收银中心')
  await onTop(phone, '返回').tap()
}

/**
 * Starts from the home tab, so callers have to be back there first. If several sheets match the
 * text, the first is opened.
 */
async function openPaid(phone: Page, text: string) {
  await button(phone, /今日收费/).tap()
  await phone.getByRole('tab', { name: '已付收费' }).tap()
  await row(phone, text).first().tap()
}

/**
 * No payment method is entered here, so a sheet that needs a certain one has to be paid step by
 * step, as with the 300 below.
 */
async function settle(phone: Page, done: string) {
  await onTop(phone, '结账支付').tap()
  await onTop(phone, '完成支付').tap()
  await titled(phone, done)
}

// The day's takings move from the starting figure to +300, +340 and +280, and then drop by the
// amount of the cancelled sheet.
test("the day's takings follow a collected debt, a refund and a cancelled payment", async ({ phone, demo }) => {
  demo.clinic.organisations.find(1)!.CancelPayDays = 1
  const guest = demo.clinic.patients.rows.find(({ ID, CustomerID }) => !CustomerID && !demo.clinic.visits.rows.some(({ PatientID }) => PatientID === ID))!
  await enterAs(phone, demo)
  const start = await takingsAtHome(phone)
  // The amount is the whole difference from the start of the test, not the change of the last
  // step. It also leaves the phone on the home tab, where each next part begins.
  const dayIs = async (money: number) => {
    await goHome(phone)
    await expect.poll(() => takingsAtHome(phone)).toBe(start + money)
  }

  // 350.50 is due, 300 is paid.
  await button(phone, /今日收费/).tap()
  await onTop(phone, '新增收费').tap()
  await button(phone, '到店收费').tap()
  await titled(phone, '查询客人')
  await row(phone, guest.Mobile).first().tap()
  await onTop(phone, '提交').tap()
  await chooseItems(phone, '全景片', '超声洁牙', '牙线')
  await amount(phone, '实付').tap()
  await phone.getByLabel('实付(￥)').fill('300')
  await button(phone, '确定').last().tap()
  await onTop(phone, '提交').tap()
  await onTop(phone, '结账支付').tap()
  // Only 100 of the 300 is entered as 微信. The refund sheet and its receipt must later name this
  // same amount as the original payment.
  await payWith(phone, '微信', '100')
  await onTop(phone, '完成支付').tap()
  await titled(phone, '收费单详情（已结账）')
  await dayIs(300)

  // Of the 50.50 in arrears, 40 are paid now and 5 later. The rest is waived.
  await button(phone, /今日收费/).tap()
  await phone.getByRole('tab', { name: '已付收费' }).tap()
  await expect(totals(phone)).toContainText('欠款￥50.5')
  await row(phone, '欠￥50.5').tap()
  await onTop(phone, '补交欠款').tap()
  await titled(phone, '补交欠款单详情（待提交）')
  await amount(phone, '补缴金额').tap()
  await fillPrompt(phone, '实付', '40')
  // 50.5 less the 40 paid now leaves 10.5. Lowering that to 5 turns the other 5.5 into a discount.
  await expect(amount(phone, '欠款(￥)').last()).toContainText('10.5')
  await amount(phone, '欠款(￥)').last().tap()
  await fillPrompt(phone, '欠款', '5')
  await expect(amount(phone, '优惠')).toContainText('5.5')
  await write(phone, amount(phone, '备注'), '先交一部分')
  await onTop(phone, '提交').tap()
  await settle(phone, '补交欠款详情（已结账）')
  // This is a function because each step adds sheets, so the newest row has to be looked up each
  // time.
  const last = () => demo.clinic.fees.rows.at(-1)
  expect(last()).toMatchObject({ PayMoney: 40, LeftMoney: 5, PayNote: '先交一部分' })
  // Only the 40 that came in counts: 300 + 40 = 340. Neither the waived 5.5 nor the remaining 5
  // changes the takings.
  await dayIs(340)

  await openPaid(phone, '交费￥300')
  await onTop(phone, '退费').tap()
  await confirm(phone)
  await titled(phone, '退费单详情（待提交）')
  // Submitting with no item chosen is turned down, and the sheet stays open for the next steps.
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('请选择退费项目!')).toBeVisible()
  await row(phone, '全景片').tap()
  // An amount above what was paid for the item is rejected, and the prompt stays open so that 60
  // can be entered instead.
  await phone.getByLabel('实退(￥)').fill('500')
  await button(phone, '确定').last().tap()
  await expect(phone.getByText('请输入0~实收金额之间的数')).toBeVisible()
  await phone.getByLabel('实退(￥)').fill('60')
  await button(phone, '确定').last().tap()
  await expect(row(phone, '全景片')).toContainText('实退￥60')
  await write(phone, amount(phone, '备注'), '片子不清楚')
  await onTop(phone, '提交').tap()
  await expect(amount(phone, '原支付方式')).toContainText('微信￥100')
  await onTop(phone, '打印').tap()
  await expect(top(phone).locator('.receipt-row', { hasText: '原支付方式' })).toContainText('微信￥100')
  await onTop(phone, '返回').tap()
  await settle(phone, '退费单详情（已结账）')
  await expect(row(phone, '全景片')).toContainText('￥60')
  // A refund is stored as a positive amount and told apart by PayIO. The takings go down by it:
  // 340 - 60 = 280.
  expect(last()).toMatchObject({ PayIO: 1, PayMoney: 60, PayNote: '片子不清楚' })
  await dayIs(280)

  // Another sheet of the same day is cancelled.
  const { PayMoney, PatientID } = demo.clinic.fees.rows.find(({ PayFlag, PayTime, FeeSheetType, PatientID }) =>
    PayFlag === 3 && !FeeSheetType && PatientID !== guest.ID && PayTime > demo.clinic.fees.rows.at(-1)!.PayTime.slice(0, 10))!
  // The sheet above belongs to another guest. Its time is compared as text, and a time such as
  // 2026-03-04 10:00:00 sorts after the bare date 2026-03-04.
  await openPaid(phone, `交费￥${PayMoney}`)
  await expect(onTop(phone, '取消结账')).toBeVisible()
  // Several sheets could show the same amount, so the name proves that the intended one was opened
  // before it is cancelled.
  await expect(top(phone).getByText(demo.clinic.patients.find(PatientID)!.PatientName)).toBeVisible()
  await onTop(phone, '取消结账').tap()
  await confirm(phone)
  await titled(phone, '收费单详情（待提交）')
  // The cancelled sheet goes back to its unsubmitted state, and its payment leaves the day's
  // takings.
  await dayIs(280 - PayMoney)
})

// The card's uses were paid for earlier, so the 249 appears in the card total of the cashier
// centre while the figure on the home tab stays as it was.
test("a discount card pays for a treatment without adding to the day's takings", async ({ phone, demo }) => {
  const card = demo.clinic.cards.rows[0]!
  const guest = demo.clinic.patients.rows.find(({ CustomerID }) => CustomerID === card.CustomerID)!
  await enterAs(phone, demo)
  const start = await takingsAtHome(phone)
  await openTile(phone, '收银中心', '业务')
  await onTop(phone, '新增收费').tap()
  await button(phone, '使用优惠卡').tap()
  await titled(phone, '查询客人')
  // The user first selects a guest without a card.
  await row(phone, '王芳').tap()
  await titled(phone, '优惠卡选择')
  await onTop(phone, '返回').tap()
  await row(phone, guest.Mobile).tap()
  await row(phone, '可用3次').tap()
  const separate = button(phone, '新建到店收费')
  // Either button may come, depending on what the guest already has. isVisible answers at once
  // without waiting, so one of the two must be on screen before it is asked.
  await expect(separate.or(onTop(phone, '提交'))).toBeVisible()
  if (await separate.isVisible()) await separate.tap()
  await onTop(phone, '提交').tap()

  await onTop(phone, '增加').tap()
  await onTop(phone, '数量').tap()
  await phone.getByPlaceholder('请输入数字').fill('4')
  await button(phone, '确定').last().tap()
  // The card has three uses left, so four are refused and the prompt stays open for another
  // number.
  await expect(phone.getByText('不可大于现有次数!')).toBeVisible()
  await phone.getByPlaceholder('请输入数字').fill('2')
  await button(phone, '确定').last().tap()
  await expect(amount(phone, '总计')).toContainText('249')
  await write(phone, amount(phone, '备注'), '母女各一次')
  // The reply is lost, then the connection.
  demo.faults.loseAnswer('FeeUpdate', 'FeeInfo')
  // The page can't know whether the sheet was stored. Submitting again must carry on from the
  // stored sheet and not take the first attempt for somebody else's change.
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('请联网后再次提交，不会重复')).toBeVisible()
  demo.faults.clear()
  await onTop(phone, '提交').tap()
  await expect(onTop(phone, '确定使用')).toBeVisible()
  // A check that a message is absent passes at once, so the page has to finish its requests first.
  // Otherwise a late message would be missed.
  await untilIdle(phone)
  await expect(phone.getByText('收费单有变化')).toHaveCount(0)

  // The reply is lost. The uses are deducted once.
  demo.faults.loseAnswer('FeeUpdate')
  await onTop(phone, '确定使用').tap()
  await confirm(phone)
  await titled(phone, '优惠卡收费单详情（已结账）')
  demo.faults.clear()
  // Two of three uses are gone. If the lost reply had led to a second deduction, this wouldn't be
  // 1.
  expect(card.LeftValue).toBe(1)
  expect(demo.clinic.fees.rows.at(-1)).toMatchObject({ FeeSheetType: 2, PayMoney: 249, PayNote: '母女各一次' })
  await onTop(phone, '打印').tap()
  await expect(top(phone).getByText('洁牙年卡')).toBeVisible()
  await onTop(phone, '返回').tap()

  await onTop(phone, '返回').tap()
  await titled(phone, '收银中心')
  await phone.getByRole('tab', { name: '已付收费' }).tap()
  await expect(row(phone, '【使用优惠卡】')).toContainText('￥249')
  await expect(totals(phone)).toContainText('优惠卡￥249')
  await onTop(phone, '返回').tap()
  await button(phone, '首页').tap()
  // The 249 shows up in the card total above but must not move this figure at all.
  expect(await takingsAtHome(phone)).toBe(start)
})

/**
 * Adds an empty refund against the first settled sheet with a payment. Repeated calls point to the
 * same sheet, which lets two refunds compete for its items further down.
 */
const refundOf = (demo: Demo) => {
  const { ID, PatientID } = demo.clinic.fees.rows.find(({ PayFlag, PayMoney }) => PayFlag === 3 && PayMoney > 0)!
  return demo.clinic.fees.add({ PatientID, PayIO: 1, ReturnMoneySheetID: ID, DoctorID: 2, CreateUser: 1 }).ID
}

// Leaving an empty refund sheet removes it. The parts below cover the ways in which this could go
// wrong: a refused deletion, a page with old data, and a sheet that does have items.
test('a refund is deleted when the user leaves it empty, but not otherwise', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  const [empty, chosen] = [refundOf(demo), refundOf(demo)]
  const open = (ID: number) => openPage(phone, { url: 'app/defaultlogics/FeePay_Return', extras: { fliter: { ID } } })
  const isThere = (ID: number) => Boolean(demo.clinic.fees.find(ID))

  // After a refusal the user can still leave the page.
  demo.clinic.fees.find(empty)!.PatientID = 0
  await open(empty)
  await expect(amount(phone, '实退金额')).toBeVisible()
  await expect(top(phone).locator('.sheet-head')).toContainText('技师：林晓雯')
  demo.faults.refuse('FeeDelete', '002', '系统繁忙')
  await onTop(phone, '返回').tap()
  await expect(phone.getByText('系统繁忙')).toBeVisible()
  // The first tap tried to delete the sheet and stayed because of the refusal. The second leaves
  // the page anyway, and the sheet remains in the clinic.
  await onTop(phone, '返回').tap()
  await expect(button(phone, '打开页面')).toBeVisible()
  expect(isThere(empty)).toBe(true)
  demo.faults.clear()

  await open(empty)
  await expect(amount(phone, '实退金额')).toBeVisible()
  await onTop(phone, '返回').tap()
  await expect(button(phone, '打开页面')).toBeVisible()
  expect(isThere(empty)).toBe(false)

  await open(chosen)
  await onTop(phone, '添加').tap()
  await field(phone, '退费项目').locator('input').fill('停车费')
  await field(phone, '退费金额').locator('input').fill('5')
  // The page below can't reload, so its data is older than the sheet.
  demo.faults.unreachable('FeeInfo')
  await onTop(phone, '确定').tap()
  await titled(phone, '退费单详情（待提交）')
  await onTop(phone, '返回').tap()
  await onTop(phone, '返回').tap()
  await expect(button(phone, '打开页面')).toBeVisible()
  // Judged by the page's older data the sheet is still empty. Deleting it on that basis would lose
  // the refund of 5 that was just added.
  expect(isThere(chosen)).toBe(true)
  demo.faults.clear()

  // The settled sheet's item has no refund of its own yet.
  demo.clinic.feeItems.rows.findLast(({ FeeItem, TotalFee }) => FeeItem === '停车费' && !TotalFee)!.ReturnMoney = 0
  await open(chosen)
  await row(phone, '停车费').tap()
  // The saved 5 has to come back when the entry is opened again.
  await expect(field(phone, '退费金额').locator('input')).toHaveValue('5')
  await field(phone, '退费项目').locator('input').fill('两次停车费')
  await field(phone, '退费金额').locator('input').fill('8.5')
  await onTop(phone, '确定').tap()
  await expect(row(phone, '两次停车费')).toContainText('实退￥8.5')
  await onTop(phone, '返回').tap()
  await expect(button(phone, '打开页面')).toBeVisible()
  // The sheet's total follows its entry, from 5 to 8.5.
  expect(demo.clinic.fees.find(chosen)).toMatchObject({ TotalFee: 8.5 })

  // Another phone refunds an item that this page still offers.
  const sold = demo.clinic.feeItems.rows.find(({ FeeID }) => FeeID === demo.clinic.fees.find(chosen)!.ReturnMoneySheetID)!
  await open(chosen)
  await row(phone, sold.FeeItem).tap()
  // The item now belongs to another refund, while the prompt on this phone is still open with it.
  sold.ReturnFeeID = refundOf(demo)
  // Counted before the tap, so that the comparison below shows that nothing more was sent.
  const sent = demo.sent('FeeDetailUpdate').length
  await button(phone, '确定').last().tap()
  await expect(phone.getByText('收费单有变化，请核对后重试')).toBeVisible()
  expect(demo.sent('FeeDetailUpdate')).toHaveLength(sent)
  await button(phone, '取消').last().tap()
  // After the conflict the list has been brought up to date, and the item is no longer offered.
  await expect(row(phone, sold.FeeItem)).toHaveCount(0)

  await row(phone, '停车费').tap()
  await onTop(phone, '取消退费').tap()
  await expect(row(phone, '停车费')).toHaveCount(0)
  await expect(amount(phone, '实退金额')).toContainText('0')
  // Taking back the last refund sets the total to 0 but leaves the sheet itself in place.
  expect(demo.clinic.fees.find(chosen)).toMatchObject({ TotalFee: 0 })
})

/**
 * Adds a sheet in the submitted state, PayFlag 1, with one item of 100 paid in full, and returns
 * what openPage needs to show it. The item carries the same sums as the sheet, so that their
 * figures agree.
 */
const submitted = (demo: Demo) => {
  const { ID } = demo.clinic.fees.add({ PatientID: 1, DoctorID: 2, CreateUser: 1, PayFlag: 1, TotalFee: 100, PayMoney: 100 })
  demo.clinic.feeItems.add({ FeeID: ID, FeeItem: '树脂充填', UnitPrice: 100, TotalFee: 100, PayMoney: 100 })
  return { url: 'app/defaultlogics/PayFee_info', extras: { fliter: { ID } } } as const
}

// The cashier lowers the payment from 100 to 60.5, which leaves 39.5 owing. Both the receipt and
// the payment page must use the new amount, although the sheet isn't settled yet.
test("a cashier's change to a submitted sheet appears on its receipt", async ({ phone, demo }) => {
  await openPage(phone, submitted(demo), demo)
  await amount(phone, '实付').tap()
  await phone.getByLabel('实付(￥)').fill('60.5')
  await button(phone, '确定').last().tap()
  await onTop(phone, '打印').tap()
  await expect(top(phone).locator('.receipt-row', { hasText: '欠款' })).toContainText('39.5')
  await onTop(phone, '返回').tap()
  await onTop(phone, '结账支付').tap()
  await expect(top(phone).getByText('须付')).toContainText('60.5')
})

// The same change as in the test above, but made as a technician. The page shows 39.5 owing, while
// the receipt keeps to the sheet's 100 and has no line for arrears.
test("a technician's change to a submitted sheet doesn't appear on its receipt", async ({ phone, demo }) => {
  await openPage(phone, submitted(demo), demo, 'doctor')
  await amount(phone, '实付').tap()
  await phone.getByLabel('实付(￥)').fill('60.5')
  await button(phone, '确定').last().tap()
  await expect(amount(phone, '欠款')).toContainText('39.5')
  await onTop(phone, '打印').tap()
  await expect(top(phone).locator('.receipt-row', { hasText: '应付' })).toContainText('100')
  await expect(top(phone).locator('.receipt-row', { hasText: '欠款' })).toHaveCount(0)
})

test('an entered payment stays when staff or notes are removed, and is reset with a new total', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  // The sheet starts with an assistant and a note so that both can be removed, and with a fixed
  // creation time that the edit must not touch.
  const sheet = demo.clinic.fees.add({ PatientID: 1, DoctorID: 2, Nurse1ID: 4, CreateUser: 1, RegNote: '请先拍片', Createtime: '2026-03-04 10:00:00', TotalFee: 100 })
  const item = demo.clinic.feeItems.add({ FeeID: sheet.ID, FeeItemID: 1, FeeItem: '树脂充填', UnitPrice: 100, TotalFee: 100, PreferentialYesOrNo: 1 })
  await openPage(phone, { url: 'app/defaultlogics/PayFee_info', extras: { fliter: { ID: sheet.ID } } })
  await amount(phone, '实付').tap()
  await phone.getByLabel('实付(￥)').fill('60')
  await button(phone, '确定').last().tap()

  await onTop(phone, '编辑').tap()
  await field(phone, '辅助人员').tap()
  await button(phone, '无').tap()
  await field(phone, '备注').tap()
  await top(phone).locator('textarea').fill('')
  await onTop(phone, /保存|确定|提交/).tap()
  await titled(phone, '收费详情')
  await onTop(phone, '提交').tap()
  await titled(phone, '收费单详情（待提交）')
  // Removed values have to be stored as 0 and empty text. If they were merely left out of the
  // request, the old ones could remain.
  expect(sheet).toMatchObject({ DoctorID: 2, Nurse1ID: 0, RegNote: '', Createtime: '2026-03-04 10:00:00' })
  // The 60 entered before the edit still holds: 100 - 60 = 40.
  await expect(amount(phone, '欠款')).toContainText('40')

  // The payment amounts are cleared when the total changes.
  await row(phone, '树脂充填').tap()
  // A quantity of 0 is refused with a message, and the form stays open for the next values.
  await field(phone, '数量').locator('input').fill('0')
  await onTop(phone, '确定').tap()
  await expect(phone.getByText('数量: 请输入大于0的整数！')).toBeVisible()
  await field(phone, '数量').locator('input').fill('3')
  await field(phone, '单价').locator('input').fill('90.00')
  // 3 x 90 = 270. The price is typed as 90.00 and stored as the number 90.
  await expect(field(phone, '小计').locator('input')).toHaveValue('270')
  demo.faults.loseAnswer('FeeDetailUpdate', 'FeeDetailInfo')
  await onTop(phone, '确定').tap()
  await expect(phone.getByText('请联网后再次提交，不会重复')).toBeVisible()
  demo.faults.clear()
  await onTop(phone, '确定').tap()
  // The total has changed from 100 to 270, so the 60 entered earlier is dropped and the full
  // amount is proposed again.
  await expect(amount(phone, '实付')).toContainText('270')
  await expectSaved(demo, 'FeeDetailUpdate', { feeItems: { ID: item.ID, UnitPrice: 90, Num: 3, TotalFee: 270 }, fees: { ID: sheet.ID, TotalFee: 270 } })
  await row(phone, '树脂充填').tap()
  await titled(phone, '收费项目明细')
  await onTop(phone, '删除').tap()
  await confirm(phone)
  await expect(top(phone).getByText('未设置收费明细')).toBeVisible()
  // The item goes first, which leaves an empty sheet, and then the sheet is deleted itself.
  expect(demo.clinic.feeItems.find(item.ID)).toBeUndefined()
  await onTop(phone, '删除').tap()
  await confirm(phone)
  await expectSaved(demo, 'FeeDelete', { fees: { ID: sheet.ID, deleted: true } })
})

test.describe('on the narrowest phone', () => {
  test.use(narrowPhone)

  test('the cashier centre finds sheets, debts and figures', async ({ phone, demo }) => {
    const { fees, feeItems, feePayments } = demo.clinic
    // The new sheets borrow this sheet's time, so that they fall on the same day as the settled
    // ones.
    const settled = fees.rows.findLast(({ PayFlag }) => PayFlag === 3)!
    const PayTime = settled.PayTime
    // Of 100, 80 is paid and 20 is owed. The item and the payment repeat these sums, because the
    // debts and the technician's figures are both checked later.
    const owing = fees.add({ PatientID: 1, DoctorID: 3, CreateUser: 1, PayFlag: 3, TotalFee: 100, PayMoney: 80, LeftMoney: 20, PayTime, Checker: 5 })
    feeItems.add({ FeeID: owing.ID, FeeItem: '涂氟', UnitPrice: 100, TotalFee: 100, PayMoney: 80, LeftMoney: 20 })
    feePayments.add({ FeeID: owing.ID, PayType: 2, Money: 80, OrgID: 1 })
    // PayFlag is left out here, and the list shows the sheet as 未提交.
    const open = fees.add({ PatientID: 1, DoctorID: 3, CreateUser: 1, TotalFee: 50, RegNote: '', Createtime: PayTime })
    feeItems.add({ FeeID: open.ID, FeeItem: '牙周上药', UnitPrice: 50, TotalFee: 50, FeeItemID: 10 })
    await enterAs(phone, demo)
    await button(phone, /今日收费/).tap()

    // The sheet has been submitted elsewhere, so it opens in its current state.
    const first = top(phone).locator('.list-row').first()
    await expect(first).toContainText('未提交')
    // Changes the row while the list still shows its old state, as if another phone had submitted
    // it.
    Object.assign(open, { PayFlag: 1, PayMoney: 50 })
    await first.tap()
    await titled(phone, '收费单详情（已提交）')
    await onTop(phone, '返回').tap()

    // This debt belongs to organisation 2, so the list of arrears must leave its 33 out.
    fees.add({ PatientID: 2, OrgID: 2, PayFlag: 3, TotalFee: 90, PayMoney: 57, LeftMoney: 33, PayTime })
    await onTop(phone, '欠款').first().tap()
    await expectRows(phone, { shown: ['欠款20'], hidden: ['欠款33'] })
    await row(phone, '欠款20').tap()
    await titled(phone, '收费单详情（已结账）')
    await onTop(phone, '返回').tap()
    await onTop(phone, '关闭').tap()

    await phone.getByRole('tab', { name: '已付收费' }).tap()
    // Holds back the reply until the returned function is called, so that the loading message
    // stays long enough to be checked.
    const days = demo.faults.hold('OrgInfo')
    await onTop(phone, '查询').tap()
    await expect(phone.getByText('加载中...')).toBeVisible()
    days()
    await top(phone).locator('.van-cell', { hasText: '收银分类' }).tap()
    await button(phone, '欠款单').tap()
    await onTop(phone, '确定').tap()
    await expect(top(phone).locator('.list-row')).toHaveCount(1)
    // Parameters are compared as texts. The search is sent with CheckerChoice and without Checker,
    // and it starts again from the first page.
    expect(demo.sent('FeeList').at(-1)!.params).toMatchObject({ CheckerChoice: '1', page: '1', rows: '10' })
    expect(demo.sent('FeeList').at(-1)!.params).not.toHaveProperty('Checker')
    // The server's totals include other sheets, so none are shown.
    await expect(totals(phone)).toBeHidden()
    // A tap on the conditions opens them as they were chosen.
    await onTop(phone, /欠款单/).tap()
    await expect(field(phone, '收银分类')).toContainText('欠款单')
    await onTop(phone, '确定').tap()
    await expect(top(phone).locator('.list-row')).toHaveCount(1)
    await onTop(phone, '清除筛选').tap()
    await expect(totals(phone)).toContainText('欠款￥20')

    await onTop(phone, '查询统计').tap()
    await button(phone, '技师收费统计').tap()
    // A locator is looked up anew at each use, so it also works after the sheet has been opened
    // and closed.
    const technician = top(phone).locator('.technician', { hasText: '李明轩' })
    await expect(technician).toContainText('微信：￥80')
    await technician.tap()
    await row(phone, '涂氟').tap()
    await titled(phone, '收费单详情（已结账）')
    // A sheet reached through the statistics is for reading, so collecting its debt isn't offered
    // although 20 is still owed.
    await expect(onTop(phone, '补交欠款')).toHaveCount(0)
    await onTop(phone, '返回').tap()
    await titled(phone, '技师收费统计')
    await onTop(phone, '返回').tap()
    await expect(technician).toBeVisible()
    await onTop(phone, '返回').tap()

    await onTop(phone, '查询统计').tap()
    await button(phone, '客人收费查询').tap()
    await titled(phone, '查询客人')
    await row(phone, '张伟').first().tap()
    await titled(phone, '客人收费统计')
    await expect(row(phone, '欠￥20')).toBeVisible()
    await expect(phone.getByText(/累计消费：/)).toContainText(/\d/)
    await onTop(phone, '查询客人').tap()
    await row(phone, '李娜').first().tap()
    // Choosing another guest must replace the first one's sheets. The debt of 20 would show that
    // old results had stayed.
    await expectRows(phone, { shown: ['￥'], hidden: ['欠￥20'] })
  })
})

// Covers both sides of a reload: one that fails after an item was added, and one that is still
// running when the user taps submit. In either case no FeeUpdate may go out for figures that
// weren't on screen.
test("a sheet isn't submitted while it has changes that the user hasn't seen", async ({ phone, demo }) => {
  await enterAs(phone, demo)
  const sheet = demo.clinic.fees.add({ DoctorID: 2, CreateUser: 1, NonStandartPayFlag: 2 })
  await openPage(phone, { url: 'app/defaultlogics/PayFee_info', extras: { fliter: { ID: sheet.ID } } })

  // The item is added, then the connection is lost. A second tap would add it again.
  await onTop(phone, '添加').tap()
  await field(phone, '项目名称').locator('input').fill('外送化验')
  await field(phone, '单价').locator('input').fill('50')
  // The order matters here. The new item's request has to arrive, then FeeInfo is cut off, and
  // only then is the answer released, so the item is stored but the reload fails.
  const added = demo.faults.hold('FeeDetailNew')
  await button(phone, '确定').last().tap()
  await expect.poll(() => demo.sent('FeeDetailNew')).toHaveLength(1)
  demo.faults.unreachable('FeeInfo')
  added()
  await expect(phone.getByText('加载失败，点击重试')).toBeVisible()
  await expect(onTop(phone, '提交')).toHaveCount(0)
  demo.faults.clear()
  // One row shows that the item wasn't added twice when the page was loaded again.
  await expect(row(phone, '外送化验')).toHaveCount(1)

  // The sheet is still reloading after a change.
  await row(phone, '外送化验').tap()
  await field(phone, '数量').locator('input').fill('2')
  await field(phone, '备注').locator('textarea').fill('加急')
  // The item list is held back, so the user taps submit while the sheet still shows its figures
  // from before the change.
  const answer = demo.faults.hold('FeeDetailList')
  await onTop(phone, '确定').tap()
  await titled(phone, '收费单详情（待提交）')
  await onTop(phone, '提交').tap()
  answer()
  await expect(phone.getByText('收费单有变化，请核对后重试')).toBeVisible()
  // The early tap only led to the message. The new quantity itself was saved: 2 x 50 = 100.
  expect(demo.sent('FeeUpdate')).toHaveLength(0)
  expect(demo.clinic.feeItems.rows.at(-1)).toMatchObject({ FeeID: sheet.ID, FeeItem: '外送化验', UnitPrice: 50, Num: 2, TotalFee: 100, Note: '加急' })
  await expect(amount(phone, '实付')).toContainText('100')
  // Now that the user has seen 100, the same tap goes through, and the sheet is stored with that
  // total and payment.
  await onTop(phone, '提交').tap()
  await expect(onTop(phone, '取消提交')).toBeVisible()
  expect(sheet).toMatchObject({ TotalFee: 100, PayMoney: 100 })
})
