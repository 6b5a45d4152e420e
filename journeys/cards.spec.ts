/*
 * Follows a card from its sale through correction, use, return and deletion, and compares the
 * screens with the rows of `demo.clinic.cards`. Steps within a test build on each other, and
 * `rows.at(-1)` is the card sold last. Changing its `LeftValue` or `Flag` directly plays another
 * device, after which the app has to notice the difference before it writes. The amounts follow
 * from the price per use: 498 for four uses is 124.50 each.
 */
import type { Page } from '@playwright/test'
import dayjs from 'dayjs'
import { amount } from './support/fees'
import { enterOn, startOn } from './support/opener'
import { choose, field, onTop, openTile, row, top, write } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, narrowPhone, test } from './support/test'

const cardSales = (phone: Page) => openTile(phone, '优惠卡销售', '业务')
/**
 * `last()` takes the button latest in the document, in case the page beneath has one of the same
 * name.
 */
const confirm = (phone: Page) => button(phone, '确认').last().tap()

async function chooseMember(phone: Page, member: string) {
  await field(phone, '会员').tap()
  await phone.getByPlaceholder('查询关键字').fill(member)
  await row(phone, member).tap()
  // Waits until the form has taken over the member, so that the next step doesn't act on a form
  // without one.
  await expect(field(phone, '会员')).toContainText(member)
}

/** Opens the form for selling a card, and selects the member. */
async function newCard(phone: Page, member: string) {
  await onTop(phone, '添加').tap()
  await chooseMember(phone, member)
}

test("the day's card sales add up after a card is sold, corrected, used and returned", async ({ phone, demo }) => {
  // The exact match keeps 实收合计:￥450 from being found inside the longer line that also has a total
  // of returns.
  const day = (text: string) => expect(top(phone).getByText(text, { exact: true })).toBeVisible()
  await enterAs(phone, demo)
  await cardSales(phone)
  await newCard(phone, '黄丽')
  await phone.getByLabel('付款金额').fill('0')
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('付款金额: 请输入0~9999999')).toBeVisible()
  await phone.getByLabel('付款金额').fill('480')
  await onTop(phone, '提交').tap()
  await expect(row(phone, '黄丽')).toContainText('480元 (4/4次)')
  await day('实收合计:￥480')

  await row(phone, '黄丽').tap()
  // An emptied description must be stored as empty, and not be filled in again from the card type.
  await phone.getByLabel('优惠卡明细').fill('')
  await phone.getByLabel('付款金额').fill('450')
  await onTop(phone, '提交').tap()
  await expect(row(phone, '黄丽')).toContainText('450元 (4/4次)')
  await day('实收合计:￥450')
  // The correction changes what was paid, while `SaleMoney` keeps the price of 498.
  expect(demo.clinic.cards.rows.at(-1)).toMatchObject({ PreferDetail: '', PayMoney: 450, SaleMoney: 498, LeftValue: 4 })
  await onTop(phone, '返回').tap()

  // Used twice: while the card has uses left, and after its return, when no card may be offered.
  const chooseCard = async () => {
    await openTile(phone, '收银中心', '业务')
    await onTop(phone, '新增收费').tap()
    await button(phone, '使用优惠卡').tap()
    await expect(top(phone).getByRole('heading', { name: '查询客人' })).toBeVisible()
    await row(phone, '黄丽').first().tap()
  }
  await chooseCard()
  await row(phone, '可用4次').tap()
  const separate = button(phone, '新建到店收费')
  // `isVisible()` answers at once without waiting. This line first waits until one of the two
  // buttons is there, or the question below could be asked too early and skip a needed tap.
  await expect(separate.or(onTop(phone, '提交'))).toBeVisible()
  if (await separate.isVisible()) await separate.tap()
  await onTop(phone, '提交').tap()
  // One of four uses at a price of 498 is 124.5. The 450 that was paid plays no part.
  await expect(amount(phone, '总计')).toContainText('124.5')
  await onTop(phone, '提交').tap()
  await onTop(phone, '确定使用').tap()
  await confirm(phone)
  await expect(phone.getByText('优惠卡收费单详情（已结账）')).toBeVisible()
  await onTop(phone, '返回').tap()
  await onTop(phone, '返回').tap()

  await cardSales(phone)
  await expect(row(phone, '黄丽')).toContainText('450元 (3/4次)')
  await row(phone, '黄丽').tap()
  await expect(top(phone).getByText('已使用')).toBeVisible()
  await expect(onTop(phone, '提交')).toBeHidden()
  await onTop(phone, '退卡').tap()
  // Three of four uses are left, so the limit is 498 × 3 / 4 = 373.50. The next amount is one cent
  // above it.
  await expect(phone.getByText('提示：您最多可退￥373.50')).toBeVisible()
  await phone.getByLabel('退卡金额').fill('373.51')
  await onTop(phone, '确认退卡').tap()
  await expect(phone.getByText('您最多只能退￥373.50!')).toBeVisible()
  await phone.getByLabel('退卡金额').fill('300')
  await phone.getByLabel('退卡原因').fill('搬家')
  await onTop(phone, '确认退卡').tap()
  await expect(row(phone, '【退】洁牙年卡')).toContainText('退：300元')
  await day('实收合计:￥450, 退卡合计:￥300')

  // Cards that were returned in the period are listed by their return, others by their sale.
  Object.assign(demo.clinic.cards.rows.at(-1)!, { Createtime: '2020-01-01 10:00:00' })
  await onTop(phone, '查询').tap()
  await onTop(phone, '确定').tap()
  // The sale has been moved to 2020, outside the period, so its 450 drops out of the totals and
  // only the return of 300 counts.
  await day('退卡合计:￥300')
  await expect(top(phone).locator('.list-row')).toHaveCount(1)

  await row(phone, '黄丽').tap()
  await expect(field(phone, '退卡原因')).toContainText('搬家')
  await expect(onTop(phone, '退卡')).toBeHidden()
  await onTop(phone, '返回').tap()
  await onTop(phone, '返回').tap()
  await chooseCard()
  await expect(phone.getByText('尚无可用的优惠卡！')).toBeVisible()

  // The card's page lists its uses.
  const sold = demo.clinic.cards.rows.at(-1)!
  const seeUses = () => startOn(phone, 'app/otherlogics/preferDetail', { fliter: { ID: sold.ID } })
  await seeUses()
  await expect(top(phone).getByText('本卡已退！')).toBeVisible()
  await expect(amount(phone, '退卡金额')).toContainText('￥300')
  await expect(row(phone, '使用人：黄丽')).toContainText('使用次数：1')
  await expect(onTop(phone, '退卡')).toBeHidden()
  // Undoes the return in the table. Once the page is opened again, the card can be returned as
  // before.
  sold.Flag = 0
  await seeUses()
  await onTop(phone, '退卡').tap()
  await expect(onTop(phone, '确认退卡')).toBeVisible()
})

test("a lost reply doesn't sell, delete or return a card twice", async ({ phone, demo }) => {
  const { clinic, faults } = demo
  const before = clinic.cards.rows.length
  await enterAs(phone, demo)
  await cardSales(phone)
  await newCard(phone, '黄丽')
  // This request never arrives, so nothing is stored and the user must be asked to try again. The
  // second fault below stores the card and loses only the reply. The two together must leave
  // exactly one new card.
  faults.unreachable('PreferNew')
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('刚才的操作没有成功，请重试')).toBeVisible()
  faults.clear()
  faults.loseAnswer('PreferNew')
  await onTop(phone, '提交').tap()
  await expect(row(phone, '黄丽')).toHaveCount(1)
  expect(clinic.cards.rows).toHaveLength(before + 1)

  // The card has been used elsewhere since the page was opened.
  await row(phone, '黄丽').tap()
  await expect(onTop(phone, '删除')).toBeVisible()
  clinic.cards.rows.at(-1)!.LeftValue = 3
  // The page still shows four uses, but the card now has three. The deletion has to read the card
  // again and stop before it sends anything.
  await onTop(phone, '删除').tap()
  await confirm(phone)
  await expect(phone.getByText('记录刚刚有变化，请核对后再删除')).toBeVisible()
  await expect(top(phone).getByText('已使用')).toBeVisible()
  expect(demo.sent('PreferDelete')).toHaveLength(0)
  clinic.cards.rows.at(-1)!.LeftValue = 4
  await onTop(phone, '返回').tap()

  await row(phone, '黄丽').tap()
  faults.loseAnswer('PreferDelete')
  await onTop(phone, '删除').tap()
  await confirm(phone)
  // The card is gone from the list although no reply arrived, so the app must have checked the
  // result itself.
  await expect(phone.getByText('今日无优惠卡销售')).toBeVisible()
  faults.clear()
  expect(clinic.cards.rows).toHaveLength(before)

  // The sale is too old to delete, and the card is used elsewhere while the user types.
  clinic.organisations.find(1)!.CancelPayDays = 0
  await newCard(phone, '黄丽')
  await onTop(phone, '提交').tap()
  await row(phone, '黄丽').tap()
  await onTop(phone, '退卡').tap()
  // An unused card can be returned for its full price, which the form fills in.
  await expect(phone.getByLabel('退卡金额')).toHaveValue('498')
  await phone.getByLabel('退卡原因').fill('搬家')
  const card = clinic.cards.rows.at(-1)!
  card.LeftValue = 3
  await onTop(phone, '确认退卡').tap()
  await expect(phone.getByText('您最多只能退￥373.50!')).toBeVisible()
  // The refusal also replaces the old 498 with the new limit, so the user sees what is possible.
  await expect(phone.getByLabel('退卡金额')).toHaveValue('373.50')
  // A use has been undone.
  await phone.getByLabel('退卡金额').fill('300')
  card.LeftValue = 4
  // 300 is below either limit, but the form was showing three uses and there are four again. The
  // change alone must stop the return, and the amount goes back to 498.
  await onTop(phone, '确认退卡').tap()
  await expect(phone.getByText('本卡的剩余次数有变化，请核对后重试')).toBeVisible()
  await expect(phone.getByLabel('退卡金额')).toHaveValue('498')
  card.LeftValue = 3
  await onTop(phone, '确认退卡').tap()
  await expect(phone.getByText('您最多只能退￥373.50!')).toBeVisible()
  await phone.getByLabel('退卡金额').fill('373.50')
  faults.loseAnswer('PreferUpdate')
  await onTop(phone, '确认退卡').tap()
  await expect(row(phone, '黄丽')).toContainText('退：373.5元')
  // The three refused attempts sent nothing, and the lost reply didn't lead to a second request.
  expect(demo.sent('PreferUpdate')).toHaveLength(1)
  expect(card).toMatchObject({ Flag: 1, ReturnMoney: 373.5, ReturnNote: '搬家', Returner: 1 })
})

test.describe('on the narrowest phone', () => {
  test.use(narrowPhone)

  test('a selected card type fills in its price, contents and validity', async ({ phone, demo }) => {
    const category = async (name: string) => {
      await field(phone, '优惠卡列表').tap()
      await top(phone).locator('.category').tap()
      await button(phone, name).last().tap()
      await expect(onTop(phone, '关闭')).toHaveCount(1)
    }
    await enterAs(phone, demo)
    await cardSales(phone)
    await newCard(phone, '陈静')
    await expect(field(phone, '优惠卡列表')).toContainText(/洁牙年卡.*售价:￥498 \(4次\)/)
    // Another category is only looked at and closed again. The sale below must keep the first card
    // with its own department, 2.
    await category('儿童齿科')
    await expect(onTop(phone, '儿童涂氟卡')).toBeVisible()
    await onTop(phone, '关闭').tap()
    await onTop(phone, '提交').tap()
    await expect(row(phone, '洁牙年卡')).toContainText('498元 (4/4次)')
    expect(demo.clinic.cards.rows.at(-1)).toMatchObject({ DepartmentID: 2, PreferTypeID: 1, PreferDetail: '超声洁牙4次，含抛光和口腔检查。限本人使用。' })

    await newCard(phone, '陈静')
    await category('儿童齿科')
    await choose(phone, '儿童涂氟卡')
    await expect(phone.getByLabel('付款金额')).toHaveValue('600')
    await expect(field(phone, '有效期')).toContainText('两年')
    await field(phone, '有效期').tap()
    await button(phone, '自定义').tap()
    await top(phone).locator('.expiry').tap()
    // Taps the day that is already selected. The validity becomes a custom one while the date
    // stays two years ahead.
    await phone.locator('.day-picker [aria-current]').tap()
    await onTop(phone, '提交').tap()
    await expect(row(phone, '儿童涂氟卡')).toContainText('600元 (6/6次)')
    const { Createtime, ...card } = demo.clinic.cards.rows.at(-1)!
    // Derived from the stored time of the sale, not from the test's own clock. The time of day is
    // set to midnight, so a sale on 5 March 2030 at 14:20 would expire on 5 March 2032 at
    // 00:00:00.
    const ExpiredDate = dayjs(Createtime).add(2, 'year').format('YYYY-MM-DD 00:00:00')
    expect(card).toMatchObject({ DepartmentID: 6, PreferTypeID: 2, IsHaveExpire: 9, ExpiredDate })
  })
})

test("a card can't be sold for more than the price of its type", async ({ phone, demo }) => {
  const { cardTypes, members } = demo.clinic
  // Takes the first type on sale and derives the amounts and expected values from it, so no price
  // is written into the test.
  const type = cardTypes.rows.find(({ CanBeSale }) => CanBeSale)!
  const { ID, CustomerName, Mobile } = members.rows.find((member) => member.CustomerName === '黄丽')!
  await enterOn(phone, demo, 'app/otherlogics/PreferAndPrepayTo', { pagetype: 'Prefer', fliter: { ID: type.ID }, CustomerInfo: { ID, CustomerName, Mobile } })
  await expect(field(phone, '会员')).toContainText('黄丽')
  // One cent above the price is refused, and the exact price is accepted below.
  await phone.getByLabel('付款金额').fill(String(type.SaleMoney + 0.01))
  await onTop(phone, '提交').tap()
  await expect(phone.getByText(`付款金额不能大于￥${type.SaleMoney}！`)).toBeVisible()
  await phone.getByLabel('付款金额').fill(String(type.SaleMoney))
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('购买成功!')).toBeVisible()
  expect(demo.clinic.cards.rows.at(-1)).toMatchObject({
    CustomerID: ID, PreferTypeID: type.ID, DepartmentID: type.DepartmentID, PayMoney: type.SaleMoney, IsHaveExpire: type.ExpiredDateFlag, PreferDetail: type.PreferTypeDetail,
  })
})

test('without card types on sale the form opens with an empty choice', async ({ phone, demo }) => {
  // Done before the page opens, because the form otherwise selects a first card by itself.
  for (const type of demo.clinic.cardTypes.rows) type.CanBeSale = 0
  await enterOn(phone, demo, 'app/otherlogics/PreferTypeSale_New')
  await field(phone, '优惠卡列表').tap()
  await expect(phone.getByText('没有可选的内容')).toBeVisible()
})

test('a card sale that the phone restores shows the selected member and card', async ({ phone, demo }) => {
  const page = 'app/otherlogics/PreferTypeSale_New'
  await enterOn(phone, demo, page)
  await chooseMember(phone, '黄丽')
  await field(phone, '优惠卡列表').tap()
  await button(phone, '牙周维护卡').last().tap()
  await write(phone, field(phone, '备注'), '送牙刷')
  // Read after the card was chosen, as the expiry depends on the type. It is compared again once
  // the form has been restored.
  const lastDay = await top(phone).locator('.expiry').innerText()
  // Starting the same page again without parameters plays the restart by the phone, so the values
  // can only come from what the form had kept.
  await startOn(phone, page)
  await expect(field(phone, '备注')).toContainText('送牙刷')
  await expect(field(phone, '会员')).toContainText('黄丽')
  await expect(field(phone, '优惠卡列表')).toContainText('牙周维护卡')
  await expect(top(phone).locator('.expiry')).toHaveText(lastDay)
})
