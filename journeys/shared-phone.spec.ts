import dayjs from 'dayjs'
import type { Page } from '@playwright/test'
import { enterWithChat } from './support/chat'
import { startOn } from './support/opener'
import { field, press, row, top } from './support/screens'
import { button, signIn, signInButton } from './support/sign-in'
import { expect, test } from './support/test'

const restored = (phone: Page) => phone.getByText('已恢复上次没有提交的内容')
const startOrder = (phone: Page) => startOn(phone, 'app/otherlogics/OutStorage_add')

/** At the end of a day, with the app still open. */
async function handOver(phone: Page, LoginName: string) {
  await phone.evaluate(() => sessionStorage.clear())
  await phone.reload()
  await button(phone, '我的').tap()
  await phone.getByText('关于系统').tap()
  await button(phone, '退出登录').tap()
  await button(phone, '确认').tap()
  await expect(signInButton(phone)).toBeVisible()
  await signIn(phone, LoginName)
  await expect(button(phone, '首页')).toBeVisible()
}

test('what somebody hasn\'t finished is his, where he works: nobody else finds it, and he does when he comes back', async ({ phone, demo }) => {
  const guest = demo.clinic.patients.find(1)!.PatientName
  const draft = () => top(phone).getByRole('button', { name: new RegExp(guest) })
  await phone.clock.install()
  await enterWithChat(phone, demo)
  await button(phone, /^消息/).tap()
  await draft().tap()
  await top(phone).locator('textarea').fill('您的牙片')

  await startOrder(phone)
  await press(phone, '选择出库项目')
  await top(phone).locator('.goods-row', { hasText: '医用手套' }).getByRole('button', { name: '增加' }).tap()
  await press(phone, '确定')
  await expect(row(phone, '医用手套')).toBeVisible()

  await handOver(phone, 'reception')
  await button(phone, /^消息/).tap()
  await expect(draft()).toBeVisible()
  await expect(phone.getByText('您的牙片')).toHaveCount(0)
  await startOrder(phone)
  await expect(button(phone, '选择出库项目')).toBeVisible()
  await expect(row(phone, '医用手套')).toHaveCount(0)

  // The next morning.
  await phone.clock.fastForward('24:00:00')
  await handOver(phone, 'admin')
  await button(phone, /^消息/).tap()
  await expect(draft()).toContainText('您的牙片')
  await button(phone, '首页').tap()
  await button(phone, '安和口腔总院').tap()
  await top(phone).getByText('安和口腔滨江分院').tap()
  await button(phone, '确认').tap()
  await expect(phone.getByText('切换成功')).toBeVisible()
  await startOrder(phone)
  await expect(button(phone, '选择出库项目')).toBeVisible()
  await expect(row(phone, '医用手套')).toHaveCount(0)

  await startOn(phone, 'app/main')
  await button(phone, '安和口腔滨江分院').tap()
  await top(phone).getByText('安和口腔总院').tap()
  await button(phone, '确认').tap()
  await expect(phone.getByText('切换成功')).toBeVisible()
  await startOrder(phone)
  await expect(restored(phone)).toBeVisible()
  await expect(row(phone, '医用手套')).toBeVisible()
  await expect(field(phone, '登记时间')).toContainText(dayjs().add(1, 'day').format('YYYY-MM-DD'))
})
