/*
 * These journeys take stock issue orders (出库单) from registration through issue to cancellation or
 * rejection, and compare the pages with the rows in `demo.clinic`. The stock rows are live
 * objects: tests change them to play a colleague's part and read them again to see what the server
 * did. `demo.faults` delays, refuses or loses replies, while `demo.sent` shows which requests
 * really went out. Together they test that an action whose reply was lost isn't carried out twice.
 * In these tests `OutputStatus` 0 is an order not yet submitted, 1 one waiting for issue, and 2
 * one that has been issued.
 */
import type { Page } from '@playwright/test'
import type { Demo } from '../demo'
import { enterOn, startOn } from './support/opener'
import { expectSaved } from './support/saves'
import { category, expectRows, field, onTop, openTile, press, row, title, top } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test, untilIdle } from './support/test'

/** Adds more goods than a page of the list contains, each with a bar code. */
function fillShelf({ clinic }: Demo, count: number) {
  return Array.from({ length: count }, (_, at) => {
    // Two digits in each name let patterns such as `耗材0\d号` and `耗材\d\d号` count the rows.
    const ProductName = `耗材${String(at + 1).padStart(2, '0')}号`
    // The codes are consecutive: the goods at index 3, 耗材04号, have 6900000000004.
    const QRCodeKK = String(6900000000001 + at)
    const { ID } = clinic.products.add({ ProductTypeID: 3, ProductName, Style: '一次性', SaleUnit: '包', SalePricePerSaleUnit: 1.5, QRCodeKK })
    // `held` is the stock row itself and not a copy, so a test can set its quantity and later read
    // what is left of the 50.
    return { ProductName, QRCodeKK, held: clinic.stocks.add({ OrgID: 1, ProductID: ID, Quantity: 50 }) }
  })
}

async function startOrder(phone: Page) {
  await openTile(phone, '出库', '业务')
  await press(phone, '出库单登记')
}

test('an order of twenty-five goods is issued, printed and cancelled, and the stock follows', async ({ phone, demo }) => {
  const goods = fillShelf(demo, 25)
  // An order of another day, and one of another organisation.
  demo.clinic.issues.add({ Receiver: 2, OutputStatus: 1, Createtime: '2020-01-01 09:00:00' })
  demo.clinic.issues.add({ Receiver: 3, OutputStatus: 1, OrgID: 2 })
  await enterAs(phone, demo, 'nurse')
  await openTile(phone, '出库', '业务')
  const names = [2, 3].map((ID) => demo.clinic.users.find(ID)!.UserName)
  // The order in the demo data is shown, while the two added above are recognised by the names of
  // their receivers and must be missing.
  await expectRows(phone, { shown: ['申请出库'], hidden: names })

  await press(phone, '出库单登记')
  // An order without goods is refused, and the form stays open.
  await press(phone, '提交')
  await expect(phone.getByText('出库项目不能为空,请选择')).toBeVisible()
  await press(phone, '选择出库项目')
  await category(phone, '一次性耗材').tap()
  // One tap on 增加 puts one piece on the order, so the planned quantity is 1 until it is edited.
  for (const { ProductName } of goods) await top(phone).locator('.goods-row', { hasText: ProductName }).getByRole('button', { name: '增加' }).tap()
  await press(phone, '确定')
  await row(phone, '耗材25号').tap()
  // The shelf holds 50, so 51 is the smallest whole number that must be refused.
  await field(phone, '计划出库数量').getByRole('textbox').fill('51')
  await press(phone, '提交')
  await expect(phone.getByText('出库数量已超出库存数量')).toBeVisible()
  await field(phone, '计划出库数量').getByRole('textbox').fill('4')
  await press(phone, '提交')
  await expect(row(phone, '耗材25号')).toContainText('4包')

  // Goods that have run out stay on the order. Of 1.5 pieces only one can be ordered.
  const [first, second] = goods.map(({ held }) => held)
  Object.assign(first!, { Quantity: 0 })
  Object.assign(second!, { Quantity: 1.5 })
  await press(phone, '选择出库项目')
  await category(phone, '一次性耗材').tap()
  // One piece is on the order already. A second would make 2, more than the 1.5 in stock.
  await expect(top(phone).locator('.goods-row', { hasText: '耗材02号' }).getByRole('button', { name: '增加' })).toBeDisabled()
  await press(phone, '确定')
  await expect(row(phone, '耗材01号')).toBeVisible()
  // The full quantities are restored before the order is submitted, because the results below are
  // counted from 50.
  for (const held of [first!, second!]) held.Quantity = 50
  await press(phone, '提交')

  await expect(title(phone)).toHaveText('库存出库')
  // The receiver has to be the user who signed in, here the nurse.
  const Receiver = demo.clinic.users.rows.find(({ LoginName }) => LoginName === 'nurse')!.ID
  await expectSaved(demo, 'OutStorageNew', {
    issues: { Receiver, OutputType: 0, OutputStatus: 1 },
    issueLines: goods.map(({ held }, at) => ({ OutStorageID: demo.clinic.issues.rows.at(-1)!.ID, StockID: held.ID, Num: at === 24 ? 4 : 1 })),
  })
  // Planned quantities aren't enough for an issue; an actual quantity has to be confirmed first.
  await press(phone, '确认出库')
  await expect(top(phone).getByText('没有实际出库数量不能出库')).toBeVisible()
  // Opening a line and pressing 确定 accepts the proposed number, which is the planned one: 4 for
  // the last goods and 1 for the others.
  for (const { ProductName } of goods) {
    await row(phone, ProductName).tap()
    await press(phone, '确定')
    await expect(row(phone, ProductName)).toContainText(/实际数量：[14]/)
  }
  await press(phone, '确认出库')
  await expect(title(phone)).toHaveText('出库单详情')
  // 24 goods fall from 50 to 49, and the last from 50 to 46.
  expect(goods.map(({ held }) => held.Quantity)).toEqual([...Array<number>(24).fill(49), 46])

  await press(phone, '打印')
  await expect(top(phone).getByText('耗材25号（一次性/包）')).toBeVisible()
  await press(phone, '返回')
  await press(phone, '取消出库')
  await top(phone).getByRole('textbox').fill('领错了')
  // Somebody else has issued the goods.
  demo.clinic.issues.rows.at(-1)!.Outputer = 2
  // The first 取消出库 opened the page for the reason, and this one confirms it. The voided order must
  // name the user who cancelled, not the colleague set as `Outputer`.
  await press(phone, '取消出库')
  await expect(row(phone, '作废')).toContainText(`处理人：${demo.clinic.users.find(Receiver)!.UserName}`)
  // Cancelling returns the issued quantities, so the shelf is back at 50 throughout.
  expect(goods.every(({ held }) => held.Quantity === 50)).toBe(true)
  await row(phone, '作废').tap()
  await expect(top(phone).getByText('领错了')).toBeVisible()
  // A voided order can't be cancelled again, which would return the goods twice.
  await expect(button(phone, '取消出库')).toBeHidden()
})

test('twenty scanned boxes are issued once, even if replies are late or lost', async ({ phone, demo }) => {
  const goods = fillShelf(demo, 20)
  // A refused camera leaves typing the code as the way in. The script has to be added before the
  // app loads, so it comes ahead of signing in.
  await phone.addInitScript(() => {
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  })
  const scan = async (code: string) => {
    await press(phone, '扫码添加产品')
    await button(phone, '手动输入条码').tap()
    await phone.getByPlaceholder('请输入条码').fill(code)
    // Another 确定 may lie beneath the prompt, so the last one is taken.
    await button(phone, '确定').last().tap()
  }
  await enterAs(phone, demo, 'nurse')
  await startOrder(phone)

  // With the replies held back, six lookups are open at once. Scanning must go on meanwhile, and
  // no reply may be lost when they all arrive together.
  const answer = demo.faults.hold('StockInfo')
  for (const { QRCodeKK } of goods.slice(0, 6)) await scan(QRCodeKK)
  await expect(top(phone).getByText('正在查找...')).toHaveCount(6)
  await expect(button(phone, /^请选择/)).toBeHidden()
  answer()
  await expect(row(phone, /耗材0\d号/)).toHaveCount(6)

  demo.faults.unreachable('StockInfo')
  for (const { QRCodeKK } of goods.slice(6, 9)) await scan(QRCodeKK)
  await expect(top(phone).getByText('还没有加入，点击重试')).toHaveCount(3)
  // The order can't be submitted while scanned goods are missing from it, since it would be
  // created incomplete.
  await press(phone, '提交')
  await expect(phone.getByText('网络不通，扫描的产品还没有加入，请稍后重试')).toBeVisible()
  demo.faults.clear()
  // Only the first of the three failed lookups is repeated by hand. The other two stay open, yet
  // all twenty goods must be on the order after the next submission.
  await row(phone, goods[6]!.QRCodeKK).tap()
  // Eleven more codes complete the twenty: 6 + 3 + 11.
  for (const { QRCodeKK } of goods.slice(9)) await scan(QRCodeKK)
  // A second box of the same goods shows a message. An unknown code leads to the list.
  await scan(goods[3]!.QRCodeKK)
  await expect(phone.getByText('项目中已有【耗材04号】')).toBeVisible()
  // The repeated scan is counted in the message, but the quantity remains 1.
  await expect(row(phone, '耗材04号')).toContainText('1包重复扫描1次，数量没有增加')
  await scan('6999999999999')
  await expect(title(phone)).toHaveText('添加出库产品')
  await press(phone, '返回')

  // The check that failed before is repeated, and the order is created once.
  demo.faults.refuse('OutStorageNew', '002', '库存盘点中')
  await press(phone, '提交')
  await expect(phone.getByText('库存盘点中')).toBeVisible()
  // A refused submission must leave the whole order on the form, ready for another attempt.
  await expect(row(phone, /耗材\d\d号/)).toHaveCount(20)
  demo.faults.clear()
  // The reply gets lost although the order is created. The form must find that out and not create
  // a second one.
  demo.faults.loseAnswer('OutStorageNew')
  await press(phone, '提交')
  await expect(title(phone)).toHaveText('库存出库')
  // Orders with exactly twenty lines are those from this form, so a duplicate would show up as a
  // second entry.
  const orders = demo.clinic.issues.rows.filter(({ ID }) => demo.clinic.issueLines.rows.filter(({ OutStorageID }) => OutStorageID === ID).length === 20)
  expect(orders).toHaveLength(1)

  // The goods are issued once, although there was no reply and the server sets the time itself.
  const [order] = orders
  // The getter returns the server's own time once the status is 2, and the empty setter ignores
  // the time that the app sends. So the app can't recognise its own issue by comparing times.
  Object.defineProperty(order, 'OutputTime', { get: () => (order!.OutputStatus === 2 ? '2027-05-12 08:00:00' : ''), set: () => {}, enumerable: true })
  // Sets the actual quantities directly instead of opening twenty lines. Issuing then takes 2 from
  // each shelf, from 50 to 48.
  for (const line of demo.clinic.issueLines.rows) if (line.OutStorageID === order!.ID) line.NumInFact = 2
  await phone.goBack()
  // Two orders are waiting: the one in the demo data and the one just created. The check for 耗材20号
  // confirms that the first is the new one.
  await expect(row(phone, '申请出库')).toHaveCount(2)
  await row(phone, '申请出库').first().tap()
  await expect(row(phone, '耗材20号')).toContainText('实际数量：2')
  demo.faults.clear()
  demo.faults.loseAnswer('OutStorageUpdate')
  await press(phone, '确认出库')
  await expect(phone.getByText('出库成功')).toBeVisible()
  await expect(title(phone)).toHaveText('出库单详情')
  await untilIdle(phone)
  expect(goods.map(({ held }) => held.Quantity)).toEqual(Array<number>(20).fill(48))

  demo.faults.loseAnswer('OutStorageCancel')
  await press(phone, '取消出库')
  await top(phone).getByRole('textbox').fill('领错了')
  await press(phone, '取消出库')
  await expect(row(phone, '作废')).toBeVisible()
  // Had the cancellation been carried out twice, the quantities would be 52 instead of 50.
  expect(goods.map(({ held }) => held.Quantity)).toEqual(Array<number>(20).fill(50))
})

test('a rejected order can be edited and issued, and its goods count for the day of issue', async ({ phone, demo }) => {
  const { clinic } = demo
  const order = clinic.issues.rows[0]!
  // The line starts with an actual quantity and a total, so that it can be seen below how an edit
  // resets both to 0.
  Object.assign(clinic.issueLines.rows[0]!, { NumInFact: 2, TotalPrice: 25 })
  await enterAs(phone, demo)
  await openTile(phone, '出库', '业务')
  await row(phone, '申请出库').tap()
  await press(phone, '驳回')
  await button(phone, '确认').tap()
  await expect(title(phone)).toHaveText('出库单编辑')
  await expectSaved(demo, 'OutStorageUpdate', { issues: { ID: order.ID, OutputStatus: 0 } })

  // A colleague changes the order at the same time.
  await row(phone, '医用手套').tap()
  await field(phone, '计划出库数量').getByRole('textbox').fill('5')
  await press(phone, '提交')
  // The note changes after the form was loaded. Saving the new quantity must not overwrite it with
  // the old text.
  order.Note = '下午要用'
  await press(phone, '保存')
  await expectSaved(demo, 'OutStorageUpdate', { issueLines: { ID: clinic.issueLines.rows[0]!.ID, Num: 5, NumInFact: 0, TotalPrice: 0 } })
  await row(phone, '未提交').tap()
  await expect(field(phone, '备注')).toContainText('下午要用')
  await press(phone, '提交')
  // The price changes after the order was submitted; the line must use the price valid when it is
  // issued.
  clinic.products.rows.find(({ ProductName }) => ProductName === '医用手套')!.SalePricePerSaleUnit = 12.5
  await row(phone, '医用手套').tap()
  // The first digit replaces the proposed number.
  await field(phone, '实际出库数量').getByRole('textbox').tap()
  await phone.keyboard.type('3')
  // 3 pieces at 12.5 make 37.5. Had the digit been added to the proposed 5, the number would be 53
  // or 35.
  await expect(field(phone, '合计').getByRole('textbox')).toHaveValue('37.5')
  await press(phone, '确定')
  await press(phone, '确认出库')
  await expect(title(phone)).toHaveText('出库单详情')
  expect(clinic.issueLines.rows[0]).toMatchObject({ NumInFact: 3, Price: 12.5, TotalPrice: 37.5 })

  // This order was issued in 2020 and must not count for today. The lines added after it belong to
  // today's order and to a voided one with the same time of issue.
  clinic.issues.add({ Receiver: 2, OutputStatus: 2, OutputTime: '2020-01-01 09:00:00' })
  clinic.issueLines.add({ OutStorageID: clinic.issues.rows.at(-1)!.ID, StockID: 1, NumInFact: 1 })
  clinic.issueLines.add({ OutStorageID: order.ID, StockID: 2, NumInFact: 7 })
  clinic.issueLines.add({ OutStorageID: clinic.issues.add({ Receiver: 2, OutputStatus: 3, OutputTime: order.OutputTime }).ID, StockID: 3, NumInFact: 1 })
  await press(phone, '返回')
  await top(phone).getByRole('tab', { name: '出库明细' }).tap()
  await expectRows(phone, { shown: ['医用手套'], hidden: ['软毛牙刷'] })
  // Goods of a voided order stay in the list, marked 【作废】.
  await expect(row(phone, '牙线')).toContainText('【作废】')
  await press(phone, '返回')
  // The setting is changed before 库存 is opened, whose entry 收费单出库 is used next.
  clinic.organisations.find(1)!.StocksOutputAutoFlag = 1
  await button(phone, '库存').tap()
  await press(phone, /收费单出库/)
  await expect(title(phone)).toHaveText(/^收费单出库/)
  await press(phone, '返回')
  await press(phone, /领用出库/)
  // The first ten characters of the time are its date, such as 2026-03-15.
  await expect(top(phone).locator('.filter-strip')).toContainText(order.OutputTime.slice(0, 10))
  await expectRows(phone, { shown: ['数量: 3'], hidden: ['软毛牙刷'] })
  await row(phone, '医用手套').tap()
  // The 7 pieces on the same order are other goods, so they mustn't appear among the issues of
  // these.
  await expectRows(phone, { shown: ['数量: 3'], hidden: ['数量: 7'] })
  await row(phone, '出库人').tap()
  await expect(title(phone)).toHaveText('出库详情')
  await expect(top(phone).getByText('下午要用')).toBeVisible()
})

test("an edited order that was submitted when the connection broke isn't refused as already submitted", async ({ phone, demo }) => {
  demo.clinic.issues.rows[0]!.OutputStatus = 0
  await enterOn(phone, demo, 'app/otherlogics/OutStorage_add', { fliter: { ID: 1 } }, 'nurse')
  await row(phone, '医用手套').tap()
  await field(phone, '计划出库数量').getByRole('textbox').fill('5')
  await press(phone, '提交')
  // The form lists it first, and the server last.
  await press(phone, '选择出库项目')
  await phone.getByPlaceholder('按名称查找').fill('玻璃')
  await top(phone).getByRole('button', { name: '增加' }).tap()
  await press(phone, '确定')
  await expect(row(phone, /玻璃离子|医用手套/).first()).toContainText('玻璃离子')
  // The update itself gets through and only its reply is lost. The info request is cut off before
  // the held update is released, so the app can't look up the outcome and has to say that it
  // doesn't know.
  demo.faults.loseAnswer('OutStorageUpdate')
  const lose = demo.faults.hold('OutStorageUpdate')
  await press(phone, '提交')
  await expect.poll(() => demo.sent('OutStorageUpdate')).toHaveLength(1)
  demo.faults.unreachable('OutStorageInfo')
  lose()
  await expect(phone.getByText('还不知道刚才的操作是否成功')).toBeVisible()
  demo.faults.clear()
  await press(phone, '提交')
  await expect(title(phone)).toHaveText('库存出库')
  // The second 提交 must recognise the stored order as its own, although the goods are in another
  // order there, and finish without sending the update again.
  expect(demo.sent('OutStorageUpdate')).toHaveLength(1)
})

test("goods that the user has saved without a reply aren't shown to them as a colleague's change", async ({ phone, demo }) => {
  demo.clinic.issues.rows[0]!.OutputStatus = 0
  const openOrder = ['app/otherlogics/OutStorage_add', { fliter: { ID: 1 } }] as const
  await enterOn(phone, demo, ...openOrder)
  // Two rounds are needed, because the second save starts from a form that never learned the
  // result of the first.
  for (const [at, name] of ['玻璃离子', '牙线'].entries()) {
    await press(phone, '选择出库项目')
    await phone.getByPlaceholder('按名称查找').fill(name)
    await top(phone).getByRole('button', { name: '增加' }).tap()
    await press(phone, '确定')
    // Both the reply to the save and the lookup after it get lost, so the form is left without any
    // confirmation.
    demo.faults.loseAnswer('OutStorageUpdate', 'OutStorageInfo')
    await press(phone, '保存')
    await expect.poll(() => demo.sent('OutStorageUpdate')).toHaveLength(at + 1)
    await expect(onTop(phone, '保存')).toBeVisible()
    demo.faults.clear()
  }
  // Opens the order anew, as after closing the app. The goods saved before must be there and must
  // not block the submission.
  await startOn(phone, ...openOrder)
  await expect(row(phone, '牙线')).toBeVisible()
  await press(phone, '提交')
  await expect(title(phone)).toHaveText('库存出库')
  // The original line and the two added ones make three; a save applied twice would leave more.
  expect(demo.clinic.issueLines.rows).toHaveLength(3)
})

test('after submitting an order that a colleague has already submitted, the list shows its new state', async ({ phone, demo }) => {
  const order = demo.clinic.issues.rows[0]!
  order.OutputStatus = 0
  await enterAs(phone, demo)
  await openTile(phone, '出库', '业务')
  await row(phone, '未提交').tap()
  await expect(row(phone, '医用手套')).toBeVisible()
  // The page has to finish loading with the old status, or it would show the colleague's change
  // from the start.
  await untilIdle(phone)
  order.OutputStatus = 1
  await press(phone, '提交')
  await expect(title(phone)).toHaveText('库存出库')
  // The order has the wanted status already, so nothing is sent, and the list still has to be
  // refreshed.
  expect(demo.sent('OutStorageUpdate')).toEqual([])
  await press(phone, '返回')
  await expectRows(phone, { shown: ['申请出库'], hidden: ['未提交'] })
})
