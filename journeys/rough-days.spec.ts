/*
 * Puts the app through lost connections, broken replies, refusals and restarts, and checks that
 * the user neither loses input nor saves anything twice. The usual course is to provoke a fault
 * with demo.faults or a route, act in the app, clear the fault and then compare the screen with
 * the clinic's rows. startOn stands for the phone closing and reopening the app: what was typed
 * survives only as a stored draft. Changing a row directly plays the colleague who edits the same
 * record.
 */
import dayjs from 'dayjs'
import type { Page } from '@playwright/test'
import type { PageAddress } from '../core/page-types'
import type { Clinic } from '../demo/clinic'
import type { OperationName } from '../records/catalogue'
import { enterOn, startOn } from './support/opener'
import { beAway, choose, enter, field, loadedParts, onTop, openTile, press, row, setHidden, title, top } from './support/screens'
import { signInButton, button, chooseClinic, enterAs, signIn } from './support/sign-in'
import { expect, test, untilIdle } from './support/test'

test('a sign-in that gets a broken reply shows a message and can be repeated', async ({ phone, demo }) => {
  await chooseClinic(phone, demo)
  const told = phone.getByText(/遇到错误,请稍后再试|暂无数据/)
  // Follows the order of the sign-in, so each round gets one request further before it breaks.
  // Each route answers once only, and the next attempt gets past that point.
  for (const [operation, data] of [['Login', null], ['UserInfo', {}], ['GetAuth', null], ['GetDictionary', {}]]) {
    await phone.route(`**/clinic/${operation}*`, (route) => route.fulfill({ json: { code: '001', data } }), { times: 1 })
    await signIn(phone, 'admin')
    await expect(told, `${operation}`).toBeVisible()
    await expect(signInButton(phone)).toBeEnabled()
    // The message has to be gone before the next round, which would otherwise take it for its own.
    await expect(told).toBeHidden()
  }
  await signIn(phone, 'admin')
  await expect(button(phone, '首页')).toBeVisible()
})

test('a reply without the record leads to a retry button instead of an empty form', async ({ phone, demo }) => {
  const { ID, PerformanceItem } = demo.clinic.performances.rows[0]!
  await enterAs(phone, demo)
  // The code says success, but there is no record. An empty form in this case could overwrite the
  // real data when it is submitted.
  await phone.route('**/clinic/PerformanceInfo*', (route) => route.fulfill({ json: { code: '001', msg: null, data: null } }), { times: 1 })
  await startOn(phone, 'app/common/comm_info', { screen: 'settings.Performance.page_info', fliter: { ID } })
  await expect(button(phone, '加载失败，点击重试')).toBeVisible()
  await expect(button(phone, '提交')).toHaveCount(0)
  await button(phone, '加载失败，点击重试').tap()
  await expect(button(phone, '提交')).toBeVisible()
  await expect(phone.getByRole('textbox').first()).toHaveValue(PerformanceItem)
})

test('a refused list leaves the rest of its page as it is, and can be loaded again', async ({ phone, demo }) => {
  const { labOrders } = demo.clinic
  await enterAs(phone, demo)
  for (const [url, fliter, refused, rest] of [
    ['app/defaultlogics/HealthPlan_Info', { HealthPlanID: 1 }, ['HealthPlanInformList'], '状态：'],
    ['app/defaultlogics/Outmade_Info', { ID: labOrders.rows[0]!.ID }, ['OutmadeDetailList', 'ServiceRecordImageList'], '技师：'],
    ['app/otherlogics/Sterlize_info', { ID: 1 }, ['SterilizeManageObjectList'], '执行记录'],
    ['app/otherlogics/Sterlize_info', { ID: 1 }, ['SterlizeRecordList'], '任务状态'],
  ] as const) {
    for (const operation of refused) demo.faults.refuse(operation, '002', '无权查看')
    await startOn(phone, url, { fliter })
    const again = button(phone, '加载失败，点击重试')
    // One retry button for each refused list, so two on the lab order's page.
    await expect(again, url).toHaveCount(refused.length)
    await expect(top(phone)).toContainText(rest)
    demo.faults.clear()
    // One tap has to reload all lists that failed: it is the first button that is tapped, but none
    // may be left afterwards.
    await again.first().tap()
    await expect(again).toHaveCount(0)
    await expect(top(phone)).toContainText(rest)
  }
})

test('a page shows its own record even if the server refuses what belongs to it', async ({ phone, demo }) => {
  const { organisations, leaves, issueLines } = demo.clinic
  organisations.rows[0]!.DutyFunction = 1
  await enterAs(phone, demo)
  // The last entry of each line belongs to the page's own content and must appear although the
  // named request is refused.
  for (const [url, extras, refused, shown] of [
    ['app/otherlogics/StopWork_info', { fliter: { ID: leaves.rows[0]!.ID } }, 'OrgInfo', '休假日期'],
    ['app/otherlogics/StopWork_add', {}, 'JobSchedulingUnitList', '休假日期'],
    ['app/otherlogics/JobSchedu', {}, 'JobSchedulingUnitList', '我的'],
    ['app/otherlogics/OutStorageDetail_info', { fliter: { ID: issueLines.rows[0]!.ID } }, 'OutStorageInfo', '产品名称'],
    ['app/otherlogics/Sterlize_info', { fliter: { ID: 1 } }, 'SterilizeExcutorList', '任务状态'],
    ['app/otherlogics/SterlizeRecord', { SterlizeID: 1 }, 'SterilizeManageInfo', '具体消毒对象'],
  ] as const) {
    demo.faults.refuse(refused, '002', '无权查看')
    await startOn(phone, url, extras)
    await expect(top(phone), url).toContainText(shown)
    // The refused data is only an addition here, so the page doesn't offer a retry.
    await expect(button(phone, '加载失败，点击重试')).toHaveCount(0)
    demo.faults.clear()
  }
  // The user couldn't select the shifts of a new leave.
  demo.faults.refuse('OrgInfo', '002', '系统繁忙')
  await startOn(phone, 'app/otherlogics/StopWork_add')
  const again = button(phone, '加载失败，点击重试')
  await expect(again).toBeVisible()
  demo.faults.clear()
  await again.tap()
  await expect(top(phone)).toContainText('开始班次')
})

test('what a page or form begins with appears as soon as the connection is back', async ({ phone, demo }) => {
  const { organisations, appointments, visits } = demo.clinic
  Object.assign(organisations.rows[0]!, { Register: 1, DocumentCodeType: 3, DutyFunction: 1 })
  const { ID: ServerRecordID } = visits.add({ PatientID: 1, DoctorID: 2 })
  // The digits of the time aren't format tokens and stay as they are, so the appointment is always
  // today at 16:00.
  const { ID } = appointments.add({ PatientID: 1, DoctorID: 2, ServerRecordID, PredateStartTime: dayjs().format('YYYY-MM-DD 16:00:00') })
  await enterAs(phone, demo)
  // The locators in the last column are made before their pages exist. That works because they
  // search anew at each check.
  for (const [url, extras, operation, shown] of [
    ['app/common/PatientAdd', {}, 'OrgInfo', field(phone, '档案号').getByRole('textbox')],
    ['app/defaultlogics/PatientInfo', { fliter: { ID: 1 } }, 'OrgInfo', field(phone, '档案号').getByRole('textbox')],
    ['app/defaultlogics/predatepInfo', { fliter: { ID } }, 'AppSetupInfo', onTop(phone, '去挂号')],
    ['app/defaultlogics/predatep_edit', { fliter: { ID } }, 'ServiceRecordInfo', field(phone, '重选').getByText('林晓雯')],
    ['app/defaultlogics/bindingMe', { fliter: { ID: 1 } }, 'PatientInfo', field(phone, '会员姓名').getByRole('textbox').and(phone.locator(':not(:placeholder-shown)'))],
    ['app/defaultlogics/regRecord_add', {}, 'DepartmentList', field(phone, '收费大类').getByText('口腔内科')],
    ['app/setting/examine', { fliter: { ID: 7 }, isEdit: true }, 'OrgInfo', field(phone, '仅限上班时间使用')],
  ] as const) {
    demo.faults.unreachable(operation)
    await startOn(phone, url, extras)
    await expect(phone.getByText('遇到错误,请稍后再试').last()).toBeVisible()
    // Checked while the request still fails. Otherwise the item could have been there from the
    // start, and its later appearance would prove nothing.
    await expect(shown, url).toHaveCount(0)
    demo.faults.clear()
    // Only the browser's event is sent, without a tap or a reload, so the page has to ask again by
    // itself.
    await phone.evaluate(() => dispatchEvent(new Event('online')))
    await expect(shown, url).toBeVisible()
  }
})

test("a tab that starts slowly doesn't make another tab's sign-in unreadable", async ({ phone, demo, context }) => {
  const slow = await context.newPage()
  // Delays the making of the key by two seconds, so that the other tab signs in during that time.
  // The script must be added before the page opens.
  await slow.addInitScript(() => {
    const make = crypto.subtle.generateKey
    const later = async (...how: Parameters<typeof make>) => {
      await new Promise((resolve) => setTimeout(resolve, 2000))
      // The browser's function only works when it is called on crypto.subtle, hence apply.
      return make.apply(crypto.subtle, how)
    }
    crypto.subtle.generateKey = later as typeof make
  })
  await slow.goto('/')
  await enterAs(phone, demo)
  // The slow tab opens with the data that the other one has stored.
  await expect(slow.getByRole('button').first()).toBeVisible()
  // The reload makes the first tab read its stored sign-in again. Had the slow tab put its own key
  // in place of the first one, this would fail.
  await phone.reload()
  await expect(button(phone, '首页')).toBeVisible()
})

test('leaving a filled form asks for confirmation even without a network', async ({ phone, demo, context }) => {
  // The wait begins before the sign-in, because the part may be loaded at any time from then on.
  // It must have arrived before the network is cut, as the question couldn't be fetched
  // afterwards.
  const arrived = loadedParts(phone, 'DialogBox')
  await enterAs(phone, demo)
  await openTile(phone, '客户中心', '业务')
  await press(phone, /添加/)
  await field(phone, '姓名').getByRole('textbox').fill('林小满')
  await arrived
  await context.setOffline(true)
  await phone.goBack()
  await button(phone, '继续填写').tap()
  await expect(field(phone, '姓名').getByRole('textbox')).toHaveValue('林小满')
})

test("pages that couldn't load without a connection reload by themselves once there is one", async ({ phone, demo }) => {
  // Installed before the app starts, so that all its timers follow the test's clock.
  await phone.clock.install()
  await enterAs(phone, demo)
  const appointments = phone.getByText('今日预约')
  await expect(appointments).toBeVisible()
  demo.faults.unreachable('all')
  await phone.clock.fastForward('24:00:00')
  // The figures of the previous day disappear.
  await expect(appointments).toBeHidden()
  await openTile(phone, '预付费设置')
  await expect(top(phone).getByText('加载失败，点击重试')).toBeVisible()
  // Goes forward in steps and lets each failed attempt end before the next minute. A single jump
  // of five minutes wouldn't give the attempts the chance to follow one another.
  for (let minutes = 0; minutes < 5; minutes++) {
    await phone.clock.fastForward(60_000)
    await untilIdle(phone)
  }

  demo.faults.clear()
  // The user turns the phone's screen off and on, long before the next attempt.
  for (const hidden of [true, false]) await setHidden(phone, hidden)
  await expect(row(phone, '开业特惠【停用】')).toBeVisible()
  // The page underneath has to recover as well, not only the one in front.
  await phone.goBack()
  await button(phone, '首页').tap()
  await expect(appointments).toBeVisible()
})

test('drafts of long texts and forms are restored after the phone has closed the app', async ({ phone, demo }) => {
  const restored = phone.getByText('已恢复上次填写的内容')
  // This is the clinic's own row. The test changes it to act as a colleague and reads it to see
  // what the app has saved.
  const visit = demo.clinic.visits.add({ PatientID: 1, DoctorID: 2, Problem: '检查' })
  const openVisit = ['app/defaultlogics/ServiceRecord_Info', { fliter: { ID: visit.ID } }] as const
  await enterOn(phone, demo, ...openVisit, 'doctor')
  await press(phone, /服务内容/)
  await phone.locator('textarea').fill('检查，右下6深龋，建议')
  // Opens the app again without saving or leaving the editor, so the text exists only as a draft.
  await startOn(phone, ...openVisit)
  visit.Problem = '检查，洁牙'
  await press(phone, /服务内容/)
  await expect(restored).toBeVisible()
  await expect(phone.locator('textarea')).toHaveValue('检查，右下6深龋，建议')
  // Leaving would lose it again.
  await press(phone, '返回')
  await button(phone, '继续填写').tap()
  // The colleague's text isn't lost.
  await press(phone, '确定')
  await button(phone, '都保留').tap()
  // The colleague's text comes first, then what the draft adds. The shared beginning 检查， isn't
  // repeated, so only 右下6深龋，建议 goes on a new line.
  await expect.poll(() => visit.Problem).toBe('检查，洁牙\n右下6深龋，建议')

  // A text that was saved although its reply got lost isn't written twice.
  await press(phone, /服务内容/)
  await phone.locator('textarea').fill('检查，复诊')
  // The text reaches the clinic, but the app doesn't learn of it and has to keep the draft.
  demo.faults.loseAnswer('ServiceRecordUpdate')
  await press(phone, '确定')
  await expect.poll(() => visit.Problem).toBe('检查，复诊')
  demo.faults.clear()
  await startOn(phone, ...openVisit)
  visit.Problem = '检查，复诊，拍片'
  await press(phone, /服务内容/)
  await press(phone, '确定')
  await button(phone, '都保留').tap()
  await expect(title(phone)).toHaveText('到店详情')
  // The draft 检查，复诊 is already contained in the colleague's longer text, so keeping both adds
  // nothing.
  expect(visit.Problem).toBe('检查，复诊，拍片')

  // The draft of a form includes the selected values. It is gone after the user discards the form.
  const guest = demo.clinic.patients.find(9)!
  const openFollowUp = () => startOn(phone, 'app/defaultlogics/ReturnRecord_add', { fliter: { PatientID: 9 }, PatientNote: { ...guest, PatientID: 9 } })
  await openFollowUp()
  await press(phone, '增加')
  await field(phone, '要求技师').tap()
  await choose(phone, '李明轩')
  await field(phone, '回访内容').tap()
  await phone.locator('textarea').fill('提醒一周后拆线')
  await press(phone, '确定')
  // Changes the guest data that is passed to the form. The draft must still be recognised as
  // belonging to this guest.
  guest.Address = '桂花街5号'
  await openFollowUp()
  await expect(restored).toBeVisible()
  await expect(field(phone, '回访内容')).toContainText('提醒一周后拆线')
  await expect(field(phone, '要求技师')).toContainText('李明轩')
  // The quantity was raised with a button, not typed, and has to come back, too.
  await expect(phone.getByRole('button', { name: '数量' })).toHaveText('2')
  await phone.goBack()
  // Here the user gives up the form on purpose, so the draft must not return at the next opening.
  await press(phone, '离开')
  await openFollowUp()
  await expect(field(phone, '回访内容')).not.toContainText('提醒一周后拆线')
})

test("a text that couldn't be saved offline is restored, even after the user has left the page", async ({ phone, demo }) => {
  const visit = demo.clinic.visits.add({ PatientID: 1, DoctorID: 2 })
  await enterOn(phone, demo, 'app/defaultlogics/ServiceRecord_Info', { fliter: { ID: visit.ID } })
  await press(phone, /服务内容/)
  await phone.locator('textarea').fill('右下6深龋，建议根管治疗')
  // Nothing reaches the clinic from here on, so the text exists only on the phone.
  demo.faults.unreachable('all')
  await press(phone, '确定')
  await expect(phone.getByText('遇到错误,请稍后再试')).toBeVisible()
  await phone.goBack()
  // The user leaves after an attempt to save, unlike with the discarded form in the test above.
  // The text has to be kept in this case.
  await press(phone, '离开')
  demo.faults.clear()
  await press(phone, /服务内容/)
  // Confirms without typing, so what is saved can only come from the draft.
  await press(phone, '确定')
  await expect.poll(() => visit.Problem).toBe('右下6深龋，建议根管治疗')
})

test('a restored text replaces a newer one only after a question, which is asked once', async ({ phone, demo }) => {
  const guest = demo.clinic.patients.find(3)!
  const openForm = ['app/common/comm_info', { screen: 'defaultlogics.CasePatient.PatientInfo', fliter: { ID: 3 } }] as const
  await enterOn(phone, demo, ...openForm)
  await field(phone, '过敏药物').tap()
  await top(phone).getByRole('textbox').fill('花粉')
  // Changed after the draft was written and before the app starts again, so the form begins with a
  // newer value than the draft knew.
  guest.AllergyDrugs = '青霉素'
  await startOn(phone, ...openForm)
  await expect(field(phone, '过敏药物')).toContainText('花粉')
  await press(phone, '提交')
  await button(phone, '都保留').tap()
  // The newer text stands first and the restored one on its own line below.
  await expect.poll(() => guest.AllergyDrugs).toBe('青霉素\n花粉')

  const visit = demo.clinic.visits.add({ PatientID: 1, DoctorID: 2, Problem: '检查' })
  await startOn(phone, 'app/defaultlogics/ServiceRecord_Info', { fliter: { ID: visit.ID } })
  await press(phone, /服务内容/)
  await phone.locator('textarea').fill('检查，右下6深龋')
  visit.Problem = '检查，洁牙'
  // Only writing fails. The app can still read the current text, notice the change and ask.
  demo.faults.unreachable('ServiceRecordUpdate')
  await press(phone, '确定')
  await button(phone, '都保留').tap()
  await expect(phone.getByText('不知道是否成功')).toBeVisible()
  demo.faults.clear()
  // The second attempt goes straight through: the answer to the question is remembered, and the
  // merged text is written once, without a second copy of the addition.
  await press(phone, '确定')
  await expect.poll(() => visit.Problem).toBe('检查，洁牙\n右下6深龋')
})

// Two ways to end the editing, run as two tests. The first leaves without a change, the second
// writes a text that conflicts with the colleague's.
for (const [what, finish] of [
  ['leaving its editor', (phone: Page) => press(phone, '返回')],
  ['writing', async (phone: Page) => {
    await top(phone).locator('textarea').fill('初诊，怕冷')
    await press(phone, '确定')
    await button(phone, '都保留').tap()
  }],
] as const) test(`${what} doesn't undo a colleague's text that arrives while the editor is open`, async ({ phone, demo }) => {
  const one = demo.clinic.appointments.add({ PatientID: 1, DoctorID: 2, Note: '初诊' })
  await enterOn(phone, demo, 'app/defaultlogics/predatep_edit', { fliter: { ID: one.ID } })
  const note = top(phone).getByRole('button', { name: /^备注/ })
  await expect(note).toContainText('初诊')
  const answer = demo.faults.hold('PredatepInfo')
  // Registered before the app returns to the foreground, because the page asks for the record
  // again at that moment.
  const asked = phone.waitForRequest('**/PredatepInfo*')
  await beAway(phone)
  await asked
  // The editor opens while the reply is held, so it starts with the old text. Opened later, it
  // would already contain the new one and there would be no conflict.
  await note.tap()
  await expect(top(phone).locator('textarea')).toHaveValue('初诊')
  one.Note = '初诊，请带片子'
  answer()
  // The colleague's text has to arrive while the editor is still open, so the test waits before it
  // finishes.
  await untilIdle(phone)
  await finish(phone)
  await expect(note).toContainText('初诊，请带片子')
})

test("an order that was being sent when the phone closed the app isn't created twice", async ({ phone, demo }) => {
  const { issues } = demo.clinic
  await enterAs(phone, demo)
  const startOrder = () => startOn(phone, 'app/otherlogics/OutStorage_add')
  const before = issues.rows.length
  // In the first round the request never gets to the clinic, in the second it does but the app is
  // closed before the reply. Only the second may create an order.
  for (const arrives of [false, true]) {
    await startOrder()
    if (!arrives) {
      await press(phone, '选择出库项目')
      await top(phone).locator('.goods-row', { hasText: '医用手套' }).getByRole('button', { name: '增加' }).tap()
      await press(phone, '确定')
    }
    // The goods are selected in the first round only. In the second they must come from the draft.
    await expect(row(phone, '医用手套')).toBeVisible()
    const asked = phone.waitForRequest('**/OutStorageNew')
    // A handler that does nothing leaves the request without an answer, as a dead connection
    // would.
    if (!arrives) await phone.route('**/OutStorageNew', () => {})
    const answer = demo.faults.hold('OutStorageNew')
    await press(phone, '提交')
    await asked
    // Leaves the app in the middle of the request. The reply is released only afterwards, so the
    // app can't receive it.
    await phone.goto('about:blank')
    await phone.unrouteAll()
    answer()
    await phone.goto(demo.url)
  }
  await expect.poll(() => issues.rows.length).toBe(before + 1)
  // The draft is still there, because the app never heard of the success. Submitting it again must
  // lead to a question, and refusing leads to the order that already exists.
  await startOrder()
  await press(phone, '提交')
  await expect(phone.getByText('上次网络中断前提交的已经成功')).toBeVisible()
  await button(phone, '不提交').tap()
  await expect(top(phone).getByRole('button', { name: '确认出库' })).toBeVisible()
  expect(issues.rows).toHaveLength(before + 1)
})

/**
 * Describes one form for the tests below. open adds the record that the form needs and returns its
 * address. save is the request that must be sent only once, look the one by which the app finds
 * out whether it arrived. beside is a further request that can fail during the second attempt.
 */
type Submission = [
  what: string, label: string, open: (clinic: Clinic) => [url: PageAddress, extras: object], fill: (phone: Page) => Promise<void>,
  action: string, save: OperationName, look: OperationName, beside?: OperationName,
]
const submissions: Submission[] = [
  ['a typed item', '项目名称', ({ fees }) => ['app/defaultlogics/PayFee_info', { fliter: { ID: fees.add({ DoctorID: 2, CreateUser: 1, NonStandartPayFlag: 2 }).ID } }], async (phone) => {
    await press(phone, '添加')
    await enter(phone, '项目名称', '外送化验')
  }, '确定', 'FeeDetailNew', 'FeeDetailList'],
  ['a refund', '退费项目', ({ fees }) => ['app/defaultlogics/FeePay_Return_addDetail', { fliter: { ID: fees.add({ PayIO: 1, ReturnMoneySheetID: 1 }).ID } }], async (phone) => {
    await enter(phone, '退费项目', '路费')
    await enter(phone, '退费金额', '5.5')
  }, '确定', 'FeeDetailNew', 'FeeDetailList', 'ServiceTypeList'],
  ['a call about due care', '通知状态', () => ['app/defaultlogics/HealthPlantask_add', { fliter: { HealthPlanID: 2, HealthPlanInformID: 2 } }], async (phone) => {
    await field(phone, '通知状态').tap()
    await choose(phone, '已通知')
    await field(phone, '通知方式').tap()
    await choose(phone, '电话')
  }, '本次不保健', 'HealthPlanInformUpdate', 'HealthPlanInformInfo'],
]
for (const [what, label, open, fill, action, save, look, beside] of submissions) {
  test(`${what} that was sent when the connection broke off counts once if the user submits it again`, async ({ phone, demo }) => {
    await enterOn(phone, demo, ...open(demo.clinic))
    await fill(phone)
    // Both replies are lost. The app knows neither that the item was saved nor whether it exists,
    // so it can only ask the user to submit again later.
    demo.faults.loseAnswer(save, look)
    await button(phone, action).last().tap()
    await expect(phone.getByText('请联网后再次提交，不会重复')).toBeVisible()
    demo.faults.clear()
    // The app notices by itself that the connection is back.
    const looks = demo.sent(look).length
    // Counted after the connection is back and before any tap, so a further request comes from the
    // app itself.
    await expect.poll(() => demo.sent(look).length).toBeGreaterThan(looks)
    await untilIdle(phone)
    if (beside) {
      // The connection breaks off again after the page has read the sent item.
      demo.faults.unreachable(beside)
      // The saved item has been found by now, but the form can't finish. The app must remember
      // this through another failure and not send the item again at the third attempt.
      await button(phone, action).last().tap()
      await expect(phone.getByText('遇到错误,请稍后再试')).toBeVisible()
      demo.faults.clear()
      await untilIdle(phone)
    }
    await button(phone, action).last().tap()
    await expect(field(phone, label)).toHaveCount(0)
    // Counts the requests, not the rows: the form was submitted two or three times, but sent only
    // once.
    expect(demo.sent(save)).toHaveLength(1)
  })
}

test('a refund whose amount was changed after a lost reply is only added once the user knows of the first one', async ({ phone, demo }) => {
  const { ID } = demo.clinic.fees.add({ PayIO: 1, ReturnMoneySheetID: 1 })
  await enterOn(phone, demo, 'app/defaultlogics/FeePay_Return_addDetail', { fliter: { ID } })
  await enter(phone, '退费项目', '路费')
  await enter(phone, '退费金额', '5')
  demo.faults.loseAnswer('FeeDetailNew', 'FeeDetailList')
  await press(phone, '确定')
  await expect(phone.getByText('请联网后再次提交，不会重复')).toBeVisible()
  demo.faults.clear()
  // The amount no longer matches the item sent before, so the app can't treat the two as the same.
  await enter(phone, '退费金额', '6')
  await press(phone, '确定')
  await expect(phone.getByText('网络中断前的操作已经成功，请核对后继续')).toBeVisible()
  // The changed refund of 6 isn't sent yet. The user is first told that the one of 5 has been
  // saved, as both together would pay back 11.
  expect(demo.sent('FeeDetailNew')).toHaveLength(1)
})
