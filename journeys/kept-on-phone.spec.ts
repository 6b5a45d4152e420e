/*
 * Checks what the service worker stores on the phone: the app's files, but not the server's
 * replies. `isKept` waits for a number of caches, one for each build, before a test cuts the
 * connection or reloads. `startLine` puts a web server in front of the demo that can answer
 * wrongly or only in part, so updates and broken downloads can be played through.
 */
import { cp, readFile, writeFile } from 'node:fs/promises'
import { createServer, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { startDemo } from '../demo'
import { button } from './support/sign-in'
import { expect, test } from './support/test'

// These tests depend on the worker, so it has to be allowed explicitly.
test.use({ serviceWorkers: 'allow' })
test.slow()

/** Waits until the app has stored its files on the phone, which it does after the first page. */
const isKept = (phone: Page, builds = 1) => expect.poll(() => phone.evaluate(async () => {
  const registration = await navigator.serviceWorker.getRegistration()
  // The worker must control this page, and no newer one may still be installing, or the number of
  // caches could yet change.
  const isReady = navigator.serviceWorker.controller?.state === 'activated' && !registration?.installing
  return isReady ? (await caches.keys()).length : 0
}), { timeout: 60_000 }).toBe(builds)

test("the app starts without a network, and stores none of the server's replies", async ({ phone, demo }) => {
  await phone.goto('/')
  await isKept(phone)
  await phone.reload()
  // The server answers while it runs, so the failure after its end shows that replies aren't
  // stored.
  expect(await phone.evaluate(() => fetch('clinic/Login', { method: 'POST' }).then((reply) => reply.ok))).toBe(true)
  await demo.close()

  await button(phone, '正式使用').tap()
  await expect(button(phone, '进入系统')).toBeVisible()
  await phone.reload()
  await expect(button(phone, '正式使用')).toBeVisible()
  expect(await phone.evaluate(() => fetch('clinic/GetAuth').then(() => 'kept', () => 'gone'))).toBe('gone')
})

/**
 * A web server that returns the start page in place of missing files. `stops`: paths whose replies break off after the first
 * bytes.
 */
async function startLine(to: string, stops: (url: string) => boolean = () => false) {
  const answerTo = async (url: string, reply: ServerResponse) => {
    const found = await fetch(to + url)
    // A missing file gets the start page with status 200, so the status alone doesn't reveal that
    // it is missing.
    const answer = found.ok ? found : await fetch(to)
    const body = Buffer.from(await answer.arrayBuffer())
    reply.writeHead(200, {
      'Content-Type': answer.headers.get('Content-Type') ?? '',
      'Cache-Control': url.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'no-cache',
    })
    // The reply is never ended, so the phone keeps waiting for the rest.
    if (stops(url)) reply.write(body.subarray(0, 100))
    else reply.end(body)
  }
  const line = createServer(({ url = '' }, reply) => void answerTo(url, reply)).listen(0)
  return {
    address: `http://localhost:${(line.address() as AddressInfo).port}`,
    close() {
      // Unfinished replies hold their connections open, and `close` alone would wait for them.
      line.closeAllConnections()
      line.close()
    },
  }
}

test("a newer build doesn't run before the web server has all its files", async ({ phone }, testInfo) => {
  const appDir = testInfo.outputPath('app')
  // The test edits these files, so it works on a copy.
  await cp(process.env.APP_DIR!, appDir, { recursive: true })
  const change = async (file: string, from: string | RegExp, to: string) =>
    writeFile(join(appDir, file), (await readFile(join(appDir, file), 'utf8')).replaceAll(from, to))
  const demo = await startDemo({ appDir })
  const line = await startLine(demo.url)
  await phone.goto(line.address)
  await isKept(phone)

  // During maintenance every address shows the same page.
  const page = await readFile(join(appDir, 'index.html'))
  await writeFile(join(appDir, 'index.html'), '<!doctype html><title>维护中</title>')
  // Browsers install a worker again only if its script has changed, and one more line break is
  // enough.
  await change('sw.js', /$/g, '\n')
  const maintained = phone.context().waitForEvent('response', async (response) => (await response.text()).includes('维护中'))
  await phone.reload()
  await maintained
  await isKept(phone)
  await writeFile(join(appDir, 'index.html'), page)

  const [entry = ''] = (await readFile(join(appDir, 'index.html'), 'utf8')).match(/assets\/index-[^"]+\.js/) ?? []
  await change('index.html', /<title>.*<\/title>/g, '<title>新版</title>')
  await change('index.html', entry, 'assets/newer.js')
  await change('sw.js', entry, 'assets/newer.js')
  // The entry script is announced but not there yet, so this response is really the start page.
  const asked = phone.context().waitForEvent('response', (response) => response.url().endsWith('newer.js'))
  await phone.reload()
  await expect(button(phone, '正式使用')).toBeVisible()
  await asked
  await expect(phone).toHaveTitle('诊所')
  await isKept(phone)

  await cp(join(appDir, entry), join(appDir, 'assets/newer.js'))
  await phone.reload()
  // The complete build is now stored beside the old one, which makes two caches.
  await isKept(phone, 2)
  line.close()
  await demo.close()
  await phone.reload()
  await expect(phone).toHaveTitle('新版')
  await expect(button(phone, '正式使用')).toBeVisible()
})

test('the app starts with its stored settings if their download breaks off', async ({ phone, demo }) => {
  let isWeak = false
  // `isWeak` is read at each request, so the first visit still stores complete settings.
  const line = await startLine(demo.url, (url) => isWeak && url === '/settings.json')
  await phone.goto(line.address)
  await isKept(phone)
  isWeak = true
  await phone.reload()
  await button(phone, '正式使用').tap()
  await expect(button(phone, '进入系统')).toBeVisible()
  line.close()
})
