/*
 * These journeys follow goods through the stock pages: low-stock alarms, purchase plans, receipts,
 * issues, expiry reminders and the statistics of received goods. Pages are operated as a user
 * would, and the results are compared with the rows in `demo.clinic`, which the tests also change
 * directly to act as a colleague. Quantities are followed as differences from a starting value, so
 * a receipt or issue counted twice shows up at once. Replies are lost, held or refused through
 * `demo.faults`, and `demo.sent` tells whether a request went out at all. Many steps depend on the
 * state left by earlier ones, so their order within a test matters.
 */
import dayjs from 'dayjs'
import type { Page } from '@playwright/test'
import type { Demo } from '../demo'
import { openPage } from './support/opener'
import { expectSaved } from './support/saves'
import { category, choose, chooseDay, enter, expectRows, field, fillPrompt, onTop, openTile, press, reloadLater, row, title, top, write } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test, untilIdle } from './support/test'

/**
 * Reads the quantity at the moment of the call, from the first stock row of the goods. The name
 * must exist in the demo data, otherwise the lookup throws.
 */
const quantityOf = ({ clinic }: Demo, name: string) => {
  const { ID } = clinic.products.rows.find(({ ProductName }) => ProductName === name)!
  return clinic.stocks.rows.find(({ ProductID }) => ProductID === ID)!.Quantity
}
const value = (phone: Page, label: string) => field(phone, label).getByRole('textbox')
const alarm = (phone: Page, name: string) => top(phone).locator('.alarm-row', { hasText: name })
const back = (phone: Page) => press(phone, '返回')

/**
 * The parameter `button` hides the imported helper of that name inside this function. The pattern
 * fits the final button of both kinds of cancellation, whose page requires a reason.
 */
async function voidIt(phone: Page, button: string, why: string) {
  await press(phone, button)
  await top(phone).getByRole('textbox').fill(why)
  await press(phone, /^取消[入出]库$/)
}

test('the stock is right after goods are purchased and issued, and after both are cancelled', async ({ phone, demo }) => {
  const { clinic } = demo
  // A function, because the quantity has to be read anew after each movement.
  const held = () => quantityOf(demo, '玻璃离子')
  await enterAs(phone, demo)
  await openTile(phone, '库存', '业务')
  await press(phone, /报警库存\s*3/)
  await expect(alarm(phone, '儿童牙刷')).toBeVisible()
  await expect(alarm(phone, '软毛牙刷')).toHaveCount(0)
  // 8 replaces the proposed number, and 0 leaves the goods out of the purchase. 医用手套 isn't
  // touched, so its proposed 30 is ordered.
  for (const [name, number] of [['玻璃离子', '8'], ['儿童牙刷', '0']] as const) {
    await alarm(phone, name).getByRole('button', { name: '数量' }).tap()
    await fillPrompt(phone, name, number)
  }
  await press(phone, '生成采购单')
  await button(phone, '确认').tap()
  await expect(alarm(phone, '玻璃离子')).toContainText('已计划采购')
  await expect(alarm(phone, '儿童牙刷')).toContainText('计划采购')
  const PurchaseID = clinic.purchases.rows.at(-1)!.ID
  await expectSaved(demo, 'PurchaseNew', {
    purchases: { PurchaseState: 1, PlanPerson: 1 }, purchaseLines: [{ PurchaseID, ProductID: 6, PlanNum: 8 }, { PurchaseID, ProductID: 8, PlanNum: 30 }],
  })
  await back(phone)
  await back(phone)

  await button(phone, '采购计划').tap()
  await row(phone, '采购中').first().tap()
  await press(phone, '确认入库')
  // A planned quantity doesn't count as received, so the receipt is refused until an actual one is
  // entered.
  await expect(top(phone).getByText('没有实际采购数量不能入库')).toBeVisible()
  await row(phone, '玻璃离子').tap()
  await expect(value(phone, '实际数量')).toHaveValue('8')
  // The planned 8 is only a proposal. 10 bottles at 45.5 make the total of 455 that the form works
  // out.
  await enter(phone, '实际数量', '10')
  await enter(phone, '进货单价', '45.5')
  await expect(value(phone, '总价')).toHaveValue('455')
  await enter(phone, '生产批号', 'GI-88')
  await field(phone, '有效期').tap()
  // Tapping the heading with year and month opens the choice of years, which is quicker than
  // paging to 2030.
  await phone.locator('.day-picker').getByRole('button', { name: /^\d+年\d+月$/ }).tap()
  await chooseDay(phone, '2030', '5月', '5月6日')
  await press(phone, '提交')
  await expect(row(phone, '玻璃离子')).toContainText('实际: 10瓶')
  const { ID } = clinic.purchaseLines.rows.find((line) => line.PurchaseID === PurchaseID)!
  await expectSaved(demo, 'PurchaseDetailUpdate', { purchaseLines: { ID, FactNum: 10, Price: 45.5, TotalPrice: 455, ProductCode: 'GI-88', ExpireDate: '2030-05-06', ExpiredDateFlag: 1 } })

  // The goods are received once, although there was no reply.
  const before = held()
  demo.faults.loseAnswer('PurchaseUpdate')
  await press(phone, '确认入库')
  // 医用手套 still has no actual quantity, hence the question. Going on receives the other goods
  // alone.
  await expect(phone.getByText('存在实际采购数量为0的项目,是否继续入库?')).toBeVisible()
  await button(phone, '确认').tap()
  await expect(title(phone)).toHaveText('采购完成')
  // A repeated receipt would make it 20 more instead of 10.
  expect(held()).toBe(before + 10)
  // The total is the 455 of the one line received; the line without an actual quantity adds
  // nothing.
  expect(clinic.purchases.find(PurchaseID)).toMatchObject({ TotalMoney: 455, BuyPersonName: '陈思远', BuyTime: expect.stringContaining(dayjs().format('YYYY-MM-DD')) })
  demo.faults.clear()
  await press(phone, '打印')
  await expect(top(phone).getByText('玻璃离子（15g/瓶）')).toBeVisible()
  await back(phone)
  await back(phone)
  await back(phone)

  await button(phone, '出库').tap()
  await press(phone, '出库单登记')
  await press(phone, '选择出库项目')
  await phone.getByPlaceholder('按名称查找').fill('玻璃')
  await top(phone).getByRole('button', { name: '数量' }).tap()
  // 12 are issued after 10 came in, so the stock ends 2 below where it began.
  await fillPrompt(phone, '玻璃离子', '12')
  await press(phone, '确定')
  await press(phone, '提交')
  await row(phone, '玻璃离子').tap()
  await expect(top(phone).locator('.value-line', { hasText: '库存数量' })).toContainText(String(held()))
  await press(phone, '确定')
  await press(phone, '确认出库')
  await expect(title(phone)).toHaveText('出库单详情')
  expect(held()).toBe(before - 2)

  // Goods that have been issued can't be removed from the receipt.
  await back(phone)
  await back(phone)
  await button(phone, '采购计划').tap()
  await row(phone, '已入库').tap()
  await press(phone, '取消完成')
  await button(phone, '确认').tap()
  // Cancelling the receipt would take 10 from a stock of `before - 2`, which doesn't hold that
  // many. The refusal must leave the quantity as it was.
  await expect(phone.getByText('玻璃离子的库存不足！')).toBeVisible()
  expect(held()).toBe(before - 2)
  await back(phone)
  await back(phone)
  await button(phone, '出库').tap()
  await row(phone, '已出库').tap()
  // Voiding the issue returns the 12, so the stock is `before + 10` and the receipt can be
  // cancelled next.
  await voidIt(phone, '取消出库', '领错了')
  await expect(row(phone, '作废')).toBeVisible()
  await back(phone)

  await button(phone, '采购计划').tap()
  await row(phone, '已入库').tap()
  await press(phone, '取消完成')
  await button(phone, '确认').tap()
  await expect(title(phone)).toHaveText('采购中')
  // Both movements are undone, and the stock is back at its starting value.
  expect(held()).toBe(before)
  await press(phone, '修改计划')
  await expect(title(phone)).toHaveText('采购计划详情')
  await expect(top(phone).getByText('玻璃离子')).toBeVisible()
  await press(phone, '删除')
  await button(phone, '确认').tap()
  await expectRows(phone, { shown: ['采购中'], hidden: ['已保存', '已入库'] })
  await back(phone)
  await button(phone, '库存').tap()
  await press(phone, /报警库存/)
  // With the plan deleted, its goods are no longer marked as planned, so they can be proposed
  // again.
  await expect(top(phone).getByText('已计划采购')).toHaveCount(0)
})

test('a receipt of scanned goods counts once if its reply is lost, and can be corrected and voided', async ({ phone, demo }) => {
  const { clinic } = demo
  // Without a camera the code is typed in. The script must be added before signing in loads the
  // app.
  await phone.addInitScript(() => {
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  })
  const scan = async (code: string) => {
    await press(phone, '扫码选取产品')
    await button(phone, '手动输入条码').tap()
    await fillPrompt(phone, '输入条码', code)
  }
  const floss = clinic.products.rows.find(({ ProductName }) => ProductName === '牙线')!
  // A plain number here, taken before anything is received; the later checks are relative to it.
  const held = quantityOf(demo, '牙线')
  // A supplier with `IsValid` 0 must not be offered for a new receipt.
  clinic.suppliers.add({ ProviderName: '停业器械', IsValid: 0 })
  await enterAs(phone, demo)
  await openTile(phone, '入库', '业务')
  await press(phone, '添加')
  await press(phone, '提交')
  await expect(phone.getByText('您还没有选择产品')).toBeVisible()
  // Holds the lookup so that the loading message stays long enough to be seen.
  const found = demo.faults.hold('ProductQRCodeList')
  await scan(floss.QRCodeKK)
  await expect(phone.getByText('加载中...')).toBeVisible()
  found()
  await expect(field(phone, '入库产品')).toContainText('牙线')
  // Leaving a form with entries asks first, and 继续填写 must keep them.
  await back(phone)
  await button(phone, '继续填写').tap()
  await enter(phone, '入库数量', '6')
  await enter(phone, '进货单价', '12.35')
  // An unknown code opens the list of goods. Leaving it without a choice must keep the goods
  // selected before.
  await scan('6999999999999')
  await expect(title(phone)).toHaveText('选择入库产品')
  await back(phone)
  await expect(field(phone, '入库产品')).toContainText('牙线')
  // 6 pieces at 12.35 make 74.1. The total is then overwritten with 74, which must survive until
  // the receipt is saved.
  await expect(value(phone, '总价')).toHaveValue('74.1')
  await enter(phone, '总价', '74')
  // The first year gives a date in the past, which is refused. With 2030 the loop ends before
  // submitting, because the supplier is still to be chosen.
  for (const year of ['2021', '2030']) {
    await field(phone, '有效期').tap()
    await phone.locator('.day-picker').getByRole('button', { name: /^\d+年\d+月$/ }).tap()
    await chooseDay(phone, year, '5月', '5月6日')
    if (year === '2030') break
    await press(phone, '提交')
    await expect(phone.getByText('有效期: 请选择今天以后的日期！')).toBeVisible()
  }
  await field(phone, '供应商').tap()
  await expect(phone.locator('.list-items')).not.toContainText('停业器械')
  await choose(phone, '康达医疗器械')

  // A refusal creates nothing and keeps the form, so the same entries can be sent again.
  demo.faults.refuse('InStorageNew', '002', '库存盘点中')
  await press(phone, '提交')
  await expect(phone.getByText('库存盘点中')).toBeVisible()
  demo.faults.clear()
  demo.faults.loseAnswer('InStorageNew')
  const answer = demo.faults.hold('InStorageNew')
  await press(phone, '提交')
  // The user tries to leave while the reply is held. The page has to stay, or the outcome of the
  // receipt would go unnoticed.
  await phone.goBack()
  await expect(phone.getByText('正在提交，请稍候')).toBeVisible()
  answer()
  // The reply was lost after the receipt had been stored; a second row would mean that it was sent
  // twice.
  await expect(row(phone, '牙线')).toHaveCount(1)
  await expectSaved(demo, 'InStorageNew', {
    receipts: { ProductID: floss.ID, Num: 6, InPrice: 12.35, TotalPrice: 74, ExpireDate: '2030-05-06', ExpiredDateFlag: 1, Provider: 1 },
    stocks: { ID: floss.ID, Quantity: held + 6 },
  })
  demo.faults.clear()

  // The entered total stays until the quantity or the price changes. 12.50 is the same price as 12.5.
  const { ID } = clinic.receipts.rows.at(-1)!
  clinic.receipts.find(ID)!.InPrice = 12.5
  // The supplier goes out of use after the receipt was saved with them.
  clinic.suppliers.find(1)!.IsValid = 0
  await row(phone, '牙线').tap()
  await expect(value(phone, '总价')).toHaveValue('74')
  // A supplier who isn't used any more is still offered where they are stored.
  await field(phone, '供应商').tap()
  await choose(phone, '康达医疗器械')
  await enter(phone, '生产批号', 'FL-2')
  await enter(phone, '进货单价', '12.50')
  await enter(phone, '总价', '73')
  await press(phone, '提交')
  await expectSaved(demo, 'InStorageUpdate', { receipts: { ID, ProductCode: 'FL-2', TotalPrice: 73 } })
  // The stored price has more decimals than the form accepts.
  clinic.receipts.find(ID)!.InPrice = 12.345
  await row(phone, '牙线').tap()
  await expect(value(phone, '进货单价')).toHaveValue('12.345')
  // The changed quantity replaces the entered total with a calculated one: 4 at 12.345 make 49.38.
  await enter(phone, '入库数量', '4')
  // A colleague has changed the quantity in the meantime. One question covers quantity, price and total.
  Object.assign(clinic.receipts.find(ID)!, { Num: 5, TotalPrice: 61.75 })
  // Keeps the stock in line with the colleague's correction from 6 to 5, so it now stands at `held
  // + 5`.
  clinic.stocks.find(floss.ID)!.Quantity--
  await press(phone, '提交')
  await expect(phone.getByText('5，单价12.345元（总价61.75元）')).toBeVisible()
  await button(phone, '用我的').tap()
  // The stock must move by the difference from the colleague's 5, not from the 6 that the form had
  // loaded: one less gives `held + 4`.
  await expectSaved(demo, 'InStorageUpdate', { receipts: { ID, Num: 4, TotalPrice: 49.38 }, stocks: { ID: floss.ID, Quantity: held + 4 } })

  await row(phone, '牙线').tap()
  await press(phone, '取消')
  await press(phone, '取消入库')
  await expect(phone.getByText('您还未输入原因')).toBeVisible()
  await top(phone).getByRole('textbox').fill('送错了')
  await press(phone, '取消入库')
  await expect(row(phone, '牙线')).toContainText('【作废】')
  // Voiding removes the remaining 4, which leaves the quantity from before the receipt.
  expect(quantityOf(demo, '牙线')).toBe(held)
  await row(phone, '牙线').tap()
  await expect(top(phone).getByText('送错了')).toBeVisible()
  // A voided receipt can be read but not submitted again.
  await expect(button(phone, '提交')).toHaveCount(0)
})

test("orders and purchases that a colleague has changed meanwhile aren't saved", async ({ phone, demo }) => {
  const { clinic } = demo
  const order = clinic.issues.add({ OutputStatus: 1, Receiver: 1 })
  const wanted = clinic.issueLines.add({ OutStorageID: order.ID, StockID: 8, Num: 2 })
  const purchase = clinic.purchases.add({ PurchaseState: 1, PlanPerson: 1 })
  const planned = clinic.purchaseLines.add({ PurchaseID: purchase.ID, ProductID: 8, PlanNum: 3 })
  // The data must be complete before the page opens. `demo` is passed on this first call only; the
  // later ones open further pages for the same user.
  await openPage(phone, { url: 'app/otherlogics/OutStorage_info', extras: { fliter: { ID: wanted.ID } } }, demo)
  await expect(value(phone, '实际出库数量')).toHaveValue('2')
  // The order is issued while its line is open, so a new actual quantity would no longer match
  // what left the shelf.
  order.OutputStatus = 2
  await press(phone, '确定')
  await expect(phone.getByText('出库单有变化，请核对后重试')).toBeVisible()
  // The message alone isn't enough: the check has to happen before the update goes out.
  expect(demo.sent('OutStorageDetailUpdate')).toEqual([])
  // With the old status back, the same form can be saved, so the refusal hasn't blocked it.
  order.OutputStatus = 1
  await press(phone, '确定')
  await expect.poll(() => wanted.NumInFact).toBe(2)

  await openPage(phone, { url: 'app/otherlogics/Purchaseinfo_buy', extras: { screen: 'otherlogics.Purchase.Purchase_edit', fliter: { ID: planned.ID } } })
  await expect(value(phone, '实际数量')).toHaveValue('3')
  purchase.PurchaseState = 2
  await press(phone, '提交')
  await expect(phone.getByText('采购单有变化，请核对后重试')).toBeVisible()
  expect(demo.sent('PurchaseDetailUpdate')).toEqual([])

  // A quantity changes while the page is open, so the order isn't issued.
  order.OutputStatus = 1
  wanted.NumInFact = 2
  await openPage(phone, { url: 'app/otherlogics/OutStorage_Stock', extras: { fliter: { ID: order.ID } } })
  await expect(row(phone, '医用手套')).toContainText('实际数量：2')
  // The page shows 2 and the server now has 1. Issuing would take out a quantity that the user
  // hasn't seen.
  wanted.NumInFact = 1
  await press(phone, '确认出库')
  await expect(phone.getByText('出库单有变化，请核对后重试')).toBeVisible()
  purchase.PurchaseState = 1
  planned.FactNum = 3
  await openPage(phone, { url: 'app/otherlogics/Purchaseinfo_buy', extras: { fliter: { ID: purchase.ID } } })
  await expect(row(phone, '医用手套')).toContainText('实际: 3')
  planned.FactNum = 2
  await press(phone, '确认入库')
  await expect(phone.getByText('采购单有变化，请核对后重试')).toBeVisible()
  // Neither the issue nor the receipt may have been sent, since both pages were out of date.
  expect([demo.sent('OutStorageUpdate'), demo.sent('PurchaseUpdate')]).toEqual([[], []])

  // A colleague returns the purchase to planning while the user writes a note, which is saved there.
  await write(phone, onTop(phone, /^采购备注/), '发票已开')
  // The note has to be saved before the status changes, so that the check below really covers a
  // note written earlier.
  await untilIdle(phone)
  purchase.PurchaseState = 0
  await press(phone, '确认入库')
  await expect(phone.getByText('采购单有变化，请核对后重试')).toBeVisible()
  // A purchase that is being planned again can't be received, so the button goes and 修改计划 leads to
  // the plan.
  await expect(onTop(phone, '确认入库')).toBeHidden()
  await press(phone, '修改计划')
  await expect(title(phone)).toHaveText('采购计划详情')
  expect(purchase).toMatchObject({ PurchaseState: 0, BuyNote: '发票已开' })
  // Back to the state of an ordered purchase, for the check of goods already on order at the end
  // of this test.
  purchase.PurchaseState = 1

  // The user voids a receipt of five, which a colleague has corrected.
  const receipt = clinic.receipts.add({ ProductID: 1, Num: 5, InStatus: 1 })
  await openPage(phone, { url: 'app/otherlogics/InStorage_info', extras: { fliter: { ID: receipt.ID } } })
  await press(phone, '取消')
  await phone.getByPlaceholder('请输入取消入库原因').fill('数量有误')
  // Voiding now would take 50 from the stock, although the user agreed to 5.
  receipt.Num = 50
  await press(phone, '取消入库')
  await expect(phone.getByText('入库数量刚刚有变化，请核对后重试')).toBeVisible()
  expect(receipt.InStatus).toBe(1)

  // Goods that are already on order aren't proposed again.
  await openPage(phone, { url: 'app/otherlogics/WarningList' })
  await expect(alarm(phone, '医用手套')).toContainText('已计划采购')
  await alarm(phone, '玻璃离子').getByRole('button', { name: '数量' }).tap()
  await fillPrompt(phone, '玻璃离子', '7')
  await back(phone)
  // The changed number is an unsaved entry, so 返回 asks first, and the 7 must still be there
  // afterwards.
  await button(phone, '继续填写').tap()
  await press(phone, '生成采购单')
  await button(phone, '确认').tap()
  await expect.poll(() => demo.sent('PurchaseNew').length).toBe(1)
  // The lines travel as JSON text within one parameter, and their quantities are strings, hence
  // '7' below.
  const ordered = JSON.parse(demo.sent('PurchaseNew')[0]!.params.PurchaseDetail!) as { ProductID: number; Num: string }[]
  expect(ordered.map(({ ProductID }) => ProductID)).not.toContain(planned.ProductID)
  expect(ordered).toContainEqual(expect.objectContaining({ Num: '7' }))
})

test('goods that are about to expire are listed until somebody dismisses the reminder', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openTile(phone, '库存', '业务')
  await press(phone, /失效提醒/)
  await expectRows(phone, { shown: ['光固化树脂', '玻璃离子', '阿替卡因'], hidden: ['2026-12-12'] })
  await category(phone, '麻醉药品').tap()
  // The chosen category has to survive a later reload of the list.
  await reloadLater(phone, demo, 'InStorageList')
  await expect(category(phone, '麻醉药品')).toHaveAttribute('aria-selected', 'true')
  await row(phone, '阿替卡因').tap()
  await press(phone, '不提醒')
  demo.faults.loseAnswer('InStorageUpdate')
  await button(phone, '确认').tap()
  // The dismissed goods were the last in their category, so its tab goes too. This must happen
  // even though the reply was lost.
  await expect(category(phone, '麻醉药品')).toHaveCount(0)
  const { ID } = demo.clinic.receipts.rows.find(({ ProductID }) => ProductID === 10)!
  await expectSaved(demo, 'InStorageUpdate', { receipts: { ID, ExpiredDateFlag: 0 } })

  // A voided receipt that expires in three days. The reminders leave it out, but a query shows it
  // with its mark.
  demo.clinic.receipts.add({ ProductID: 3, ExpireDate: dayjs().add(3, 'day').format('YYYY-MM-DD'), InStatus: 2 })
  await press(phone, '查询')
  demo.faults.clear()
  await press(phone, '确定')
  // A query also finds goods whose reminder was dismissed. They aren't voided, so 阿替卡因 must appear
  // without 【作废】.
  await expectRows(phone, { shown: ['阿替卡因', '玻璃离子', '【作废】牙线'], hidden: ['口罩', '医用手套', '【作废】阿替卡因'] })
  await expect(onTop(phone, '查询')).toHaveCount(1)
  await row(phone, '阿替卡因').tap()
  // Turning the reminder on again brings the goods back to the unfiltered list, which is checked
  // after 清除筛选.
  await press(phone, '需提醒')
  await button(phone, '确认').tap()
  await expect.poll(() => demo.clinic.receipts.find(ID)!.ExpiredDateFlag).toBe(1)
  await press(phone, '清除筛选')
  await expectRows(phone, { shown: ['玻璃离子', '阿替卡因'], hidden: ['口罩', '医用手套'] })
})

test("an edited purchase plan keeps all its other lines and a colleague's note", async ({ phone, demo }) => {
  const { clinic } = demo
  const { ID: PurchaseID } = clinic.purchases.add({ PurchaseState: 1, PlanPerson: 1 })
  // The planned quantity equals the number in the name, so the quantities left at the end tell
  // which lines were kept.
  for (let at = 1; at <= 25; at++) {
    const { ID: ProductID } = clinic.products.add({ ProductTypeID: 3, ProductName: `耗材${at}号`, Style: '一次性', SaleUnit: '包' })
    clinic.purchaseLines.add({ PurchaseID, ProductID, PlanNum: at })
  }
  const lines = () => clinic.purchaseLines.rows.filter((line) => line.PurchaseID === PurchaseID)
  await enterAs(phone, demo)
  await openTile(phone, '采购计划', '业务')
  await row(phone, '采购中').first().tap()
  await row(phone, '耗材25号').tap()
  // Stores the proposed 25 as the actual quantity of the last line. Editing the plan afterwards
  // must not lose it.
  await press(phone, '提交')
  await press(phone, '修改计划')
  // All 25 lines have to be loaded before one is removed; a plan saved from part of the list would
  // drop the rest.
  await expect(top(phone).getByText('25项')).toBeVisible()
  await press(phone, '移除耗材1号')

  // A colleague has corrected the note in the meantime.
  clinic.purchases.find(PurchaseID)!.Note = '下周到货'
  await press(phone, '提交采购')
  await expect(title(phone)).toHaveText('采购中')
  await expect(top(phone).getByText('下周到货')).toBeVisible()
  // Without the first line the quantities run from 2 to 25, in their old order.
  expect(lines().map(({ PlanNum }) => PlanNum)).toEqual(Array.from({ length: 24 }, (_, at) => at + 2))
  expect(lines().at(-1)).toMatchObject({ FactNum: 25 })
})

test('the figures of received goods lead to their receipts', async ({ phone, demo }) => {
  // Three receipts by the same user: one from a purchase, one voided, and one in another category.
  // The filters below must leave only the first, with its 10 pieces for 300.
  demo.clinic.receipts.add({ ProductID: 8, Num: 10, InPrice: 30, TotalPrice: 300, CreateUser: 4, PurchaseID: 1 })
  demo.clinic.receipts.add({ ProductID: 8, Num: 1, InPrice: 30, TotalPrice: 30, CreateUser: 4, InStatus: 2 })
  demo.clinic.receipts.add({ ProductID: 6, Num: 2, InPrice: 45, TotalPrice: 90, CreateUser: 4 })
  await enterAs(phone, demo)
  await openTile(phone, '入库统计', '统计')
  await expectRows(phone, { shown: ['累计金额:956', '充填材料'], hidden: ['麻醉药品'] })
  await row(phone, '一次性耗材').tap()
  // 956 for 30 pieces gives 31.866…, shown as 31.87.
  await expect(row(phone, '医用手套')).toContainText('平均单价31.87/售价0')
  // The selling price is 0, so the margin is the whole cost with a minus sign.
  await expect(top(phone).getByText('合计金额：956， 毛利合计：-956')).toBeVisible()
  await row(phone, '累计数量:30').tap()
  // The receipt that belongs to a purchase is listed as 采购入库, with the user who entered it.
  await expect(row(phone, '采购入库')).toContainText('入库人:赵小燕')
  await expect(top(phone).getByText('合计记录数：3，合计金额：956')).toBeVisible()
  await back(phone)
  await back(phone)

  await press(phone, '查询')
  await field(phone, '库存类别').tap()
  await phone.locator('.van-picker').getByText('一次性耗材').tap()
  await button(phone, '确定').last().tap()
  await field(phone, '入库人').tap()
  // `exact` keeps the tap from matching a longer entry that contains the same name.
  await phone.locator('.list-items').getByRole('button', { name: '赵小燕', exact: true }).tap()
  await press(phone, '确定')
  await expect(top(phone).getByText('一次性耗材 - 全部一次性耗材')).toBeVisible()
  // The voided receipt of 30 has the same goods and user, yet the sum is 300 and not 330.
  await expectRows(phone, { shown: ['累计金额:300'], hidden: ['累计金额:956', '充填材料'] })
  await row(phone, '一次性耗材').tap()
  // The filter has to carry over to the next page, where the 30 pieces of all users would
  // otherwise return.
  await expectRows(phone, { shown: ['累计数量:10'], hidden: ['累计数量:30'] })
})
