/*
 * Adds the app's icon as a picture through the file chooser, under a name given by the journey.
 */
import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { press } from './screens'

const buffer = readFileSync('public/icons/icon-512.png')

export async function addPicture(phone: Page, name: string): Promise<void> {
  await press(phone, '录入/拍摄图片')
  // Waiting starts before the tap, or the event could be missed.
  const chooser = phone.waitForEvent('filechooser')
  await phone.getByText('从相册中选').tap()
  await (await chooser).setFiles({ name, mimeType: 'image/png', buffer })
}
