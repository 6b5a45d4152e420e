/*
 * Follows the clinic's daily work through closures, rosters, sterilisation and accounts, checking
 * both what the phone shows and what reaches the demo clinic's data. Tests seed or change that
 * data directly to play a colleague, and use demo.faults to make chosen server calls fail. Pages
 * are reached by tiles or opened directly with parameters. Where a date matters, it is derived
 * from today or the clocks are fixed before the page opens, so the results don't depend on the day
 * of the run.
 */
import dayjs from 'dayjs'
import { enterOn, startOn } from './support/opener'
import { expectSaved } from './support/saves'
import { choose, chooseDay, expectRows, field, onTop, openTile, press, pullDown, row, title, top, write } from './support/screens'
import { button, chooseClinic, enterAs, signIn } from './support/sign-in'
import { expect, test, untilIdle } from './support/test'

test("a day on which the clinic is closed shows in the roster and can't be booked", async ({ phone, demo }) => {
  const tomorrow = dayjs().add(1, 'day')
  const day = tomorrow.format('YYYY-MM-DD')
  await enterAs(phone, demo)
  await openTile(phone, '歇业及休假', '业务')
  await press(phone, '添加')
  await field(phone, '休假类型').tap()
  await choose(phone, '单位歇业')
  // A closure concerns no single employee, so the field disappears and the record is saved with
  // UserID 0.
  await expect(field(phone, '休假员工')).toBeHidden()
  await field(phone, '休假原因').tap()
  await top(phone).locator('textarea').fill('设备检修')
  await press(phone, '确定')
  for (const label of ['开始休假日期', '结束休假日期']) {
    await field(phone, label).tap()
    // The calendar for the end date is turned back one month only while tomorrow is still in this
    // month. On 31 May, tomorrow is 1 June, the months differ and the tap is left out.
    if (label.startsWith('结束') && tomorrow.month() === dayjs().month()) await phone.locator('.day-picker').getByRole('button', { name: '上个月' }).tap()
    await chooseDay(phone, tomorrow.format('M月D日'))
    await expect(field(phone, label)).toContainText(day)
  }
  await press(phone, '提交')
  // No shift was chosen, so the range from 0 to 2 is what the form supplies by itself.
  await expectSaved(demo, 'StopWorkNew', { leaves: {
    StopWorkType: 0, StopWorkNote: '设备检修', StartDate: day, EndDate: day, FromScheduleNoOfStartDate: 0, ToScheduleNoOfEndDate: 2, AgreePersong: 1, AgreeTime: dayjs().format('YYYY-MM-DD'), Salary: 0, UserID: 0, Note: '',
  } })
  await expect(row(phone, '整个单位')).toContainText('设备检修')

  await startOn(phone, 'app/otherlogics/JobSchedu')
  await onTop(phone, /周/).first().tap()
  await chooseDay(phone, tomorrow.format('M月D日'))
  await expect(top(phone)).toContainText('歇业原因: 设备检修')
  // If the server refuses one part, the others still show.
  demo.faults.refuse('StopWorkList', '002', '无权查看休假')
  demo.faults.refuse('JobSchedulingStuffList', '002', '无权查看排班')
  await startOn(phone, 'app/otherlogics/JobSchedu')
  await expect(top(phone).getByRole('columnheader', { name: '上午' })).toBeVisible()
  // A refused roster is unknown, not empty, so the page must not claim that nobody is on duty. The
  // column header is awaited first, because a count of 0 would also hold before the page is drawn.
  await expect(top(phone).getByText('该日未有员工排班！')).toHaveCount(0)
  demo.faults.clear()

  await startOn(phone, 'app/defaultlogics/predatep_list')
  await expect(title(phone)).toHaveText('预约')
  // Counted before the attempt, so that the comparison at the end shows whether anything was
  // booked.
  const booked = demo.clinic.appointments.rows.length
  await startOn(phone, 'app/defaultlogics/Predatep_add', { PatientNote: { PatientID: 9, PatientName: '王小明' }, PredateStartTime: day, DoctorNote: { DoctorID: 2, DoctorID_Name: '林晓雯' } })
  await press(phone, '选择时间')
  await expect(top(phone)).toContainText('单位歇业')
  await expect(onTop(phone, /^10:00 休/)).toBeVisible()
  // Closed times can still be tapped; the booking is refused only when it is submitted.
  await phone.locator('.window').last().getByRole('button', { name: /^10:00/ }).first().tap()
  await phone.locator('.window').last().getByRole('button', { name: /^10:30/ }).first().tap()
  await press(phone, '确定')
  await press(phone, '提交')
  await expect(phone.getByText('该时间单位歇业，不能预约！')).toBeVisible()
  expect(demo.clinic.appointments.rows).toHaveLength(booked)
})

test("a saved note doesn't overwrite the reason for leave that a colleague has changed meanwhile", async ({ phone, demo }) => {
  const leave = demo.clinic.leaves.rows[0]!
  leave.AgreeTime = dayjs().format('YYYY-MM-DD')
  // The roster is on while the page loads, which gives the form its shift fields. The later
  // refusal of OrgInfo then hits only the saving.
  demo.clinic.organisations.rows[0]!.DutyFunction = 1
  await enterOn(phone, demo, 'app/otherlogics/StopWork_info', { fliter: { ID: leave.ID } })
  await write(phone, field(phone, '备注'), '通知客人')
  await field(phone, '截至班次').tap()
  await choose(phone, '上午')
  // The page has already loaded the record, so its form still holds the old reason when the
  // colleague's change arrives.
  Object.assign(leave, { StopWorkType: 0, UserID: 0, StopWorkNote: '全店装修' })
  // The selected shift still counts if the server can't say now whether the clinic has shifts.
  demo.faults.refuse('OrgInfo', '002', '系统繁忙')
  await press(phone, '提交')
  // The saved record must combine the user's note and shift, where 上午 is number 0, with the
  // colleague's reason.
  await expectSaved(demo, 'StopWorkUpdate', { leaves: { ID: leave.ID, Note: '通知客人', StopWorkNote: '全店装修', ToScheduleNoOfEndDate: 0 } })
})

test('an employee who is put on the roster can sign in during their shift', async ({ phone, demo }) => {
  // Wednesday of the current week at 10:00. The demo clinic and the browser get the same time
  // before the page opens, so that both agree on the weekday and on the shift in progress.
  const morning = dayjs().day(3).hour(10).minute(0)
  demo.clinic.now = () => morning.toDate()
  await phone.clock.setFixedTime(morning.toDate())
  await enterOn(phone, demo, 'app/otherlogics/JobSchedu_info', { fliter: { UserID: 8, UserID_Name: '吴建国' } })
  await expect(onTop(phone, '周三')).toBeVisible()
  // An empty roster has no cell with visible text. The weekday is awaited first, since the count
  // would also be 0 on a page that isn't drawn yet.
  await expect(top(phone).locator('td').filter({ hasText: /\S/ })).toHaveCount(0)
  await press(phone, '周三')
  // The switch saves at once; there is no submit button to press.
  await field(phone, '上午').tap()
  await expectSaved(demo, 'JobSchedulingStuffNew', { duties: { UserID: 8, WeekNo: 3, WeekScheduleNo: 0 } })
  await expect(field(phone, '上午').getByRole('switch')).toBeChecked()
  await field(phone, '下午').tap()
  await expect(field(phone, '下午').getByRole('switch')).toBeChecked()
  await field(phone, '下午').tap()
  await expect(field(phone, '下午').getByRole('switch')).not.toBeChecked()
  // The afternoon was switched on and off again, so only the morning duty may remain.
  expect(demo.clinic.duties.rows.filter(({ UserID }) => UserID === 8)).toHaveLength(1)

  // A colleague works on Thursdays only.
  demo.clinic.duties.add({ UserID: demo.clinic.users.rows.find(({ UserName }) => UserName === '孙一凡')!.ID, WeekNo: 4, WeekScheduleNo: 0 })
  // The clock still says Wednesday, so the roster has to list the employee with WeekNo 3 and leave
  // out the one with WeekNo 4.
  await startOn(phone, 'app/otherlogics/JobSchedu')
  await expect(onTop(phone, '吴建国')).toBeVisible()
  await expect(onTop(phone, '孙一凡')).toHaveCount(0)

  // Drops the stored session, so that the clinic has to be chosen and the employee signed in
  // afresh.
  await phone.evaluate(() => { localStorage.clear(); sessionStorage.clear() })
  await chooseClinic(phone, demo)
  await signIn(phone, 'offduty')
  // The time is still Wednesday 10:00, which falls within the morning duty saved above.
  await expect(button(phone, '业务')).toBeVisible()
})

test('a sterilisation task is set up and carried out, and its records outlive it', async ({ phone, demo }) => {
  // Yesterday's record by another person belongs to task 1. It serves as the row that the tab for
  // today must leave out.
  demo.clinic.sterilisationRecords.add({ SterlizeID: 1, SterlizePerson: 3, Createtime: dayjs().subtract(1, 'day').format('YYYY-MM-DD HH:mm:ss') })
  // The name contains a space, which is also what separates the names in a saved record, so
  // splitting at spaces alone would give wrong objects.
  demo.clinic.sterilisationObjects.rows.at(-1)!.SterilizeObject = '手机 大号'
  await enterAs(phone, demo, 'nurse')
  await openTile(phone, '消毒管理', '业务')
  await press(phone, '设置')
  await field(phone, '消毒方法').tap()
  await press(phone, '添加')
  await phone.getByPlaceholder('请填写').fill('低温等离子')
  await button(phone, '确定').last().tap()
  await expect(row(phone, '低温等离子')).toBeVisible()
  await press(phone, '返回')
  await press(phone, '返回')

  await press(phone, '新建新消毒任务')
  await press(phone, '确定')
  await expect(phone.getByText('任务名称: 请最多输入50个字符，不可为空！')).toBeVisible()
  await phone.getByLabel('任务名称').fill('种植器械')
  await field(phone, '消毒方法').tap()
  await choose(phone, '低温等离子')
  await phone.getByLabel('执行周期').fill('每次用后')
  await press(phone, '选择消毒对象')
  // The pattern is anchored because the plain text 手机 would match 手机 大号 as well.
  for (const name of [/^手机$/, '手机 大号']) await row(phone, name).tap()
  await press(phone, '选择')
  await press(phone, '选择任务执行人')
  await row(phone, '赵小燕').tap()
  await press(phone, '选择')
  await press(phone, '确定')
  await row(phone, '种植器械').tap()
  await press(phone, '编辑')
  await phone.getByLabel('执行周期').fill('每台手术后')
  await press(phone, '确定')
  // The s flag lets the dot cross line breaks between the objects and the cycle.
  await expect(top(phone)).toContainText(/手机，手机 大号.*每台手术后/s)

  await press(phone, '执行')
  await press(phone, '提交')
  await expect(phone.getByText('消毒对象: 请选择具体消毒对象，不可为空！')).toBeVisible()
  await onTop(phone, /具体消毒对象/).tap()
  await row(phone, '手机 大号').tap()
  await press(phone, '选择')
  // The user gets no answer to this save. Sending it again could store the record twice, so the
  // count further down must stay at 1.
  demo.faults.loseAnswer('SterlizeRecordNew')
  await press(phone, '提交')
  await expectSaved(demo, 'SterlizeRecordNew', { sterilisationRecords: { SterlizeID: 2, SterlizePerson: 4, SterlizeObject: '手机 大号', Note: '' } })
  await row(phone, '赵小燕').tap()
  await expect(top(phone)).toContainText('手机 大号')
  expect(demo.clinic.sterilisationRecords.rows.filter(({ SterlizeID }) => SterlizeID === 2)).toHaveLength(1)
  await press(phone, '编辑')
  await onTop(phone, /具体消毒对象/).tap()
  // Opening the choice again must recognise 手机 大号 as already selected, so a single tap adds the
  // other object and both are saved.
  await row(phone, /^手机$/).tap()
  await press(phone, '选择')
  await press(phone, '确定')
  await expectSaved(demo, 'SterlizeRecordUpdate', { sterilisationRecords: { ID: 3, SterlizeObject: '手机 手机 大号' } })

  await press(phone, '返回')
  await press(phone, '删除')
  // A colleague adds an object while the question is open.
  demo.clinic.taskObjects.add({ SterilizeID: 2, SterilizeObjectID: 1 })
  // The question was asked about a task that has since gained an object, so the confirmation is
  // turned down and the user has to ask again.
  await button(phone, '确认').tap()
  await expect(phone.getByText('记录刚刚有变化，请核对后再删除')).toBeVisible()
  // The second attempt loses its answer too, yet the page must move on as after a normal deletion.
  demo.faults.loseAnswer('SterilizeManageDelete')
  await press(phone, '删除')
  await button(phone, '确认').tap()
  await top(phone).getByRole('tab', { name: '今日消毒' }).tap()
  // 赵小燕 made the record of today; yesterday's by 李明轩 stays out.
  await expectRows(phone, { shown: ['赵小燕'], hidden: ['李明轩'] })
  await row(phone, '赵小燕').first().tap()
  await expect(top(phone)).toContainText('手机 大号')
  // The record outlives its task, and can still be edited.
  await press(phone, '编辑')
  await write(phone, field(phone, '备注'), '重新包装')
  await press(phone, '确定')
  await expectSaved(demo, 'SterlizeRecordUpdate', { sterilisationRecords: { ID: demo.clinic.sterilisationRecords.rows.at(-1)!.ID, Note: '重新包装' } })
})

test("pulling down a sterilisation task shows colleagues' changes and the ten newest records", async ({ phone, demo: { clinic }, demo }) => {
  await enterOn(phone, demo, 'app/otherlogics/Sterlize_info', { fliter: { ID: 1 } })
  await expect(row(phone, '赵小燕')).toHaveCount(1)
  clinic.sterilisationTasks.find(1)!.PlanName = '每周灭菌'
  // Eleven newer records meet a limit of ten: ten by 李明轩 are shown, and the older one by 赵小燕 drops
  // out.
  for (let at = 0; at < 11; at++) clinic.sterilisationRecords.add({ SterlizeID: 1, SterlizePerson: 3 })
  await pullDown(phone)
  await expect(row(phone, '李明轩')).toHaveCount(10)
  await expect(row(phone, '赵小燕')).toHaveCount(0)
  await expect(onTop(phone, '每周灭菌')).toBeVisible()
})

test("the total of the accounts includes entries that aren't shown yet", async ({ phone, demo }) => {
  const today = dayjs().format('YYYY-MM-DD')
  // These entries come to 24 × 10.1 = 242.4. With the 86.5 already in the demo data the expenses
  // are 328.9, and the 71.1 entered below makes them 400.
  for (let at = 0; at < 24; at++) demo.clinic.accountEntries.add({ Type: 2, DailyDate: today, TotalMoney: 10.1, Operator: 5, ChargePerson: 1, CreateUser: 5 })
  demo.clinic.accountEntries.add({ InComeOrExpensesFlag: 0, Type: 5, DailyDate: today, TotalMoney: 700, Operator: 5 })
  // Another operator's entry. The receptionist sees neither its row nor its amount in the total.
  demo.clinic.accountEntries.add({ Type: 3, DailyDate: today, TotalMoney: 999, Operator: 1 })
  await enterAs(phone, demo, 'reception')
  await openTile(phone, '日常记账', '业务')
  await expect(top(phone)).toContainText('支出合计(￥)：328.9')
  // The first tap on the field finds no types. After the connection returns, a second tap has to
  // load them without the form being reopened.
  demo.faults.unreachable('KeepAccountsTypeList')
  await press(phone, '记一笔')
  await phone.getByLabel('金额').fill('71.1')
  await field(phone, '记账类型').tap()
  await untilIdle(phone)
  demo.faults.clear()
  await field(phone, '记账类型').tap()
  await phone.getByRole('button', { name: '确定' }).last().tap()
  await press(phone, '提交')
  await expect(top(phone)).toContainText('支出合计(￥)：400')
  await expectRows(phone, { shown: ['￥71.1'], hidden: ['￥999', '￥700'] })
  await top(phone).getByRole('tab', { name: '收入' }).tap()
  await expectRows(phone, { shown: ['￥700'], hidden: ['￥71.1'] })
  await expect(top(phone)).toContainText('收入合计(￥)：700')

  // The user sees colleagues' new entries after another tap on the tab, and after a search with the same conditions.
  const book = () => demo.clinic.accountEntries.add({ InComeOrExpensesFlag: 0, Type: 5, DailyDate: today, TotalMoney: 10, Operator: 5 })
  const search = async () => {
    await press(phone, '查询')
    await press(phone, '确定')
  }
  // The entry is booked before each look, so only a fresh request can show it: 710 after the tab,
  // then 720 and 730. The search runs twice because the second one repeats the conditions
  // unchanged and must still reload.
  for (const [at, look] of [() => top(phone).getByRole('tab', { name: '收入' }).tap(), search, search].entries()) {
    book()
    await look()
    await expect(top(phone)).toContainText(`收入合计(￥)：${710 + 10 * at}`)
  }
})

test.describe('west of Greenwich', () => {
  test.use({ timezoneId: 'America/New_York' })

  test('the accounts of a month begin on its first day', async ({ phone, demo }) => {
    // Midnight UTC on 1 May is 20:00 on 30 April in New York. A month start that passed through
    // UTC would therefore show the wrong day.
    await phone.clock.setFixedTime('2027-05-01T12:00:00-04:00')
    await enterOn(phone, demo, 'app/otherlogics/KeepAccount_list')
    await expect(top(phone).getByText('2027-05-01 至 2027-05-01')).toBeVisible()
  })
})
