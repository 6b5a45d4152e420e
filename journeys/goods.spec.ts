/*
 * Opens the goods picker by its address with different values of `soucetype` and reads through
 * `heard` what it sends back. A choice arrives as `result` followed by `fresh`, while leaving the
 * stock page gives a `result` of null. Rows and quantities are found by product name, so the
 * helpers don't depend on the order of the list. Stock is changed directly in the demo clinic
 * while a dialog or a reload is open, to see that a typed quantity stays with its product.
 */
import type { Page } from '@playwright/test'
import { openPage } from './support/opener'
import { beAway, category, choose, keyword, onTop, title, top } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test, untilIdle } from './support/test'

const url = 'app/common/comm_storgselect'
const goods = (phone: Page, name: string) => top(phone).locator('.goods-row', { hasText: name })
const quantity = (phone: Page, name: string) => goods(phone, name).getByRole('button', { name: '数量' })

test('goods are selected across categories, but never more than are in stock', async ({ phone, demo }) => {
  await enterAs(phone, demo, 'nurse')
  const extras = { soucetype: 'OutStorage', title: '添加出库产品' }
  const { heard } = await openPage(phone, { url, extras })
  await goods(phone, '玻璃离子').getByRole('button', { name: '增加' }).tap()
  await quantity(phone, '玻璃离子').tap()
  const typed = phone.getByPlaceholder('请输入数字')
  await expect(typed).toBeFocused()
  // Nothing, a leading zero and one more than the stock of 3 are refused, each with its own
  // message. The dialog stays open, so the next text goes into the same box.
  for (const [text, why] of [['', '请输入数量！'], ['01', '请输入大于0的整数'], ['4', '输入数量已超出库存!']] as const) {
    await typed.fill(text)
    // The picker has a 确定 of its own, tapped at the end of the test. `last()` takes the dialog's.
    await button(phone, '确定').last().tap()
    await expect(phone.getByText(why)).toBeVisible()
  }
  // The message covers no buttons, and the confirming button is on the right.
  const [told, buttons] = await Promise.all(['.van-toast', '.dialog-buttons'].map((part) => phone.locator(part).boundingBox()))
  expect(told!.y + told!.height).toBeLessThan(buttons!.y)
  await expect(phone.locator('.dialog-buttons button')).toHaveText(['取消', '确定'])
  await typed.fill('3')
  await button(phone, '确定').last().tap()
  await expect(quantity(phone, '玻璃离子')).toHaveText('3')
  await expect(goods(phone, '玻璃离子').getByRole('button', { name: '增加' })).toBeDisabled()

  // The list stays as it is while the user types a quantity.
  const { ID: resin } = demo.clinic.products.rows.find(({ ProductName }) => ProductName === '光固化树脂')!
  const held = demo.clinic.stocks.rows.find(({ ProductID }) => ProductID === resin)!
  const { Quantity } = held
  await quantity(phone, '光固化树脂').tap()
  await expect(typed).toBeFocused()
  // With a stock of 0, a list that reloaded now could no longer accept 2 for this product. That 2
  // is accepted below shows that the list has waited for the dialog.
  held.Quantity = 0
  await beAway(phone)
  await untilIdle(phone)
  await typed.fill('2')
  await button(phone, '确定').last().tap()
  await expect(quantity(phone, '光固化树脂')).toHaveText('2')
  // Restores the stock, because the picker is opened again below and must show this product with
  // its quantity of 2.
  Object.assign(held, { Quantity })

  await category(phone, '麻醉药品').tap()
  await goods(phone, '阿替卡因').getByRole('button', { name: '增加' }).tap()
  // Leaving with goods selected brings up a question. 继续填写 must keep the selection, including the
  // goods of the category shown before.
  await button(phone, '返回').last().tap()
  await button(phone, '继续填写').tap()
  await button(phone, '确定').tap()
  // The order isn't that of the taps: 玻璃离子 was taken first but comes second. Quantities are sent
  // as text.
  const lines = [{ ProductID_Name: '光固化树脂', submitNum: '2' }, { ProductID_Name: '玻璃离子', submitNum: '3', datatype: 'StorageNumber' }, { ProductID_Name: '阿替卡因', submitNum: '1' }]
  await expect.poll(heard).toMatchObject([['result', { lines }], ['fresh']])

  // The lines from the first round go back in as `defaultList`, so the picker must be able to read
  // its own result.
  const [[, { lines: defaultList }]] = (await heard()) as [[string, { lines: object[] }]]
  await openPage(phone, { url, extras: { ...extras, defaultList } })
  await expect(quantity(phone, '玻璃离子')).toHaveText('3')
  await expect(quantity(phone, '光固化树脂')).toHaveText('2')
})

test('a quantity typed while the goods reload stays with its own', async ({ phone, demo }) => {
  await openPage(phone, { url, extras: { soucetype: 'OutStorage' } }, demo)
  const resin = demo.clinic.products.rows.find(({ ProductName }) => ProductName === '光固化树脂')!
  await expect(goods(phone, '玻璃离子')).toBeVisible()
  const answer = demo.faults.hold('StockList')
  // Starts waiting before `beAway` sets off the reload, or the request could pass unnoticed. Once
  // it has been seen, the dialog is sure to open while the reply is outstanding.
  const asked = phone.waitForRequest('**/StockList*')
  await beAway(phone)
  await asked
  await quantity(phone, '玻璃离子').tap()
  // The goods above are used up, so the others would move up.
  demo.clinic.stocks.rows.find(({ ProductID }) => ProductID === resin.ID)!.Quantity = 0
  answer()
  await untilIdle(phone)
  await phone.getByPlaceholder('请输入数字').fill('2')
  await button(phone, '确定').last().tap()
  // If the dialog remembered a position in the list, the 2 would end up with whichever product had
  // moved there.
  await expect(quantity(phone, '玻璃离子')).toHaveText('2')
})

test('a new product is registered in the category on screen and then selected', async ({ phone, demo }) => {
  const { heard } = await openPage(phone, { url, extras: { soucetype: 'InStorage' } }, demo)
  await category(phone, '麻醉药品').tap()
  // Within a category the button carries the category's name and goes straight to the form. During
  // a search it reads 新产品入库 and asks for the category first.
  await button(phone, '新麻醉药品入库').tap()
  await expect(title(phone)).toHaveText('麻醉药品新产品入库')
  await onTop(phone, '返回').tap()
  // A search includes all categories, so the user selects one.
  await keyword(phone).fill('利多卡因')
  await button(phone, '新产品入库').tap()
  await choose(phone, '麻醉药品')
  await expect(title(phone)).toHaveText('麻醉药品新产品入库')
  await phone.getByPlaceholder('请输入库存品名称').fill('利多卡因')
  await phone.getByPlaceholder('请输入单位').fill('支')
  await button(phone, '提交').tap()
  await expect.poll(heard).toMatchObject([['result', { goods: { ProductName: '利多卡因', SaleUnit: '支' } }], ['fresh']])
  const [[, { goods: { ID } }]] = (await heard()) as [[string, { goods: { ID: number } }]]
  // Looks up the product under the ID that the picker reported. ProductTypeID 4 belongs to 麻醉药品,
  // the category chosen in the test.
  expect(demo.clinic.products.find(ID)).toMatchObject({ ProductName: '利多卡因', ProductTypeID: 4 })
})

test('the stock marks goods that are running out, and can be reloaded after a failure', async ({ phone, demo }) => {
  await enterAs(phone, demo, 'nurse')
  // Takes the product out of use before the page loads. The 2 alarms counted below are expected in
  // this state of the clinic.
  demo.clinic.products.rows.find(({ ProductName }) => ProductName === '儿童牙刷')!.IsUsing = 0
  demo.faults.refuse('StockList', '002', '库存盘点中')
  const { heard } = await openPage(phone, { url, extras: { soucetype: 'StorageManage' } })
  await expect(phone.getByText('库存盘点中').first()).toBeVisible()
  demo.faults.clear()
  await button(phone, '加载失败，点击重试').tap()
  await expect(goods(phone, '玻璃离子')).toContainText('报警: 5')
  await expect(button(phone, /库存报警/)).toHaveText('2')
  // The second search replaces the first one.
  for (const [name, price] of [['冲牙器', '￥299'], ['牙线', '￥32.5']] as const) {
    await keyword(phone).fill(name)
    // Given a list with one pattern, the check demands exactly one row, so rows left over from the
    // search before make it fail.
    await expect(top(phone).locator('.goods-row')).toHaveText([RegExp(`^${name}.*${price}`)])
  }
  await button(phone, '返回').last().tap()
  // Nothing was chosen, so the message carries null and no `fresh` follows.
  await expect.poll(heard).toEqual([['result', null]])
})
