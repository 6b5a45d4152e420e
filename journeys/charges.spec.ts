/*
 * Takes fee sheets from the first item to the payment and checks the money on the screen, in the
 * demo clinic and in the day's takings. A sheet comes from `newSheet` or straight from `fees.add`.
 * The tests then add items, submit and pay, and `lastSheet` reads the stored result, so no other
 * sheet may be added in between. Takings are compared before and after a sale, which makes the
 * tests independent of the amounts the demo starts with. Faults are set before the request they
 * should hit, and `hold` returns the function that lets the held request go on.
 */
import type { Page } from '@playwright/test'
import type { Demo } from '../demo'
import { amount, chooseItems, payWith, takingsAtHome } from './support/fees'
import { openPage, startOn } from './support/opener'
import { expectSaved } from './support/saves'
import { beAway, category, choose, field, onTop, row, top, write } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test, untilIdle } from './support/test'

/**
 * Looks the row up anew on each call, so it shows the state after the latest request.
 */
const lastSheet = (demo: Demo) => demo.clinic.fees.rows.at(-1)!

/** A new sheet for a guest, or for a walk-in. */
async function newSheet(phone: Page, demo: Demo, PatientID = 0) {
  // The default 0 stands for a walk-in: no guest is found, and `PatientNote` stays undefined. For
  // a guest, the copy of the row also gets its ID under the name `PatientID`.
  const guest = demo.clinic.patients.find(PatientID)
  const extras = { defaults: { FeeSheetType: 0, FeeSheetType_Name: '到店收费' }, PatientNote: guest && { ...guest, PatientID, Sex_Name: '男' } }
  await openPage(phone, { url: 'app/defaultlogics/PayFee_add', extras })
  // Submitting the form leads to the item search. Waiting for its search box lets callers choose
  // items straight away.
  await onTop(phone, '提交').tap()
  await expect(phone.getByPlaceholder('按名称查找')).toBeVisible()
}

/**
 * Starts again at the home tab and so leaves the page that was open. Call it before a sheet is
 * begun or after it is finished.
 */
const takings = async (phone: Page) => {
  await startOn(phone, 'app/main')
  return takingsAtHome(phone)
}

test("a sheet with a discount, several payments and a debt adds up, and so do the day's takings", async ({ phone, demo }) => {
  demo.clinic.organisations.find(1)!.FeeDiscountFlag = 1
  const guest = demo.clinic.patients.rows.findLast(({ CustomerID }) => !CustomerID)!
  await enterAs(phone, demo)
  const before = await takings(phone)

  // The setting that allows discounts arrives when the sheet is read again.
  demo.faults.unreachable('OrgInfo')
  await newSheet(phone, demo, guest.ID)
  demo.faults.clear()
  await chooseItems(phone, '全景片', '超声洁牙', '牙线')
  // The floss costs 32.5 and the other two items 318 together. No discount has been given yet.
  await expect(amount(phone, '应付')).toContainText('350.5')

  // An agreed amount belongs to the total.
  await amount(phone, '实付').tap()
  await phone.getByLabel('实付(￥)').fill('350')
  await phone.getByLabel('欠款(￥)').fill('0')
  // Paying 350 and owing 0 waives the remaining 0.5. That was agreed for a total of 350.5, so the
  // discount given next has to cancel it.
  await button(phone, '确定').last().tap()

  await onTop(phone, '修改').first().tap()
  await phone.getByPlaceholder('请输入折扣').fill('1.5')
  await button(phone, '确定').last().tap()
  await expect(phone.getByText('折扣: 请输入0~1之间的数')).toBeVisible()
  await phone.getByPlaceholder('请输入折扣').fill('0.9')
  await button(phone, '确定').last().tap()
  await expect(phone.getByText('改过的金额已取消')).toBeVisible()
  // No discount for the floss: 318 at 90 %, and 32.5.
  await expect(amount(phone, '应付')).toContainText('318.7')
  // A tenth of 318. Together with the 318.7 due, it makes up the full 350.5 again.
  await expect(amount(phone, '优惠')).toContainText('31.8')

  await amount(phone, '实付').tap()
  await expect(phone.getByLabel('实付(￥)')).toBeFocused()
  // `type` doesn't clear the field as `fill` does. The debt of 318.7 − 300 = 18.7 shows that 300
  // has replaced the old amount and wasn't added to its digits.
  await phone.keyboard.type('300')
  await button(phone, '确定').last().tap()
  await expect(amount(phone, '欠款')).toContainText('18.7')
  await write(phone, amount(phone, '备注'), '余款月底付')
  await onTop(phone, '提交').tap()
  await onTop(phone, '结账支付').tap()

  await payWith(phone, '银行卡', '120.5')
  await amount(phone, '其他').tap()
  await top(phone).getByLabel('支付金额').fill('30')
  await top(phone).getByLabel('支付说明').fill('抵用券')
  await onTop(phone, '确定').tap()
  // Cash takes what the other ways of paying leave: 300 − 120.5 − 30 = 149.5.
  await expect(amount(phone, '现金')).toContainText('149.5')
  await onTop(phone, '完成支付').tap()
  await expect(top(phone).getByText('收费单详情（已结账）')).toBeVisible()
  await expect(row(phone, '全景片')).toContainText('欠款￥')
  await expect(amount(phone, '支付方式')).toContainText('银行卡￥120.5')

  // The time of payment can't be known in advance, so the stored value goes into the expectation.
  const { ID, PayTime } = lastSheet(demo)
  // The sums must agree: the three payments make 300, and 300 paid plus 18.7 owed is the total of
  // 318.7. The same request also takes the sold product out of stock.
  await expectSaved(demo, 'FeeUpdate', {
    fees: { ID, PatientID: guest.ID, PayFlag: 3, PayTime, TotalFee: 318.7, PayMoney: 300, LeftMoney: 18.7, PayNote: '余款月底付', PayTypeNote: '抵用券' },
    feePayments: [{ FeeID: ID, PayType: 0, Money: 149.5 }, { FeeID: ID, PayType: 1, Money: 120.5 }, { FeeID: ID, PayType: 9, Money: 30, PayTypeNote: '抵用券' }],
    stocks: { ID: 3, Quantity: 39 },
  })
  await onTop(phone, '关闭').tap()
  await expect(button(phone, '打开页面')).toBeVisible()
  // Takings count the money received, so the debt of 18.7 isn't part of them.
  expect(await takings(phone)).toBe(before + 300)
})

/** The ways to a new sheet from the home tab, without typing. */
const roads: Record<string, [user: string, toTheItems: (phone: Page) => Promise<void>]> = {
  'a walk-in, at the cashier centre': ['admin', async (phone) => {
    await button(phone, /^今日收费/).tap()
    await onTop(phone, '新增收费').tap()
    await button(phone, '散客收费').tap()
    await onTop(phone, '提交').tap()
  }],
  'a guest at the clinic, from their file': ['reception', async (phone) => {
    await button(phone, /^今日到店/).tap()
    await row(phone, '王芳').first().tap()
    await onTop(phone, '收费').tap()
    // The space in the pattern demands more text after the category, so a button with the bare
    // name doesn't match.
    await button(phone, /^口腔内科 /).tap()
  }],
}
for (const [who, [user, toTheItems]] of Object.entries(roads)) test(`three items in cash take ten taps: ${who}`, async ({ phone, demo }) => {
  await enterAs(phone, demo, user)
  // Installed after signing in, so those taps don't count. The listener runs in the capture phase
  // and sees a click even if a handler further down stops it. The count is kept in the page, so a
  // reload on the way would lose it.
  await phone.evaluate(() => {
    let taps = 0
    addEventListener('click', () => (document.title = `${++taps} taps`), true)
  })
  await toTheItems(phone)
  // `nth` is worked out at each tap, so the positions refer to the list as it is after the
  // previous item was added.
  for (const at of [0, 3, 5]) await onTop(phone, '增加').nth(at).tap()
  await onTop(phone, '确定（3项）').tap()
  await onTop(phone, '结账支付').tap()
  await onTop(phone, '完成支付').tap()
  await expect(top(phone).getByText('收费单详情（已结账）')).toBeVisible()
  // Nothing was typed, so the payment must default to the whole total in cash.
  expect(demo.clinic.feePayments.rows.at(-1)).toMatchObject({ PayType: 0, Money: lastSheet(demo).TotalFee })
  // Both roads need four taps to reach the items. Three items and three confirmations follow: 4 +
  // 3 + 3 = 10. Another step on either road breaks this.
  expect(await phone.title()).toBe('10 taps')
})

test('items and payments count once, even if replies are late, lost or refused', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  const before = await takings(phone)
  await newSheet(phone, demo)

  // The reply is lost. The items are added once.
  demo.faults.loseAnswer('FeeDetailNew')
  await chooseItems(phone, '全景片', 'CBCT')
  await expect(row(phone, 'CBCT')).toHaveCount(1)
  await expect(row(phone, '全景片')).toHaveCount(1)
  demo.faults.clear()

  // After a refusal the entries stay.
  await amount(phone, '实付').tap()
  await phone.getByLabel('实付(￥)').fill('450')
  await button(phone, '确定').last().tap()
  demo.faults.refuse('FeeUpdate', '002', '系统正在盘点')
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('系统正在盘点')).toBeVisible()
  await expect(amount(phone, '实付')).toContainText('450')
  demo.faults.clear()

  // With a slow connection further taps send nothing.
  const answer = demo.faults.hold('FeeUpdate')
  await onTop(phone, '提交').tap()
  // `force` skips Playwright's checks whether the button can be tapped, because the page may block
  // it while sending.
  await top(phone).locator('.page-footer button').last().tap({ force: true })
  // Leaving is held off as well, since the user would otherwise miss how the submission ended.
  await phone.goBack()
  await expect(phone.getByText('正在提交，请稍候')).toBeVisible()
  answer()
  await expect(onTop(phone, '取消提交')).toBeVisible()
  // One was refused and one was held. The forced tap has added none.
  expect(demo.sent('FeeUpdate')).toHaveLength(2)
  await onTop(phone, '结账支付').tap()
  await expect(top(phone).getByText('须付')).toContainText('450')

  // The request never arrives. Nothing is saved, and the user can try again.
  demo.faults.unreachable('FeeUpdate')
  await onTop(phone, '完成支付').tap()
  await expect(phone.getByText('刚才的操作没有成功，请重试')).toBeVisible()
  // A settled sheet has 3, as in the first test. The 2 shows that the payment left no trace.
  expect(lastSheet(demo).PayFlag).toBe(2)

  // The reply is lost, then the connection. The user can't pay again until the sheet has been read.
  demo.faults.clear()
  demo.faults.loseAnswer('FeeUpdate')
  const lose = demo.faults.hold('FeeUpdate')
  // `FeeUpdate` has been sent several times by now, so the next one is counted from here.
  const sent = demo.sent('FeeUpdate').length
  await onTop(phone, '完成支付').tap()
  await expect.poll(() => demo.sent('FeeUpdate').length).toBe(sent + 1)
  // Set while the payment is held. The sheet is read after the reply is lost, and that read must
  // already fail when `lose` lets the payment go on.
  demo.faults.unreachable('FeeInfo')
  lose()
  await expect(phone.getByText('还不知道刚才的操作是否成功')).toBeVisible()
  demo.faults.clear()
  // This tap must find out that the sheet is already paid, not pay it again.
  await onTop(phone, '完成支付').tap()
  await expect(top(phone).getByText('收费单详情（已结账）')).toBeVisible()
  // With an array, `toMatchObject` also compares the length, so a second payment would fail here.
  expect(demo.clinic.feePayments.rows.filter(({ FeeID }) => FeeID === lastSheet(demo).ID)).toMatchObject([{ PayType: 0, Money: 450 }])
  expect(await takings(phone)).toBe(before + 450)
})

test('a sheet takes either an amount for each item of a fixed list, or items that the user types', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  // Adds the sheet directly to the clinic's data. `NonStandartPayFlag` decides how it is filled
  // in: 1 shows the fixed list, 2 lets the user type items.
  const open = async (NonStandartPayFlag: number) => {
    const { ID } = demo.clinic.fees.add({ PatientID: 1, DoctorID: 2, CreateUser: 1, NonStandartPayFlag, DiscountValue: 0.95, Createtime: '2026-03-04 10:00:00' })
    await openPage(phone, { url: 'app/defaultlogics/PayFee_info', extras: { fliter: { ID } } })
  }
  await open(1)
  await row(phone, '补牙').tap()
  await phone.getByPlaceholder('请输入价格').fill('0')
  await button(phone, '确定').last().tap()
  // An amount of 0 is refused. 清零 below is the way to take an item off again.
  await expect(phone.getByText('不可为0')).toBeVisible()
  await phone.getByPlaceholder('请输入价格').fill('88.5')
  await button(phone, '确定').last().tap()
  await expect(amount(phone, '合计')).toContainText('88.5')
  await row(phone, '补牙').tap()
  await phone.getByPlaceholder('请输入价格').fill('99')
  await button(phone, '确定').last().tap()
  // A second entry replaces the first: 99, not 88.5 + 99 = 187.5.
  await expect(amount(phone, '合计')).toContainText('99')
  await row(phone, '补牙').tap()
  await button(phone, '清零').tap()
  await expect(row(phone, '补牙')).not.toContainText('￥')
  await row(phone, '拔牙').tap()
  await phone.getByPlaceholder('请输入价格').fill('60.5')
  await button(phone, '确定').last().tap()
  // The total is the new item alone, so the cleared one no longer counts.
  await expect(amount(phone, '合计')).toContainText('60.5')
  await onTop(phone, '提交').tap()
  await expect(onTop(phone, '取消提交')).toBeVisible()
  // `toHaveText` compares the whole text, so nothing but name and price may be left in the row.
  await expect(row(phone, '拔牙')).toHaveText('拔牙￥60.5')

  await open(2)
  await onTop(phone, '添加').tap()
  await field(phone, '项目名称').locator('input').fill('外送化验')
  await field(phone, '单价').locator('input').fill('0.3')
  await phone.getByRole('switch', { name: '是否打折' }).tap()
  // 0.3 × 0.95 = 0.285, rounded up to 0.29. The nearest binary number lies slightly below 0.285,
  // so a plain `toFixed(2)` would give 0.28.
  await expect(field(phone, '小计').locator('input')).toHaveValue('0.29')
  await field(phone, '备注').locator('textarea').fill('客人自带材料，只收手工费用，三个月内免费调整')
  // The long note must not push the button off the screen. A ratio of 1 demands that the whole
  // button is visible.
  await expect(onTop(phone, '清除')).toBeInViewport({ ratio: 1 })
  demo.faults.refuse('FeeDetailNew', '002', '请稍后再试一次')
  await button(phone, '确定').last().tap()
  await expect(phone.getByText('请稍后再试一次')).toBeVisible()
  demo.faults.clear()
  await expect(field(phone, '项目名称').locator('input')).toHaveValue('外送化验')
  await button(phone, '确定').last().tap()
  await expect(row(phone, '外送化验')).toContainText('小计：￥0.29')
})

test('an item selected while the list reloads stays selected, and new prices show before that', async ({ phone, demo }) => {
  const { ID } = demo.clinic.fees.add({ DoctorID: 2, CreateUser: 1 })
  // `heard` gives what the page has reported to the page that opened it.
  const { heard } = await openPage(phone, { url: 'app/defaultlogics/comm_serviceselect', extras: { fliter: { ID }, FeeSheetType: 0 } }, demo)
  const item = top(phone).locator('.offered').first()
  await expect(item).toBeVisible()
  demo.clinic.services.rows[0]!.CommonPrice = 281.5
  // Leaving the app and coming back makes the page read the list again, so the new price shows
  // without reopening it.
  await beAway(phone)
  await expect(item).toContainText('281.5')
  // The second reload is held while the item is added, so its reply arrives when a selection
  // already exists.
  const answer = demo.faults.hold('FeeItemList')
  await beAway(phone)
  await item.getByRole('button', { name: '增加' }).tap()
  answer()
  // The late reply has to be worked in first. Confirming earlier wouldn't show whether the
  // selection survives it.
  await untilIdle(phone)
  await onTop(phone, '确定（1项）').tap()
  await expect.poll(heard).toMatchObject([['result', [{ Num: 1 }]], ['fresh']])
})

test('five hundred items open and are found without a wait', async ({ phone, demo }) => {
  for (let at = 0; at < 500; at++) demo.clinic.services.add({ ServiceTypeID: 1, ServiceName: `修复项目${at + 1}`, CommonPrice: 10 + at })
  await enterAs(phone, demo)
  const { ID } = demo.clinic.fees.add({ DoctorID: 2, CreateUser: 1 })
  await openPage(phone, { url: 'app/defaultlogics/comm_serviceselect', extras: { fliter: { ID }, FeeSheetType: 0 } })
  await expect(top(phone).locator('.offered').first()).toBeVisible()
  // More than 500 items are on offer, so fewer than 100 in the document means that just a part of
  // the list is drawn.
  expect(await top(phone).locator('.offered').count()).toBeLessThan(100)
  // The results appear in the next frame after typing.
  const found = await phone.getByPlaceholder('按名称查找').evaluate(async (input: HTMLInputElement) => {
    // Done inside the page, because calls from the test would give it extra time. Setting `value`
    // fires no event, so the page has to be told with `input`.
    input.value = '项目499'
    input.dispatchEvent(new Event('input', { bubbles: true }))
    await new Promise((resolve) => requestAnimationFrame(resolve))
    return document.querySelectorAll('.offered').length
  })
  // Just 修复项目499 contains the text. A shorter 项目49 would find eleven: 49, and 490 to 499.
  expect(found).toBe(1)

  // Every category is one tap away, and going back shows the previous one at once.
  await phone.getByPlaceholder('按名称查找').fill('')
  for (const name of ['口腔护理用品', '根管治疗']) {
    await category(phone, name).tap()
    await expect(top(phone).getByRole('heading', { name })).toBeInViewport()
    expect(await top(phone).locator('.offered').count()).toBeLessThan(100)
  }
  // The wheel acts where the pointer is, so it has to be over the list first.
  await top(phone).locator('.goods').hover()
  // A short way up from 根管治疗 lies the end of 补牙, with the last of the added items. It must be
  // drawn at once, and the selected category must follow the scrolling.
  await phone.mouse.wheel(0, -400)
  await expect(top(phone).getByText('修复项目500')).toBeInViewport()
  await expect(category(phone, '补牙')).toHaveAttribute('aria-selected', 'true')
})

test('a scanned product is added to the sheet, and an unknown code leads to the item list', async ({ phone, demo }) => {
  await phone.addInitScript(() => {
    // Without a camera the code can be typed in, which a test can do. An init script runs before
    // the page's own scripts, so the camera is replaced in time.
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  })
  await enterAs(phone, demo)
  const { ID } = demo.clinic.fees.add({ PatientID: 1, DoctorID: 2, CreateUser: 1, NonStandartPayFlag: 2 })
  await openPage(phone, { url: 'app/defaultlogics/PayFee_info', extras: { fliter: { ID } } })
  const scan = async (code: string) => {
    await onTop(phone, '扫码添加产品').tap()
    await button(phone, '手动输入条码').tap()
    await phone.getByPlaceholder('请输入条码').fill(code)
    await button(phone, '确定').last().tap()
  }
  const held = demo.clinic.stocks.rows.find(({ OrgID }) => OrgID === 1)!
  const { ProductName, QRCodeKK } = demo.clinic.products.find(held.ProductID)!
  const found = demo.faults.hold('StockInfo')
  await scan(QRCodeKK)
  // Otherwise users would scan it again, and charge it twice.
  await expect(phone.getByText('加载中...')).toBeVisible()
  found()
  await expect(row(phone, ProductName)).toBeVisible()
  // `FeeItemID` is the ID of the stock row, not of the product. The JSON is compared as text, so
  // the order of its keys counts too.
  expect(demo.sent('FeeDetailNew').at(-1)!.params.ItemJSON).toBe(JSON.stringify([{ ServerOrProduct: 1, FeeItemID: held.ID, Num: 1, TotalFee: 0 }]))
  await scan('4006381333931')
  await expect(phone.getByText('没有找到相关产品,请人工选择')).toBeVisible()
  await expect(phone.getByPlaceholder('按名称查找')).toBeVisible()
})

test("a sale can't have the same seller twice, and a sheet opened for printing can't be withdrawn", async ({ phone, demo }) => {
  await enterAs(phone, demo)
  // Signing in may already have asked for the users, so the requests are counted from here.
  const before = demo.sent('UserList').length
  await openPage(phone, { url: 'app/defaultlogics/PayFee_add', extras: { defaults: { FeeSheetType: 1, FeeSheetType_Name: '非到店收费' } } })
  await field(phone, '销售人员二').tap()
  await choose(phone, '陈思远')
  await onTop(phone, '提交').tap()
  // Just the second seller was chosen. The message can appear only because the form had already
  // proposed the same person as the first.
  await expect(phone.getByText('【销售人员一】【销售人员二】不可为同一人，请修改！')).toBeVisible()
  // Opening the form and choosing a seller must share one request for the list of users.
  expect(demo.sent('UserList')).toHaveLength(before + 1)

  const { ID } = demo.clinic.fees.add({ PatientID: 1, DoctorID: 2, CreateUser: 1, PayFlag: 1, TotalFee: 100, PayMoney: 100 })
  await openPage(phone, { url: 'app/defaultlogics/PayFee_info', extras: { fliter: { ID }, Action: 'print' } })
  await expect(top(phone).getByRole('heading', { name: '收费单打印' })).toBeVisible()
  await expect(onTop(phone, '取消提交')).toHaveCount(0)
  await onTop(phone, '打印').tap()
  await expect(top(phone).getByRole('heading', { name: '收费单打印（已提交）' })).toBeVisible()
})
