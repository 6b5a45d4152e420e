import dayjs from 'dayjs'
import { expectSaved } from './support/saves'
import { chooseDay, expectRows, field, onTop, openTile, press, row, title, top } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test } from './support/test'

test('the desk writes to three guests of today from a template, puts a wrong number right, and sets another SMS for tomorrow', async ({ phone, demo }) => {
  const { clinic } = demo
  const day = dayjs().format('YYYY-MM-DD')
  for (const PatientID of [1, 2, 3]) clinic.visits.add({ PatientID, DoctorID: 2, Createtime: `${day} 09:00:00` })
  clinic.messages.add({ Detail: '昨天说过', Createtime: `${dayjs().subtract(1, 'day').format('YYYY-MM-DD')} 09:00:00` })
  const mobiles = [3, 2, 1].map((ID) => clinic.patients.find(ID)!.Mobile)
  const stranger = clinic.patients.rows.find(({ ID }) => !clinic.visits.rows.some((visit) => visit.PatientID === ID && visit.Createtime.startsWith(day)))!
  const text = top(phone).locator('textarea').first()
  const numbers = top(phone).locator('textarea').last()
  await enterAs(phone, demo)
  await openTile(phone, '短信中心', '业务')
  await expect(top(phone)).toContainText('余额：￥1280')

  await press(phone, '发送短信')
  await press(phone, '短信范文')
  await expectRows(phone, { shown: ['您的复诊时间到了'], hidden: ['就诊提醒'] })
  await row(phone, '您的复诊时间到了').tap()
  await expect(text).toHaveValue(/复诊时间到了/)
  await press(phone, '号码选取')
  await press(phone, '确定')
  await expectRows(phone, { shown: mobiles, hidden: [stranger.Mobile] })
  for (const mobile of mobiles) await row(phone, mobile).first().tap()
  await press(phone, '确定')
  await expect(numbers).toHaveValue(new RegExp(mobiles[0]!))

  await numbers.fill(`${mobiles.join(', ')}, ${mobiles[0]},12345`)
  await press(phone, '发送短信')
  await expect(phone.getByText('以下号码格式有误')).toContainText('12345')
  expect(demo.sent('MessageRecordNew')).toEqual([])
  await phone.getByRole('button', { name: '确定' }).last().tap()
  await numbers.fill(mobiles.join(', '))
  await press(phone, '发送短信')
  await expectSaved(demo, 'MessageRecordNew', {
    messages: { ObjectMobile: mobiles.join(','), Detail: '您好，您的复诊时间到了，请提前与我们预约。', SendTime: expect.any(String) as never },
    messageAccounts: { ID: 1, balance: 1279.7 },
  })
  await expectRows(phone, { shown: ['复诊时间到了'], hidden: ['昨天说过'] })
  await expect(top(phone)).toContainText('余额：￥1279.7')

  await press(phone, '发送短信')
  await text.fill('明天见')
  await numbers.fill(mobiles[0]!)
  await field(phone, '定时发送短信').tap()
  await press(phone, '发送短信')
  await expect(phone.getByText('请选择定时发送时间!')).toBeVisible()
  await onTop(phone, /^发送时间/).tap()
  const tomorrow = dayjs().add(1, 'day')
  await chooseDay(phone, tomorrow.format('M月D日'))
  await button(phone, '确定').last().tap()
  await expect(onTop(phone, /^发送时间/)).toContainText(tomorrow.format('YYYY-MM-DD'))
  demo.faults.loseAnswer('MessageRecordNew')
  await press(phone, '发送短信')
  await expect(row(phone, '明天见')).toContainText(tomorrow.format('YYYY-MM-DD'))
  expect(clinic.messages.rows.filter(({ Detail }) => Detail === '明天见')).toHaveLength(1)
})

test('texts are kept in classes; the account is set up and signed, and its password never comes back', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openTile(phone, '短信中心', '业务')
  await press(phone, '短信设置')
  await press(phone, '添加')
  await phone.getByPlaceholder('请填写').fill('种植提醒')
  await button(phone, '确定').last().tap()
  await row(phone, '种植提醒').tap()
  await expect(top(phone)).toContainText('无子分类')
  await press(phone, '添加')
  await field(phone, '短信内容').tap()
  await top(phone).locator('textarea').fill('请按时复查种植牙')
  await press(phone, '确定')
  await expect(row(phone, '请按时复查种植牙')).toBeVisible()
  await press(phone, '重命名')
  await phone.getByPlaceholder('请填写').fill('种植')
  await button(phone, '确定').last().tap()
  await expect(top(phone)).toContainText('种植')
  await press(phone, '返回')
  await expectRows(phone, { shown: ['种植'], hidden: ['种植提醒'] })
  await press(phone, '返回')
  await press(phone, '返回')

  await openTile(phone, '短信设置')
  await press(phone, '设置')
  await expect(phone.getByLabel('短信密码')).toHaveValue('')
  await phone.getByLabel('短信账号').fill('anhe_new')
  await press(phone, '提交')
  await expect(top(phone)).toContainText('anhe_new')
  await expectSaved(demo, 'MessageSettingUpdate', { messageAccounts: { ID: 1, MessageUser: 'anhe_new', MessagePassword: 'anhe_2024' } })

  demo.clinic.messageAccounts.remove(1)
  await press(phone, '返回')
  await button(phone, '短信设置').tap()
  await expect(title(phone)).toHaveText('新建短信账户')
})
