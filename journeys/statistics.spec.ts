/*
 * These Playwright journeys check that the figures on the statistics pages agree with the records
 * behind them. After signing in, a test opens a statistic, sets its conditions through the 查询 form
 * and follows a row or chart entry down to its records. Amounts read from the page are kept in
 * cents and compared with sums found elsewhere in the app. Several tests add records to
 * `demo.clinic` before signing in, or use `demo.faults` to refuse or delay a reply. Returning from
 * a drill-down takes one 返回 per opened page, so the loops must match the depth reached.
 */
import dayjs from 'dayjs'
import type { Locator, Page } from '@playwright/test'
import { expectSaved } from './support/saves'
import { choose, chooseDay, expectRows, field, press, row, title, top } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test, untilIdle } from './support/test'

const openStatistics = async (phone: Page, name: string) => {
  await button(phone, '统计').tap()
  await press(phone, name)
}

/** Selects a statistic, then fills in its conditions. */
async function ask(phone: Page, type: string, fill = async () => {}) {
  // The callback runs between the choice of the type and 确定, so it has to leave the phone on the
  // query form with valid conditions.
  await press(phone, '查询')
  await choose(phone, type)
  await fill()
  await press(phone, '确定')
}

/**
 * Returns a function instead of acting at once, so that it can be handed to `ask`; a direct call
 * needs the second pair of brackets. The 1 in the format is literal: on 15 March the day chosen is
 * 2月1日.
 */
const sinceLastMonth = (phone: Page, label: string) => async () => {
  await field(phone, label).tap()
  await chooseDay(phone, '上个月', dayjs().subtract(1, 'month').format('M月1日'))
}

/**
 * Whole cents make sums exact. `19.99 * 100` gives 1998.9999999999998, which rounds to 1999. Only
 * the first ￥ amount of the text is read, and a text without one throws.
 */
const inCents = (text: string) => Math.round(Number(/￥(-?[\d.]+)/.exec(text)![1]) * 100)
/** Waits for the row, because a new page may be rendered twice. */
const amountIn = async (line: Locator) => inCents((await line.textContent())!)

test('the takings of a payment method equal its sheets and the figure in the cashier centre', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openStatistics(phone, '收费统计')
  await expect(title(phone)).toHaveText('当前日期收费统计')
  await expect(top(phone).locator('.filter-strip')).toContainText('按支付方式统计')
  await ask(phone, '按支付方式统计', sinceLastMonth(phone, '起始日期'))
  await expect(title(phone)).toHaveText('收费统计')

  await expect(row(phone, '支付宝').first()).toBeVisible()
  // The amount is read before the tap, because the next page covers the row. It is compared again
  // with the sheets and with the cashier centre.
  const taken = await amountIn(row(phone, '支付宝').first())
  await row(phone, '支付宝').first().tap()
  await expect(title(phone)).toHaveText('病例收费清单')
  // A visible row comes first: on a list that is still empty, the count of zero below would pass
  // without showing anything.
  await expect(row(phone, '支付宝支付').first()).toBeVisible()
  await expect(row(phone, '微信支付')).toHaveCount(0)
  // Rows may still be arriving, so the sum is worked out afresh on each attempt. At least four
  // sheets are required, so that a single sheet with the right amount can't satisfy the check.
  await expect.poll(async () => {
    const sheets = (await top(phone).locator('.list-line:last-child .list-right').allTextContents()).map(inCents)
    return { areSeveral: sheets.length > 3, sum: sheets.reduce((sum, money) => sum + money, 0) }
  }).toEqual({ areSeveral: true, sum: taken })

  // The row opens the sheet.
  await row(phone, '支付宝支付').first().tap()
  await expect(top(phone).getByText(/支付宝/).first()).toBeVisible()
  // Goes back from the sheet to the list, to the statistic and to the page where the statistics
  // are chosen.
  for (let pages = 0; pages < 3; pages++) await press(phone, '返回')

  await button(phone, '业务').tap()
  await press(phone, '收银中心')
  await phone.getByRole('tab', { name: '已付收费' }).tap()
  await press(phone, '查询')
  // This form has no type to choose, so `ask` doesn't fit. The start date must be the same as
  // above, or the two totals would cover different periods.
  await sinceLastMonth(phone, '查询日期起')()
  await press(phone, '确定')
  // Dividing by 100 drops trailing zeros: 12050 cents are expected as ￥120.5, and 12000 as ￥120.
  await expect(top(phone).locator('.paid-totals')).toContainText(`支付宝￥${taken / 100}`)
})

test('a chart compares the new guests of two years', async ({ phone, demo }) => {
  const now = dayjs()
  const [before, year] = [String(now.year() - 1), String(now.year())]
  const register = (PatientName: string, Createtime: string) => demo.clinic.patients.add({ PatientName, Sex: 2, Createtime })
  register('去年来的', `${before}-06-01 10:00:00`)
  register('今年来的', now.format('YYYY-MM-DD HH:mm:ss'))
  // A guest of another organisation, registered at the same moment, must appear neither in the
  // chart nor in the list.
  register('别院客人', now.format('YYYY-MM-DD HH:mm:ss')).OrgID = 2
  // Counts from the stored rows, so the expected figures include guests that the demo data already
  // holds. It has to be called after the registrations above.
  const count = (time: string, sex: number) => demo.clinic.patients.rows.filter(({ OrgID, Sex, Createtime }) => OrgID === 1 && Sex === sex && Createtime.startsWith(time)).length

  await enterAs(phone, demo)
  await openStatistics(phone, '客人统计')
  await ask(phone, '按客人性别统计', async () => {
    await field(phone, '统计时间').tap()
    await choose(phone, '按年统计')
    // The years go in the wrong way round first. The refused form stays open, and the corrected
    // range is confirmed by the 确定 in `ask`.
    await phone.getByLabel('起始年份').fill(year)
    await phone.getByLabel('截至年份').fill(before)
    await press(phone, '确定')
    await expect(phone.getByText('筛选起始年份不可大于截至年份 !')).toBeVisible()
    await phone.getByLabel('起始年份').fill(before)
    await phone.getByLabel('截至年份').fill(year)
  })
  await press(phone, '饼状图显示')
  await choose(phone, '柱状图显示')
  // The chart is checked through its accessible name. With 3 and 4 guests in 2025 and 5 and 6 in
  // 2026, the text is `2025 3/4，2026 5/6`, with `Sex` 1 before the slash and 2 after it.
  const told = [before, year].map((time) => `${time} ${count(time, 1)}/${count(time, 2)}`).join('，')
  await expect(top(phone).getByRole('img', { name: `柱状图显示：${told}` })).toBeVisible()

  // Tapping the filter text reopens the query, which must still hold the type and the years chosen
  // before.
  await top(phone).locator('.filter-texts').tap()
  await expect(field(phone, '统计类型')).toContainText('按客人性别统计')
  await expect(phone.getByLabel('起始年份')).toHaveValue(before)
  await press(phone, '返回')
  await press(phone, year)
  await expectRows(phone, { shown: ['今年来的'], hidden: ['去年来的', '别院客人'] })
})

test('age groups are listed in the order of the reply', async ({ phone, demo }) => {
  const Createtime = dayjs().format('YYYY-MM-DD HH:mm:ss')
  for (const RegAge of [8, 30, 30, 50]) demo.clinic.patients.add({ Createtime, RegAge })
  await enterAs(phone, demo)
  await openStatistics(phone, '客人统计')
  await ask(phone, '按客人年龄段统计')
  // An array in `toHaveText` fixes the number of rows, their order and their texts, so no further
  // age group may appear.
  await expect(top(phone).locator('.list-row')).toHaveText(['儿童1', '青年2', '中年1'])
})

test('a technician sees only their own figures', async ({ phone, demo }) => {
  await enterAs(phone, demo, 'doctor')
  await button(phone, '我的').tap()
  await field(phone, '业绩').tap()
  await expect(title(phone)).toHaveText('我的业绩')
  await expectRows(phone, { shown: ['林晓雯'], hidden: ['李明轩', '陈思远'] })
  await row(phone, '林晓雯').tap()
  await press(phone, '明细')
  await expect(row(phone, '技师：林晓雯').first()).toBeVisible()
  await expect(row(phone, '技师：李明轩')).toHaveCount(0)
  // Leaves the details and then the technician's page, which leads back to the list with 查询.
  for (let pages = 0; pages < 2; pages++) await press(phone, '返回')

  await ask(phone, '按收费项目统计', sinceLastMonth(phone, '起始日期'))
  await press(phone, '林晓雯')
  await expect(top(phone).getByText(/所有技师|李明轩/)).toHaveCount(0)
  await top(phone).locator('.value-line', { hasText: '收费' }).tap()
  await expect(top(phone).getByText('林晓雯-收费')).toBeVisible()
  await expect(row(phone, '￥').first()).toBeVisible()
})

test('sums in the statistics lead to their records, also for a range that the user has added', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openStatistics(phone, '项目统计')
  await ask(phone, '按项目统计', sinceLastMonth(phone, '起始日期'))
  await row(phone, '补牙').tap()
  await expect(row(phone, '树脂充填（单面）')).toBeVisible()
  const taken = await amountIn(row(phone, '树脂充填（单面）'))
  await row(phone, '树脂充填（单面）').tap()
  await expectRows(phone, { shown: ['树脂充填（单面）'], hidden: ['树脂充填（多面）'] })
  await expect(top(phone).locator('.page-footer')).toHaveText(`合计：￥${taken / 100}`)
  // Three pages were opened: the category, the item and its records.
  for (let pages = 0; pages < 3; pages++) await press(phone, '返回')

  await press(phone, '助手绩效')
  await press(phone, '查询')
  // 助手绩效 is queried without choosing a type, so the steps of `ask` are written out here.
  await sinceLastMonth(phone, '起始日期')()
  await press(phone, '确定')
  await row(phone, '赵小燕').tap()
  await top(phone).getByRole('row', { name: /^协助补牙/ }).getByRole('button').tap()
  await expect(title(phone)).toHaveText('绩效明细')
  // The comma ends the number, so 积分:2， can't match 积分:20，.
  await expectRows(phone, { shown: ['积分:2，'], hidden: ['积分:5，'] })
  for (let pages = 0; pages < 3; pages++) await press(phone, '返回')

  await press(phone, '业绩统计')
  await ask(phone, '按项目提成统计', sinceLastMonth(phone, '起始日期'))
  await row(phone, '林晓雯').tap()
  await top(phone).getByRole('row', { name: /^技师 收费/ }).getByRole('button').tap()
  // The digit after ￥ must not be zero, so a commission of ￥0 isn't enough.
  await expect(row(phone, /提:￥[1-9]/).first()).toBeVisible()
  for (let pages = 0; pages < 3; pages++) await press(phone, '返回')

  await press(phone, '相关统计')
  await ask(phone, '客人欠款统计', async () => {
    await field(phone, '欠款金额段').tap()
    await press(phone, '添加')
    await phone.getByLabel('金额最小值').fill('300')
    // A maximum below the minimum has to be refused. The form keeps the 300, so only the maximum
    // is corrected afterwards.
    await phone.getByLabel('金额最大值').fill('299')
    await press(phone, '提交')
    await expect(phone.getByText('金额最大值必须大于最小值 !')).toBeVisible()
    await phone.getByLabel('金额最大值').fill('400')
    await press(phone, '提交')
    await expectSaved(demo, 'StaticsKeysNew', { statisticsKeys: { StaticsKeysType: 6, MinValue: 300, MaxValue: 400 } })
    await expectRows(phone, { shown: ['300-400元'], hidden: ['2000-9999元'] })
    // Returns to the query form, where `ask` presses 确定.
    await press(phone, '返回')
  })
  await top(phone).getByRole('row', { name: /^300-400/ }).getByRole('button').tap()
  await expect(top(phone).getByRole('row', { name: /冯雪/ })).toHaveCount(0)
  await press(phone, '谭松')
  // The debt of 380.5 lies within the range of 300 to 400 that was added above.
  await expect(top(phone).locator('.page-footer')).toHaveText('欠款合计: ￥380.5')
})

test("old figures don't appear under the title of a new query", async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openStatistics(phone, '收费统计')
  // The old figures must be on the page first, otherwise their disappearance would show nothing.
  await expect(row(phone, '收费合计').first()).toBeVisible()

  demo.faults.refuse('OverallFeeStatics', '002', '系统繁忙')
  await ask(phone, '统计优惠卡销售')
  await expect(top(phone).locator('.not-loaded')).toContainText('系统繁忙')
  await expect(top(phone).locator('.list-row')).toHaveCount(0)
  demo.faults.clear()

  await press(phone, '查询')
  await phone.getByRole('button', { name: '关闭' }).tap()
  await expect(title(phone)).toHaveText('收费统计')

  // The reply for the previous selection arrives last.
  const answer = demo.faults.hold('OverallFeeStatics', 1)
  await ask(phone, '统计档案收费')
  // The held request must have been sent before the next query starts, or there would be no older
  // reply left to arrive late.
  await expect.poll(() => demo.sent('OverallFeeStatics').length).toBe(3)
  await ask(phone, '统计预付费充值')
  await expect(row(phone, '预付费收费合计')).toBeVisible()
  answer()
  // Once released, the late reply needs time to be handled; a check made at once could pass before
  // it does any harm.
  await untilIdle(phone)
  await expect(row(phone, '预付费收费合计')).toBeVisible()
  // `exact` is needed because 预付费收费合计 contains 收费合计.
  await expect(top(phone).getByText('收费合计', { exact: true })).toHaveCount(0)
})
