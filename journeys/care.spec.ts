/*
 * Walks a phone through the care pages: a due task that becomes an appointment, and a care plan
 * that is stopped, resumed, edited and deleted. The tests act through the screen and then compare
 * the result with the rows in `demo.clinic`. They also change those rows directly, to play a
 * colleague or a new technician. Server trouble is set in `demo.faults` before the tap it should
 * hit, and cleared before the retry.
 */
import dayjs from 'dayjs'
import { enterOn } from './support/opener'
import { expectSaved } from './support/saves'
import { choose, expectRows, field, onTop, press, row, title, top } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test } from './support/test'

/**
 * Read once when the module loads. The next care date and the day of the booking are both measured
 * from it.
 */
const today = dayjs().format('YYYY-MM-DD')

test("today's care task leads to an appointment, and the next task is planned", async ({ phone, demo }) => {
  const { carePlans, careTasks, appointments } = demo.clinic
  const plan = carePlans.rows.find(({ PatientID }) => PatientID === 3)!
  const task = careTasks.rows.find(({ HealthPlanID }) => HealthPlanID === plan.ID)!
  await enterAs(phone, demo, 'nurse')
  await button(phone, /今日保健/).tap()
  await expectRows(phone, { shown: ['李娜', '陈静'], hidden: ['杨帆', '孟晚晴'] })
  await row(phone, '李娜').tap()
  await press(phone, '执行')

  await field(phone, '通知状态').tap()
  await choose(phone, '已通知')
  await field(phone, '通知方式').tap()
  await choose(phone, '微信')
  await field(phone, '反馈信息').tap()
  await top(phone).getByRole('textbox').fill('今天下午就来')
  // Confirms the text entry. The form stays open, so its fields can be tapped again.
  await press(phone, '确定')
  // A colleague has written down another reply.
  task.PatientFeedback = '改天再来'
  // The guest's reply is saved, too, if they have to be called again.
  await field(phone, '通知状态').tap()
  await choose(phone, '稍后联系')
  await press(phone, '确定')
  // The colleague's 改天再来 was stored while this form was open, so the page asks whose entry counts.
  // This choice must keep 今天下午就来.
  await button(phone, '用我的').tap()
  await expectSaved(demo, 'HealthPlanInformUpdate', { careTasks: { ID: task.ID, NoticeStatus: 2, InformWay: 2, PatientFeedback: '今天下午就来' } })
  await press(phone, '执行')
  await field(phone, '通知状态').tap()
  await choose(phone, '已通知')
  await press(phone, '确定并预约')

  // Day and technician are proposed. Only the time is missing.
  await press(phone, '选择时间')
  // Counted from today: 15 January gives 15 July. dayjs stops at the end of a shorter month, so 31
  // August gives the last day of February.
  const next = dayjs(today).add(6, 'month').format('YYYY-MM-DD')
  // Checked before the appointment is submitted: the next task must be planned even if the user
  // never finishes the booking.
  await expectSaved(demo, 'HealthPlanInformUpdate', {
    careTasks: [{ ID: task.ID, NoticeStatus: 3 }, { HealthPlanID: plan.ID, HealthPlanDate: next }],
    carePlans: { ID: plan.ID, HealthPlanDate: next },
  })
  await press(phone, /^20:00/)
  await press(phone, /^20:30/)
  await press(phone, '确定')
  await press(phone, '提交')
  await expect(title(phone)).toHaveText('客人保健（今日）')
  // The technician was proposed and not chosen here, so the doctor must come from the plan.
  expect(appointments.rows.at(-1)).toMatchObject({ PatientID: 3, DoctorID: plan.DoctorID })
  expect(appointments.rows.at(-1)!.PredateStartTime).toContain(today)
})

test('a care plan can be stopped and resumed, and only its technician can edit it', async ({ phone, demo }) => {
  const { carePlans, careTasks } = demo.clinic
  const plan = carePlans.rows.find(({ PatientID }) => PatientID === 5)!
  await enterOn(phone, demo, 'app/commless/comm_List', { screen: 'defaultlogics.HealthPlan.page_list' }, 'doctor')
  await row(phone, '陈静').tap()
  await expect(title(phone)).toHaveText('保健执行记录')
  await row(phone, plan.HealthType).tap()
  await expect(top(phone).getByText(plan.HealthType)).toBeVisible()
  demo.faults.refuse('HealthPlanUpdate', '002', '系统繁忙')
  await press(phone, '停止执行')
  await button(phone, '确认').tap()
  await expect(phone.getByText('系统繁忙')).toBeVisible()
  demo.faults.clear()
  await press(phone, '停止执行')
  await button(phone, '确认').tap()
  await expect(top(phone).getByText('状态：停止执行')).toBeVisible()
  await expectSaved(demo, 'HealthPlanUpdate', { carePlans: { ID: plan.ID, Status: 0 } })
  await expect(onTop(phone, '执行')).toHaveCount(0)

  await row(phone, '牙周维护').tap()
  // The reply is lost. The page reads whether the change was saved.
  demo.faults.loseAnswer('HealthPlanUpdate', 'HealthPlanInfo')
  await press(phone, '恢复执行')
  await expect(phone.getByText('请联网后再次提交，不会重复')).toBeVisible()
  demo.faults.clear()
  // The page couldn't tell whether the first attempt worked. Pressing again must leave the plan
  // resumed, whichever was the case.
  await press(phone, '恢复执行')
  await expect(onTop(phone, '执行')).toBeVisible()

  await row(phone, '牙周维护').tap()
  await press(phone, '修改')
  await field(phone, '自定义周期').getByRole('textbox').fill('0')
  await press(phone, '提交')
  await expect(phone.getByText('自定义周期: 请输入大于1的整数')).toBeVisible()
  await field(phone, '自定义周期').getByRole('textbox').fill('60')
  await press(phone, '提交')
  await expect(top(phone).getByText('60', { exact: true })).toBeVisible()
  await expectSaved(demo, 'HealthPlanUpdate', { carePlans: { ID: plan.ID, CustomizeCyle: 60 } })

  // With another technician the same user may still stop the plan, but no longer sees 修改. The page
  // has to be opened again to show this.
  plan.DoctorID = 3
  await phone.goBack()
  await row(phone, '牙周维护').tap()
  await expect(onTop(phone, '停止执行')).toBeVisible()
  await expect(onTop(phone, '修改')).toHaveCount(0)
  plan.DoctorID = 2
  await phone.goBack()
  await row(phone, '牙周维护').tap()
  await press(phone, '删除')
  await button(phone, '确认').tap()
  await expectRows(phone, { shown: ['李娜'], hidden: ['陈静'] })
  expect(carePlans.find(plan.ID)).toBeUndefined()
  // Deleting a plan takes its tasks along, so none is left pointing to a plan that is gone.
  expect(careTasks.rows.filter(({ HealthPlanID }) => HealthPlanID === plan.ID)).toEqual([])
})
