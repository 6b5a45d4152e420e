/*
 * Drives the booking pages end to end, from looking for a free time to saving, moving, cancelling,
 * confirming and linking an appointment. The tests read and change the rows of `demo.clinic`
 * directly, so an added or edited row plays a colleague who works while a page is open.
 * `demo.faults` holds, refuses or loses replies by request name, and `demo.sent` tells which
 * requests went out. Most bookings tap two times with `tapTimes`, confirm the range, press
 * `submit`, and then compare the screen with the stored row. Several tests rely on the demo's
 * starting rows, such as 杨帆 at 16:00 today.
 */
import dayjs from 'dayjs'
import type { Page } from '@playwright/test'
import { enterOn, startOn } from './support/opener'
import { expectSaved } from './support/saves'
import { beAway, choose, chooseDay, field, onTop, openTile, reloadLater, row, top, windowsOf, write } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test } from './support/test'

/**
 * Computed once when the module loads. The tests compare it with the day that the app reaches by
 * one tap on 后一天, so both must be read on the same calendar day.
 */
const tomorrow = dayjs().add(1, 'day').format('YYYY-MM-DD')
/**
 * The keys serve two uses: the object is passed to forms as `PatientNote`, and spread into
 * appointment rows.
 */
const guest = { PatientID: 9, PatientName: '吴倩' }
/**
 * The pattern is anchored only at the start, because a button's name can continue after the time,
 * for example with 约 or 开始. The taps run one after another, as the first picks one end of the
 * range and the second the other.
 */
const tapTimes = async (phone: Page, ...times: string[]) => {
  for (const time of times) await button(phone, new RegExp(`^${time}`)).tap()
}
/**
 * Locators are resolved when they are used, so this can be called before the form is open.
 */
const submit = (phone: Page) => top(phone).getByRole('button', { name: '提交' })

test('the selectable times show an appointment that was booked while the app was in the background', async ({ phone, demo }) => {
  // The page is limited to one technician and one day, so the appointment added below has to match
  // both to appear here.
  await enterOn(phone, demo, 'app/defaultlogics/compages/predate/select_times_range', { fliter: { PredateDate: tomorrow, DoctorID: 2, DoctorID_Name: '林晓雯' } })
  const time = button(phone, /^10:15/)
  // The exact text proves that the time starts out free. The appointment of 10:00 to 10:30 added
  // next covers 10:15, so the later 约 can only come from that row.
  await expect(time).toHaveText('10:15')
  demo.clinic.appointments.add({ PatientID: 3, DoctorID: 2, PredateStartTime: `${tomorrow} 10:00:00`, PredateEndTime: `${tomorrow} 10:30:00` })
  await beAway(phone)
  await expect(time).toHaveText(/约/)
  // On another day no time looks free before the reply.
  const answer = demo.faults.hold('PredatepList')
  // The list request is held at this point, which keeps the page waiting long enough to observe
  // the dimmed times.
  await button(phone, '后一天').tap()
  await expect(time).toHaveCSS('opacity', '0.4')
  // Letting the held reply through must be what makes the time opaque. If the page showed free
  // times early, the check for 0.4 would already have failed.
  answer()
  await expect(time).toHaveCSS('opacity', '1')
})

test('the front desk books, moves, cancels and deletes an appointment', async ({ phone, demo }) => {
  // This is the live array of the demo, so `rows.at(-1)` and `rows.includes` further down see
  // bookings and deletions made through the app.
  const { rows } = demo.clinic.appointments
  await enterAs(phone, demo, 'reception')
  await openTile(phone, '预约中心', '业务')
  // Holding the list of technicians shows that 选择时间 waits for a technician to be proposed, instead
  // of offering times for nobody.
  const proposed = demo.faults.hold('UserOperationList')
  await button(phone, '新增预约').tap()
  await row(phone, '李娜').tap()
  await button(phone, '选择时间').tap()
  await expect(phone.getByRole('status')).toContainText('加载中')
  proposed()
  // Waiting for the proposal first makes the next choice a real change, from 陈思远 to 李明轩.
  await expect(button(phone, '预约技师')).toContainText('陈思远')
  await button(phone, '预约技师').tap()
  await choose(phone, '李明轩')
  // Somebody has an appointment at 16:00, so the time can't be selected, and the user sees whose it is.
  await tapTimes(phone, '15:45', '16:15')
  await expect(top(phone).getByText('杨帆')).toBeVisible()
  await button(phone, '确定').tap()
  await expect(phone.getByText('【15:45 ~ 16:15】已有预约客人')).toBeVisible()
  // The time page beneath the message has a 确定 of its own, so `last()` takes the one that comes
  // latest in the document.
  await button(phone, '确定').last().tap()
  // The later time is tapped first. The range must still come out in order, as 16:45 - 17:15.
  await tapTimes(phone, '17:15', '16:45')
  await button(phone, '确定').tap()
  await expect(button(phone, '16:45 - 17:15')).toBeVisible()
  // Both clicks run in one turn of the browser's event loop, before any reply can arrive. Two
  // calls of `tap()` would leave time in between and wouldn't test the guard against a double
  // submit.
  await submit(phone).evaluate((send: HTMLElement) => {
    send.click()
    send.click()
  })
  await expect(phone.getByText('预约成功')).toBeVisible()
  expect(demo.sent('PredatepNew')).toHaveLength(1)
  // New rows go to the end of the table. `booked` stays the stored object, so later edits through
  // the app can be read from it without looking it up again.
  const booked = rows.at(-1)!
  // The digits in the format string aren't dayjs tokens, so they pass through unchanged and give
  // today's date with 16:45:00.
  expect(booked).toMatchObject({ PatientID: 3, DoctorID: 3, PredateStartTime: dayjs().format('YYYY-MM-DD 16:45:00'), PredateStyle: 0 })

  // The grid scrolls to the new appointment.
  await top(phone).getByRole('button', { name: /李娜 16:45/ }).tap()
  await button(phone, '编辑').tap()
  await button(phone, '16:45 - 17:15').tap()
  // The appointment's own time doesn't count as taken.
  await tapTimes(phone, '17:00')
  // Only 17:00 has been tapped, which is one end without the other, so confirming must ask for a
  // range. 17:00 also lies inside the appointment's current 16:45 to 17:15.
  await button(phone, '确定').tap()
  const missing = phone.getByText('请选择时间区间')
  await expect(missing).toBeVisible()
  await tapTimes(phone, '17:30')
  // The short timeout requires the second tap to remove the message at once, not at some point
  // within a longer wait.
  await expect(missing).toBeHidden({ timeout: 1000 })
  await button(phone, '确定').tap()
  await button(phone, '17:00 - 17:30').tap()
  // The move changes day, start and length together: from 30 minutes today to 17:30-18:15
  // tomorrow.
  await button(phone, '后一天').tap()
  await tapTimes(phone, '17:30', '18:15')
  await button(phone, '确定').tap()
  await field(phone, '处理状态').tap()
  await choose(phone, '已通知')
  await submit(phone).tap()
  await expect(top(phone).getByText(`预约：${tomorrow} 17:30-18:15`)).toBeVisible()
  await expect(top(phone).getByText('王丽娜')).toBeVisible()
  // Registration is offered for today's 16:00 appointment at the end of this test, but not for
  // this one, which now lies on tomorrow.
  await expect(button(phone, '去挂号')).toHaveCount(0)

  await button(phone, '编辑').tap()
  await field(phone, '处理状态').tap()
  await choose(phone, '取消')
  await submit(phone).tap()
  // The state changes only once the server has handled the request, so the row is polled. 6 is the
  // stored value for 取消.
  await expect.poll(() => booked.PredateState).toBe(6)
  await top(phone).getByRole('button', { name: '删除' }).tap()
  // What the guest owes is no part of the appointment.
  demo.clinic.fees.add({ PatientID: booked.PatientID, PayFlag: 3, LeftMoney: 60 })
  // The guest has just been given a debt of 60, and the deletion must go through regardless.
  await button(phone, '确认').tap()
  await expect.poll(() => rows.includes(booked)).toBe(false)

  await top(phone).getByRole('button', { name: /杨帆 16:00/ }).tap()
  await button(phone, '去挂号').tap()
  await expect(windowsOf(phone, 'app/defaultlogics/regRecord_add')).toBeVisible()
  // The registration form takes the place of the appointment's page instead of lying on top of it.
  await expect(windowsOf(phone, 'app/defaultlogics/predatepInfo')).toHaveCount(0)
})

test('a guest is booked for tomorrow at ten in nine taps from the home tab', async ({ phone, demo }) => {
  await enterAs(phone, demo, 'reception')
  // The whole path is listed before most of these buttons exist. That works because each locator
  // looks for its element only when it is tapped.
  const taps = [
    button(phone, /^今日预约/),
    button(phone, '新增预约'),
    row(phone, '李娜'),
    button(phone, '选择时间'),
    button(phone, '后一天'),
    button(phone, /^10:00/),
    button(phone, /^10:30/),
    button(phone, '确定'),
    submit(phone),
  ]
  // Pins the length of the path, so that a step added to the list can't pass unnoticed under the
  // test's title.
  expect(taps).toHaveLength(9)
  for (const target of taps) await target.tap()
  await expect(phone.getByText('预约成功')).toBeVisible()
  // No tap chooses a technician, so `DoctorID` 1 is the one that the form proposed.
  await expectSaved(demo, 'PredatepNew', {
    appointments: { PatientID: 3, DoctorID: 1, PredateStartTime: `${tomorrow} 10:00:00`, PredateEndTime: `${tomorrow} 10:30:00` },
  })
})

test("a second appointment that never reached the server isn't mistaken for the guest's first", async ({ phone, demo }) => {
  const { appointments } = demo.clinic
  // These rows belong to another guest and technician and lie 60 to 79 days ahead, so by date they
  // all come after the two bookings made for tomorrow.
  for (let at = 0; at < 20; at++) appointments.add({ PatientID: 5, DoctorID: 3, PredateStartTime: `${dayjs().add(60 + at, 'day').format('YYYY-MM-DD')} 10:00:00` })
  await enterAs(phone, demo, 'reception')
  await button(phone, /^今日预约/).tap()
  // Expects the page with 新增预约 to be on top, and doesn't wait for the result of the submit. The
  // caller has to do that before it books again.
  const book = async (...times: string[]) => {
    for (const target of [button(phone, '新增预约'), row(phone, '李娜'), button(phone, '选择时间'), button(phone, '后一天')]) await target.tap()
    await tapTimes(phone, ...times)
    for (const target of [button(phone, '确定'), submit(phone)]) await target.tap()
  }
  await book('10:00', '10:30')
  // The first booking must be finished before the fault is set, or the fault could hit its request
  // instead of the second one.
  await expect(phone.getByText('预约成功')).toBeVisible()
  demo.faults.unreachable('PredatepNew')
  // Guest, technician and day equal those of the stored booking, and only the time differs. When
  // the app looks for the appointment after the failure, it must not accept the one at 10:00 as
  // proof that 11:00 was saved.
  await book('11:00', '11:30')
  await expect(phone.getByText('刚才的操作没有成功，请重试')).toBeVisible()
})

test("the day grid uses the organisation's intervals and refuses times in the past", async ({ phone, demo }) => {
  await enterAs(phone, demo, 'reception')
  // Changed before the page starts, so that the grid is built from it. With this setting there is
  // no button for 13:15, while other tests tap quarter hours.
  demo.clinic.organisations.find(1)!.PredateViewLength = 1
  const today = dayjs().format('YYYY-MM-DD')
  // The time is compared as text, so it has to match the stored format down to the seconds. The
  // note must later appear at the end of the button's name.
  demo.clinic.appointments.rows.find(({ DoctorID, PredateStartTime }) => DoctorID === 3 && PredateStartTime === `${today} 16:00:00`)!.Note = '怕疼'
  // The clock stands still at 13:07, so 13:00 is in the past and 14:30 is free to choose, whatever
  // the real time of the run. It is set before the page starts, so the page never sees another
  // time.
  await phone.clock.setFixedTime(`${today} 13:07:00`)
  await startOn(phone, 'journeys/pages/day-chooser')
  await expect(button(phone, '13:00')).toBeVisible()
  // Added after the grid has been drawn, so only the reload below can bring it in.
  demo.clinic.appointments.add({ PatientID: 9, DoctorID: 3, PredateStartTime: `${today} 16:45:00`, PredateEndTime: `${today} 17:15:00` })
  await reloadLater(phone, demo, 'PredatepList')
  // The button may lie outside the scrolled part of the grid, so being attached is all that is
  // required.
  await expect(button(phone, /^吴倩 16:45/)).toBeAttached()
  await button(phone, '13:00').tap()
  await expect(phone.getByText('不能选择小于当前时间')).toBeVisible()
  await expect(button(phone, '13:15')).toHaveCount(0)
  await button(phone, /^杨帆 16:00.* .诊 .*怕疼$/).tap()
  await expect(button(phone, /^张伟/)).toHaveCount(0)
  // The first free time tapped becomes the start and the second the end. `\s*` allows for white
  // space between the time and its label.
  await button(phone, '14:30').tap()
  await expect(button(phone, /^14:30\s*开始/)).toBeVisible()
  await button(phone, '15:00').tap()
  await expect(button(phone, /^15:00\s*结束/)).toBeVisible()
  await button(phone, '确定').tap()
  // The test page prints what the grid reports as JSON: first the tapped appointment's guest, then
  // an object with the chosen range.
  await expect(phone.locator('output')).toContainText('["杨帆",{')
  await expect(phone.locator('output')).toContainText('"PredateTime":"14:30 - 15:00"')
})

test('a new appointment proposes the technician whose appointments are shown', async ({ phone, demo }) => {
  await enterOn(phone, demo, 'app/defaultlogics/predatep_list', {}, 'reception')
  await button(phone, '全部技师').tap()
  await choose(phone, '李明轩')
  // `toHaveText` compares the full text, so no other technician's column may remain.
  await expect(phone.locator('.heads')).toHaveText('李明轩')
  await button(phone, '新增预约').tap()
  await row(phone, '李娜').tap()
  // The reception user otherwise gets 陈思远 as the proposal, so this name must come from the filter
  // of the grid.
  await expect(field(phone, '预约技师')).toContainText('李明轩')
})

test('the user is warned before a guest gets a second number on the same day', async ({ phone, demo }) => {
  const { appointments, registrations } = demo.clinic
  // Guest 3 is 李娜. The date prefix is enough here, because the time of her appointment today
  // doesn't matter.
  const booked = appointments.rows.find(({ PatientID, PredateStartTime }) => PatientID === 3 && PredateStartTime.startsWith(dayjs().format('YYYY-MM-DD')))!
  // 0 stands for no technician, which forces the registration form to ask for one.
  booked.DoctorID = 0
  await enterOn(phone, demo, 'app/defaultlogics/predatepInfo', { fliter: { ID: booked.ID } }, 'reception')
  await button(phone, '去挂号').tap()
  // The appointment named no technician.
  await field(phone, '挂号技师').tap()
  await choose(phone, '李明轩')
  // A colleague has seen the guest in the meantime.
  registrations.add({ PatientID: 3, RegisterNo: 41, RegisterDoctorID: 3 })
  await submit(phone).tap()
  // The number 41 is shown with three digits, as 041.
  await expect(phone.getByText('该客人今天已挂号：041 李明轩')).toBeVisible()
  await button(phone, '取消').tap()
  // The page is opened again to show that it now names the colleague's number. The request count
  // below proves that cancelling the warning sent nothing.
  await startOn(phone, 'app/defaultlogics/predatepInfo', { fliter: { ID: booked.ID } })
  await expect(top(phone).getByText('041 李明轩')).toBeVisible()
  expect(demo.sent('RegisterRecordNew')).toHaveLength(0)
})

test("the appointment grid shows a colleague's new appointment when the user returns to it", async ({ phone, demo }) => {
  await enterOn(phone, demo, 'app/defaultlogics/predatep_list', {}, 'reception')
  const today = dayjs().format('YYYY-MM-DD')
  await top(phone).getByRole('button', { name: /杨帆 16:00/ }).tap()
  // The grid was loaded before this row existed and lies beneath the appointment's page, so it has
  // to read the list again on return.
  demo.clinic.appointments.add({ PatientID: 9, DoctorID: 3, PredateStartTime: `${today} 16:45:00`, PredateEndTime: `${today} 17:15:00` })
  await expect(top(phone).getByText(`预约：${today} 16:00-16:30`)).toBeVisible()
  await top(phone).getByRole('button', { name: '返回' }).tap()
  await expect(top(phone).getByRole('button', { name: /吴倩 16:45/ })).toBeAttached()
})

test('a technician confirms an online booking', async ({ phone, demo }) => {
  // Finds a booking by its stored values: style 1 for online and state 0 for not yet confirmed.
  // `booking` is the stored row itself, so the last check sees what the app saved.
  const booking = demo.clinic.appointments.rows.find(({ PredateStyle, PredateState }) => PredateStyle === 1 && PredateState === 0)!
  await enterOn(phone, demo, 'app/defaultlogics/predatepInfo', { fliter: { ID: booking.ID } }, 'doctor')
  await button(phone, '确认预约').tap()
  await expect(field(phone, '处理状态')).toContainText('未通知')
  // The button has the same name as the one that opened this form, so the search is limited to the
  // top window.
  await top(phone).getByRole('button', { name: '确认预约' }).tap()
  await expect(button(phone, '编辑')).toBeVisible()
  expect(booking).toMatchObject({ PredateStyle: 0, PredateState: 1 })
})

test("an appointment isn't saved at a time that is taken or no longer offered", async ({ phone, demo }) => {
  // The start holds a date without a time, so the form knows the day but the user still has to
  // choose a range.
  await enterOn(phone, demo, 'app/defaultlogics/Predatep_add', { PatientNote: guest, PredateStartTime: tomorrow }, 'doctor')
  await button(phone, '选择时间').tap()
  await tapTimes(phone, '18:00', '18:30')
  await button(phone, '确定').tap()
  await field(phone, '备注').tap()
  await phone.locator('textarea').fill('靠窗的椅位')
  await top(phone).getByRole('button', { name: /确定|保存|提交/ }).tap()

  const time = (clock: string) => `${tomorrow} ${clock}:00`
  // Taken after the form was filled in. 18:15 to 18:45 overlaps the chosen 18:00 to 18:30 by 15
  // minutes, so the check on submit must refuse it.
  demo.clinic.appointments.add({ PatientID: 5, DoctorID: 2, PredateStartTime: time('18:15'), PredateEndTime: time('18:45') })
  await submit(phone).tap()
  await expect(phone.getByText('【18:00 - 18:30】已有预约客人')).toBeVisible()
  await button(phone, '确定').tap()

  await button(phone, '18:00 - 18:30').tap()
  await tapTimes(phone, '19:00', '19:30')
  await button(phone, '确定').tap()
  const evening = demo.clinic.shifts.rows.find(({ EndTime }) => EndTime === '21:00:00')!
  // The shift now ends in the middle of the chosen 19:00 to 19:30. Nobody else has that time, so
  // only the check against the shifts can refuse it.
  evening.EndTime = '19:15:00'
  await submit(phone).tap()
  await expect(phone.getByText('诊所可预约时间段')).toBeVisible()
  await button(phone, '确定').tap()
  // Both refusals must come before the save, so no request may have gone out yet.
  expect(demo.sent('PredatepNew')).toHaveLength(0)

  evening.EndTime = '21:00:00'
  // During the check the page is inert. The save gets no reply, but the page finds the appointment.
  const checked = demo.faults.hold('JobSchedulingUnitList')
  // Unlike `unreachable`, this lets the server store the appointment and drops only the reply. The
  // app has to look the appointment up instead of reporting a failure.
  demo.faults.loseAnswer('PredatepNew')
  await submit(phone).tap()
  await expect(top(phone).locator('.page-content')).toHaveAttribute('inert')
  // Going back while the check is held must keep the form open, or the user would leave without
  // learning the result.
  await phone.goBack()
  await expect(phone.getByText('正在提交，请稍候')).toBeVisible()
  checked()
  await expect(phone.getByText('预约成功')).toBeVisible()
  await expectSaved(demo, 'PredatepNew', {
    appointments: { PatientID: 9, DoctorID: 2, Note: '靠窗的椅位', PredateStartTime: time('19:00'), PredateEndTime: time('19:30') },
  })
})

test('a double-booked appointment can be cancelled, but only restored if its time is free', async ({ phone, demo }) => {
  const { appointments } = demo.clinic
  const time = { DoctorID: 3, PredateStartTime: `${tomorrow} 19:00:00`, PredateEndTime: `${tomorrow} 19:30:00`, PredateState: 2 }
  // Both rows have the same technician and time, which makes the appointment double-booked. The
  // destructuring keeps the ID of the first one only.
  const [{ ID }] = [appointments.add({ ...time, ...guest }), appointments.add({ ...time, PatientID: 3 })]
  await enterOn(phone, demo, 'app/defaultlogics/predatep_edit', { fliter: { ID } }, 'reception')
  // The new time is confirmed in the same way as for a new appointment.
  await button(phone, '19:00 - 19:30').tap()
  await tapTimes(phone, '20:00', '20:30')
  await button(phone, '确定').tap()
  await expect(button(phone, '20:00 - 20:30')).toBeVisible()
  // The guest only knows the old time.
  await expect(field(phone, '处理状态')).toContainText('未通知')
  appointments.add({ DoctorID: 3, PatientID: 5, PredateStartTime: `${tomorrow} 20:00:00`, PredateEndTime: `${tomorrow} 20:30:00` })
  // 20:00 was free when it was chosen and was taken just before this tap, so the check has to run
  // again on submit.
  await submit(phone).tap()
  await expect(phone.getByText('【20:00 - 20:30】已有预约客人')).toBeVisible()

  // Starting the page again drops the unsaved move, so the appointment is still at 19:00.
  await startOn(phone, 'app/defaultlogics/predatep_edit', { fliter: { ID } })
  await field(phone, '处理状态').tap()
  await choose(phone, '取消')
  await write(phone, field(phone, '处理备注'), '客人临时出差')
  // A colleague changes the note while the form is open. Saving must not write back the older note
  // that the form had loaded.
  appointments.find(ID)!.Note = '家属陪同'
  // Cancelling has to succeed although the time is still double-booked, so the check for a free
  // time doesn't apply to it.
  await submit(phone).tap()
  await expectSaved(demo, 'PredatepUpdate', { appointments: { ID, PredateState: 6, PredateStateNote: '客人临时出差' } })
  expect(appointments.find(ID)!.Note).toBe('家属陪同')

  // The time of a cancelled appointment is free for others, so restoring it needs a new check.
  await startOn(phone, 'app/defaultlogics/predatep_edit', { fliter: { ID } })
  await field(phone, '处理状态').tap()
  await choose(phone, '未通知')
  await submit(phone).tap()
  await expect(phone.getByText('【19:00 - 19:30】已有预约客人')).toBeVisible()
  // The one request is the cancellation. Neither the refused move nor the refused restore was
  // sent.
  expect(demo.sent('PredatepUpdate')).toHaveLength(1)
})

test('an appointment stays linked to its visit until the guest changes or the user removes the link', async ({ phone, demo }) => {
  // The form starts linked to visit 1 and its guest. Technician 0 in `DoctorNote` counts as none,
  // and doesn't replace the proposal.
  await enterOn(phone, demo, 'app/defaultlogics/Predatep_add', {
    PatientNote: guest, ServerRecordID: 1, PredateStartTime: tomorrow, DoctorNote: { DoctorID: 0, DoctorID_Name: '' },
  }, 'doctor')
  await button(phone, '选择时间').tap()
  await tapTimes(phone, '18:00', '18:30')
  await button(phone, '确定').tap()
  await expect(phone.getByText('关联到店记录')).toBeHidden()
  // The visit had no technician, so the form proposes the user.
  await expect(field(phone, '预约技师')).toContainText('林晓雯')
  await field(phone, '姓名').tap()
  await row(phone, '李娜').tap()
  await expect(phone.getByText('关联到店记录')).toBeVisible()
  await submit(phone).tap()
  await expect(phone.getByText('预约成功')).toBeVisible()
  const booked = demo.clinic.appointments.rows.at(-1)!
  // Changing from 吴倩 to 李娜 must drop the link, because visit 1 was opened for the other guest. 0
  // means no link.
  expect(booked).toMatchObject({ PatientID: 3, ServerRecordID: 0 })

  booked.ServerRecordID = 2
  // The visit can't be read now. The form must keep the stored link 2 on saving, not treat an
  // unreadable visit as no link.
  demo.faults.refuse('ServiceRecordInfo', '002', '系统繁忙')
  const edit = () => startOn(phone, 'app/defaultlogics/predatep_edit', { fliter: { ID: booked.ID } })
  await edit()
  await submit(phone).tap()
  // The stored link is 2 before and after, so it can't show when the save is done. Waiting for the
  // request gives the next check its meaning.
  await expect.poll(() => demo.sent('PredatepUpdate')).toHaveLength(1)
  expect(booked.ServerRecordID).toBe(2)
  await edit()
  await phone.getByText('关联到店记录').tap()
  // Going back brings up a question, which shows that removing the link counts as an unsaved
  // change. 继续填写 returns to the form with that change intact.
  await button(phone, '返回').tap()
  await button(phone, '继续填写').tap()
  await submit(phone).tap()
  await expect.poll(() => booked.ServerRecordID).toBe(0)
})

test('users choose whether the appointment centre opens with all technicians or only themselves', async ({ phone, demo }) => {
  await enterAs(phone, demo, 'doctor')
  // The setting isn't valid JSON. The page must still open, with all technicians as if nothing had
  // been chosen.
  demo.clinic.users.find(2)!.personalSetting = '{"broken'
  await startOn(phone, 'app/defaultlogics/predatep_list')
  const head = (name: string) => phone.locator('.heads').getByText(name)
  await expect(head('李明轩')).toBeAttached()

  await button(phone, '设置').tap()
  await phone.getByText('默认显示当前技师').tap()
  demo.faults.refuse('UserUpdate', '002', '系统繁忙')
  await button(phone, '确定').tap()
  await expect(phone.getByText('系统繁忙')).toBeVisible()
  demo.faults.clear()
  // After the refusal the choice is still in place, so pressing 确定 again is enough.
  await button(phone, '确定').tap()
  // The pattern asks for text enclosed in braces, so the broken value must have been replaced and
  // not extended.
  await expectSaved(demo, 'UserUpdate', { users: { ID: 2, personalSetting: expect.stringMatching(/^\{.*\}$/) } })
  // With a single technician the column heads show days instead of names.
  await expect(head(tomorrow)).toBeAttached()
  await expect(button(phone, '林晓雯')).toBeVisible()

  await phone.getByRole('tab', { name: '列表' }).tap()
  await button(phone, '查询').tap()
  await field(phone, '预约状态').tap()
  await choose(phone, '取消')
  await button(phone, '确定').tap()
  await expect(phone.locator('.centre-list .list-row')).toHaveCount(1)
  await expect(phone.locator('.centre-list .list-row')).toContainText('蒋小宝')
  await button(phone, '清除筛选').tap()
  await expect(phone.locator('.centre-list').getByText('李娜')).toBeVisible()
})

test('appointments left open overnight show the new day', async ({ phone, demo }) => {
  const { appointments } = demo.clinic
  appointments.add({ ...guest, DoctorID: 3, PredateStartTime: `${tomorrow} 16:00:00`, PredateEndTime: `${tomorrow} 16:30:00` })
  await enterAs(phone, demo, 'reception')
  // Installed after signing in but before the page starts, so that the page's timers run on the
  // clock that is moved forward below.
  await phone.clock.install()
  await startOn(phone, 'app/defaultlogics/predatep_list')
  // Both appointments are at 16:00, so only the guest's name tells today's from tomorrow's.
  const [today, next] = [top(phone).getByRole('button', { name: /杨帆 16:00/ }), top(phone).getByRole('button', { name: /吴倩 16:00/ })]
  await expect(today).toBeAttached()
  await phone.getByRole('tab', { name: '列表' }).tap()
  await expect(phone.locator('.centre-list').getByText('杨帆')).toBeAttached()

  await phone.clock.fastForward('24:00:00')
  await expect(phone.locator('.centre-list').getByText(`${tomorrow}(今)`)).toBeVisible()
  await expect(phone.locator('.centre-list').getByText('吴倩').first()).toBeAttached()
  await expect(phone.locator('.centre-list').getByText('杨帆')).toHaveCount(0)
  // The list has moved to the new day by now. The calendar was hidden at midnight and must have
  // moved as well.
  await phone.getByRole('tab', { name: '日历' }).tap()
  await expect(next).toBeAttached()
  await expect(today).toHaveCount(0)
})

test('a booking form left open overnight moves to the new day', async ({ phone, demo }) => {
  await enterAs(phone, demo, 'reception')
  await phone.clock.install()
  // No start time is given, so the form begins with today, and that default is what has to move.
  await startOn(phone, 'app/defaultlogics/Predatep_add', { PatientNote: guest, DoctorNote: { DoctorID: 2, DoctorID_Name: '林晓雯' } })
  await expect(onTop(phone, /今日$/)).toBeVisible()
  await phone.clock.fastForward('24:00:00')
  await expect(onTop(phone, /今日$/)).toContainText(tomorrow)
  // The new day isn't the user's change, so that leaving asks nothing.
  await onTop(phone, '返回').tap()
  await expect(windowsOf(phone, 'app/defaultlogics/Predatep_add')).toHaveCount(0)
})

test('a new appointment starts on the day that is shown, and needs a technician', async ({ phone, demo }) => {
  await enterAs(phone, demo, 'reception')
  demo.faults.refuse('UserOperationList', '002', '系统繁忙')
  await startOn(phone, 'app/defaultlogics/predatep_list')
  await button(phone, /\(今\)/).tap()
  // A range of days, at most a week.
  const first = dayjs().date(1)
  // The 1st to the 8th is eight days with both ends counted, one more than allowed.
  await chooseDay(phone, first.format('M月D日'), first.date(8).format('M月D日'))
  await expect(phone.getByText('最多可以选择一周')).toBeVisible()
  await button(phone, '今日').tap()
  // Two days are within the limit. The new appointment must then start on the first of them, which
  // the heading of the time page shows.
  await chooseDay(phone, dayjs(tomorrow).format('M月D日'), dayjs(tomorrow).add(1, 'day').format('M月D日'))
  await button(phone, /^确定 .+ 至 /).tap()
  await button(phone, '新增预约').tap()
  await expect(phone.getByText('系统繁忙')).toBeVisible()
  await row(phone, '李娜').tap()
  await button(phone, '选择时间').tap()
  await expect(top(phone).getByRole('heading')).toContainText(tomorrow)
  await tapTimes(phone, '18:00', '18:30')
  await button(phone, '确定').tap()
  await submit(phone).tap()
  // The refused request left no technician to propose, so submitting must stop here and send
  // nothing.
  await expect(phone.getByText('请选择技师')).toBeVisible()
  expect(demo.sent('PredatepNew')).toHaveLength(0)
  // The first technician is suggested as soon as the list can be read.
  demo.faults.clear()
  await button(phone, '18:00 - 18:30').tap()
  await expect(button(phone, '预约技师')).toContainText('陈思远')
})
