/*
 * Plays the daily work with guests and their files: searching, completing, merging, charging,
 * linking to a member, keeping memos and deleting. A test signs in, often under a role that
 * decides what may be seen, and compares the pages with the rows of `demo.clinic`. It also writes
 * to these rows directly, which stands for a colleague's work or another branch's records.
 * `demo.faults` steers the replies: `hold` returns the function that releases them, and `clear`
 * lets later requests through again.
 */
import { enterOn, openPage, startOn } from './support/opener'
import { expectSaved } from './support/saves'
import { chooseDay, expectRows, field, keyword, onTop, openTile, row, title, top, windowsOf } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test, untilIdle } from './support/test'

const caseFile = 'app/defaultlogics/Patient_caseInfo'

test('the front desk finds a guest by initials, completes the record and merges duplicates', async ({ phone, demo }) => {
  const { patients, appointments, patientTips } = demo.clinic
  await enterAs(phone, demo, 'reception')
  await openTile(phone, '档案中心', '业务')
  await onTop(phone, '查询客人').tap()
  await keyword(phone).pressSequentially('bl')
  // The guest's record is incomplete, so it opens first.
  await row(phone, '* 白露').tap()
  await expect(title(phone)).toHaveText('完善客人信息')
  // The incomplete record is refused one point at a time. The age comes first, and the employee is
  // demanded once 员工介绍 has been chosen as the source.
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('建档年龄: 请输入正确建档年龄(0~120之间)！')).toBeVisible()
  await top(phone).getByPlaceholder('（须登记）').fill('34')
  await field(phone, '客人来源').tap()
  await phone.getByText('员工介绍').tap()
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('请选择联系员工, 不可为空')).toBeVisible()
  await field(phone, '联系员工').tap()
  await phone.getByText('赵小燕').tap()
  await onTop(phone, '提交').tap()

  await expect(title(phone)).toHaveText('档案')
  const guest = patients.rows.find(({ PatientName }) => PatientName === '白露')!
  // The chosen texts are stored as numbers: 员工介绍 as PatientSource 3 and 赵小燕 as RecommendUser 4.
  expect(guest).toMatchObject({ RegAge: 34, PatientSource: 3, RecommendUser: 4, EditFlag: true })
  await onTop(phone, '登记预约').tap()
  await onTop(phone, '选择时间').tap()
  // Takes two neighbouring half hours. The pattern is tied to the start of the button's name, so
  // text after the time doesn't matter.
  for (const time of ['19:00', '19:30']) await onTop(phone, new RegExp(`^${time}`)).tap()
  await onTop(phone, '确定').tap()
  await onTop(phone, '提交').tap()
  await expect(row(phone, '未通知')).toBeVisible()
  expect(appointments.rows.at(-1)).toMatchObject({ PatientID: guest.ID })

  // Back from the file leads to the search and skips the record.
  await onTop(phone, '返回').tap()
  await keyword(phone).fill('林秀英')
  // Two guests are called 林秀英, so the rows are told apart by their mobile numbers.
  await row(phone, '13700001003').tap()
  await onTop(phone, '更多').tap()
  await button(phone, '档案合并').tap()
  await keyword(phone).fill('林秀英')
  // This is the guest whose file is open, and merging her with herself must be refused. The list
  // stays open, and the next tap picks the duplicate.
  await row(phone, '13700001003').tap()
  await expect(phone.getByText('合并客人和被合并客人不能为同一人!')).toBeVisible()
  await row(phone, '13900001003').tap()
  const question = phone.locator('.van-dialog')
  // The guest whose file is open is kept and the one picked from the list is deleted. Name, number
  // and file number of both have to be readable before the user confirms.
  await expect(question).toContainText(/保留：林秀英 13700001003\s档案号：A0003\s+删除：林秀英 13900001003\s档案号：A0004/)
  // The merge takes place but its reply is lost. The app must still report success and not leave
  // the user in doubt.
  demo.faults.loseAnswer('PatientMerge')
  await button(phone, '确认').tap()
  await expect(phone.getByText('合并成功！')).toBeVisible()
  await expect(row(phone, '林秀英').filter({ visible: true })).toHaveCount(1)
  // The first row found must be the kept number and `others` must be empty. The count of memos
  // shows whether one was dropped or doubled in the merge.
  const [stays, ...others] = patients.rows.filter(({ PatientName }) => PatientName === '林秀英')
  expect([stays!.Mobile, others]).toEqual(['13700001003', []])
  expect(patientTips.rows.filter(({ PatientID }) => PatientID === stays!.ID)).toHaveLength(1)
})

test("a file is three taps from the home tab, and a failed search fills in the new guest's number", async ({ phone, demo }) => {
  await enterAs(phone, demo, 'reception')
  await openTile(phone, '客户中心', '业务')
  await expect(keyword(phone)).toBeVisible()
  // A check that something is not so passes at once. Waiting until the page is idle catches a
  // focus that is set late.
  await untilIdle(phone)
  // The keyboard would cover today's guests.
  await expect(keyword(phone)).not.toBeFocused()
  await keyword(phone).fill('mwq')
  await row(phone, '孟晚晴').tap()
  await expect(title(phone)).toHaveText('档案')
  await onTop(phone, '返回').tap()

  // Typed with spaces, as people write numbers. The new guest must be stored with 13911112222.
  await keyword(phone).fill('139 1111 2222')
  await expect(top(phone).getByText('未搜到对应客人')).toBeVisible()
  await onTop(phone, '添加客人').tap()
  await expect(top(phone).getByPlaceholder('请输入姓名')).toBeFocused()
  // Types without tapping a field first, so the text arrives in the name field just because the
  // page has put the focus there.
  await phone.keyboard.type('新来的')
  await onTop(phone, '提交').tap()
  await expect(title(phone)).toHaveText('完善客人信息')
  expect(demo.clinic.patients.rows.at(-1)).toMatchObject({ PatientName: '新来的', Mobile: '13911112222' })
})

test("a technician gets from today's guests to a guest's file and its complete history", async ({ phone, demo }) => {
  // Of 50, 30 are paid and 20 are left. The arrears belong to guest 1, so 孟晚晴's file, opened
  // below, must not show any.
  demo.clinic.fees.add({ PatientID: 1, PayFlag: 3, TotalFee: 50, PayMoney: 30, LeftMoney: 20 })
  await enterAs(phone, demo, 'doctor')
  await openTile(phone, '档案中心', '业务')
  await expect(row(phone, /./)).toHaveCount(2)
  await expect(top(phone).getByText('林晓雯', { exact: true })).toBeVisible()
  await onTop(phone, '查询').tap()
  await field(phone, '选择技师').tap()
  // The list starts with the signed-in technician's own 2 guests. Choosing all technicians widens
  // it to 4.
  await phone.getByText('所有技师').tap()
  await onTop(phone, '确定').tap()
  await expect(row(phone, /./)).toHaveCount(4)

  // Each tab has its own conditions.
  await top(phone).getByRole('tab', { name: '预约客人' }).tap()
  await expect(onTop(phone, '清除筛选')).toBeHidden()
  await top(phone).getByRole('tab', { name: '到店客人' }).tap()
  await expect(onTop(phone, '清除筛选')).toBeVisible()
  await onTop(phone, '查询客人').tap()
  await keyword(phone).fill('mwq')
  await row(phone, '孟晚晴').tap()

  await expect(top(phone).getByText('会员余额: ￥3900')).toBeVisible()
  await onTop(phone, '全部到店记录').tap()
  await expect(row(phone, /./)).toHaveCount(8)
  await onTop(phone, '返回').tap()
  // Only guests with arrears show an amount.
  await expect(top(phone).getByText(/未付/)).toHaveCount(0)
  await onTop(phone, '所有记录').tap()
  const visits = top(phone).locator('.visit-card')
  await expect(visits.first()).toContainText('左上7戴牙冠')
  // Counting from 0, this is the fifth card. The cards are counted after the scroll, so those that
  // load on the way down are included.
  await visits.nth(4).scrollIntoViewIfNeeded()
  await expect(visits).toHaveCount(8)
  await expect(visits.filter({ hasText: '左上7根管复诊' }).locator('img')).toBeVisible()
})

test("late replies about the previous guest don't appear in another guest's file", async ({ phone, demo }) => {
  await enterAs(phone, demo, 'reception')
  const id = (name: string) => demo.clinic.patients.rows.find(({ PatientName }) => PatientName === name)!.ID
  // Holds the five kinds of request that the first file makes and keeps their release functions,
  // so the replies can arrive after another guest has been opened.
  const late = (['PatientInfo', 'PatientTipsList', 'FeeList', 'ServiceRecordList', 'PredatepList'] as const).map((one) => demo.faults.hold(one))
  await startOn(phone, caseFile, { fliter: { ID: id('孟晚晴') }, patient: { ID: id('孟晚晴'), PatientName: '孟晚晴' }, formpage: 'Customer' })
  // The guest's name shows before the record has loaded.
  await expect(top(phone).getByText('孟晚晴')).toBeVisible()
  await onTop(phone, '查询客人').tap()
  await top(phone).getByRole('tab', { name: '查询客人' }).tap()
  await keyword(phone).fill('白露')
  // From here on new requests are answered, so 白露's file can load. The five replies held before
  // stay back until the loop below releases them.
  demo.faults.clear()
  await row(phone, '白露').tap()
  await expect(top(phone).getByText('13700001001')).toBeVisible()
  for (const answer of late) answer()
  await untilIdle(phone)
  // 白露's file is expected to have no rows at all, so a single one, or a word about 青霉素, would come
  // from the previous guest's replies.
  await expect(top(phone)).not.toContainText('青霉素')
  await expect(row(phone, /./)).toHaveCount(0)
})

test('guests whom the user has looked up before are found without waiting for the server', async ({ phone, demo }) => {
  // This birthday is what the detailed search below looks for. The second guest is added without
  // one and must not be found by it.
  demo.clinic.patients.add({ PatientName: '段奶奶', Birthday: '1931-06-02' })
  demo.clinic.patients.add({ PatientName: '新来的' })
  await enterOn(phone, demo, 'app/defaultlogics/PatientCenter', { pagesetion: 1 }, 'reception')
  await keyword(phone).fill('mwq')
  // Opening the file puts the guest among the recently opened ones, which the empty search then
  // lists under 调阅历史.
  await row(phone, '孟晚晴').tap()
  await expect(title(phone)).toHaveText('档案')
  await onTop(phone, '返回').tap()
  await expect(title(phone)).toHaveText('档案中心')
  await keyword(phone).fill('')
  await expect(top(phone).getByText('调阅历史')).toBeVisible()
  await expect(top(phone).getByText('暂无数据')).toHaveCount(0)
  // With the server's reply held, the row has to come from what the phone remembers.
  const answer = demo.faults.hold('PatientList')
  await keyword(phone).pressSequentially('mw')
  await expect(row(phone, '孟晚晴').filter({ visible: true })).toBeVisible()
  answer()
  // The detailed search replaces the keyword, and going back restores it.
  await onTop(phone, '查询').tap()
  await onTop(phone, /更多查询/).tap()
  await field(phone, '出生日期起').tap()
  // Sets the first day of the range and leaves the last one empty, which the search must refuse as
  // incomplete.
  await chooseDay(phone, '1931', '5月', '5月6日')
  await onTop(phone, '确定').tap()
  await expect(phone.getByText('出生日期：请输入完整')).toBeVisible()
  // The calendar opens at the chosen day.
  await field(phone, '出生日期起').tap()
  await chooseDay(phone, '5月7日')
  await field(phone, '出生日期止').tap()
  // The range now runs from 1931-05-07 to 1931-07-01 and contains 段奶奶's birthday, 1931-06-02.
  await chooseDay(phone, '1931', '6月', '7月1日')
  await onTop(phone, '确定').tap()
  await expectRows(phone, { shown: ['段奶奶'], hidden: ['新来的'] })
  await expect(keyword(phone)).toBeHidden()
  await onTop(phone, '清除筛选').tap()
  await expect(keyword(phone)).toBeVisible()
  await expect(row(phone, '孟晚晴')).toBeVisible()
})

test('guests of other branches are found as soon as the setting to share them has loaded', async ({ phone, demo }) => {
  // OrgID 2 puts the guest in another branch, so the search can find her after the setting to
  // share guests is known.
  const { PatientName } = demo.clinic.patients.add({ PatientName: '段分院', Mobile: '13512345678', OrgID: 2 })
  await enterAs(phone, demo, 'reception')
  // Does nothing until the setting is requested. The route then replaces it with the function that
  // lets the request go on.
  let tell = () => {}
  await phone.route('**/SettingInfo*', async (route) => {
    await new Promise<void>((resolve) => (tell = resolve))
    await route.continue()
  })
  await startOn(phone, 'app/defaultlogics/PatientCenter', { pagesetion: 1 })
  await keyword(phone).fill(PatientName)
  // Proves that the search has finished without the setting. After `tell` the guest must appear
  // although the user types nothing more.
  await expect(phone.getByText('未搜到对应客人')).toBeVisible()
  tell()
  await expect(row(phone, PatientName)).toBeVisible()
  // Today's guests don't depend on it.
  expect(demo.sent('PatientList').filter(({ params }) => params.Createtime)).toHaveLength(1)
})

test("a guest's file hides what the user has no right to see, or says why it doesn't open", async ({ phone, demo }) => {
  const { fees, users, visits, patientTips, appointments } = demo.clinic
  // This sheet belongs to another organisation. It is listed with the branch's name, but opening
  // it must end in a message.
  fees.add({ PatientID: 1, OrgID: 2, DoctorID: 3, PayFlag: 1, PayMoney: 77 })
  visits.add({ PatientID: 1, DoctorID: 3, CreateUser: 3, RecordTime: '2024-01-01 10:00:00' })
  const { ID: NegotiatorID } = users.rows.find(({ LoginName }) => LoginName === 'talk')!
  // Names the signed-in user as negotiator, unlike the visit before it. This is the visit that the
  // test opens further down.
  const { ID: ServerRecordID } = visits.add({ PatientID: 1, DoctorID: 3, CreateUser: 3, NegotiatorID, RecordTime: '2099-01-01 10:00:00' })
  // Belongs to a colleague, although it hangs on a visit that the user may open. It must be
  // missing from the file and from the visit's own page.
  fees.add({ PatientID: 1, ServerRecordID, DoctorID: 3, CreateUser: 3, PayFlag: 1, PayMoney: 55 })
  patientTips.add({ PatientID: 1, OrgID: 2, TipTitle: '分院的备忘' })
  appointments.add({ PatientID: 1, OrgID: 2, PredateStartTime: '2099-01-02 10:00:00' })
  await enterOn(phone, demo, caseFile, { fliter: { ID: 1 } }, 'talk')
  await expect(top(phone).getByText('138****1001')).toBeVisible()
  await expect(onTop(phone, '短信')).toHaveCount(0)
  // Sheets of a colleague are omitted. Those of another organisation are listed but can't be opened.
  await expect(row(phone, '￥')).toHaveCount(1)
  // Expects three rows in this order: memo, fee sheet and appointment. A fourth row of the other
  // branch would fail as well.
  await expect(row(phone, '(安和口腔滨江分院)')).toHaveText([/分院的备忘/, /￥77/, /2099-01-02/])
  await row(phone, '￥77').tap()
  await expect(phone.getByText('您无查看权限!')).toBeVisible()
  await onTop(phone, '所有记录').tap()
  await expect(top(phone).locator('.visit-card').first()).toBeVisible()
  await expect(top(phone).getByText(/交费/)).toHaveCount(0)
  await onTop(phone, '返回').tap()
  await row(phone, '2099-01-01').tap()
  await expect(top(phone).getByText('「服务内容」')).toBeVisible()
  // Sheets that are still loading would also give a count of 0, so the page has to be idle first.
  await untilIdle(phone)
  await expect(row(phone, '￥')).toHaveCount(0)
  await onTop(phone, '返回').tap()
  await row(phone, '分院的备忘').tap()
  await expect(phone.getByText('您无权限查看其他机构的记录！')).toBeVisible()

  await onTop(phone, /^张伟/).tap()
  // The number can be read in part but has no input, so this user can't change it.
  await expect(field(phone, '手机/电话').locator('input, textarea')).toHaveCount(0)
  await expect(onTop(phone, '删除')).toHaveCount(0)
  await top(phone).getByPlaceholder('请输入地址').fill('桂花街5号')
  await onTop(phone, '提交').tap()
  await expect(title(phone)).toHaveText('档案')
  // The user sees 138****1001. Sending that back would overwrite the real number, so the request
  // must leave Mobile out, and the clinic keeps 13800001001.
  expect(demo.sent('PatientUpdate')[0]!.params).not.toHaveProperty('Mobile')
  expect(demo.clinic.patients.find(1)).toMatchObject({ Address: '桂花街5号', Mobile: '13800001001' })
})

test("a lost reply doesn't create a second sheet for today's visit", async ({ phone, demo }) => {
  await enterOn(phone, demo, caseFile, { fliter: { ID: 1 } }, 'reception')
  // Charging needs the list of visits to attach the sheet to. If it is refused, the message shows
  // and the user stays in the file.
  demo.faults.refuse('ServiceRecordList', '002', '到店记录暂时不可用')
  await onTop(phone, '收费').tap()
  await expect(phone.getByText('到店记录暂时不可用')).toBeVisible()
  await expect(title(phone)).toHaveText('档案')
  demo.faults.clear()
  const before = demo.clinic.fees.rows.length
  // Takes the guest's last visit in the clinic. The new sheet must be linked to it.
  const { ID: ServerRecordID } = demo.clinic.visits.rows.findLast(({ PatientID }) => PatientID === 1)!
  await onTop(phone, '收费').tap()
  demo.faults.loseAnswer('FeeNew')
  // The hour depends on when the test runs, so the pattern fixes the technician and the minutes.
  await phone.getByText(/林晓雯 \d\d:40/).tap()
  // Allows 45 seconds, because the app has to get over the lost reply before the sheet opens.
  await expect(windowsOf(phone, 'app/defaultlogics/PayFee_info')).toBeAttached({ timeout: 45_000 })
  // Exactly one more than before: the sheet whose reply was lost is used, and repeating the
  // request hasn't added another.
  expect(demo.clinic.fees.rows).toHaveLength(before + 1)
  expect(demo.clinic.fees.rows.at(-1)).toMatchObject({ PatientID: 1, FeeSheetType: 0, Nurse1ID: 4, ServerRecordID })
})

test("a guest is linked to a member's account only with a code from the member's phone", async ({ phone, demo }) => {
  // Makes the clinic demand a code before a guest is linked. The steps with 发验证码 below depend on
  // it.
  demo.clinic.organisations.find(1)!.SendValidMessageForCustomerBindPatient = 1
  await enterOn(phone, demo, caseFile, { fliter: { ID: 3 } }, 'reception')
  await onTop(phone, '会员信息').tap()
  await expect(top(phone).getByText('必须先成为会员')).toBeVisible()
  await onTop(phone, '关联其他会员').tap()
  await onTop(phone, '关联该会员').tap()
  await expect(phone.getByText('您还没有选择会员')).toBeVisible()
  await phone.getByText('请选择会员').tap()
  await keyword(phone).fill('陈静')
  await row(phone, '陈静').tap()
  // A colleague has linked the guest to another member while the question is open.
  await onTop(phone, '关联该会员').tap()
  demo.clinic.patients.find(3)!.CustomerID = 1
  await button(phone, '确认').tap()
  await expect(phone.getByText('该客人的会员刚刚有变化')).toBeVisible()
  // Undoes the colleague's link, so the next attempt passes the comparison and reaches the code.
  demo.clinic.patients.find(3)!.CustomerID = 0
  await onTop(phone, '关联该会员').tap()
  await button(phone, '确认').tap()
  await button(phone, '发验证码').tap()
  await expect(button(phone, /s后重发/)).toBeDisabled()
  // A wrong code must leave the dialog open and the guest without a member.
  await phone.getByPlaceholder('请输入验证码').fill('000000')
  await button(phone, '验证').tap()
  await expect(phone.getByPlaceholder('请输入验证码')).toBeVisible()
  expect(demo.clinic.patients.find(3)!.CustomerID).toBe(0)
  await button(phone, '取消').last().tap()
  await onTop(phone, '关联该会员').tap()
  await button(phone, '确认').tap()
  // The dialog was closed and opened again but still has what was typed. The code sent earlier
  // remains valid too, as no new one is requested before the right one is entered.
  await expect(phone.getByPlaceholder('请输入验证码')).toHaveValue('000000')
  await phone.getByPlaceholder('请输入验证码').fill(demo.smsCode)
  // The link is made although its reply is lost. The member's balance must appear as after an
  // ordinary success.
  demo.faults.loseAnswer('CustomerValidate')
  await button(phone, '验证').tap()
  await expect(top(phone).getByText('￥5220')).toBeVisible()
  await expect(onTop(phone, '关联其他会员')).toBeVisible()
  await onTop(phone, '返回').tap()
  await expect(top(phone).getByText('会员余额: ￥5220')).toBeVisible()
})

test("a guest's records open even if the clinic was renamed since the sign-in", async ({ phone, demo }) => {
  const { clinic } = demo
  // Lists contain the organisation's name.
  clinic.dialect = 'numbers'
  clinic.patientTips.add({ PatientID: 1, TipTitle: '怕冷' })
  await enterOn(phone, demo, 'app/main')
  // The app signed in under the old name, while the lists now bring the new one. If names were
  // compared, the clinic's own memo would look like another organisation's and couldn't be opened.
  clinic.organisations.rows[0]!.OrgName = '安和口腔旗舰院'
  await startOn(phone, caseFile, { fliter: { ID: 1 } })
  await expect(row(phone, '怕冷')).toHaveRole('button')
  await row(phone, '怕冷').tap()
  await expect(title(phone)).toHaveText('备忘详情')
})

test("a member whose account can't be read still counts as a member", async ({ phone, demo }) => {
  await enterAs(phone, demo, 'reception')
  demo.faults.refuse('CustomerInfo', '002', '系统繁忙')
  await startOn(phone, caseFile, { fliter: { ID: 1 } })
  // The dash stands for a balance that couldn't be read. Tapping it leads to the member's page,
  // where the account can be loaded again, and not to the offer to become a member.
  await onTop(phone, '会员余额: —').tap()
  await expect(top(phone).getByText('张伟').last()).toBeVisible()
  demo.faults.clear()
  await onTop(phone, '加载失败，点击重试').tap()
  await expect(top(phone).getByText('￥1050')).toBeVisible()
})

test("a guest's file shows its cards together after a second at most, and marks memos and arrears that didn't load", async ({ phone, demo }) => {
  demo.clinic.fees.add({ PatientID: 1, PayFlag: 3, TotalFee: 50, PayMoney: 30, LeftMoney: 20 })
  await enterAs(phone, demo, 'reception')
  await phone.clock.install()
  // Stops the page's clock one second ahead of its present time, because it can be moved forwards
  // but not back. Timers then run just as far as the test lets them.
  await phone.clock.pauseAt(await phone.evaluate(() => Date.now()) + 1000)
  const answer = demo.faults.hold('PatientTipsList')
  await startOn(phone, caseFile, { fliter: { ID: 1 } })
  const charge = onTop(phone, '无记录收费')
  const memos = top(phone).locator('.case-card', { hasText: '备忘提示！' })
  await expect(top(phone).getByText('未付: ￥20')).toBeVisible()
  // After 900 milliseconds the memos are still missing, so the cards stay hidden. The reply then
  // has to show them while the clock stands still, before the second is over.
  await phone.clock.runFor(900)
  await expect(charge).toBeHidden()
  answer()
  await expect(charge).toBeVisible()
  // Remembers the button's height on the page. Whatever arrives afterwards must not push it away
  // from under the user's finger.
  const { y } = (await charge.boundingBox())!
  await phone.clock.resume()
  await untilIdle(phone)
  await expect(memos).toContainText('青霉素过敏')
  expect((await charge.boundingBox())!.y).toBe(y)

  // The clock runs again, so the cards appear when the time is up although these three replies are
  // outstanding. Memos and arrears must be marked as unknown instead of looking empty.
  const late = (['PatientInfo', 'PatientTipsList', 'FeeListOfLeftMoney'] as const).map((one) => demo.faults.hold(one))
  await startOn(phone, caseFile, { fliter: { ID: 1 } })
  await expect(charge).toBeVisible()
  // The guest may have arrears, memos, and an allergy in the record.
  await expect(top(phone).getByText('未付: —')).toBeVisible()
  await expect(top(phone).getByText('正在加载...')).toHaveCount(2)
  for (const reply of late) reply()
  await expect(memos).toContainText('青霉素过敏')
  await expect(top(phone).getByText('未付: ￥20')).toBeVisible()

  demo.faults.refuse('PatientTipsList', '002', '系统繁忙')
  // One request is refused by the server and the other doesn't reach it. Both count as failures,
  // and arrears that are not known show a dash.
  demo.faults.unreachable('FeeListOfLeftMoney')
  await startOn(phone, caseFile, { fliter: { ID: 1 } })
  await expect(top(phone).getByText('未付: —')).toBeVisible()
  demo.faults.clear()
  // A single tap in the memo card must also bring back the arrears, whose request had failed
  // separately.
  await memos.getByRole('button', { name: '加载失败，点击重试' }).tap()
  await expect(memos).toContainText('青霉素过敏')
  await expect(top(phone).getByText('未付: ￥20')).toBeVisible()
})

test("a guest's file follows when a memo is added, changed or deleted", async ({ phone, demo }) => {
  await enterOn(phone, demo, caseFile, { fliter: { ID: 3 } }, 'doctor')
  await onTop(phone, '登记备忘').tap()
  // An empty memo is refused, but a title or a detail is enough. The next one is saved with a
  // detail and an empty title.
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('请输入标题或者详情！')).toBeVisible()
  await top(phone).getByPlaceholder('请输入内容').fill('怕冷，空调调高')
  await onTop(phone, '提交').tap()
  await row(phone, '怕冷').tap()
  await top(phone).getByPlaceholder('请输入标题').fill('空调')
  await onTop(phone, '确定').tap()
  await expect(row(phone, /空调.*怕冷/)).toBeVisible()
  // Reads the ID while the memo still exists; it is deleted a few lines below.
  const { ID } = demo.clinic.patientTips.rows.at(-1)!
  await expectSaved(demo, 'PatientTipsNew', { patientTips: { PatientID: 3, TipTitle: '', TipDetail: '怕冷，空调调高' } })
  await expectSaved(demo, 'PatientTipsUpdate', { patientTips: { ID, TipTitle: '空调' } })
  await row(phone, '怕冷').tap()
  await onTop(phone, '删除').tap()
  await button(phone, '确认').tap()
  await expect(row(phone, '怕冷')).toHaveCount(0)
})

test('a deleted guest disappears from the recently opened ones', async ({ phone, demo }) => {
  await enterAs(phone, demo, 'reception')
  const { ID } = demo.clinic.patients.rows.find(({ PatientName }) => PatientName === '白露')!
  await startOn(phone, 'app/defaultlogics/PatientCenter', { pagesetion: 1 })
  await keyword(phone).fill('白露')
  await row(phone, '白露').tap()
  // Opens the file through `openPage` to hear what it reports. After the deletion it must send
  // `fresh`, so that the page behind it can update.
  const { heard } = await openPage(phone, { url: caseFile, extras: { fliter: { ID } } })
  await onTop(phone, /^白露/).tap()
  await onTop(phone, '删除').tap()
  await button(phone, '确认').tap()
  await expect.poll(heard).toContainEqual(['fresh'])
  expect(demo.clinic.patients.find(ID)).toBeUndefined()
  await startOn(phone, 'app/defaultlogics/PatientCenter', { pagesetion: 1 })
  // Shows that the page has loaded, so the missing row in the next check means that the guest has
  // been forgotten.
  await expect(top(phone).getByText('今日无客人')).toBeVisible()
  await expect(row(phone, '白露')).toHaveCount(0)
})

test('the QR code for following the clinic identifies guest, clinic and organisation', async ({ phone, demo }) => {
  const asked: string[] = []
  // Passes the real settings on and adds `followCode`, whose addresses lead to `/follow`. The
  // route below answers there, so no outside service is needed.
  await phone.route('**/settings.json', async (route) => {
    const settings = await (await route.fetch()).json()
    await route.fulfill({ json: { ...settings, followCode: { tokenService: '/follow', serviceToken: '12345678', platform: '/follow', pictures: '/follow' } } })
  })
  await phone.route('**/follow/**', (route) => {
    const request = route.request()
    asked.push(request.postData() ?? request.url())
    // The ticket `t/1` contains a slash. The picture is returned if the address carries it encoded
    // as `t%2F1`; any other form gets JSON, which is no image.
    if (request.url().endsWith('showqrcode?ticket=t%2F1')) return route.fulfill({ contentType: 'image/svg+xml', body: '<svg xmlns="http://www.w3.org/2000/svg"/>' })
    return route.fulfill({ json: request.url().includes('wxservicegetat') ? { code: '1200', data: { access_token: 'a' } } : { ticket: 't/1' } })
  })
  await enterOn(phone, demo, 'app/weixinQR/weixinQR', { patientInfo: { ID: 15, PatientName: '胡军' } }, 'reception')
  await expect(phone.getByAltText('二维码')).toBeVisible()
  // For this guest the text starts with 15 and ends with organisation 1, with the clinic's part
  // between them.
  expect(asked.join()).toMatch(/"scene_str":"15_\w+_1"/)
})

test("a guest doesn't get a second member account if a colleague has just opened one", async ({ phone, demo }) => {
  const guest = demo.clinic.patients.add({ PatientName: '司马文', Mobile: '13900005551' })
  await enterOn(phone, demo, 'app/defaultlogics/bindingMe', { fliter: { ID: guest.ID } })
  // Once the name is filled in, the page has read the guest. Changing CustomerID before that would
  // hide the conflict that is to be tested.
  await expect(phone.getByPlaceholder('请输入会员姓名')).toHaveValue('司马文')
  guest.CustomerID = 2
  // Taps twice, because the first refusal must not make the page accept the new state and open an
  // account on the second try.
  for (let taps = 0; taps < 2; taps++) {
    await onTop(phone, '提交').tap()
    await expect(phone.getByText('该客人的会员刚刚有变化，请返回核对')).toBeVisible()
  }
  expect(demo.sent('CustomerNew')).toHaveLength(0)
})
