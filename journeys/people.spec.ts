/*
 * Tests the pages on which guests, members, employees and roles are selected or registered. Most
 * of them open a page through a helper whose heard function reports what the page sent back,
 * typically a result followed by 'fresh'. The tests then compare this with the requests the demo
 * server received and with its rows. Refusals, held replies and direct changes to rows stand for a
 * failing server, a slow network and a colleague's work. A change meant to collide with the user's
 * action has to come after the page has loaded its data and before the user confirms.
 */
import type { Page } from '@playwright/test'
import { enterOn, openPage, startOn } from './support/opener'
import { keyword, row, top } from './support/screens'
import { button, enterAs, signIn } from './support/sign-in'
import { expect, test, untilIdle } from './support/test'

const picker = 'app/common/comm_Patientselect'
const tab = (phone: Page, name: string) => top(phone).getByRole('tab', { name })
/** The visible rows. Those of the other tab stay in the document. */
const shownRows = (phone: Page, name: string | RegExp = /./) => row(phone, name).filter({ visible: true })

test.describe('selecting a guest', () => {
  test("today's guests are selected with one tap, others by their initials", async ({ phone, demo }) => {
    await enterAs(phone, demo, 'nurse')
    // A form with a single item: the selected guest's PatientID becomes its value and PatientName
    // its text.
    const step = { title: '测试', info_edit: true, updateApiname: 'RegisterRecordNew', form_item: [{ label: '客人', field_value: 'PatientID', field_text: 'PatientName', showtype: 'Patientselect', showfield: ['Mobile'] }] }
    await startOn(phone, 'app/common/comm_add', { pagesetting: step })
    await phone.getByText('选取客人').tap()
    await row(phone, '李娜').tap()
    const field = phone.locator('.value-row')
    await expect(field).toContainText('李娜')

    await field.tap()
    await tab(phone, '查询客人').tap()
    await expect(keyword(phone)).toBeFocused()
    // The user types two initials. The reply for the first one arrives last.
    const answer = demo.faults.hold('PatientList', 1)
    await keyword(phone).pressSequentially('o')
    // The request for the first letter must be out before more is typed. Otherwise the letters
    // might share one request, and there would be no late reply to test.
    await expect.poll(() => demo.sent('PatientList').length).toBe(1)
    await keyword(phone).pressSequentially('yr')
    await expect(row(phone, '欧阳若兰')).toBeVisible()
    answer()
    // Lets the page handle the late reply. Without this wait, the checks below could pass before
    // it arrives.
    await untilIdle(phone)
    await expect(shownRows(phone)).toHaveCount(1)
    await expect(keyword(phone)).toHaveValue('oyr')
    await row(phone, '欧阳若兰').tap()
    await expect(field).toContainText('欧阳若兰')
  })

  test('guests looked up before are offered only to the user who looked them up', async ({ phone, demo }) => {
    // The page's messages are compared as a list, so an additional one would fail the test, while
    // extra fields in a guest are ignored.
    const { heard } = await openPage(phone, { url: picker }, demo, 'reception')
    await tab(phone, '查询客人').tap()
    await keyword(phone).fill('1267')
    await shownRows(phone, "Sean O'Connor").tap()
    await expect.poll(heard).toMatchObject([['result', { PatientName: "Sean O'Connor", PatientID: 39 }]])

    // Returns a locator, not the rows found at that moment, so the expectations on it can wait for
    // the list.
    const lookedUp = async () => {
      await openPage(phone, { url: picker })
      await tab(phone, '查询客人').tap()
      return shownRows(phone)
    }
    await expect(await lookedUp()).toHaveText(/Sean/)
    await expect(phone.getByText('调阅历史')).toBeVisible()

    // Signs the user out on the phone but leaves the rest of localStorage, as when two colleagues
    // share one phone. The next user must not see what remains there.
    await phone.evaluate(() => {
      localStorage.removeItem('MEMBER')
      sessionStorage.clear()
    })
    await phone.reload()
    await signIn(phone, 'nurse')
    await expect(button(phone, '首页')).toBeVisible()
    await expect(await lookedUp()).toHaveCount(0)
  })

  test('existing guests are offered before a new one with the same name is registered', async ({ phone, demo }) => {
    const { heard } = await openPage(phone, { url: picker }, demo, 'reception')
    await button(phone, '添加客人').tap()
    await button(phone, '提交').tap()
    await expect(phone.getByText('姓名: 请最多输入30个字符，不可为空！')).toBeVisible()
    await phone.getByPlaceholder('请输入姓名').fill('张伟')
    // The existing guest of this name has another number, so the name alone is enough for a match.
    await phone.getByPlaceholder('请输入手机/电话').fill('13911112222')
    await button(phone, '提交').tap()
    await expect(row(phone, '张伟')).toContainText('13800001001')
    // Counted after the first attempt, which must not have registered anyone. The end of the test
    // expects exactly one more.
    const before = demo.clinic.patients.rows.length

    // Another guest may have the changed number, so it is checked again.
    await phone.getByPlaceholder('请输入手机/电话').fill('13911112223')
    await expect(button(phone, '创建新客人')).toBeHidden()
    // The server may report a match without its rows.
    demo.faults.refuse('PatientNew', '108', '已存在相关客人')
    // Back to the first number, but this time the server names no matching guest. The button to
    // create a new one has to appear all the same, or the user would be stuck.
    await phone.getByPlaceholder('请输入手机/电话').fill('13911112222')
    await button(phone, '提交').tap()
    await expect(button(phone, '创建新客人')).toBeVisible()

    // A refusal at this stage must keep the form filled, so that the user can simply try again.
    demo.faults.refuse('PatientNew', '120', '该档案号已被使用！')
    await button(phone, '创建新客人').tap()
    await expect(phone.getByText('该档案号已被使用！')).toBeVisible()
    await expect(phone.getByPlaceholder('请输入姓名')).toHaveValue('张伟')
    demo.faults.clear()
    await button(phone, '创建新客人').tap()
    await expect.poll(heard).toMatchObject([['result', { PatientName: '张伟', Sex_Name: '男', Mobile: '13911112222' }], ['fresh']])
    // The result has to carry the ID that the server gave the new row, since the form itself can't
    // know it.
    expect(await heard()).toMatchObject([['result', { PatientID: demo.clinic.patients.rows.at(-1)!.ID }], ['fresh']])
    // Two submissions asked for the check, giving 1 and 1. The refused and the successful creation
    // skipped it, giving 0 and 0. The empty form sent nothing.
    expect(demo.sent('PatientNew').map(({ params }) => params.IsCheckRepeat)).toEqual(['1', '1', '0', '0'])
    // Neither of these values was typed in this test.
    expect(demo.clinic.patients.rows.at(-1)).toMatchObject({ DocumentCode: '000041', nationality: '汉族' })

    // The existing guest is returned, and none is registered.
    const again = await openPage(phone, { url: 'app/common/PatientAdd' })
    await phone.getByPlaceholder('请输入姓名').fill('李娜')
    await phone.getByPlaceholder('请输入手机/电话').fill('1')
    await button(phone, '提交').tap()
    await row(phone, '李娜').tap()
    // The result holds the number on file, not the '1' that was typed.
    await expect.poll(again.heard).toMatchObject([['result', { PatientID: 3, Mobile: '13800001015' }], ['fresh']])
    expect(demo.clinic.patients.rows).toHaveLength(before + 1)
  })

  test("the user types a new guest's file number if the organisation wants that", async ({ phone, demo }) => {
    // Has to be set before the page opens, as the form reads the organisation's settings.
    demo.clinic.organisations.find(1)!.DocumentCodeType = 3
    const { heard } = await openPage(phone, { url: 'app/common/PatientAdd' }, demo, 'reception')
    const code = phone.getByPlaceholder('请输入档案号')
    await phone.getByPlaceholder('请输入姓名').fill('新来的')
    await phone.getByPlaceholder('请输入手机/电话').fill('13911112222')
    await expect(code).toBeVisible()
    await button(phone, '提交').tap()
    await expect(phone.getByText('档案号: 请输入最长50个字符，不可为空！')).toBeVisible()
    await code.fill('K-7')
    // The submission fails, and so does the request for the organisation's settings that follows
    // it. The typed file number has to survive both.
    for (const operation of ['PatientNew', 'OrgInfo'] as const) demo.faults.refuse(operation, '002', '系统繁忙')
    // The settings may have been requested before, so the test looks for an increase and not for a
    // fixed count.
    const asked = demo.sent('OrgInfo').length
    await button(phone, '提交').tap()
    await expect.poll(() => demo.sent('OrgInfo').length).toBeGreaterThan(asked)
    await untilIdle(phone)
    demo.faults.clear()
    // Nothing is typed again. That 'K-7' arrives shows that the field and its content outlasted
    // the failures.
    await button(phone, '提交').tap()
    await expect.poll(heard).toMatchObject([['result', { PatientName: '新来的', DocumentCode: 'K-7' }], ['fresh']])
    expect(demo.clinic.patients.rows.at(-1)).toMatchObject({ DocumentCode: 'K-7' })
  })
})

test('selecting a guest with an appointment can mark it as kept', async ({ phone, demo }) => {
  await enterOn(phone, demo, 'app/commless/comm_Patientselect', {}, 'doctor')
  await expect(button(phone, '『今日已到店』')).toBeVisible()
  await button(phone, '『今日已到店』').tap()
  await expect(row(phone, '张伟')).toBeHidden()

  // Reads the server's row anew on each call. In this test the state is 2 while the appointment is
  // open and 4 once it is marked as kept.
  const state = () => demo.clinic.appointments.rows.find(({ PatientID }) => PatientID === 3)!.PredateState
  await row(phone, '李娜').tap()
  // Declining leaves the appointment open. The check for state 2 further down covers this as well
  // as the refusal.
  await button(phone, '取消').tap()
  demo.faults.refuse('PredatepUpdate', '002', '预约已被修改')
  await row(phone, '李娜').tap()
  await button(phone, '改为应约').tap()
  await expect(phone.getByText('预约已被修改')).toBeVisible()
  expect(state()).toBe(2)
  demo.faults.clear()
  // A colleague moves the appointment while the question is open.
  const appointment = demo.clinic.appointments.rows.find(({ PatientID }) => PatientID === 3)!
  const { PredateStartTime } = appointment
  await row(phone, '李娜').tap()
  // Replaces what follows the first space and keeps the date: '2027-05-12 09:00:00' becomes
  // '2027-05-12 20:30:00'. The question was opened before this, so it still refers to the old
  // time.
  appointment.PredateStartTime = PredateStartTime.replace(/ .*/, ' 20:30:00')
  await button(phone, '改为应约').tap()
  await expect(phone.getByText('该预约刚刚有变化，请核对后重试')).toBeVisible()
  await expect(row(phone, '李娜')).toContainText('20:30')
  expect(state()).toBe(2)
  // The list now shows the new time, so the same answer is accepted at the second attempt.
  await row(phone, '李娜').tap()
  await button(phone, '改为应约').tap()
  await expect(row(phone, '李娜')).toContainText('应约')
  expect(state()).toBe(4)

  // The page returns the guest instead of opening the record.
  const { heard } = await openPage(phone, { url: 'app/commless/comm_Patientselect', extras: { picks: true } })
  await tab(phone, '查询客人').tap()
  await keyword(phone).fill('138')
  await button(phone, '查找').tap()
  await expect(phone.getByText('手机号最少四位')).toBeVisible()
  // The last four digits of the guest's number are enough, while the three digits above were
  // refused.
  await keyword(phone).fill('1015')
  await shownRows(phone, '李娜').tap()
  await expect.poll(heard).toMatchObject([['result', { PatientID: 3 }]])
})

test('the guest centre opens the file of a selected guest, and the record of a new one', async ({ phone, demo }) => {
  await enterOn(phone, demo, 'app/commless/comm_Patientselect2', {}, 'reception')
  // Names the open windows in document order, which shows where the app has led the user.
  const windows = () => phone.evaluate(() => [...document.querySelectorAll('.window')].map((one) => (one as HTMLElement).dataset.window))

  await row(phone, '李娜').tap()
  await button(phone, '改为应约').tap()
  await expect.poll(windows).toContain('Patient_caseInfo')
  expect(demo.clinic.appointments.rows.find(({ PatientID }) => PatientID === 3)!.PredateState).toBe(4)
  // The file lies over the guest centre, and the next steps need the centre again.
  await phone.goBack()

  await button(phone, '添加客人').tap()
  await phone.getByPlaceholder('请输入姓名').fill('新来的')
  await phone.getByPlaceholder('请输入手机/电话').fill('13911112222')
  await button(phone, '提交').tap()
  await expect(top(phone).getByRole('heading', { name: '完善客人信息' })).toBeVisible()
  await top(phone).getByRole('button', { name: '返回' }).tap()
  // Leaving the record without completing it must not lose the guest, who is now listed with a
  // star before the name.
  await expect(row(phone, '* 新来的')).toBeVisible()
})

test.describe('charging a guest', () => {
  const open = (phone: Page, FeeSheetType: number) => openPage(phone, {
    url: picker,
    extras: { next: { FeeSheetType } },
  })
  /** The open pages. Going back from the sheet leads to the page where the charge began. */
  const windows = (phone: Page) => () =>
    phone.evaluate(() => [...document.querySelectorAll('.window')].map((one) => (one as HTMLElement).dataset.window))

  test("a guest's visit of today gets a sheet with its technician", async ({ phone, demo }) => {
    await enterAs(phone, demo, 'reception')
    await open(phone, 0)
    // Looked up in the demo data, so that the sheet's visit and technician can be compared with
    // the real row.
    const visit = demo.clinic.visits.rows.find(({ PatientID }) => PatientID === 1)!
    demo.faults.refuse('FeeNew', '002', '本次到店已收费')
    await row(phone, '张伟').tap()
    // The time of the visit isn't fixed here, so the pattern ends after the hour and its colon.
    await button(phone, /^口腔内科 林晓雯 \d\d:/).tap()
    await expect(phone.getByText('本次到店已收费')).toBeVisible()
    demo.faults.clear()
    // Takes the last match, because a tap fails if several buttons fit the pattern.
    await button(phone, /^口腔内科 林晓雯 \d\d:/).last().tap()
    await expect(phone.getByText('登记成功')).toBeVisible()
    // Parameters arrive as strings, hence the conversions.
    expect(demo.sent('FeeNew').at(-1)!.params).toMatchObject({ ServerRecordID: String(visit.ID), DoctorID: String(visit.DoctorID), FeeSheetType: '0' })
    // The page for selecting guests is gone from the list, so going back from the sheet doesn't
    // lead through it.
    await expect.poll(windows(phone)).toEqual(['opener', 'PayFee_info', 'comm_serviceselect'])
  })

  test('a guest without a visit today gets a new sheet', async ({ phone, demo }) => {
    await enterAs(phone, demo, 'reception')
    await open(phone, 0)
    await row(phone, '李娜').tap()
    await expect.poll(windows(phone)).toEqual(['opener', 'PayFee_add'])
  })
})

test('a member is found by name, or registered from the search', async ({ phone, demo }) => {
  const { heard } = await openPage(phone, { url: 'app/common/comm_Customerselect' }, demo, 'reception')
  await button(phone, '查找').tap()
  await expect(phone.getByText('请输入至少四位手机号或一个汉字')).toBeVisible()
  await expect(shownRows(phone)).toHaveText(/张伟/)
  // Today's new members aren't the answer to an incomplete number.
  await keyword(phone).fill('138')
  await expect(shownRows(phone)).toHaveCount(0)
  // One Chinese character is a complete search, unlike three digits.
  await keyword(phone).fill('陈')
  await expect(shownRows(phone)).toHaveText(/陈静/)

  await button(phone, '新增').tap()
  await phone.getByPlaceholder('请输入会员姓名').fill('陈新')
  await phone.getByPlaceholder('请输入手机号码').fill('139')
  await button(phone, '提交').tap()
  await expect(phone.getByText('手机号码: 请输入11位数字手机号码，不可为空！')).toBeVisible()
  await phone.getByPlaceholder('请输入手机号码').fill('13911112222')
  await button(phone, '提交').tap()
  await expect.poll(heard).toMatchObject([['result', { CustomerName: '陈新', Mobile: '13911112222' }], ['fresh']])
  // The messages have no precise type, so the cast names the part that is used: the ID in the
  // second place of the first message.
  const [[, { ID }]] = (await heard()) as [[string, { ID: number }]]
  expect(demo.clinic.members.find(ID)).toMatchObject({ CustomerName: '陈新', Discount: 1 })
})

test('selected employees are returned in the order in which they were ticked', async ({ phone, demo }) => {
  const { heard } = await openPage(phone, { url: 'app/common/comm_selectdata' }, demo)
  await keyword(phone).fill('13900')
  await phone.getByRole('checkbox', { name: /林晓雯/ }).tap()
  await phone.getByRole('checkbox', { name: /何静怡/ }).tap()
  await button(phone, '确定').tap()
  // The order within the array counts in this comparison.
  await expect.poll(heard).toMatchObject([['result', [{ UserName: '林晓雯' }, { UserName: '何静怡' }]]])
})

test("saving a user's roles needs at least one, and keeps a role that a colleague has just added", async ({ phone, demo }) => {
  const { heard } = await openPage(phone, { url: 'app/commless/comm_check', extras: { Action: 'roles', fliter: { UserID: 3, OrgID: 1 }, defaultList: [{ ID: 2 }] } }, demo)
  await expect(phone.getByRole('checkbox', { name: '技师' })).toBeChecked()
  // One checkbox does both: after selecting everything its name changes, and the second tap clears
  // the whole list, including the role ticked at the start.
  await phone.getByRole('checkbox', { name: '全选' }).tap()
  await phone.getByRole('checkbox', { name: '全不选' }).tap()
  await button(phone, '确定').tap()
  await expect(phone.getByText('您还没有选择数据！')).toBeVisible()
  await phone.getByRole('checkbox', { name: '管理员' }).tap()
  await phone.getByRole('checkbox', { name: '前台' }).tap()
  // Another administrator assigns a second role at the same time.
  demo.clinic.userRoles.add({ UserID: 3, OrgID: 1, RoleID: 5 })
  await button(phone, '确定').tap()
  await expect.poll(heard).toEqual([['result', null], ['fresh']])
  // The page began with role 2 and ended with 1 and 4 ticked. Role 2 is therefore dropped, while
  // the colleague's 5 stays although this user never ticked it.
  expect(demo.sent('UserRoleUpdate')[0]!.params).toMatchObject({ UserID: '3', OrgID: '1', DetailList: '5, 1, 4' })
})

test('a configured checklist takes a new row and saves what is ticked', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  const pagesetting = {
    title: '选择角色', listApiname: 'RoleList', updateApiname: 'RoleNew', info_edit: true,
    addstep: { Inlayer: true, boxtitle: '添加角色', field_value: 'RoleName' },
    list_item: { label: { type: 'field', value: 'RoleName' } },
  }
  const checkApi = { ApiName: 'UserRoleUpdate', Apifliter: { UserID: 3, OrgID: 1 }, ApiSelectParam: 'DetailList', joinParam: 'ID' }
  // Says how earlier choices are matched with the list: the RoleID of a cached entry is compared
  // with the ID of a row, so { RoleID: 2 } ticks the row with ID 2.
  const cache = { cacheList: [{ RoleID: 2 }], cache: { oldParam: 'RoleID', newParam: 'ID' } }
  const { heard } = await openPage(phone, { url: 'app/commless/comm_tocheck', extras: { pagesetting, checkApi, ...cache } })
  await expect(phone.getByRole('checkbox', { name: '技师' })).toBeChecked()
  await phone.getByRole('checkbox', { name: '前台' }).tap()

  await button(phone, '添加').tap()
  await phone.getByPlaceholder('请填写').fill('实习生')
  await button(phone, '确定').tap()
  await phone.getByRole('checkbox', { name: '实习生' }).tap()
  // The ticks must outlast a refusal, since the second submission is made without touching them.
  demo.faults.refuse('UserRoleUpdate', '002', '该员工已停用')
  await button(phone, '提交').tap()
  await expect(phone.getByText('该员工已停用')).toBeVisible()
  demo.faults.clear()
  await button(phone, '提交').tap()
  await expect.poll(heard).toEqual([['result', null], ['fresh']])
  // Role 2 comes from the cache, 4 was ticked, and 6 is the role added during the test. The ID
  // values are joined as checkApi says.
  expect(demo.sent('UserRoleUpdate').at(-1)!.params).toMatchObject({ UserID: '3', DetailList: '2,4,6' })
})
