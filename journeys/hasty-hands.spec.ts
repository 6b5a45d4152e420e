/*
 * Browser tests of a user who is faster than the app: a double tap must have one effect, and an
 * answer that comes late must not disturb what the user has done since. The tests sign in or open
 * a page directly, tap, and read the outcome from the screen or from the requests that the demo
 * recorded. Where an answer must be late, demo.faults.hold is called before the action that asks
 * for it, and the function it returns lets the answer through.
 */
import type { Locator, Page } from '@playwright/test'
import type { PageAddress } from '../core/page-types'
import { openPage } from './support/opener'
import { onTop, openTile, row, top, windowsOf } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, moving, test, untilIdle } from './support/test'

test.use(moving)

/** A page after its animation, when taps hit the right place. */
const standing = (phone: Page, address: PageAddress) => windowsOf(phone, address).and(phone.locator('.shown'))

/** Taps twice at the same place, even if something else is there by the second tap. */
async function tapTwice(phone: Page, target: Locator, pause: number) {
  // The place is measured once, before the first tap. A locator's own tap would look for the
  // element again and wait for it, so it couldn't hit whatever took its place. The target must be
  // visible: for a hidden element boundingBox gives null, and the destructuring throws.
  const { x, y, width, height } = (await target.boundingBox())!
  // With a pause of 100, the first round taps and waits 100 ms; the second taps and returns at
  // once.
  for (const wait of [pause, 0]) {
    await phone.touchscreen.tap(x + width / 2, y + height / 2)
    await phone.waitForTimeout(wait)
  }
}

test('two quick taps on the back button close one page, not two', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openTile(phone, '收费设置')
  await row(phone, '口腔内科').tap()
  const details = standing(phone, 'app/common/comm_listwithinfo')
  await expect(details).toBeVisible()
  await tapTwice(phone, details.getByRole('button', { name: '返回' }), 100)
  await expect(details).toHaveCount(0)
  // This tells one closed page from two: a second close would have taken the list away as well.
  await expect(top(phone).getByText('收费大类')).toBeVisible()
})

test('two quick taps open one picker, which stays open', async ({ phone, demo }) => {
  await openPage(phone, { url: 'app/common/PatientAdd' }, demo)
  const sex = standing(phone, 'app/common/PatientAdd').locator('.van-cell', { hasText: '性别' })
  const leave = button(phone, '关闭')
  await expect(sex).toBeVisible()
  // The second round needs the picker closed again, which the zero count at the end of the first
  // round ensures.
  for (const pause of [20, 120]) {
    await tapTwice(phone, sex, pause)
    await expect(leave).toHaveCount(1)
    // Longer than the fade-out.
    await phone.waitForTimeout(400)
    // A picker that the second tap had closed would be gone by now, and this tap would fail. It
    // would also fail with two pickers, because a locator that matches two elements can't be
    // tapped.
    await leave.tap()
    await expect(leave).toHaveCount(0)
  }
})

// `opened` is a function because the phone exists only inside a running test. `as const` keeps the
// addresses and request names as literal types instead of plain strings.
for (const { what, url, text, held, opened } of [
  { what: 'picker', url: 'app/otherlogics/JobSchedu_info', text: '员工', held: 'UserList', opened: (phone: Page) => button(phone, '关闭') },
  { what: 'page', url: 'app/defaultlogics/PayFee_list', text: '未提交', held: 'FeeInfo', opened: (phone: Page) => windowsOf(phone, 'app/defaultlogics/PayFee_info') },
] as const) {
  test(`a ${what} that waits for its data opens once, and not after the user has gone back`, async ({ phone, demo }) => {
    await openPage(phone, { url }, demo)
    const opener = standing(phone, url).locator('.van-cell, .list-row', { hasText: text }).first()
    await expect(opener).toBeVisible()
    const answer = demo.faults.hold(held)
    await tapTwice(phone, opener, 120)
    await expect(phone.getByRole('status')).toContainText('加载中')
    await phone.goBack()
    await expect(phone.getByRole('status')).toHaveCount(0)
    answer()
    // Without this wait, the count of zero could pass before the app had dealt with the late
    // answer.
    await untilIdle(phone)
    await expect(opened(phone)).toHaveCount(0)
    // The abandoned attempt must not block the row: the same taps now have to open one window.
    await tapTwice(phone, opener, 120)
    await expect(opened(phone)).toHaveCount(1)
  })
}

test("data that arrives late on a covered page doesn't stop taps on the page above", async ({ phone, demo }) => {
  const answer = demo.faults.hold('PredatepList')
  demo.faults.hold('PatientInfo', 1)
  await openPage(phone, { url: 'app/defaultlogics/Patient_caseInfo', extras: { fliter: { ID: 1 } } }, demo)
  await expect(onTop(phone, '全部预约记录')).toBeVisible()
  await onTop(phone, '登记预约').tap()
  const time = standing(phone, 'app/defaultlogics/Predatep_add').getByRole('button', { name: '选择时间' })
  // The tap asks for the guest again, without waiting for the first request.
  await time.tap({ trial: true, timeout: 7000 })
  // The trial tap above presses nothing, but waits until the button stands still and can be hit,
  // so this position is final.
  const { x, y } = (await time.boundingBox())!
  answer()
  await untilIdle(phone)
  // A raw touch, because a locator's tap would wait until nothing covered the button and so hide
  // the problem this test looks for.
  await phone.touchscreen.tap(x + 9, y + 9)
  await expect(windowsOf(phone, 'app/defaultlogics/compages/predate/select_times_range')).toBeVisible()
})

test('two quick taps take a fee sheet one step further, not two', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  const { ID } = demo.clinic.fees.add({ PatientID: 1, DoctorID: 2, CreateUser: 1, TotalFee: 100 })
  demo.clinic.feeItems.add({ FeeID: ID, FeeItem: '树脂充填', UnitPrice: 100, TotalFee: 100 })
  await openPage(phone, { url: 'app/defaultlogics/PayFee_info', extras: { fliter: { ID } } })
  const steps = () => demo.sent('FeeUpdate').map(({ params }) => params.PayDirection)
  // `so` lists the steps expected up to that point: ['1'] after the first button, ['1', '12']
  // after the second. A double step would add an entry.
  for (const [name, so] of [['提交', ['1']], ['结账支付', ['1', '12']]] as const) {
    const next = onTop(phone, name)
    await next.tap({ trial: true })
    await tapTwice(phone, next, 250)
    await expect.poll(steps).toEqual(so)
  }
  // The poll above stops at its first match and would miss a request sent a little later. Waiting
  // for the third button without pressing it gives such a request time to show up in the last
  // comparison.
  await top(phone).getByRole('button', { name: '完成支付' }).tap({ trial: true })
  expect(steps()).toEqual(['1', '12'])
})

test("a prompt can't be left while it is being saved", async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openTile(phone, '收费设置')
  await button(phone, '添加').tap()
  await phone.getByPlaceholder('请填写').fill('口腔美容')
  const answer = demo.faults.hold('DepartmentNew')
  await button(phone, '确定').tap()
  await phone.goBack()
  await expect(phone.getByText('正在提交，请稍候')).toBeVisible()
  answer()
  // The new row shows that the attempt to go back didn't cancel the save.
  await expect(row(phone, '口腔美容')).toBeVisible()
})

test("text typed during a save isn't passed on as saved", async ({ phone, demo }) => {
  const { heard } = await openPage(phone, {
    url: 'app/common/modify_edit',
    extras: { ParamName: 'ThesaurusName', ParamValue: demo.clinic.phrases.find(1)?.ThesaurusName, type: 0, UpdateOpt: { apiName: 'ThesaurusUpdate', apiData: { ID: 1 } } },
  }, demo)
  const editor = standing(phone, 'app/common/modify_edit')
  await editor.locator('input').fill('无过敏史')
  const answer = demo.faults.hold('ThesaurusUpdate')
  // The wait is set up before the tap, since a request sent before anyone listens would be missed.
  const asked = phone.waitForRequest('**/ThesaurusUpdate')
  await button(phone, '确定').tap()
  // From here on the request carries the old text, so what is typed next can't be part of it.
  await asked
  await phone.keyboard.type('，待查')
  await phone.goBack()
  await expect(phone.getByText('正在提交，请稍候')).toBeVisible()
  answer()
  await expect(editor).toHaveCount(0)
  // Both the reported result and the stored phrase must be the text that was sent, without the
  // ending typed afterwards.
  await expect.poll(heard).toEqual([['result', '无过敏史'], ['fresh']])
  expect(demo.clinic.phrases.find(1)?.ThesaurusName).toBe('无过敏史')
})
