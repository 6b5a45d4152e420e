/*
 * Journeys in which the data behind an open payment page changes, or a request fails, before the
 * user's next step. A test adds a sheet with newSheet, signs in, opens a page on it with open, and
 * then alters the records as a colleague would, through a second page or directly. The object from
 * newSheet is the clinic's live record, so writing to it changes what the app reads next, and the
 * app's own steps can be read back from it. PayFlag goes from 0 (not submitted) over 1 (submitted)
 * and 2 (being settled) to 3 (settled).
 */
import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import type { Demo } from '../demo'
import { addItems, amount, payWith } from './support/fees'
import { openPage } from './support/opener'
import { chooseDay, field, fillPrompt, onTop, reloadLater, row, top, write } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test, untilIdle } from './support/test'

/**
 * The overrides are spread last, so they win over the defaults. Nothing is recalculated: a test
 * that needs a split such as 60 paid and 40 owed has to pass it for the sheet and again for the
 * item.
 */
function newSheet(demo: Demo, more: object = {}, item: object = {}) {
  const sheet = demo.clinic.fees.add({ PatientID: 1, DoctorID: 2, CreateUser: 1, TotalFee: 100, ...more })
  demo.clinic.feeItems.add({ FeeID: sheet.ID, FeeItemID: 1, FeeItem: '树脂充填', UnitPrice: 100, TotalFee: 100, ...item })
  return sheet
}
/**
 * The sheet's ID travels under the key fliter, which the pages expect in this spelling. Further
 * page parameters, such as pageNoEdit, go next to it.
 */
const open = (phone: Page, { ID }: { ID: number }, page: 'PayFee_info' | 'FeePayType' | 'FeePay_over' | 'FeePay_Make' = 'PayFee_info', more: object = {}) =>
  openPage(phone, { url: `app/defaultlogics/${page}`, extras: { fliter: { ID }, ...more } })

test("a sheet isn't submitted or paid before the user has seen a colleague's changes", async ({ phone, demo, context }) => {
  const sheet = newSheet(demo)
  await enterAs(phone, demo)
  await open(phone, sheet)
  // The second page belongs to the same browser context and shares its storage, so it needs no
  // sign-in of its own.
  const other = await context.newPage()
  await other.goto('/')
  await open(other, sheet)
  await addItems(other, '全景片')
  // 100 for the first item and 120 for the new one. Waiting for the sum ensures that the change is
  // stored before the phone submits.
  await expect(amount(other, '应付')).toContainText('220')
  // Written straight into the record while both pages are open. The last check of this test shows
  // that no later step overwrites it.
  sheet.PayNote = '店长已批准'

  const changed = phone.getByText('收费单有变化，请核对后重试')
  // The phone still shows 100, so this tap loads the new amount and explains itself, but leaves
  // PayFlag at 0.
  await onTop(phone, '提交').tap()
  await expect(changed).toBeVisible()
  await expect(amount(phone, '应付')).toContainText('220')
  expect(sheet.PayFlag).toBe(0)
  await onTop(other, '提交').tap()
  await expect(onTop(other, '取消提交')).toBeVisible()
  // The message has to be gone first, or the next check for it would pass on the old one.
  await expect(changed).toBeHidden()
  // The sheet is already submitted by now. The phone must show that state and not submit a second
  // time.
  await onTop(phone, '提交').tap()
  await expect(changed).toBeVisible()
  await expect(onTop(phone, '取消提交')).toBeVisible()

  // The cashier can accept a part of the amount.
  await onTop(phone, '结账支付').tap()
  await expect(top(phone).getByText('须付')).toContainText('220')
  // 200 and 20 still add up to 220. The total alone therefore doesn't reveal this change; the part
  // to be paid has to be compared too.
  Object.assign(sheet, { PayMoney: 200, LeftMoney: 20 })
  await onTop(phone, '完成支付').tap()
  await expect(top(phone).getByText('须付')).toContainText('200')
  expect(sheet.PayFlag).toBe(2)
  await onTop(phone, '完成支付').tap()
  await expect(top(phone).getByText('收费单详情（已结账）')).toBeVisible()
  // Six taps on step buttons lead to three updates: the submission, from 1 to 2, and from 2 to 3.
  // The taps that ended in a message or a changed amount sent none.
  expect(demo.sent('FeeUpdate').map(({ params }) => params.PayDirection)).toEqual(['1', '12', '23'])
  expect(sheet.PayNote).toBe('店长已批准')
})

test("a sheet that couldn't reload shows again once the connection is back, with the note typed before", async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await open(phone, newSheet(demo))
  await write(phone, amount(phone, '备注'), '余款月底付')
  // The sheet is read again before it is submitted. With that request cut off, the tap ends in the
  // loading error.
  demo.faults.unreachable('FeeInfo')
  await onTop(phone, '提交').tap()
  await expect(top(phone).getByText('加载失败，点击重试')).toBeVisible()
  demo.faults.clear()
  // Nobody taps the text that offers a retry: the page has to load again by itself, and must not
  // replace the typed note with the stored one.
  await expect(amount(phone, '备注')).toContainText('余款月底付')
})

test("an empty sheet shows a colleague's new items instead of asking for some", async ({ phone, demo }) => {
  const sheet = demo.clinic.fees.add({ PatientID: 1, DoctorID: 2, CreateUser: 1 })
  await enterAs(phone, demo)
  await open(phone, sheet)
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('请选择收费项目')).toBeVisible()
  // The same tap as before now has to look at the server's items before it complains about an
  // empty sheet.
  demo.clinic.feeItems.add({ FeeID: sheet.ID, FeeItemID: 1, FeeItem: '树脂充填', UnitPrice: 100, TotalFee: 100 })
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('收费单有变化，请核对后重试')).toBeVisible()
  await expect(row(phone, '树脂充填')).toBeVisible()
  expect(sheet.PayFlag).toBe(0)
})

test('items that arrive after a connection error are charged once, and refused ones stay selected', async ({ phone, demo }) => {
  const sheet = newSheet(demo)
  // A function, so that each call reads the stored items afresh.
  const names = () => demo.clinic.feeItems.rows.filter(({ FeeID }) => FeeID === sheet.ID).map(({ FeeItem }) => FeeItem)
  await enterAs(phone, demo)
  await open(phone, sheet)

  // Sends the intercepted request later. It runs in the test's process and not in the page, so the
  // route doesn't catch it and the app doesn't hear of its success.
  let arrive = () => Promise.resolve<unknown>(undefined)
  await phone.route('**/FeeDetailNew', async (route) => {
    const request = route.request()
    arrive = () => fetch(request.url(), { method: 'POST', headers: request.headers(), body: request.postData() })
    // To the phone the save has failed, and at this moment the server really doesn't have the
    // item. It gets there with arrive(), after the app has reported the error.
    await route.abort('connectionreset')
  }, { times: 1 })
  await addItems(phone, '全景片')
  await expect(phone.getByText('刚才的操作没有成功，请重试')).toBeVisible()
  await arrive()
  await onTop(phone, '添加收费项目').tap()
  // The item is still selected. Confirming again must recognise the one that arrived late, or the
  // patient would be charged for two.
  await onTop(phone, '确定（1项）').tap()
  await expect(row(phone, '全景片')).toHaveCount(1)
  expect(names()).toEqual(['树脂充填', '全景片'])

  // Once the user has seen the item on the sheet, they can add it again.
  await addItems(phone, '全景片')
  await expect(row(phone, '全景片')).toHaveCount(2)

  // A refusal is a definite answer, unlike a lost connection: neither item was stored, so both
  // stay selected and can be sent again.
  demo.faults.refuse('FeeDetailNew', '002', '系统正在盘点')
  await addItems(phone, 'CBCT', '超声洁牙')
  await expect(phone.getByText('系统正在盘点')).toBeVisible()
  demo.faults.clear()
  await onTop(phone, '添加收费项目').tap()
  await onTop(phone, '确定（2项）').tap()
  await expect(row(phone, 'CBCT')).toHaveCount(1)
  // The filling, the X-ray twice, and the two items that were refused at first.
  expect(names()).toHaveLength(5)
})

test('items selected along with one whose save got no reply are added without it', async ({ phone, demo }) => {
  const sheet = newSheet(demo)
  await enterAs(phone, demo)
  await open(phone, sheet)
  // The save itself succeeds but its reply is lost. As the sheet can't be read either, the app
  // can't find out what happened and has to ask for another attempt.
  demo.faults.loseAnswer('FeeDetailNew', 'FeeInfo')
  await addItems(phone, '全景片')
  await expect(phone.getByText('请联网后再次提交，不会重复')).toBeVisible()
  await onTop(phone, '添加收费项目').tap()
  demo.faults.clear()
  await expect(onTop(phone, '确定（1项）')).toBeVisible()
  await phone.getByPlaceholder('按名称查找').fill('超声洁牙')
  await top(phone).locator('.offered', { hasText: '超声洁牙' }).getByRole('button', { name: '增加' }).tap()
  await onTop(phone, '确定（2项）').tap()
  // Confirming two items first settles the open question about the earlier one. Since that one
  // turns out to be stored, the user is told so before anything else is added.
  await expect(phone.getByText('网络中断前的操作已经成功，请核对后继续')).toBeVisible()
  await onTop(phone, '添加收费项目').tap()
  // The count has dropped from 2 to 1, as the stored item has left the selection.
  await onTop(phone, '确定（1项）').tap()
  await expect(row(phone, '超声洁牙')).toHaveCount(1)
  await expect(row(phone, '全景片')).toHaveCount(1)
})

test("a colleague's item isn't mistaken for one that never reached the server", async ({ phone, demo }) => {
  const sheet = newSheet(demo, { NonStandartPayFlag: 2 })
  await enterAs(phone, demo)
  await open(phone, sheet)
  await onTop(phone, '添加').tap()
  await field(phone, '项目名称').locator('input').fill('外送化验')
  await field(phone, '单价').locator('input').fill('60')
  // The colleague's item has the same price and appears exactly while the user's request fails. An
  // app that only looked for a new item, or for one of 60, would take it for its own.
  await phone.route('**/FeeDetailNew', async (route) => {
    demo.clinic.feeItems.add({ FeeID: sheet.ID, FeeType: 1, FeeItem: '加工费', UnitPrice: 60, TotalFee: 60 })
    await route.abort('connectionreset')
  }, { times: 1 })
  await button(phone, '确定').last().tap()
  await expect(phone.getByText('刚才的操作没有成功，请重试')).toBeVisible()
  await button(phone, '确定').last().tap()
  await expect(row(phone, '外送化验')).toContainText('60')
  // 100 + 60 + 60: both items count, the colleague's and the user's.
  await expect(amount(phone, '应付')).toContainText('220')

  // The same holds for the items of a refund.
  const refund = newSheet(demo, { PayIO: 1, ReturnMoneySheetID: newSheet(demo, { PayFlag: 3 }).ID })
  // A refund refers to a settled sheet by ReturnMoneySheetID, which is why a second sheet with
  // PayFlag 3 was added for it.
  await openPage(phone, { url: 'app/defaultlogics/FeePay_Return_addDetail', extras: { fliter: { ID: refund.ID } } })
  await field(phone, '退费项目').locator('input').fill('路费')
  await field(phone, '退费金额').locator('input').fill('5.5')
  await phone.route('**/FeeDetailNew', async (route) => {
    demo.clinic.feeItems.add({ FeeID: refund.ID, FeeItem: '误工费', PayMoney: 80 })
    await route.abort('connectionreset')
  }, { times: 1 })
  await onTop(phone, '确定').tap()
  await expect(phone.getByText('刚才的操作没有成功，请重试')).toBeVisible()
  // This time the item is stored and just the reply gets lost. The app has to find its own item,
  // close the page, and not add a second one.
  demo.faults.loseAnswer('FeeDetailNew')
  await onTop(phone, '确定').tap()
  await expect(button(phone, '打开页面')).toBeVisible()
  expect(demo.clinic.feeItems.rows.filter(({ FeeID, FeeItem }) => FeeID === refund.ID && FeeItem === '路费')).toMatchObject([{ PayMoney: 5.5 }])
})

test("an item that a colleague has changed since the reply was lost isn't charged twice", async ({ phone, demo }) => {
  const sheet = newSheet(demo, { NonStandartPayFlag: 2 })
  const typed = () => demo.clinic.feeItems.rows.filter(({ FeeID, FeeItem }) => FeeID === sheet.ID && FeeItem === '外送化验')
  await enterAs(phone, demo)
  await open(phone, sheet)
  await onTop(phone, '添加').tap()
  await field(phone, '项目名称').locator('input').fill('外送化验')
  await field(phone, '单价').locator('input').fill('60')
  demo.faults.loseAnswer('FeeDetailNew', 'FeeInfo')
  await button(phone, '确定').last().tap()
  await expect(phone.getByText('请联网后再次提交，不会重复')).toBeVisible()
  demo.faults.clear()
  // Two at 60 make 120. Neither the number nor the subtotal matches what the user sent, yet it is
  // still the same item.
  Object.assign(typed()[0]!, { Num: 2, TotalFee: 120 })
  await button(phone, '确定').last().tap()
  await expect(phone.getByText('网络中断前的操作已经成功，请核对后继续')).toBeVisible()
  await expect(row(phone, '外送化验')).toContainText('120')
  expect(typed()).toHaveLength(1)
})

// The colleague moves the sheet the opposite way: completing would lead from 2 to 3, but it
// becomes 1; cancelling would lead to 1, but it becomes 3. So a changed PayFlag alone is no proof
// that the user's step succeeded.
for (const [step, told, moved] of [['完成支付', '支付成功', 1], ['取消支付', '取消成功', 3]] as const) {
  test(`${step} isn't reported as done if only a colleague has changed the sheet`, async ({ phone, demo }) => {
    const sheet = newSheet(demo, { PayFlag: 2, PayMoney: 100, Checker: 1 })
    await enterAs(phone, demo)
    await open(phone, sheet, 'FeePayType')
    await phone.route('**/FeeUpdate', async (route) => {
      sheet.PayFlag = moved
      await route.abort('connectionreset')
    }, { times: 1 })
    await onTop(phone, step).tap()
    // Cancelling asks for a confirmation first, completing doesn't.
    if (step === '取消支付') await button(phone, '确认').last().tap()
    await expect(phone.getByText('刚才的操作没有成功，请重试')).toBeVisible()
    await expect(phone.getByText(told)).toHaveCount(0)
    await onTop(phone, step).tap()
    if (step === '取消支付') await button(phone, '确认').last().tap()
    await expect(phone.getByText('收费单有变化，请核对后重试')).toBeVisible()
  })
}

test("items have the discount that a colleague sets while they are entered, and can't be saved on a submitted sheet", async ({ phone, demo }) => {
  const sheet = newSheet(demo, { NonStandartPayFlag: 2 }, { PreferentialYesOrNo: 1 })
  const itemsOf = () => demo.clinic.feeItems.rows.filter(({ FeeID }) => FeeID === sheet.ID).map(({ TotalFee }) => TotalFee)
  const changed = phone.getByText('收费单有变化，请核对后重试')
  // A locator is evaluated at each use, so this finds the last such button at the time of the tap,
  // in either of the two forms.
  const confirm = button(phone, '确定').last()
  await enterAs(phone, demo)
  await open(phone, sheet)
  await onTop(phone, '添加').tap()
  await field(phone, '项目名称').locator('input').fill('外送化验')
  await field(phone, '单价').locator('input').fill('60')
  await phone.getByRole('switch', { name: '是否打折' }).tap()
  // Set after the form was opened, so the first tap on the button recalculates 60 × 0.5 = 30 and
  // shows it, and the second one saves.
  sheet.DiscountValue = 0.5
  await confirm.tap()
  await expect(changed).toBeVisible()
  await expect(field(phone, '小计').locator('input')).toHaveValue('30')
  await confirm.tap()
  await expect(row(phone, '外送化验')).toContainText('30')

  await row(phone, '树脂充填').tap()
  await field(phone, '数量').locator('input').fill('2')
  // 2 × 100 × 0.5. With the colleague's next discount it becomes 2 × 100 × 0.8 = 160.
  await expect(field(phone, '小计').locator('input')).toHaveValue('100')
  sheet.DiscountValue = 0.8
  await confirm.tap()
  await expect(field(phone, '小计').locator('input')).toHaveValue('160')
  sheet.PayFlag = 1
  await confirm.tap()
  await expect(changed).toBeVisible()
  // An update that was sent in spite of the message would be recorded by then, which makes the
  // empty list below meaningful.
  await untilIdle(phone)
  // The first item keeps its stored 100, although the form showed 100 and then 160 for two.
  expect([itemsOf(), demo.sent('FeeDetailUpdate')]).toEqual([[100, 30], []])
})

test("a colleague's discount is only replaced after the user has read about it, even if their first attempt was refused", async ({ phone, demo }) => {
  // Makes 0.5 too low, so that the user's first attempt is refused.
  Object.assign(demo.clinic.organisations.find(1)!, { FeeDiscountFlag: 1, MinFeeDiscountValue: 0.6 })
  const sheet = newSheet(demo, { NonStandartPayFlag: 2 })
  const confirm = phone.getByRole('dialog').getByRole('button', { name: '确定' })
  await enterAs(phone, demo)
  await open(phone, sheet)
  await onTop(phone, '修改').first().tap()
  await phone.getByRole('dialog').getByRole('textbox').fill('0.5')
  const answer = demo.faults.hold('FeeUpdate')
  // Waiting starts before the tap, as the request could otherwise be missed. The colleague's 0.7
  // then falls between the request and its held answer.
  const asked = phone.waitForRequest('**/FeeUpdate')
  await confirm.tap()
  await asked
  sheet.DiscountValue = 0.7
  answer()
  await expect(phone.getByText('折扣不能低于0.6')).toBeVisible()
  await expect(top(phone).getByText('0.7折')).toBeVisible()
  await phone.getByRole('dialog').getByRole('textbox').fill('0.9')
  await confirm.tap()
  // The page below already shows 0.7, but the user has only read about the minimum. The first 0.9
  // therefore brings the message, and the second tap replaces the discount.
  await expect(phone.getByText('收费单有变化，请核对后重试')).toBeVisible()
  expect(sheet.DiscountValue).toBe(0.7)
  await confirm.tap()
  await expect.poll(() => sheet.DiscountValue).toBe(0.9)
})

test('a subtotal set by hand stays when the page reloads', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  // One item at 100 with a subtotal of 150, which can't come from a calculation. A reload that
  // recalculated would show 100.
  await open(phone, newSheet(demo, {}, { TotalFee: 150 }))
  await row(phone, '树脂充填').tap()
  const subtotal = field(phone, '小计').locator('input')
  await expect(subtotal).toHaveValue('150')

  await reloadLater(phone, demo, 'FeeDetailInfo')
  await expect(subtotal).toHaveValue('150')
})

test('a payment that is completed the next day counts for that day', async ({ phone, demo }) => {
  const sheet = newSheet(demo, { PatientID: 0, PayFlag: 2, PayMoney: 100, Checker: 1 })
  await enterAs(phone, demo)
  // The page's clock has to be in place before the page opens. The test's own dayjs() keeps the
  // real time, so day(1) is what the phone shows after 24 hours.
  await phone.clock.install()
  await open(phone, sheet, 'FeePayType')
  const day = (ahead: number) => dayjs().add(ahead, 'day').format('YYYY-MM-DD')
  await expect(amount(phone, '收款时间')).toContainText(day(0))
  await payWith(phone, '银行卡', '40')
  await phone.clock.fastForward('24:00:00')
  await expect(amount(phone, '收款时间')).toContainText(day(1))
  // The payment methods stay as entered.
  await expect(amount(phone, '银行卡')).toContainText('40')
  await onTop(phone, '完成支付').tap()
  await expect.poll(() => sheet.PayFlag).toBe(3)
  expect(demo.sent('FeeUpdate').at(-1)!.params.PayTime).toContain(day(1))
})

test("a walk-in can't have arrears, and a settled sheet is locked while its next step is saved", async ({ phone, demo }) => {
  const sheet = newSheet(demo, { PatientID: 0 })
  await enterAs(phone, demo)
  await open(phone, sheet)
  await amount(phone, '实付').tap()
  // 60 of 100 would leave 40 owing, but with PatientID 0 there is nobody to owe it. LeftMoney
  // stays 0.
  await phone.getByLabel('实付(￥)').fill('60')
  await expect(phone.getByLabel('欠款(￥)')).toBeDisabled()
  await button(phone, '确定').last().tap()
  await onTop(phone, '提交').tap()
  await expect(onTop(phone, '取消提交')).toBeVisible()
  expect(sheet).toMatchObject({ PayMoney: 60, LeftMoney: 0 })
  // The payment was on an earlier day.
  const first = dayjs().date(1)
  await onTop(phone, '结账支付').tap()
  await amount(phone, '收款时间').tap()
  await chooseDay(phone, first.format('M月D日'))
  await button(phone, '确定').last().tap()
  await onTop(phone, '完成支付').tap()
  await expect.poll(() => sheet.PayTime).toContain(first.format('YYYY-MM-DD'))

  const owing = newSheet(demo, { PayFlag: 3, PayMoney: 60, LeftMoney: 40, PayTime: '2026-03-04 10:00:00' }, { PayMoney: 60, LeftMoney: 40 })
  await open(phone, owing, 'FeePay_over')
  // Holding the reply keeps the page in its saving state, so that the inert footer and the refused
  // back press can be observed.
  const answer = demo.faults.hold('FeeNew')
  await onTop(phone, '补交欠款').tap()
  await expect(top(phone).locator('.page-footer')).toHaveAttribute('inert')
  await phone.goBack()
  await expect(phone.getByText('正在提交，请稍候')).toBeVisible()
  answer()
  await expect(top(phone).getByText('补交欠款单详情（待提交）')).toBeVisible()
})

test('a reopened sheet can only be edited in its own organisation, and not from read-only pages', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  const reopened = phone.getByText('该收费单已取消结账').last()
  await open(phone, newSheet(demo, { OrgID: 2 }), 'FeePay_over')
  await expect(reopened).toBeVisible()
  // The button of the page below shows again, so the sheet's page has closed after the message.
  await expect(button(phone, '打开页面')).toBeVisible()
  const own = newSheet(demo)
  // The same sheet is opened twice. With pageNoEdit the page just reports the state; without it,
  // it turns into the editable sheet.
  await open(phone, own, 'FeePay_over', { pageNoEdit: true })
  await expect(reopened).toBeVisible()
  await open(phone, own, 'FeePay_over')
  await expect(top(phone).getByText('收费单详情（待提交）')).toBeVisible()
})

test('a sheet that a colleague has reopened shows its new state after a refused step', async ({ phone, demo }) => {
  const sheet = newSheet(demo, { PayFlag: 3, PayMoney: 60, LeftMoney: 40, PayTime: '2026-03-04 10:00:00' }, { PayMoney: 60, LeftMoney: 40 })
  await enterAs(phone, demo)
  await open(phone, sheet, 'FeePay_over')
  await expect(onTop(phone, '补交欠款')).toBeVisible()
  // The page still shows a settled sheet, so the step is offered and the server refuses it. The
  // page then has to load the new state as well as show the refusal.
  sheet.PayFlag = 0
  await onTop(phone, '补交欠款').tap()
  await expect(phone.getByText('原收费单未结账')).toBeVisible()
  await expect(top(phone).getByText('收费单详情（待提交）')).toBeVisible()
})

test("users who can't take payments aren't led to the payment page", async ({ phone, demo }) => {
  await enterAs(phone, demo, 'doctor')
  const sheet = newSheet(demo, { PayFlag: 1, PayMoney: 100 })
  await open(phone, sheet)
  await expect(onTop(phone, '取消提交')).toBeVisible()
  // A colleague has begun to settle the sheet. The doctor gets the message and returns to where
  // the page was opened, as the payment page isn't for this role.
  sheet.PayFlag = 2
  await onTop(phone, '取消提交').tap()
  await button(phone, '确认').last().tap()
  await expect(phone.getByText('该收费单正在结账中')).toBeVisible()
  await expect(button(phone, '打开页面')).toBeVisible()
})

test("arrears aren't submitted with an amount that a colleague has changed meanwhile", async ({ phone, demo }) => {
  const sheet = newSheet(demo, { IsPayLeftMoney: 1 })
  await enterAs(phone, demo)
  await open(phone, sheet, 'FeePay_Make')
  const pay = async (money: string) => {
    await amount(phone, '补缴金额').tap()
    await fillPrompt(phone, '实付', money)
  }
  await pay('60')
  await expect(amount(phone, '欠款(￥)').last()).toContainText('40')
  Object.assign(sheet, { TotalFee: 80 })
  // The item was added last. Its amount has to follow the sheet's total, or the two records would
  // contradict each other.
  demo.clinic.feeItems.rows.at(-1)!.TotalFee = 80
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('收费单有变化，请核对后重试')).toBeVisible()
  // The typed 60 belonged to a total of 100. It is dropped, and the full 80 is proposed again.
  await expect(amount(phone, '补缴金额')).toContainText('80')

  // An empty amount isn't a payment.
  await pay('')
  // Nothing paid leaves all 80 owing, and this is submitted as PayMoney 0.
  await expect(amount(phone, '欠款(￥)').last()).toContainText('80')
  await onTop(phone, '提交').tap()
  await expect(onTop(phone, '取消提交')).toBeVisible()
  expect(sheet).toMatchObject({ PayFlag: 1, TotalFee: 80, PayMoney: 0, LeftMoney: 80 })
})
