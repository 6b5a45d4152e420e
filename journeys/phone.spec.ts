import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import type { Demo } from '../demo'
import { button } from './support/sign-in'
import { expect, test } from './support/test'

const stores = [{ store: 'oss', ServerMode: 0, name: 'object storage' }, { store: 'file', ServerMode: 1, name: "the clinic's server" }] as const

/** Starts on the page that uses the phone, which signs in by itself. */
async function start(phone: Page, demo: Demo, extras = {}) {
  const first = { url: 'journeys/pages/phone', extras: { user: demo.signIns[0], ...extras } }
  await phone.addInitScript((page) => sessionStorage.setItem('first-page', page), JSON.stringify(first))
  await phone.goto('/')
}

const picture = { name: 'a.png', mimeType: 'image/png', buffer: readFileSync('public/icons/icon-512.png') }

const result = (phone: Page) => phone.locator('output')
const stored = (demo: Demo) => [...demo.clinic.uploads.keys()].filter((name) => !name.includes('xray'))

async function choose(phone: Page, name: string, files: { name: string; mimeType: string; buffer: Buffer }[]) {
  const chooser = phone.waitForEvent('filechooser')
  await button(phone, name).tap()
  await (await chooser).setFiles(files)
}

for (const { store, ServerMode, name } of stores) {
  test(`a photo, a document and a signature go to ${name}`, async ({ phone, demo }) => {
    demo.clinic.storage.ServerMode = ServerMode
    await start(phone, demo)

    await button(phone, '照片').tap()
    await phone.getByText('拍照').tap()
    await phone.locator('.camera-shutter').tap()
    await expect(phone.getByAltText('已存')).not.toHaveJSProperty('naturalWidth', 0)
    const { Filename, FileDirectory, imglist } = JSON.parse(await result(phone).innerText())
    expect(imglist[0].fileshow).toMatch(/_m\.jpg$/)
    // The record keeps names, never the address that opens the file for who is signed in.
    expect(Filename + FileDirectory).not.toContain('oken')
    expect(stored(demo).map((path) => path.replace(/^.*\/\d{8}\/\d{13}/, ''))).toEqual(expect.arrayContaining(['.jpg', '_m.jpg']))
    expect(stored(demo)).toHaveLength(2)

    await choose(phone, '文档', [{ name: '报告,一|二.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') }])
    await expect(result(phone)).toContainText('报告，一｜二.pdf|tmp/')
    const document = await phone.request.get(await phone.getByAltText('已存').getAttribute('src') ?? '')
    expect(await document.text()).toBe('%PDF')

    await button(phone, '签名').tap()
    await expect(result(phone)).toContainText('.png')
    await expect(phone.getByAltText('已存')).toHaveJSProperty('naturalWidth', 1)
  })

  test(`a picture that ${name} doesn't take stays on show until it is sent again or given up`, async ({ phone, demo }) => {
    demo.clinic.storage.ServerMode = ServerMode
    await start(phone, demo)
    demo.faults.unreachable(store)
    await choose(phone, '相册', [picture])
    const failed = phone.getByRole('dialog').filter({ hasText: '上传失败！' })
    await expect(failed.locator('img')).not.toHaveJSProperty('naturalWidth', 0)
    demo.faults.clear()
    await button(phone, '重试').tap()
    await expect(result(phone)).toContainText('Filename')
    expect(stored(demo)).toHaveLength(2)

    // Nobody waits for a store that doesn't answer.
    demo.faults.hold(store)
    await choose(phone, '相册', [picture])
    await expect(phone.getByText('上传中...')).toBeVisible()
    await phone.goBack()
    await expect(phone.getByText('上传已停止')).toBeVisible()
    await expect(phone.getByText('上传中...')).toHaveCount(0)
    await phone.goBack()
    await button(phone, '放弃').tap()
    await expect(result(phone)).toHaveText('nothing')
  })
}

test('one refused size fails the whole picture', async ({ phone, demo }) => {
  demo.clinic.storage.ServerMode = 1
  await start(phone, demo)
  await phone.route('**/clinic/file', (route) => route.fulfill({ json: { code: '002', msg: '存储空间不足' } }), { times: 1 })
  await choose(phone, '相册', [picture])
  await expect(phone.getByText('存储空间不足')).toBeVisible()
  await button(phone, '重试').tap()
  await expect(result(phone)).toContainText('Filename')
})

test("a document of the clinic's server opens without its address, and runs nothing", async ({ phone, demo }) => {
  demo.clinic.storage.ServerMode = 1
  await start(phone, demo)
  await choose(phone, '文档', [{ name: '知情同意书.html', mimeType: 'text/html', buffer: Buffer.from('<script>') }])
  await expect(result(phone)).toContainText('知情同意书')
  const download = phone.waitForEvent('download')
  await button(phone, '打开').tap()
  expect([(await download).suggestedFilename(), (await download).url()]).toEqual(['知情同意书.html', expect.stringMatching(/^blob:/)])
  expect(phone.context().pages()).toHaveLength(1)

  await choose(phone, '文档', [picture])
  await expect(result(phone)).toContainText('a.png')
  await button(phone, '打开').tap()
  await expect(phone.locator('.picture-room img')).toHaveJSProperty('naturalWidth', 512)
})

test('several pictures keep apart, and what is no picture is told', async ({ phone, demo }) => {
  await start(phone, demo)
  await choose(phone, '相册', [picture, picture, picture])
  await expect(phone.getByText('最多选择2张图片')).toBeVisible()
  await expect(result(phone)).toContainText('Filename')
  const { Filename, imglist } = JSON.parse(await result(phone).innerText())
  expect(new Set(Filename.split(',')).size).toBe(2)
  expect(stored(demo)).toHaveLength(4)
  const sizes = await phone.evaluate((addresses: string[]) => Promise.all(addresses.map(async (address) => {
    const { width, height } = await createImageBitmap(await (await fetch(address)).blob())
    return [width, height]
  })), [imglist[0].filepath_org, imglist[1].filepath_thumb])
  expect(sizes).toEqual([[400, 400], [100, 100]])

  await choose(phone, '相册', [{ ...picture, buffer: Buffer.from('GIF') }])
  await expect(result(phone)).toHaveText('failed: 图片无法打开，请重新选择')
})

test('who takes no photo gets his page back', async ({ phone, demo }) => {
  await start(phone, demo)
  await button(phone, '照片').tap()
  await phone.getByText('拍照').tap()
  await phone.locator('.camera').getByText('取消').tap()
  await expect(phone.getByText('用户取消操作')).toBeVisible()
  await expect(result(phone)).toHaveText('nothing')
})

test('a camera that was refused can be asked for again', async ({ phone, demo }) => {
  await start(phone, demo)
  await phone.evaluate(() => {
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  })
  await button(phone, '扫码').tap()
  await expect(phone.getByText(/「相机」权限/)).toBeVisible()
  await phone.evaluate(() => Reflect.deleteProperty(navigator.mediaDevices, 'getUserMedia'))
  await button(phone, '重试').tap()
  await expect(phone.locator('.scanner-frame')).toBeVisible()
})

test('without a camera a code is typed', async ({ phone, demo }) => {
  await phone.addInitScript(() => {
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  })
  await start(phone, demo)
  await button(phone, '扫码').tap()
  await expect(phone.getByText(/「相机」权限/)).toBeVisible()
  await button(phone, '手动输入条码').tap()
  await phone.getByPlaceholder('请输入条码').fill('6901234567892')
  await button(phone, '确定').tap()
  await expect(phone.getByText('扫描成功')).toBeVisible()
  await expect(result(phone)).toHaveText('6901234567892')
})

test('a picture is looked at up close', async ({ phone, demo }) => {
  const picture = (width: number) => `data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="900"/>`
  await start(phone, demo, { pictures: [picture(1500), picture(3000)] })
  await button(phone, '预览').tap()
  const shown = phone.locator('.picture-room img')
  const width = () => shown.evaluate((image) => Math.round(image.getBoundingClientRect().width))
  await expect.poll(width).toBe(390)
  await button(phone, '-').tap()
  await expect(phone.getByText('不能再小了')).toBeVisible()
  for (const next of [760, 1130, 1500]) {
    await button(phone, '+').tap()
    await expect.poll(width).toBe(next)
  }
  await button(phone, '+').tap()
  await expect(phone.getByText('已到原始尺寸不能再大了')).toBeVisible()
  await button(phone, '查看原图').tap()
  await expect(button(phone, '查看默认图')).toBeVisible()
  await phone.goBack()
  await expect(shown).toBeHidden()
  await expect(button(phone, '预览')).toBeVisible()
})
