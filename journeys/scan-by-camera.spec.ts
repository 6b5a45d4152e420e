/*
 * Plays a generated film of a bar code to the browser as its camera, and checks that a tap on 扫码
 * shows the code and hides the video.
 */
import { writeFileSync } from 'node:fs'
import type { LaunchOptions } from '@playwright/test'
import { barcodeFilm } from './support/barcode'
import { button } from './support/sign-in'
import { expect, test as base } from './support/test'

/** Simulates a camera that points at a product. */
const test = base.extend<object, { launchOptions: LaunchOptions }>({
  launchOptions: [async ({ launchOptions }, use, { workerIndex }) => {
    // The worker index keeps parallel workers from writing to the same film.
    const film = `${process.env.JOURNEYS_FOLDER}/product-${workerIndex}.y4m`
    // The film has to exist before the browser is launched with its path.
    writeFileSync(film, barcodeFilm('6901234567892'))
    await use({ ...launchOptions, args: [...launchOptions.args!, `--use-file-for-fake-video-capture=${film}`] })
  }, { scope: 'worker' }],
})

test('the camera reads a code as soon as it sees one', async ({ phone, demo }) => {
  const first = { url: 'journeys/pages/phone', extras: { user: demo.signIns[0] } }
  await phone.addInitScript((page) => sessionStorage.setItem('first-page', page), JSON.stringify(first))
  await phone.goto('/')
  await button(phone, '扫码').tap()
  await expect(phone.locator('output')).toHaveText('6901234567892')
  await expect(phone.locator('video')).toBeHidden()
})
