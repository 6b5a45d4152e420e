/*
 * Repeats key journeys in WebKit, where focus, scrolling, history and printing may behave
 * differently from other browsers. Tests usually sign in with `enterAs` and then jump to a page
 * with `startOn`, in this order, because `startOn` writes to the storage of the site that is
 * already open. Results that only exist inside the page, such as the focused element, are read
 * through `evaluate` and polled.
 */
import dayjs from 'dayjs'
import { startDemo, type Demo } from '../../demo'
import type { Iphone } from './iphone'
import { expect, test } from './test'

async function enterAs(iphone: Iphone, demo: Demo, LoginName = 'admin') {
  // The system and user are passed in the fragment, and the home page's text shows that the
  // sign-in has finished.
  await iphone.goto(`${demo.url}/#${new URLSearchParams({ clinic: demo.systemName, LoginName })}`)
  await iphone.find('首页')
}

async function startOn(iphone: Iphone, demo: Demo, url: string, extras: object = {}) {
  // Session storage belongs to one tab and one site, so this must run on the app's own address.
  // The load that follows finds the entry there.
  await iphone.evaluate((first) => sessionStorage.setItem('first-page', first), JSON.stringify({ url, extras }))
  await iphone.goto(demo.url)
}

test('the user can sign in and go back in a tab that showed another page before', async ({ iphone, demo }) => {
  // Leaves an entry in the tab's history before the app's first one, so going back has somewhere
  // wrong to go.
  await iphone.goto(`${demo.url}/settings.json`)
  await iphone.goto(demo.url)
  await iphone.tap('正式使用')
  await iphone.fill('请输入提供的正式使用的系统名称', demo.systemName)
  await iphone.tap('进入系统')
  await iphone.fill('请输入用户名', 'admin')
  await iphone.fill('请输入密码', '123456')
  await iphone.tap('登录')
  await iphone.tap('设置')
  await iphone.tap('班次设置')
  await iphone.find('使用设置')
  await iphone.goBack()
  await iphone.tap('班次设置')
  await iphone.find('使用设置')
})

test("a page that couldn't be loaded without a connection opens once it is back", async ({ iphone }) => {
  const { APP_DIR: appDir } = process.env
  // This test starts its own servers, because it has to stop one and replace it.
  const before = await startDemo({ appDir })
  await iphone.goto(before.url)
  await iphone.find('试用体验')
  await before.close()
  await iphone.tap('试用体验')
  await expect.poll(() => iphone.evaluate(() => document.querySelector('.van-toast')?.textContent)).toContain('遇到错误')
  // The open page keeps calling its old address, so the second server must take the same port. The
  // page isn't reloaded in between.
  const after = await startDemo({ appDir, port: before.port })
  await iphone.tap('试用体验')
  await iphone.find('试用登录')
  await after.close()
})

test("a new guest's name can be typed at once, and a long one shows completely", async ({ iphone, demo }) => {
  await enterAs(iphone, demo, 'reception')
  await startOn(iphone, demo, 'app/defaultlogics/PatientCenter')
  await iphone.find('添加客人')
  // The timeout runs after the click's handlers and notes in the title which element has the focus
  // by then. iPhones open the keyboard only for a focus set during the tap, so a later one would
  // come too late.
  await iphone.evaluate(() => addEventListener('click', () => setTimeout(() => (document.title = document.activeElement!.nodeName)), { once: true }))
  await iphone.tap('添加客人')
  await expect.poll(() => iphone.evaluate(() => document.title)).toBe('INPUT')
  await iphone.fill('请输入姓名', '阿卜杜热依木·麦麦提艾力·阿卜杜拉·买买提明·吾斯曼')
  // Content taller than its box would be cut off. The focused element is measured, so the focus
  // must also survive the change from an input to a textarea.
  const name = () => iphone.evaluate(() => {
    const { scrollHeight, clientHeight, nodeName } = document.activeElement!
    return { nodeName, isWhole: scrollHeight <= clientHeight }
  })
  await expect.poll(name).toEqual({ nodeName: 'TEXTAREA', isWhole: true })
})

test('the appointment book keeps its hours and names in sight when it is scrolled sideways', async ({ iphone, demo }) => {
  const today = dayjs().format('YYYY-MM-DD')
  // Four appointments of one doctor overlap completely in the same half hour.
  for (const PatientID of [1, 2, 3, 4]) {
    demo.clinic.appointments.add({ PatientID, DoctorID: 2, PredateStartTime: `${today} 10:00:00`, PredateEndTime: `${today} 10:30:00` })
  }
  await enterAs(iphone, demo, 'reception')
  await startOn(iphone, demo, 'app/defaultlogics/predatep_list')
  await iphone.find('林晓雯')
  const places = () => iphone.evaluate(() => {
    const lefts = (name: string) => [...document.querySelectorAll(`.day-grid .${name}`)].map((part) => Math.round(part.getBoundingClientRect().left))
    return { corner: lefts('corner'), hours: lefts('hours'), heads: lefts('head'), columns: lefts('column') }
  })
  const before = await places()
  expect(before.heads).toEqual(before.columns)
  // The browser limits the distance to the end of the grid, so this scrolls as far right as
  // possible.
  await iphone.evaluate(() => document.querySelector('.day-grid')!.scrollTo(9999, 0))
  const { corner, hours, heads, columns } = await places()
  // Proves that the grid really moved by over 100 pixels. Otherwise the next check would pass
  // without any scrolling.
  expect(heads[0]).toBeLessThan(before.heads[0]! - 100)
  expect({ corner, hours, heads }).toEqual({ corner: before.corner, hours: before.hours, heads: columns })
})

test("a picture that couldn't be uploaded is uploaded after a restart", async ({ iphone, demo }) => {
  const { archiveFiles, uploads } = demo.clinic
  // Filters again at each call, since the rows change while the test runs.
  const taken = () => archiveFiles.rows.filter(({ PatientID }) => PatientID === 41)
  await enterAs(iphone, demo, 'doctor')
  await startOn(iphone, demo, 'app/defaultlogics/ImageAndDoc', { PatientID: 41 })
  demo.faults.unreachable('oss')
  await iphone.tap('添加图像或文档')
  await iphone.tap('录入/拍摄图片')
  await iphone.choose('从相册中选', 'public/icons/icon-512.png')
  await iphone.tap('提交')
  await iphone.find('上传失败！ 点击重试')
  // No record may exist before its picture has been stored.
  expect(taken()).toHaveLength(0)

  demo.faults.clear()
  // A new load of the main page has to resume the upload without a tap.
  await startOn(iphone, demo, 'app/main')
  await expect.poll(() => taken().length).toBe(1)
  expect([...uploads.keys()]).toContain(taken()[0]!.FileName)
})

test('a walk-in is charged and gets a printed receipt', async ({ iphone, demo }) => {
  await enterAs(iphone, demo)
  await startOn(iphone, demo, 'app/defaultlogics/PayFee_add', { defaults: { FeeSheetType: 0, FeeSheetType_Name: '到店收费' } })
  await iphone.tap('提交')
  await iphone.fill('按名称查找', '全景片')
  await iphone.tap('增加')
  await iphone.tap('确定（1项）')
  await iphone.tap('结账支付')
  await iphone.tap('完成支付')
  await iphone.find('收费单详情（已结账）')
  await iphone.tap('打印')
  await iphone.find('收费收据')
  await iphone.evaluate(() => void (window.print = () => (document.title = 'printed')))
  await iphone.tap('打印')
  await expect.poll(() => iphone.evaluate(() => document.title)).toBe('printed')
})
