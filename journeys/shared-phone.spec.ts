/*
 * Checks what stays on a phone that several users share: message drafts, unfinished orders and
 * pictures that couldn't be uploaded. The helpers leave such work behind, sign out and let someone
 * else in; the tests then look for it as another user, in another organisation, in another clinic,
 * or after time has passed. Work must reappear only for its owner in the place where it was begun.
 * Uploads are counted in the demo's request log and in the browser's own database.
 */
import dayjs from 'dayjs'
import type { Page } from '@playwright/test'
import { startDemo, type Demo } from '../demo'
import { enterWithChat } from './support/chat'
import { enterOn, startOn } from './support/opener'
import { addPicture } from './support/pictures'
import { field, openTile, press, row, top } from './support/screens'
import { button, signIn, signInButton } from './support/sign-in'
import { expect, test, untilIdle } from './support/test'

const restored = (phone: Page) => phone.getByText('已恢复上次填写的内容')
const startOrder = (phone: Page) => startOn(phone, 'app/otherlogics/OutStorage_add')

/** Signs in and takes a picture that can't be uploaded. */
async function leavePicture(phone: Page, demo: Demo) {
  await enterOn(phone, demo, 'app/defaultlogics/ImageAndDoc', { PatientID: 41 })
  await press(phone, '添加图像或文档')
  // The store becomes unreachable before the form is submitted, so the picture stays on the phone
  // as an unfinished upload.
  demo.faults.unreachable('oss')
  await addPicture(phone, 'tooth.png')
  await press(phone, '提交')
  await expect(top(phone).getByText('上传失败！')).toBeVisible()
}

async function addGloves(phone: Page) {
  await press(phone, '选择出库项目')
  await top(phone).locator('.goods-row', { hasText: '医用手套' }).getByRole('button', { name: '增加' }).tap()
  await press(phone, '确定')
  await expect(row(phone, '医用手套')).toBeVisible()
}

async function openSignOut(phone: Page) {
  // Only the session storage is cleared, so whatever the app keeps in localStorage or IndexedDB
  // outlives the reload.
  await phone.evaluate(() => sessionStorage.clear())
  await phone.reload()
  await button(phone, '我的').tap()
  await phone.getByText('关于系统').tap()
  await button(phone, '退出登录').tap()
}

async function signOut(phone: Page) {
  await openSignOut(phone)
  await button(phone, '确认').tap()
  await expect(signInButton(phone)).toBeVisible()
}

/** Signs in as another user while the app is still open. */
async function handOver(phone: Page, LoginName: string) {
  await signOut(phone)
  await signIn(phone, LoginName)
  await expect(button(phone, '首页')).toBeVisible()
}

test('drafts are restored only for the user who wrote them, in the same organisation', async ({ phone, demo }) => {
  const guest = demo.clinic.patients.find(1)!.PatientName
  const draft = () => top(phone).getByRole('button', { name: new RegExp(guest) })
  // The page's clock is replaced before the app is opened, so that it can be moved forward later.
  await phone.clock.install()
  await enterWithChat(phone, demo)
  await button(phone, /^消息/).tap()
  await draft().tap()
  await top(phone).locator('textarea').fill('您的牙片')

  await startOrder(phone)
  await addGloves(phone)

  await handOver(phone, 'reception')
  await button(phone, /^消息/).tap()
  // The conversation itself is visible to both users; only the unsent text must be missing.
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
  // The same user gets an empty order here, because the draft was begun in the other organisation.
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
  // The clock was moved in the page only, so the test adds the day itself. The restored order must
  // carry the new day, not the one on which it was begun.
  await expect(field(phone, '登记时间')).toContainText(dayjs().add(1, 'day').format('YYYY-MM-DD'))
})

async function changeClinic(phone: Page, from: string, to: string) {
  await button(phone, from).tap()
  await phone.getByPlaceholder('请输入提供的正式使用的系统名称').fill(to)
  await button(phone, '进入系统').tap()
  await expect(button(phone, to)).toBeVisible()
}

test('unfinished uploads and drafts stay with their user and clinic when another clinic is selected', async ({ phone, demo }) => {
  // A second demo stands for the other clinic, with its own data and request log.
  const other = await startDemo()
  const [here, there] = [demo.systemName, '海湾口腔']
  demo.centre.addCustomer(there, 'haiwan', 2, `${other.url}/clinic`)
  const online = () => phone.evaluate(() => dispatchEvent(new Event('online')))
  const openOrder = async () => {
    await openTile(phone, '出库', '业务')
    await press(phone, '出库单登记')
  }
  await leavePicture(phone, demo)
  await phone.evaluate(() => sessionStorage.clear())
  await phone.reload()
  await openOrder()
  await addGloves(phone)

  // The server forgets who is signed in, so the app ends at the sign-in page without a regular
  // sign-out. The upload and the order are still unfinished then.
  demo.clinic.sessions.clear()
  demo.faults.clear()
  await online()
  await expect(signInButton(phone)).toBeVisible()
  await changeClinic(phone, here, there)
  // User 1 exists in both clinics.
  for (const [clinic, LoginName] of [[other, 'admin'], [demo, 'reception']] as const) {
    await signIn(phone, LoginName)
    await expect(button(phone, '业务')).toBeVisible()
    // The event prompts the app to resume uploads. Waiting until it is idle gives a wrong upload
    // time to show up in the log.
    await online()
    await untilIdle(phone)
    await signOut(phone)
    // The first round ends in the other clinic, so the phone returns to this one before the next
    // user signs in.
    if (clinic === other) await changeClinic(phone, there, here)
  }
  await signIn(phone, 'admin')
  await expect.poll(() => demo.sent('ServiceRecordImageNew').length).toBe(1)
  const [made] = demo.sent('ServiceRecordImageNew')
  // The first request in the log must carry a session of user 1. Had reception sent the picture,
  // its session would be found here.
  expect(demo.clinic.sessions.get(made!.headers.token!)?.userID).toBe(1)
  expect(other.sent('ServiceRecordImageNew')).toHaveLength(0)
  await openOrder()
  await expect(row(phone, '医用手套')).toBeVisible()
  await other.close()
})

/** The number of unfinished uploads on the phone, of all users. */
const waiting = (phone: Page) => phone.evaluate(() => new Promise<number>((resolve) => {
  // IndexedDB reports through events, so the count is wrapped in a promise. The version must not
  // be lower than the stored one, or the database won't open.
  const opening = indexedDB.open('kept-forms', 1)
  opening.onsuccess = () => {
    const count = opening.result.transaction('forms').objectStore('forms').count()
    count.onsuccess = () => resolve(count.result)
  }
}))

test('signing out with unfinished uploads needs a confirmation, and keeps them for a month', async ({ phone, demo }) => {
  await leavePicture(phone, demo)
  await openSignOut(phone)
  await expect(phone.getByText('还有1个文件没有上传完')).toBeVisible()
  await button(phone, '确认').tap()
  await signIn(phone, 'reception')
  await expect(button(phone, '首页')).toBeVisible()
  // The upload of the first user is still there after another one has signed in.
  expect(await waiting(phone)).toBe(1)
  // 32 days are longer than any month, so the upload has expired at the next start and is removed,
  // even though its owner isn't signed in.
  await phone.clock.setFixedTime(dayjs().add(32, 'day').toDate())
  await phone.reload()
  await expect.poll(() => waiting(phone)).toBe(0)
})
