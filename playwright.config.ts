import { rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { defineConfig } from '@playwright/test'
import './scripts/page-types.ts'
import { findBrowser, whatToInstall } from './scripts/browser.mjs'
// Sets the clock of every process that runs journeys.
import './scripts/day.mjs'

const executablePath = findBrowser()
if (!executablePath) throw new Error(whatToInstall)

// A folder per run, so that several can run at once. It is kept if a journey fails.
if (!process.env.JOURNEYS_FOLDER) {
  const folder = process.env.JOURNEYS_FOLDER = join(tmpdir(), `journeys-${process.pid}`)
  process.on('exit', (code) => code || rmSync(folder, { recursive: true, force: true }))
}

/** Long journeys run first, so that they don't extend the run at its end. */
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
  // Repeats a failed journey once in CI. If it then passes, the report lists it as flaky.
  retries: process.env.CI ? 1 : 0,
  reporter: 'list',
  timeout: 60_000,
  expect: { timeout: 10_000 },
  use: {
    actionTimeout: 20_000,
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 1,
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    serviceWorkers: 'block',
    // Switches off animations: see `moving` in journeys/support/test.ts.
    contextOptions: { reducedMotion: 'reduce' },
    screenshot: 'only-on-failure',
    launchOptions: {
      executablePath,
      args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
    },
  },
})
