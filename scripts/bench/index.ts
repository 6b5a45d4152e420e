import { mkdtempSync, rmSync } from 'node:fs'
import { availableParallelism, loadavg, tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { gzipSync } from 'node:zlib'
import { chromium, type Page } from '@playwright/test'
import { build } from 'vite'
import { startDemo, type Demo } from '../../demo'
import { findBrowser, whatToInstall } from '../browser.mjs'
import type { Bench } from './app'
import { milestones, pages } from './what'

declare const bench: Bench

const executablePath = findBrowser()
if (!executablePath) throw new Error(whatToInstall)

if (loadavg()[0]! > availableParallelism() / 2) console.log('This machine is busy with other things: the times will come out too long.')

const folder = mkdtempSync(join(tmpdir(), 'bench-'))
const browser = await chromium.launch({ executablePath })
try {
  await bytes()
  await times()
} finally {
  await browser.close()
  rmSync(folder, { recursive: true })
}

async function bytes() {
  const demo = await serve('app', {})
  console.log('\nScript and styles that reach the phone, gzipped')
  for (const { name, aim, reach } of milestones) {
    const phone = await newPhone(demo)
    const sizes: Promise<number>[] = []
    phone.on('response', (reply) => {
      if (['script', 'stylesheet'].includes(reply.request().resourceType())) sizes.push(reply.body().then((body) => gzipSync(body).length))
    })
    const reached = await reach(phone).then(() => true, () => false)
    const total = (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0)
    report(`until ${name}`, reached ? `${(total / 1000).toFixed(1)} kB` : 'not reached', aim)
    await phone.context().close()
  }
  await demo.close()
}

async function times() {
  const demo = await serve('bench', { root: resolve('scripts/bench'), publicDir: resolve('public'), configFile: resolve('vite.config.ts') })
  for (const slower of [1, 4]) {
    console.log(slower === 1 ? '\nNormal processor' : `\nProcessor slowed ${slower} times`)
    const phone = await newPhone(demo)
    await phone.goto('/')
    await phone.locator('html[data-ready]').waitFor()
    const devtools = await phone.context().newCDPSession(phone)
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: slower })

    for (const page of pages) {
      const times = await phone.evaluate((options) => bench.openings(options, 21), page)
      report(`open ${page.url}`, median(times), slower === 1 ? '< 16 ms' : '< 50 ms')
    }

    await phone.evaluate((options) => bench.show(options).then(() => {}), { url: 'app/pages/rows' })
    const frames = await phone.evaluate(() => bench.scrolling('rows', 100))
    report('a frame while 2,000 rows scroll', median(frames))
    report('the slowest of 100 such frames', Math.max(...frames))

    await phone.evaluate((options) => bench.show(options).then(() => {}), { url: 'app/pages/form' })
    report('a letter in a form of 40 fields', median(await phone.evaluate(() => bench.typing('field20', 'what a nurse types on her way'))))
    await phone.context().close()
  }
  await demo.close()
}

async function serve(name: string, options: Parameters<typeof build>[0]): Promise<Demo> {
  const appDir = join(folder, name)
  await build({ logLevel: 'warn', ...options, build: { outDir: appDir, emptyOutDir: true } })
  return startDemo({ appDir })
}

function newPhone(demo: Demo): Promise<Page> {
  return browser.newPage({
    baseURL: demo.url, viewport: { width: 390, height: 844 }, deviceScaleFactor: 2,
    isMobile: true, hasTouch: true, locale: 'zh-CN', serviceWorkers: 'block',
  })
}

function median(times: number[]) {
  return times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)]!
}

function report(what: string, value: number | string, aim?: string) {
  const text = typeof value === 'number' ? `${value.toFixed(1)} ms` : value
  console.log(`  ${what.padEnd(38)}${text.padStart(12)}${aim ? `   aim ${aim}` : ''}`)
}
