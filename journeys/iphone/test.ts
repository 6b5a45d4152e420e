/*
 * Gives each test an `iphone` with its own browser profile, closes it even after a failure, and
 * then fails on errors collected in the background.
 */
import { mkdirSync } from 'node:fs'
import { hasWebKit, whatWebKitNeeds } from '../../scripts/browser.mjs'
import { test as base } from '../support/test'
import { expect, Iphone } from './iphone'

export const test = base.extend<{ iphone: Iphone }>({
  iphone: async ({}, use, testInfo) => {
    test.skip(!hasWebKit(), whatWebKitNeeds)
    test.slow()
    const folder = testInfo.outputPath('iphone')
    mkdirSync(folder, { recursive: true })
    const iphone = await Iphone.open(folder)
    try {
      await use(iphone)
      // Must come before `close`, which ends the virtual screen.
      if (testInfo.errors.length) await iphone.screenshot(testInfo.outputPath('iphone.png'))
    } finally {
      await iphone.close()
    }
    expect(iphone.faults, 'errors on the iPhone').toEqual([])
  },
})

export { expect }
