import type { Page } from '@playwright/test'
import type { OpenOptions } from '../../platform/windows'
import { button } from './sign-in'

/** Starts the app on one page. Who is signed in stays so. */
export async function startOn(phone: Page, url: string, extras: object = {}): Promise<void> {
  await phone.evaluate((first) => sessionStorage.setItem('first-page', first), JSON.stringify({ url, extras }))
  await phone.reload()
}

/** Opens a page from one that keeps what it hears from it. */
export async function openPage(phone: Page, options: OpenOptions): Promise<{ heard: () => Promise<unknown[]> }> {
  await startOn(phone, 'journeys/pages/opener', options)
  await button(phone, '打开页面').tap()
  return { heard: async () => JSON.parse((await phone.locator('output').first().textContent())!) }
}
