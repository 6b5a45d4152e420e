import { mkdtempSync, rmSync } from 'node:fs'
import { availableParallelism, loadavg, tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { gzipSync } from 'node:zlib'
import { chromium, type Page } from '@playwright/test'
import { build } from 'vite'
import { startDemo } from '../../demo'
import { enterAs } from '../../journeys/support/sign-in'
import { findBrowser, whatToInstall } from '../browser.mjs'
import type { Bench } from './app'
import { appointments, form, milestones, pages, rows } from './what'

declare const bench: Bench

const executablePath = findBrowser()
if (!executablePath) throw new Error(whatToInstall)
if (loadavg()[0]! > availableParallelism() / 2) console.log('\nThis machine is busy: the times come out too long.')

const appDir = mkdtempSync(join(tmpdir(), 'bench-'))
await build({ logLevel: 'error', build: { outDir: appDir } })
await build({
  logLevel: 'error',
  root: resolve('scripts/bench'),
  publicDir: resolve('public'),
  configFile: resolve('vite.config.ts'),
  build: { outDir: join(appDir, 'bench') },
})
const demo = await startDemo({ appDir })
const browser = await chromium.launch({ executablePath })
try {
  console.log('\nScripts and styles that reach the phone, gzipped')
  for (const { until, aim, reach } of milestones) {
    const phone = await newPhone()
    const size = weigh(phone)
    await reach(phone, demo)
    report(`until ${until}`, `${(await size() / 1000).toFixed(1)} kB`, aim)
    await phone.context().close()
  }

  const phone = await newPhone()
  await enterAs(phone, demo)
  await phone.goto('/bench/')
  await phone.locator('html[data-ready]').waitFor()
  const devtools = await phone.context().newCDPSession(phone)
  console.log('\nOn this processor')
  await times(phone, '< 16 ms')
  console.log('\nOn one four times slower')
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await times(phone, '< 50 ms')
} finally {
  await browser.close()
  await demo.close()
  rmSync(appDir, { recursive: true })
}

async function times(phone: Page, aim: string) {
  for (const { what, ...page } of pages) {
    report(`open ${what}`, median(await phone.evaluate((options) => bench.openings(options, 21), page)), aim)
  }
  report('open a list of 2,000 rows', median(await phone.evaluate((options) => bench.openings(options, 11), rows)))
  const frames = await phone.evaluate((options) => bench.scrolling(options, 100), rows)
  report('scroll it, each frame', median(frames))
  report('scroll it, the slowest of 100 frames', Math.max(...frames))
  report('open a day of 300 appointments', median(await phone.evaluate((options) => bench.openings(options, 11), appointments)), '< 150 ms')
  const across = await phone.evaluate((options) => bench.scrolling(options, 100, '.day-grid'), appointments)
  report('scroll it, the slowest of 100 frames', Math.max(...across), '< 16 ms')
  report('open a form of 40 fields', median(await phone.evaluate((options) => bench.openings(options, 11), form)))
  report('type in it, each letter', median(await phone.evaluate((options) => bench.typing(options, 'what a nurse types on her way'), form)))
}

function newPhone(): Promise<Page> {
  return browser.newPage({
    baseURL: demo.url,
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    serviceWorkers: 'block',
  })
}

function weigh(phone: Page) {
  const sizes: Promise<number>[] = []
  phone.on('requestfinished', async (request) => {
    if (!['script', 'stylesheet'].includes(request.resourceType())) return
    sizes.push(request.response().then((reply) => reply!.body()).then((body) => gzipSync(body).length))
  })
  return async () => (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0)
}

function median(times: number[]) {
  return times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)]!
}

function report(what: string, value: number | string, aim?: string) {
  const text = typeof value === 'number' ? `${value.toFixed(1)} ms` : value
  console.log(`  ${what.padEnd(38)}${text.padStart(10)}${aim ? `   aim ${aim}` : ''}`)
}
