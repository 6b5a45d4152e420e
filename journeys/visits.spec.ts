/*
 * Follows guests through the clinic on a phone: registration, queue, visit, fee and follow-up. The
 * tests act through the pages and then look into the demonstration clinic's rows, which they also
 * change directly to play a colleague who acts at the same time. Replies are held, lost or refused
 * at chosen moments to check that nothing is saved twice, overwritten or deleted on outdated
 * knowledge. Such a fault has to be set before the tap that sends the request, and a change by a
 * colleague falls between opening a question and confirming it.
 */
import dayjs from 'dayjs'
import { enterOn, startOn } from './support/opener'
import { expectSaved } from './support/saves'
import { choose, field, onTop, press, row, title, top, write } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, narrowPhone, test, untilIdle } from './support/test'

/**
 * The constant tuple keeps its two positions, so it can be spread into startOn as the page's
 * address and its parameters.
 */
const queue = ['app/commless/comm_List', { screen: 'defaultlogics.regRecord.page_list' }] as const

/** The sheet of the registration fee, which the guest has paid. */
const paidFee = {
  fees: { FeeSheetType: 3, PatientID: 3, DoctorID: 3, DepartmentID: 1, PayFlag: 3, TotalFee: 10, PayMoney: 10, Checker: 5, PayTime: expect.any(String) },
  feeItems: { FeeID: expect.any(Number), FeeItemID: 25, FeeItem: '普通号', FeeType: 12, Unit: '次', UnitPrice: 10, TotalFee: 10, PayMoney: 10 },
  feePayments: { FeeID: expect.any(Number), PayType: 0, Money: 10 },
}

test('a guest is registered, called, treated, charged and followed up', async ({ phone, demo }) => {
  await enterAs(phone, demo, 'reception')
  await startOn(phone, ...queue)
  await onTop(phone, '添加').tap()
  // Submits without a guest first: the form has to refuse and stay open, because the next steps
  // fill in the same form.
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('请选择客人')).toBeVisible()
  await field(phone, '客人姓名').tap()
  await row(phone, '李娜').tap()
  await field(phone, '挂号技师').tap()
  await choose(phone, '周文涛')
  await field(phone, '挂号费别').tap()
  await choose(phone, '专家号 - 上午 - 50元')
  await onTop(phone, '提交').tap()
  await expect(row(phone, /007.李娜/)).toBeVisible()
  // This is the clinic's own row, not a snapshot. Its CallFlag is 0 here and is read again from
  // the same object further down, where calling the guest and confirming the arrival have made it
  // 2.
  const number = demo.clinic.registrations.rows.at(-1)!
  expect(number).toMatchObject({ PatientID: 3, RegisterDoctorID: 12, RegisterFee: 50, CallFlag: 0 })

  // A technician's phone, which hasn't loaded the front desk's data.
  await phone.evaluate(() => {
    localStorage.clear()
    sessionStorage.clear()
  })
  // Leaves the app completely. Going to an address that differs only after the # wouldn't load the
  // document again, and the app would keep the front desk's data in memory although the storage is
  // empty.
  await phone.goto('about:blank')
  await enterOn(phone, demo, 'app/defaultlogics/RegisterRecord', {}, 'doctor3')
  await onTop(phone, '叫新号').tap()
  await onTop(phone, '确认到店').tap()
  await onTop(phone, '新建记录').tap()
  expect(number.CallFlag).toBe(2)
  await expect(field(phone, '技师')).toContainText('陈思远')
  await field(phone, '辅助人员').tap()
  // Picks the person who is already the technician, to provoke the message that both roles can't
  // be held by one person.
  await choose(phone, '陈思远')
  await onTop(phone, '填写到店详情').tap()
  await expect(phone.getByText('【技师】【辅助人员】不可为同一人，请修改！')).toBeVisible()
  await field(phone, '技师').tap()
  await choose(phone, '周文涛')
  await field(phone, '辅助人员').tap()
  await choose(phone, '无')
  await onTop(phone, '填写到店详情').tap()
  await expect(title(phone)).toHaveText('到店详情')
  const visit = demo.clinic.visits.rows.at(-1)!
  // DoctorID 12 comes from the technician chosen last, and AidNurse1ID 0 from choosing 无 for the
  // assistant. CreateUser is the account that is signed in.
  expect(visit).toMatchObject({ PatientID: 3, DoctorID: 12, AidNurse1ID: 0, DepartmentID: 0, CreateUser: 12 })

  // A pattern is used as it stands, while a text has to match the button's complete name. So the
  // same pattern still finds the button below, when its name also contains the entered text.
  await onTop(phone, /服务内容/).tap()
  await phone.locator('textarea').fill('右下6充填')
  await onTop(phone, /确定|保存|提交/).tap()
  await expect(onTop(phone, /服务内容/)).toContainText('右下6充填')

  await onTop(phone, '添加收费').tap()
  await phone.getByRole('button', { name: '到店收费' }).tap()
  await expect(title(phone)).toHaveText('收费项目')
  // The sheet already exists when the page for choosing items opens, and it is linked to the
  // visit. That is why going back without choosing anything leads to a sheet of ￥0 that isn't
  // submitted.
  expect(demo.clinic.fees.rows.at(-1)).toMatchObject({ ServerRecordID: visit.ID, DoctorID: 12, PatientID: 3, FeeSheetType: 0 })
  await onTop(phone, '返回').tap()
  await expect(title(phone)).toContainText('收费单详情')
  await onTop(phone, '返回').tap()
  await expect(row(phone, /交费: ￥0.*未提交/)).toBeVisible()

  // Back skips the form for the new visit.
  await onTop(phone, '返回').tap()
  await expect(title(phone)).toHaveText('档案')

  await startOn(phone, 'app/commless/comm_List', {
    screen: 'defaultlogics.ReturnRecord.page_list2', fliter: { PatientID: 3 }, PatientNote: { PatientID: 3, PatientName: '李娜' },
  })
  await onTop(phone, '添加').tap()
  await top(phone).getByText('关联到店记录').tap()
  await row(phone, '周文涛').first().tap()
  // The technician is filled in from the linked visit and isn't chosen here. The saved follow-up
  // therefore has DoctorID 12 as well as the visit's ID.
  await expect(field(phone, '要求技师')).toContainText('周文涛')
  await field(phone, '回访内容').tap()
  await phone.getByPlaceholder('请输入回访内容').fill('充填后有无不适')
  await onTop(phone, '确定').tap()
  // The first 确定 closes the text editor, this one saves the form below it.
  await onTop(phone, '确定').tap()
  await row(phone, '充填后有无不适').tap()
  await onTop(phone, '回访处理').tap()
  await field(phone, '处理状态').tap()
  await choose(phone, '已回访')
  await field(phone, '回访反馈').tap()
  await phone.getByPlaceholder('请输入回访反馈').fill('一切正常')
  await onTop(phone, '确定').tap()
  await onTop(phone, '确定').tap()
  await expect(field(phone, '回访反馈')).toContainText('一切正常')
  await expect.poll(() => demo.clinic.followUps.rows.at(-1)).toMatchObject({ PatientID: 3, DoctorID: 12, ServerRecordID: visit.ID, FeedbackState: 1, FeedbackResult: '一切正常' })
})

test("a lost reply doesn't create a visit or a registration twice", async ({ phone, demo }) => {
  const { registrations, visits } = demo.clinic
  const before = [registrations.rows.length, visits.rows.length]
  const PatientNote = { PatientID: 3, PatientName: '李娜' }
  await enterAs(phone, demo, 'doctor')
  // The clinic carries out both requests, but the phone doesn't get the replies. The app has to
  // find out by itself that the records exist.
  for (const operation of ['RegisterRecordNew', 'ServiceRecordNew'] as const) demo.faults.loseAnswer(operation)
  await startOn(phone, 'app/defaultlogics/ServiceRecord_add', { fliter: { PatientID: 3 }, PatientNote })
  await onTop(phone, '填写到店详情').tap()
  await expect(title(phone)).toHaveText('到店详情')
  await startOn(phone, 'app/defaultlogics/regRecordAdd', { PatientselectInfo: PatientNote })
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('挂号成功')).toBeVisible()
  // Exactly one more of each: a repeated request that saved again would make it two.
  expect([registrations.rows.length, visits.rows.length]).toEqual(before.map((count) => count + 1))

  // A registration that arrives after the message about its failure isn't reported as a duplicate.
  demo.faults.clear()
  await startOn(phone, 'app/defaultlogics/regRecordAdd', { PatientselectInfo: { PatientID: 4, PatientName: '王芳' } })
  // Does nothing until the route below replaces it with a function that sends the intercepted
  // request.
  let arrive = () => Promise.resolve<unknown>(undefined)
  await phone.route('**/RegisterRecordNew', async (route) => {
    const request = route.request()
    // Keeps the request for later and sends it from the test instead of the phone, so the route
    // doesn't catch it. Since the route works only once, the user's second attempt reaches the
    // clinic normally.
    arrive = () => fetch(request.url(), { method: 'POST', headers: request.headers(), body: request.postData() })
    await route.abort('connectionreset')
  }, { times: 1 })
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('刚才的操作没有成功，请重试')).toBeVisible()
  await arrive()
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('挂号成功')).toBeVisible()
  demo.faults.loseAnswer('RegisterRecordNew')

  // The server doesn't return the payment method, so the user decides whether the record is theirs.
  await startOn(phone, 'app/defaultlogics/regRecordAdd', { PatientselectInfo: { PatientID: 5, PatientName: '陈静' } })
  await field(phone, '支付方式').tap()
  await choose(phone, '微信')
  await onTop(phone, '提交').tap()
  // The s flag lets the dots match line breaks between the parts of the question.
  const question = phone.getByText(/这是您刚才提交的吗.*陈静.*微信/s)
  await expect(question).toBeVisible()
  // Going back must not dismiss the question, because it would leave open whether the registration
  // is the user's own.
  await phone.goBack()
  await expect(question).toBeVisible()
  await button(phone, '是').tap()
  await expect(phone.getByText('挂号成功')).toBeVisible()
  // Three guests were submitted, with PatientID 3, 4 and 5. Each adds one row, despite the lost
  // replies and the late request.
  expect(registrations.rows).toHaveLength(before[0]! + 3)
})

test('a queue number can only be paused or cancelled until the guest is called', async ({ phone, demo }) => {
  const { appointments } = demo.clinic
  const today = dayjs().format('YYYY-MM-DD')
  const { ID } = appointments.add({ PatientID: 3, DoctorID: 3, DepartmentID: 2, PredateStartTime: `${today} 11:45:00`, PredateEndTime: `${today} 12:15:00` })
  await enterOn(phone, demo, 'app/defaultlogics/predatepInfo', { fliter: { ID } }, 'reception')
  await onTop(phone, '去挂号').tap()
  await expect(field(phone, '挂号时间')).toContainText('上午')
  await field(phone, '挂号技师').tap()
  await onTop(phone, '提交').tap()
  // The appointment's times appear without seconds in PredateTime and in the note. The last fees
  // entry replaces the one spread from paidFee, so the sheet has the appointment's department 2
  // instead of 1.
  await expectSaved(demo, 'RegisterRecordNew', { registrations: {
    PatientID: 3, RegisterDoctorID: 3, RegisterTimeType: 0, DepartmentID: 2, RegisterFee: 10, IsPredated: 1, PredateTime: `${today} 11:45-12:15`,
    PredateStartTime: `${today} 11:45:00`, PredateEndTime: `${today} 12:15:00`, Note: `预约客人，预约时间${today} 11:45-12:15`,
    RegisterNo: 7, ServiceID: 25,
  }, ...paidFee, fees: { ...paidFee.fees, DepartmentID: 2 } })

  await startOn(phone, ...queue)
  await row(phone, '【预约号11:45】').tap()
  await expect(top(phone).getByText(`${today} 11:45-12:15`, { exact: true })).toBeVisible()
  await onTop(phone, '暂停排号').tap()
  // A refusal has to show the server's own message and leave the page open, so that the action can
  // be tried again.
  demo.faults.refuse('RegisterRecordUpdate', '002', '该客人已被叫号')
  await button(phone, '确认').tap()
  await expect(phone.getByText('该客人已被叫号')).toBeVisible()
  await expect(title(phone)).toHaveText('客人挂号详情')
  demo.faults.clear()
  // This time the pause is saved and only its reply is lost, so the list must show it as paused.
  demo.faults.loseAnswer('RegisterRecordUpdate')
  await onTop(phone, '暂停排号').tap()
  await button(phone, '确认').tap()
  await expect(row(phone, '007')).toContainText('暂停排号')
  demo.faults.clear()

  await row(phone, '007').tap()
  await onTop(phone, '恢复排号').tap()
  await expect(row(phone, '007')).toContainText('排号中')
  // A guest who is called while the question is open keeps the number.
  const number = demo.clinic.registrations.rows.at(-1)!
  for (const action of ['暂停排号', '取消挂号']) {
    await row(phone, '007').tap()
    await onTop(phone, action).tap()
    // Changes the row behind the page's back after the question has opened. The confirmation must
    // notice this, show the new state and leave the flag at 1. It is set back to 0 below so that
    // the next action starts with a waiting guest.
    number.CallFlag = 1
    await button(phone, '确认').tap()
    await expect(phone.getByText('刚刚有变化，请')).toBeVisible()
    await expect(top(phone).getByText('已叫号')).toBeVisible()
    expect(number.CallFlag).toBe(1)
    number.CallFlag = 0
    await onTop(phone, '返回').tap()
  }

  await row(phone, '007').tap()
  await onTop(phone, '取消挂号').tap()
  await button(phone, '确认').tap()
  await expect(row(phone, '007')).toHaveCount(0)
})

test("late replies don't move the buttons on a visit's page", async ({ phone, demo }) => {
  // Takes a visit that has a fee sheet, because otherwise no fee line would appear and nothing
  // could move the buttons.
  const { ServerRecordID } = demo.clinic.fees.rows.find((sheet) => sheet.ServerRecordID)!
  await enterAs(phone, demo)
  const answer = demo.faults.hold('FeeList')
  await startOn(phone, 'app/defaultlogics/ServiceRecord_Info', { fliter: { ID: ServerRecordID } })
  const add = onTop(phone, '添加预约')
  // Waits for a button that doesn't depend on the fees. Without this, the check for the hidden
  // button would also pass on a page that is still empty.
  await expect(onTop(phone, '添加收费')).toBeVisible()
  await expect(add).toBeHidden()
  answer()
  await expect(add).toBeVisible()
  // Measures as soon as the button appears and again once the fee line is displayed. Both heights
  // must be equal, or a tap could hit the wrong button.
  const { y } = (await add.boundingBox())!
  await expect(top(phone).getByText(/交费: /)).toBeVisible()
  expect((await add.boundingBox())!.y).toBe(y)
})

// The group limits the narrow screen to the test inside it.
test.describe(() => {
  test.use(narrowPhone)

  test('a visit can be edited and deleted until its technician has signed it off', async ({ phone, demo }) => {
    const { visits } = demo.clinic
    const own = visits.add({ PatientID: 3, DoctorID: 2, RecordTime: '2026-03-04 10:00:00', CreateUser: 5 })
    const other = visits.add({ PatientID: 3, DoctorID: 3, RecordTime: '2026-03-03 10:00:00', CreateUser: 5 })
    await enterOn(phone, demo, 'app/defaultlogics/ServiceRecord_Info', { fliter: { ID: other.ID } }, 'doctor')
    // The right to change visits includes those of colleagues.
    await expect(onTop(phone, '删除')).toBeVisible()
    // Covers both ways to change a visit: the form, saved with 提交, and the text of the service,
    // saved with 确定.
    for (const [edit, save] of [['编辑', '提交'], [/服务内容/, '确定']] as const) {
      // Takes back the sign-off of the previous round, which would leave nothing to edit.
      other.DoctorVerifyFlag = 0
      await startOn(phone, 'app/defaultlogics/ServiceRecord_Info', { fliter: { ID: other.ID } })
      await press(phone, edit)
      if (save === '提交') await write(phone, field(phone, '备注'), '复诊')
      else await top(phone).getByRole('textbox').fill('检查')
      // Signs the visit off while the page is open with unsaved entries, so the page's own copy
      // still says that it can be changed.
      other.DoctorVerifyFlag = 1
      await press(phone, save)
      await expect(phone.getByText('该记录已不能修改')).toBeVisible()
      await press(phone, '返回')
      await press(phone, '离开')
      // 打印 shows that the page has loaded; only then does the absence of 删除 mean something.
      await expect(onTop(phone, '打印')).toBeVisible()
      await expect(onTop(phone, '删除')).toHaveCount(0)
    }
    expect(demo.sent('ServiceRecordUpdate')).toEqual([])

    await startOn(phone, 'app/defaultlogics/ServiceRecord_Info', { fliter: { ID: own.ID } })
    await onTop(phone, '编辑').tap()
    await field(phone, '洽谈师').tap()
    await choose(phone, '周雨桐')
    await onTop(phone, '提交').tap()
    await expect(top(phone).getByText('洽谈师: 周雨桐')).toBeVisible()
    await onTop(phone, '删除').tap()
    // A colleague charges the visit while the question is open. The page doesn't show this kind of sheet.
    const sheet = demo.clinic.fees.add({ PatientID: 3, ServerRecordID: own.ID, FeeSheetType: 3 })
    await button(phone, '确认').tap()
    await expect(phone.getByText('记录刚刚有变化，请核对后再删除')).toBeVisible()
    await onTop(phone, '删除').tap()
    // The sheet is known by now, so this time only its payment changes while the question is open.
    // That has to stop the deletion as well.
    sheet.PayFlag = 3
    await button(phone, '确认').tap()
    // A request that must not be sent can't be waited for, so the check follows once the page has
    // come to rest.
    await untilIdle(phone)
    expect(demo.sent('ServiceRecordDelete')).toEqual([])
    demo.clinic.fees.remove(sheet.ID)
    // A user who may not see fees must still be able to delete the visit.
    demo.faults.refuse('FeeList', '002', '您没有权限')
    // The visit's appointment is still loading, so it isn't new.
    demo.clinic.appointments.add({ PatientID: 3, ServerRecordID: own.ID })
    const release = demo.faults.hold('PredatepList')
    await startOn(phone, 'app/defaultlogics/ServiceRecord_Info', { fliter: { ID: own.ID } })
    await onTop(phone, '删除').tap()
    await expect(button(phone, '确认')).toBeVisible()
    // The appointment arrives between the question and the confirmation, but it existed before, so
    // the deletion goes through.
    release()
    await button(phone, '确认').tap()
    await expectSaved(demo, 'ServiceRecordDelete', { visits: { ID: own.ID, deleted: true } })
  })
})

test('an empty visit form takes the new date overnight, but one with entries keeps its date', async ({ phone, demo }) => {
  await enterAs(phone, demo, 'reception')
  // The form is opened after this, so its timers follow the clock that the test moves forward.
  await phone.clock.install()
  await startOn(phone, 'app/defaultlogics/ServiceRecord_add', { fliter: { PatientID: 3 } })
  // Counts from the test's own date, which the jumps of the phone's clock don't change. After two
  // jumps the phone is at day(2), but the form with a technician still shows day(1).
  const day = (ahead: number) => dayjs().add(ahead, 'day').format('YYYY-MM-DD')
  await expect(field(phone, '到店时间')).toContainText(day(0))
  await phone.clock.fastForward('24:00:00')
  await expect(field(phone, '到店时间')).toContainText(day(1))
  await field(phone, '技师').tap()
  await choose(phone, '周文涛')
  await phone.clock.fastForward('24:00:00')
  await expect(field(phone, '技师')).toContainText('周文涛')
  await expect(field(phone, '到店时间')).toContainText(day(1))
})

test('only technicians who work today are offered for a registration', async ({ phone, demo }) => {
  const { shifts, duties, leaves } = demo.clinic
  const today = dayjs().format('YYYY-MM-DD')
  const evening = shifts.rows.findLast(({ OrgID }) => OrgID === 1)!
  // Extends the shift to the end of the day, so that the result doesn't depend on the hour of the
  // run.
  evening.EndTime = '23:59:59'
  // Both technicians are on duty today, so the leave added next is the only difference between
  // them. Sunday is 0 in dayjs but 7 in the clinic's week, hence the fallback.
  duties.replace(() => true, [3, 4].map((UserID) => ({ UserID, WeekNo: dayjs().day() || 7, WeekScheduleNo: evening.ScheduleNo })))
  leaves.add({ UserID: 4, StartDate: today, EndDate: today })
  const [working, away] = [3, 4].map((ID) => demo.clinic.users.find(ID)!.UserName)
  await enterOn(phone, demo, 'app/defaultlogics/regRecordAdd1', { PatientselectInfo: { PatientID: 3, PatientName: '李娜' } }, 'reception')
  await expect(onTop(phone, working!)).toBeVisible()
  await expect(onTop(phone, away!)).toHaveCount(0)
  await onTop(phone, working!).tap()
  await onTop(phone, '提交').tap()
  await expect(phone.getByText('请选择收费大类')).toBeVisible()
  await field(phone, '收费大类').tap()
  await choose(phone, '口腔内科')
  await field(phone, '挂号费别').tap()
  await phone.locator('.list-items').getByRole('button').first().tap()
  await onTop(phone, '提交').tap()
  // The registration's time type is the number of the shift, and its department follows from the
  // chosen category. That department is 1, so paidFee fits unchanged.
  await expectSaved(demo, 'RegisterRecordNew', {
    registrations: { PatientID: 3, RegisterDoctorID: 3, RegisterTimeType: evening.ScheduleNo, DepartmentID: 1, RegisterFee: 10, RegisterNo: 7, ServiceID: 25 },
    ...paidFee,
  })
  await expect(title(phone)).toHaveCount(0)
})
