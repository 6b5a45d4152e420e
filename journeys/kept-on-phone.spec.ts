import { cp, readFile, writeFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { startDemo } from '../demo'
import { button } from './support/sign-in'
import { expect, test } from './support/test'

test.use({ serviceWorkers: 'allow' })
test.slow()

/** The app fetches its files in the background, once the first page is there. */
const isKept = (phone: Page, builds = 1) => expect.poll(() => phone.evaluate(async () => {
  const registration = await navigator.serviceWorker.getRegistration()
  const isSettled = navigator.serviceWorker.controller?.state === 'activated' && !registration?.installing
  return isSettled ? (await caches.keys()).length : 0
}), { timeout: 60_000 }).toBe(builds)

test('the app starts and opens its pages without a network, and keeps nothing of the server', async ({ phone, demo }) => {
  await phone.goto('/')
  await isKept(phone)
  await phone.reload()
  expect(await phone.evaluate(() => fetch('clinic/Login', { method: 'POST' }).then((reply) => reply.ok))).toBe(true)
  await demo.close()

  await button(phone, '正式使用').tap()
  await expect(button(phone, '进入系统')).toBeVisible()
  await phone.reload()
  await expect(button(phone, '正式使用')).toBeVisible()
  expect(await phone.evaluate(() => fetch('clinic/GetAuth').then(() => 'kept', () => 'gone'))).toBe('gone')
})

test('a newer build runs at the next start, and is the one that is kept', async ({ phone }, testInfo) => {
  const appDir = testInfo.outputPath('app')
  await cp(process.env.APP_DIR!, appDir, { recursive: true })
  const change = async (file: string, from: string | RegExp, to: string) =>
    writeFile(join(appDir, file), (await readFile(join(appDir, file), 'utf8')).replace(from, to))
  const demo = await startDemo({ appDir })
  await phone.goto(demo.url)
  await isKept(phone)

  await change('index.html', /<title>.*<\/title>/, '<title>新版</title>')
  await change('sw.js', /^/, '// newer\n')
  await phone.reload()
  await expect(phone).toHaveTitle('新版')
  await isKept(phone, 2)
  await demo.close()
  await phone.reload()
  await expect(phone).toHaveTitle('新版')
  await expect(button(phone, '正式使用')).toBeVisible()
})

test('a start whose answer stops halfway runs from what is kept', async ({ phone, demo }) => {
  let stops = false
  const line = createServer(async ({ url }, reply) => {
    const answer = await fetch(demo.url + url)
    const body = Buffer.from(await answer.arrayBuffer())
    reply.writeHead(answer.status, { 'Content-Type': answer.headers.get('Content-Type') ?? '' })
    if (stops && url === '/') reply.write(body.subarray(0, 100))
    else reply.end(body)
  }).listen(0)
  await phone.goto(`http://localhost:${(line.address() as AddressInfo).port}`)
  await isKept(phone)
  stops = true
  await phone.reload({ waitUntil: 'commit' })
  await expect(button(phone, '正式使用')).toBeVisible()
  line.closeAllConnections()
  line.close()
})
