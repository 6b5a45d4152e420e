/*
 * Takes planned follow-up calls through the phone's screens and compares each stage with the demo
 * clinic's rows. The first test plans one call from a guest's list, moves its date, drops its link
 * and records the answer; its steps share the row `planned`, so their order matters. The second
 * starts from two prepared rows and goes on from the answer to an appointment or to another
 * follow-up. Refused, held and lost replies are set through `demo.faults` just before the tap that
 * they should hit.
 */
import dayjs from 'dayjs'
import type { Page } from '@playwright/test'
import { enterOn, startOn } from './support/opener'
import { choose, field, press, row, top } from './support/screens'
import { enterAs } from './support/sign-in'
import { expect, narrowPhone, test } from './support/test'

/**
 * Worked out from the current day at each call, in the format the clinic's rows use, so the
 * expected dates move along with the day of the run.
 */
const inDays = (days: number) => dayjs().add(days, 'day').format('YYYY-MM-DD')

/**
 * Finds the input by its placeholder, which is 请输入 followed by the field's label, so it suits
 * fields that follow this pattern. It returns once the field shows the text, and callers can go
 * straight on to the next button.
 */
async function write(phone: Page, label: string, text: string) {
  await field(phone, label).tap()
  await phone.getByPlaceholder(`请输入${label}`).fill(text)
  await press(phone, '确定')
  await expect(field(phone, label)).toContainText(text)
}

/** Records the guest's answer on the follow-up's page. */
async function reach(phone: Page, answer: string) {
  await press(phone, '回访处理')
  await field(phone, '处理状态').tap()
  await choose(phone, '已回访')
  // Nothing is submitted here. The caller can still add a remark and chooses the button that ends
  // the call.
  await write(phone, '回访反馈', answer)
}

test("a follow-up is planned, rescheduled and recorded, and a colleague's note stays", async ({ phone, demo }) => {
  const { followUps } = demo.clinic
  await enterAs(phone, demo, 'reception')
  const guest = { PatientID: 9, PatientName: '吴倩' }
  // The guest goes in as the list's filter and as `PatientNote`. The form below doesn't ask for a
  // guest, yet the new record must carry PatientID 9.
  await startOn(phone, 'app/commless/comm_List', { screen: 'defaultlogics.ReturnRecord.page_list2', fliter: { PatientID: 9 }, PatientNote: guest })
  await press(phone, '添加')
  await press(phone, '确定')
  await expect(phone.getByText('请选择技师')).toBeVisible()
  await field(phone, '要求技师').tap()
  await choose(phone, '李明轩')
  await press(phone, '确定')
  await expect(field(phone, '回访内容')).toHaveClass(/wrong/)
  await write(phone, '回访内容', '提醒一周后拆线')
  await expect(field(phone, '回访内容')).not.toHaveClass(/wrong/)
  await press(phone, '数量')
  // The number 5 would lie within 1~9999, but '05' is refused for its leading zero. The dialog
  // stays open, so 30 goes into the same box.
  await phone.getByRole('dialog').getByRole('textbox').fill('05')
  await phone.getByRole('dialog').getByText('确定').tap()
  await expect(phone.getByText('回访日期范围: 请输入1~9999之间的整数，不可为空！')).toBeVisible()
  await phone.getByRole('dialog').getByRole('textbox').fill('30')
  await phone.getByRole('dialog').getByText('确定').tap()
  await expect(top(phone).getByText(`回访日期：${inDays(30)}`)).toBeVisible()
  // Adds one day to the 30 just entered, which is why the record is looked up under `inDays(31)`
  // below.
  await press(phone, '增加')
  // The technician of the visit is proposed for the call.
  await top(phone).getByText('关联到店记录').tap()
  await row(phone, '林晓雯').first().tap()
  // The visit's technician replaces 李明轩, who was chosen by hand above. The record is then saved
  // with DoctorID 2.
  await expect(field(phone, '要求技师')).toContainText('林晓雯')
  await press(phone, '确定')

  await row(phone, `要求日期：${inDays(31)}`).tap()
  // This is the clinic's own row and not a copy. Later checks read the app's changes from it, and
  // the test writes to it to play a colleague.
  const planned = followUps.rows.at(-1)!
  expect(planned).toMatchObject({ PatientID: 9, DoctorID: 2, FeedbackDayofPlay: inDays(31), FeedbackState: 0 })
  expect(demo.clinic.visits.find(planned.ServerRecordID)).toMatchObject({ PatientID: 9 })

  // The link stays even if the visit can't be read.
  const { ServerRecordID } = planned
  demo.faults.refuse('ServiceRecordInfo', '002', '系统繁忙')
  await press(phone, '修改')
  await press(phone, '提交')
  // The request has to arrive before the link is compared. `planned` holds the same ID before the
  // save too, so an earlier check would prove nothing.
  await expect.poll(() => demo.sent('ReturnRecordUpdate')).toHaveLength(1)
  expect(planned.ServerRecordID).toBe(ServerRecordID)
  demo.faults.clear()
  // Tapping the link when it is already set takes it off, and the record then stores 0 as its
  // visit.
  await press(phone, '修改')
  await top(phone).getByText('关联到店记录').tap()
  await press(phone, '提交')
  await expect.poll(() => planned.ServerRecordID).toBe(0)

  // Puts the date on today directly in the clinic. Submitting the unchanged form must then fail,
  // because the date has to lie after the current day.
  planned.FeedbackDayofPlay = inDays(0)
  await press(phone, '修改')
  await press(phone, '提交')
  await expect(phone.getByText('回访日期必须大于当天, 请重新选择')).toBeVisible()
  await press(phone, '返回')

  await reach(phone, '无不适')
  // A refused save must leave the typed answer in the form, since the next 确定 sends it without
  // filling it in again.
  demo.faults.refuse('ReturnRecordUpdate', '002', '系统繁忙')
  await press(phone, '确定')
  await expect(phone.getByText('系统繁忙')).toBeVisible()
  demo.faults.clear()
  await expect(field(phone, '回访反馈')).toContainText('无不适')
  // A colleague has added a note in the meantime. It stays, and the user decides about the answer.
  Object.assign(planned, { FeedbackResult: '下午再打', ActionNote: '已约复诊' })
  // User and colleague have both filled in FeedbackResult, so the app asks whose text counts.
  // ActionNote wasn't touched in this form and keeps the colleague's text without a question.
  await press(phone, '确定')
  await expect(phone.getByText('下午再打')).toBeVisible()
  await press(phone, '用我的')
  await expect(field(phone, '回访处理')).toContainText('已回访')
  await expect(field(phone, '回访人')).toContainText('王丽娜')
  await expect(top(phone).getByRole('button', { name: '修改' })).toBeHidden()
  expect(planned).toMatchObject({ FeedbackState: 1, FeedbackHandle: 2, FeedbackResult: '无不适', ActionNote: '已约复诊' })
  await press(phone, '返回')
  await expect(row(phone, '已回访')).toBeVisible()
})

test.describe(() => {
  test.use(narrowPhone)

  test('a recorded follow-up leads to an appointment or to the next follow-up', async ({ phone, demo }) => {
    const { followUps } = demo.clinic
    const plan = (FeedbackContent: string) => followUps.add({ PatientID: 9, DoctorID: 3, FeedbackDayofPlay: inDays(0), FeedbackContent })
    const [first, second] = [plan('询问术后有无肿痛'), plan('提醒复诊')]
    await enterOn(phone, demo, 'app/commless/comm_List', { screen: 'defaultlogics.ReturnRecord.page_list' }, 'doctor')

    await row(phone, '询问术后有无肿痛').filter({ hasText: '吴倩' }).tap()
    await reach(phone, '咬物不适')
    await write(phone, '处理备注', '先拍片')
    // Two quick taps on different buttons end the call only once.
    const answer = demo.faults.hold('ReturnRecordUpdate')
    await press(phone, '确定并预约')
    // The reply is still held at this point, so the check falls into the time of saving. An inert
    // footer takes no taps, whichever button is meant.
    await expect(top(phone).locator('.page-footer')).toHaveAttribute('inert')
    answer()
    await expect(top(phone).getByRole('heading', { name: '预约登记' })).toBeVisible()
    await expect(field(phone, '姓名')).toContainText('吴倩')
    await expect(field(phone, '预约技师')).toContainText('李明轩')
    // The answer is stored before the appointment is made: FeedbackState is 1 while FeedbackHandle
    // is still 0. A plain 确定 later turns the latter into 2, and a registered next follow-up turns
    // it into 1.
    expect(first).toMatchObject({ FeedbackState: 1, FeedbackHandle: 0, FeedbackResult: '咬物不适', ActionNote: '先拍片' })
    demo.faults.clear()
    // The user skips the new appointment. The call is saved all the same.
    await press(phone, '返回')
    await expect(field(phone, '回访反馈')).toContainText('咬物不适')
    await press(phone, '返回')
    await expect(phone.getByText('后续的预约或回访还没有登记，确定要离开吗？')).toBeVisible()
    await phone.getByRole('button', { name: '继续处理' }).tap()
    await press(phone, '确定')
    await expect(field(phone, '回访处理')).toContainText('已回访')
    await expect(field(phone, '回访人')).toContainText('林晓雯')
    expect(first.FeedbackHandle).toBe(2)
    await press(phone, '返回')

    await row(phone, '提醒复诊').tap()
    await reach(phone, '下周再联系')
    await press(phone, '确定并再回访')
    await expect(field(phone, '要求技师')).toContainText('李明轩')
    await write(phone, '回访内容', '约复诊时间')
    // The clinic creates the record but the phone doesn't learn of it. The page must still reach
    // 已回访, and the count below shows that no second record was made.
    demo.faults.loseAnswer('ReturnRecordNew')
    await press(phone, '确定')
    await expect(field(phone, '回访状态')).toContainText('已回访')
    expect(second.FeedbackHandle).toBe(1)
    expect(followUps.rows.filter(({ FeedbackContent }) => FeedbackContent === '约复诊时间')).toHaveLength(1)
    // Date and visit weren't filled in, so these are the form's own proposals: tomorrow, and no
    // linked visit.
    expect(followUps.rows.at(-1)).toMatchObject({ PatientID: 9, DoctorID: 3, FeedbackContent: '约复诊时间', FeedbackDayofPlay: inDays(1), ServerRecordID: 0 })
    await press(phone, '返回')
    await expect(row(phone, '约复诊时间')).toBeVisible()
  })
})
