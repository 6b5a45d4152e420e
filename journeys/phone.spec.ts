/*
 * Tests what the app does with the phone's camera, files and pictures, on a test page with one
 * button per function. Each test opens that page, acts like a user and then looks at the page, the
 * files that reached the demo clinic, or both. Uploads to the two kinds of storage share their
 * tests through a table. The storage mode is set before the page opens, and faults are set before
 * the file is chosen, so that they meet the upload.
 */
import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import type { Demo } from '../demo'
import { button } from './support/sign-in'
import { expect, test } from './support/test'

/**
 * The store is the name by which faults are set, and ServerMode selects it in the clinic's
 * settings. The literal types keep the names exact for the fault functions.
 */
const stores = [{ store: 'oss', ServerMode: 0, name: 'object storage' }, { store: 'file', ServerMode: 1, name: "the clinic's server" }] as const

/** Opens the test page for the phone's functions. It signs in by itself. */
async function start(phone: Page, demo: Demo, extras = {}) {
  // The extras come last, so a test can replace the default user.
  const first = { url: 'journeys/pages/phone', extras: { user: demo.signIns[0], ...extras } }
  // Runs before the page's own scripts, so the entry is there when the app starts. The page is
  // passed as text because sessionStorage holds strings.
  await phone.addInitScript((page) => sessionStorage.setItem('first-page', page), JSON.stringify(first))
  await phone.goto('/')
}

/**
 * A real picture, 512 pixels wide, so that it can be decoded and made smaller.
 */
const picture = { name: 'a.png', mimeType: 'image/png', buffer: readFileSync('public/icons/icon-512.png') }

const result = (phone: Page) => phone.locator('output')
const kept = (phone: Page, name: string) => phone.getByAltText(name, { exact: true })
/** The uploaded files. Their names begin with the time. */
const stored = (demo: Demo) => [...demo.clinic.uploads.keys()].filter((name) => /\/\d{13}/.test(name))

async function choose(phone: Page, name: string, files: { name: string; mimeType: string; buffer: Buffer }[]) {
  // Starts waiting before the tap, since the event could otherwise pass unnoticed. Awaiting it
  // here would block, as the tap hasn't happened yet.
  const chooser = phone.waitForEvent('filechooser')
  await button(phone, name).tap()
  await (await chooser).setFiles(files)
}

for (const { store, ServerMode, name } of stores) {
  test(`a photo, a document and a signature are uploaded to ${name}`, async ({ phone, demo }) => {
    demo.clinic.storage.ServerMode = ServerMode
    await start(phone, demo)

    await button(phone, '照片').tap()
    await phone.getByText('拍照').tap()
    await phone.locator('.camera-shutter').tap()
    await expect(phone.locator('img[alt]:not([alt=""])')).not.toHaveJSProperty('naturalWidth', 0)
    // Cuts off everything up to the 13 digits: '…/20270512/1810087204708_m.jpg' becomes '_m.jpg'.
    // One photo thus gives two files, the full size and a small copy.
    expect(stored(demo).map((path) => path.replace(/^.*\/\d{8}\/\d{13}/, '')).sort()).toEqual(['.jpg', '_m.jpg'])

    await choose(phone, '文档', [{ name: '报告.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') }])
    const document = await phone.request.get(await kept(phone, '报告.pdf').getAttribute('src') ?? '')
    expect(await document.text()).toBe('%PDF')

    await button(phone, '签名').tap()
    await expect(kept(phone, '签名')).toHaveJSProperty('naturalWidth', 1)
  })

  test(`a picture that doesn't reach ${name} stays visible until it is sent again or cancelled`, async ({ phone, demo }) => {
    demo.clinic.storage.ServerMode = ServerMode
    await start(phone, demo)
    demo.faults.unreachable(store)
    await choose(phone, '相册', [picture])
    const coming = phone.locator('.upload-tile')
    await expect(coming.getByText('上传失败！')).toBeVisible()
    // The picture is visible although nothing was uploaded, so the user can see what failed.
    await expect(coming.locator('img')).not.toHaveJSProperty('naturalWidth', 0)
    demo.faults.clear()
    await coming.getByText('点击重试').tap()
    await expect(kept(phone, 'a.png')).toBeVisible()
    await expect(coming).toHaveCount(0)
    expect(stored(demo)).toHaveLength(2)

    // The page opens although the store doesn't reply.
    demo.faults.hold(store)
    await choose(phone, '相册', [{ ...picture, name: 'b.png' }])
    await expect(coming.getByRole('progressbar')).toBeVisible()
    await button(phone, '取消上传').tap()
    await expect(coming).toHaveCount(0)
    await expect(kept(phone, 'b.png')).toHaveCount(0)
  })
}

test('a picture counts as failed if one of its sizes is refused', async ({ phone, demo }) => {
  demo.clinic.storage.ServerMode = 1
  await start(phone, demo)
  // Refuses a single request, with a normal HTTP reply that carries an error code. Later requests
  // reach the demo server, so the retry can succeed.
  await phone.route('**/clinic/file', (route) => route.fulfill({ json: { code: '002', msg: '存储空间不足' } }), { times: 1 })
  await choose(phone, '相册', [picture])
  await phone.getByText('存储空间不足').tap()
  await expect(kept(phone, 'a.png')).toBeVisible()
})

test("a document on the clinic's server is downloaded, so that its scripts can't run", async ({ phone, demo }) => {
  demo.clinic.storage.ServerMode = 1
  await start(phone, demo)
  await choose(phone, '文档', [{ name: '知情同意书.html', mimeType: 'text/html', buffer: Buffer.from('<script>') }])
  await expect(kept(phone, '知情同意书.html')).toBeAttached()
  const download = phone.waitForEvent('download')
  await button(phone, '打开').tap()
  // The blob address shows that the file comes from the page's own memory and not directly from
  // the server's address.
  expect([(await download).suggestedFilename(), (await download).url()]).toEqual(['知情同意书.html', expect.stringMatching(/^blob:/)])
  expect(phone.context().pages()).toHaveLength(1)

  await choose(phone, '文档', [picture])
  await expect(kept(phone, 'a.png')).toBeVisible()
  await button(phone, '打开').tap()
  // A picture opens inside the app even if it was chosen as a document, and at its full 512
  // pixels.
  await expect(phone.locator('.picture-room img')).toHaveJSProperty('naturalWidth', 512)
  // Behind transparent pictures.
  await expect(phone.locator('.picture-room img')).toHaveCSS('background-color', 'rgb(255, 255, 255)')
})

test("pictures are uploaded at the same time, and a file that isn't a picture is refused", async ({ phone, demo }) => {
  await start(phone, demo)
  const names = ['a.png', 'b.png', 'c.png']
  const answer = demo.faults.hold('oss')
  await choose(phone, '相册', names.map((name) => ({ ...picture, name })))
  await expect(phone.getByText('最多选择2张图片')).toBeVisible()
  // Both uploads are complete while the replies are held back. Had one waited for the other, there
  // would be only one such bar.
  await expect(phone.getByRole('progressbar').filter({ hasText: '100%' })).toHaveCount(2)
  answer()
  // The original is 512 pixels wide, so 400 means that the page shows a smaller copy.
  await expect(kept(phone, 'a.png')).toHaveJSProperty('naturalWidth', 400)
  await expect(kept(phone, 'b.png')).toHaveJSProperty('naturalWidth', 400)
  // Two pictures in two sizes each. The third picture was over the limit and left no file.
  expect(stored(demo)).toHaveLength(4)

  // Name and type still say PNG, so the refusal has to come from trying to open the content.
  await choose(phone, '相册', [{ ...picture, buffer: Buffer.from('GIF') }])
  await expect(phone.getByText('图片无法打开，请重新选择')).toBeVisible()
  await expect(phone.locator('.upload-tile')).toHaveCount(0)
})

test('cancelling the camera leads back to the page', async ({ phone, demo }) => {
  await start(phone, demo)
  await button(phone, '照片').tap()
  await button(phone, '取消').tap()
  await expect(phone.getByText('拍照')).toBeHidden()
  await button(phone, '照片').tap()
  await phone.getByText('拍照').tap()
  // Keeps a handle on the camera track itself, which can still be asked for its state after the
  // video element is gone.
  const track = await phone.waitForFunction(() => (document.querySelector('video')?.srcObject as MediaStream | null)?.getTracks()[0])
  await phone.locator('.camera').getByText('取消').tap()
  await expect(phone.getByText('用户取消操作')).toBeVisible()
  // The camera's light goes out.
  await expect.poll(() => track.evaluate((one) => one?.readyState)).toBe('ended')
})

test('the user can allow the camera after refusing it', async ({ phone, demo }) => {
  await start(phone, demo)
  await phone.evaluate(() => {
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  })
  await button(phone, '扫码').tap()
  await expect(phone.getByText(/「相机」权限/)).toBeVisible()
  // The refusing function was an own property that hid the browser's method. Deleting it brings
  // the method back, as if the user had given permission.
  await phone.evaluate(() => Reflect.deleteProperty(navigator.mediaDevices, 'getUserMedia'))
  await button(phone, '重试').tap()
  await expect(phone.locator('.scanner-frame')).toBeVisible()
})

test('a code can be typed if there is no camera', async ({ phone, demo }) => {
  // Set up before the app starts and again on any reload, so the camera is refused for the whole
  // test.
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

test('a picture can be enlarged up to its original size', async ({ phone, demo }) => {
  const picture = (width: number) => `data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="900"/>`
  await start(phone, demo, { pictures: [picture(1500), picture(3000)] })
  await button(phone, '预览').tap()
  const shown = phone.locator('.picture-room img')
  const width = () => shown.evaluate((image) => Math.round(image.getBoundingClientRect().width))
  await expect.poll(width).toBe(390)
  await button(phone, '-').tap()
  await expect(phone.getByText('不能再小了')).toBeVisible()
  // From 390 to the original 1500 there are three equal steps of 370: (1500 - 390) / 3.
  for (const next of [760, 1130, 1500]) {
    await button(phone, '+').tap()
    await expect.poll(width).toBe(next)
  }
  await button(phone, '+').tap()
  await expect(phone.getByText('已到原始尺寸不能再大了')).toBeVisible()
  await button(phone, '查看原图').tap()
  await expect(button(phone, '查看默认图')).toBeVisible()
  // Going back closes the preview and leaves the page beneath it open.
  await phone.goBack()
  await expect(shown).toBeHidden()
  await expect(button(phone, '预览')).toBeVisible()
})
