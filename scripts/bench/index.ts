/*
 * Builds the app and the bench pages into one temporary folder, serves them through the
 * demonstration server and drives Chromium through them. Sizes and first visits use a new phone
 * each time, so nothing is cached, while work is measured on a single phone that stays signed in.
 * Figures are printed beside their aims but not compared with them, so a slow result changes
 * nothing but the text.
 */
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
import { milestones, pages, reachStart } from './what'
import { slower, timeToShow, workOf } from './work'

/**
 * Exists only in the page. Callbacks given to `phone.evaluate` run there, so they receive outside
 * values as their one argument.
 */
declare const bench: Bench

const executablePath = findBrowser()
if (!executablePath) throw new Error(whatToInstall)
console.log(`\nWork is what a page's thread spends on a processor ${slower} times slower than this one, the least of several runs.`)
if (loadavg()[0]! > availableParallelism() / 2) console.log('This machine is busy: the first visit comes out too long, and work somewhat too large.')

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
    // Must listen before `reach` loads the page, or the first files are not counted.
    const size = weigh(phone)
    await reach(phone, demo)
    report(`until ${until}`, `${(await size() / 1000).toFixed(1)} kB`, aim)
    await phone.context().close()
  }

  console.log('\nFirst visit, 150 ms there and back, 1.6 Mbit/s: the wait for the line and the work')
  const visits = []
  for (let visit = 0; visit < 7; visit++) visits.push(await firstVisit())
  report('until the start page shows', Math.min(...visits.map(({ time }) => time)), '< 1200 ms')
  report('files for it', String(visits[0]!.files), '< 12')

  const phone = await newPhone()
  await enterByHand(phone, demo)
  await phone.goto('/bench/')
  await phone.locator('html[data-ready]').waitFor()
  console.log('\nWork')
  for (const { what, aim, flung, typed, ...page } of pages) {
    // Each of the 11 openings gives one figure for the same work, so their minimum is enough.
    // `page` holds what is left for `open` after the bench's own fields are taken out.
    report(`open ${what}`, Math.min(...await workOf(phone, () => phone.evaluate((options) => bench.openings(options, 11), page))), aim ? `< ${aim} ms` : undefined)
    if (flung) {
      const frames = await workOfEach(phone, () => phone.evaluate(([options, flung]) => bench.scrolling(options, 100, flung), [page, flung] as const))
      report('  fling it, each frame', median(frames))
      report('  the slowest of 100', Math.max(...frames), '< 16 ms')
    }
    if (typed) report('  type in it, each letter', median(await workOfEach(phone, () => phone.evaluate(([options, typed]) => bench.typing(options, typed), [page, typed] as const))))
  }
} finally {
  await browser.close()
  await demo.close()
  // Goes last, because the server uses this folder until it is closed.
  rmSync(appDir, { recursive: true })
}

/** The work per frame or letter: the minimum of several runs, because garbage collection disturbs some. */
async function workOfEach(phone: Page, action: () => Promise<void>) {
  const runs: number[][] = []
  for (let run = 0; run < 7; run++) runs.push(await workOf(phone, action))
  // Compares the same frame or letter across runs: [5, 9] and [7, 6] give [5, 6]. Every run must
  // therefore yield as many figures as the first.
  return runs[0]!.map((_work, at) => Math.min(...runs.map((run) => run[at]!)))
}

async function firstVisit() {
  const phone = await newPhone()
  const devtools = await phone.context().newCDPSession(phone)
  // Throughput is in bytes per second: 200,000 × 8 is 1.6 Mbit/s.
  await devtools.send('Network.emulateNetworkConditions', { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 200_000 })
  let files = 0
  phone.on('requestfinished', () => files++)
  const time = await timeToShow(phone, () => reachStart(phone))
  await phone.context().close()
  return { files, time }
}

function newPhone(): Promise<Page> {
  // `browser.newPage` gives each page its own context, with separate storage and cache. Closing
  // that context also ends the page.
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
    // Compresses the decoded body here, so the size doesn't depend on how the server sent it.
    sizes.push(request.response().then((reply) => reply!.body()).then((body) => gzipSync(body).length))
  })
  // Call it before the context closes, because bodies still being read come from the page.
  return async () => (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0)
}

function median(times: number[]) {
  // With an even count this is the upper of the middle two: index 50 of 100.
  return times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)]!
}

function report(what: string, value: number | string, aim?: string) {
  const text = typeof value === 'number' ? `${value.toFixed(1)} ms` : value
  console.log(`  ${what.padEnd(38)}${text.padStart(10)}${aim ? `   aim ${aim}` : ''}`)
}
