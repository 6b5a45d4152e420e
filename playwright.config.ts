import './scripts/page-types.ts'
import { rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { defineConfig } from '@playwright/test'
import { findBrowser, whatToInstall } from './scripts/browser.mjs'
// Turns the clock of each process that journeys run in, for the demonstration clinic as for the journeys themselves.
import './scripts/day.mjs'

const executablePath = findBrowser()
if (!executablePath) throw new Error(whatToInstall)

// A folder for each run, so that two can go at the same time. It stays where there are failures to look at.
if (!process.env.JOURNEYS_FOLDER) {
  const folder = process.env.JOURNEYS_FOLDER = join(tmpdir(), `journeys-${process.pid}`)
  process.on('exit', (code) => code || rmSync(folder, { recursive: true, force: true }))
}

/** They take long, and by their names they would begin last: everything else would be done, and wait for them. */
const long = /\/(stock|stock-issues|videos|visits|whole-day)\.spec\.ts$/

export default defineConfig({
  testDir: 'journeys',
  projects: [{ name: 'long', testMatch: long }, { name: 'others', testIgnore: long }],
  globalSetup: './journeys/support/build.ts',
  outputDir: join(process.env.JOURNEYS_FOLDER, 'failures'),
  preserveOutput: 'failures-only',
  fullyParallel: true,
  workers: '100%',
  forbidOnly: Boolean(process.env.CI),
  // Where nobody watches, a journey that the machine disturbed gets a second try; the report calls it flaky.
  retries: process.env.CI ? 1 : 0,
  reporter: 'list',
  timeout: 60_000,
  expect: { timeout: 10_000 },
  use: {
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 1,
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    serviceWorkers: 'block',
    // Windows and pickers stand there at once: see `moving` in journeys/support/test.ts.
    contextOptions: { reducedMotion: 'reduce' },
    screenshot: 'only-on-failure',
    launchOptions: {
      executablePath,
      args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
    },
  },
})
