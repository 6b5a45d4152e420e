import { enterOn } from './support/opener'
import { choose, press, row, top } from './support/screens'
import { expect, test } from './support/test'

test("the front desk continues a technician's queue without skipping a guest", async ({ phone, demo }) => {
  const { registrations } = demo.clinic
  registrations.rows.length = 0
  const states = () => registrations.rows.filter(({ RegisterDoctorID }) => RegisterDoctorID === 2).map(({ CallFlag }) => CallFlag)
  const current = top(phone).locator('.queue-current')

  await phone.clock.install()
  await enterOn(phone, demo, 'app/defaultlogics/RegisterRecord', {}, 'nurse')
  await expect(top(phone).getByText('您当前无未到店客人！')).toBeVisible()
  await press(phone, '叫新号')
  await expect(phone.getByText('当前无挂号')).toBeVisible()

  for (const [at, PatientID] of [3, 9, 12].entries()) registrations.add({ PatientID, RegisterNo: at + 1, RegisterDoctorID: 2, DepartmentID: 1 })
  // The guests of other technicians can't be called.
  registrations.add({ PatientID: 1, RegisterNo: 1, RegisterDoctorID: 3, DepartmentID: 1 })
  await press(phone, '刷新')
  await expect(top(phone).getByRole('tab', { name: '待到店 3' })).toBeVisible()
  await press(phone, '叫新号')
  await expect(current).toContainText(/当前号 001\s*李娜/)
  // The button is disabled for a while, so that the guest has time to come.
  await expect(top(phone).getByRole('button', { name: /^过号并叫新号 \d+/ })).toBeDisabled()
  // The reply is lost. The second tap finds that the guest has arrived.
  demo.faults.loseAnswer('RegisterRecordUpdate', 'RegisterRecordList')
  await press(phone, '确认到店')
  await expect(phone.getByText('请联网后再次提交，不会重复')).toBeVisible()
  demo.faults.clear()
  const answer = demo.faults.hold('RegisterRecordList')
  await press(phone, '确认到店')
  answer()
  await expect(top(phone).getByRole('heading', { name: '档案' })).toBeVisible()
  await expect(top(phone).getByText('李娜')).toBeVisible()
  await press(phone, '返回')
  expect(states()).toEqual([2, 0, 0])

  await phone.clock.fastForward('00:20')
  // The call counts even if the reply is lost.
  demo.faults.loseAnswer('RegisterCall')
  await press(phone, '叫新号')
  await expect(current).toContainText(/002\s*吴倩/)
  demo.faults.clear()
  expect(states()).toEqual([4, 1, 0])

  await phone.evaluate(() => sessionStorage.clear())
  await phone.goto('about:blank')
  await enterOn(phone, demo, 'app/defaultlogics/RegisterRecord_reception', {}, 'reception')
  await press(phone, /挂号技师/)
  await choose(phone, '林晓雯')
  await expect(current).toContainText('002')
  // The technician has called the next guest in the meantime, so nobody is skipped.
  Object.assign(registrations.rows[1]!, { CallFlag: 3 })
  Object.assign(registrations.rows[2]!, { CallFlag: 1 })
  await press(phone, '过号并叫新号')
  await expect(phone.getByText('当前号刚刚有变化，请确认后再操作')).toBeVisible()
  await expect(current).toContainText('003')
  await press(phone, '确认到店')
  await press(phone, '完成到店')
  await expect(current).toBeHidden()
  await top(phone).getByRole('tab', { name: '已过号 1' }).tap()
  await expect(row(phone, '002 吴倩 口腔内科 林晓雯')).toBeVisible()
  expect(states()).toEqual([4, 3, 4])
})
