import { mkdtempSync, rmSync } from 'node:fs'
import { availableParallelism, loadavg, tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { gzipSync } from 'node:zlib'
import { chromium, type Page } from '@playwright/test'
import { build } from 'vite'
import { startDemo } from '../../demo'
import { enterByHand } from '../../journeys/support/sign-in'
import { findBrowser, whatToInstall } from '../browser.mjs'
import type { Bench } from './app'
import { workOfFrames } from './frames'
import { milestones, pages, reachStart } from './what'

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

  console.log('\nFirst visit, on a processor four times slower, 150 ms there and back, 1.6 Mbit/s')
  const visits = []
  for (let visit = 0; visit < 7; visit++) visits.push(await firstVisit())
  report('until the start page shows', median(visits.map(({ time }) => time)), '< 1200 ms')
  report('files for it', String(median(visits.map(({ files }) => files))), '< 12')

  const phone = await newPhone()
  await enterByHand(phone, demo)
  await phone.goto('/bench/')
  await phone.locator('html[data-ready]').waitFor()
  console.log('\nOn this processor')
  await times(phone)
  console.log('\nOn one four times slower')
  await slowDown(phone)
  await times(phone, true)
} finally {
  await browser.close()
  await demo.close()
  rmSync(appDir, { recursive: true })
}

async function times(phone: Page, isSlow = false) {
  const within = (aim?: number) => (isSlow && aim ? `< ${aim} ms` : undefined)
  for (const { what, aim, flung, typed, ...page } of pages) {
    report(`open ${what}`, median(await phone.evaluate((options) => bench.openings(options, 11), page)), within(aim))
    // Work is counted, and not time: a slower processor takes so many times as long for it.
    if (flung && !isSlow) {
      const fling = () => phone.evaluate(([options, flung]) => bench.scrolling(options, 101, flung), [page, flung] as const)
      const runs: number[][] = []
      // Now and then the browser clears its memory, which takes longer than a frame.
      for (let run = 0; run < 5; run++) runs.push(await workOfFrames(phone, fling))
      const slowest = Math.min(...runs.map((frames) => Math.max(...frames)))
      report('  fling it, each frame', median(runs.flat()))
      report('  the slowest of 100, in the best run', slowest)
      report('  the same, four times slower', 4 * slowest, '< 16 ms')
    }
    if (typed) report('  type in it, each letter', median(await phone.evaluate(([options, typed]) => bench.typing(options, typed), [page, typed] as const)))
  }
}

async function slowDown(phone: Page) {
  const devtools = await phone.context().newCDPSession(phone)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  return devtools
}

async function firstVisit() {
  const phone = await newPhone()
  const devtools = await slowDown(phone)
  await devtools.send('Network.emulateNetworkConditions', { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 200_000 })
  let files = 0
  phone.on('requestfinished', () => files++)
  await reachStart(phone)
  const visit = { files, time: await phone.evaluate(() => performance.now()) }
  await phone.context().close()
  return visit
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
