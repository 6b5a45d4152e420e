import type { Page } from '@playwright/test'
import type { Demo } from '../../demo'
import type { OpenOptions } from '../../platform/windows'
import { button, enterByHand } from './sign-in'
import { expect } from './test'

/** Starts the app on one page. Who is signed in stays so. */
export async function startOn(phone: Page, url: string, extras: object = {}): Promise<void> {
  await phone.evaluate((first) => sessionStorage.setItem('first-page', first), JSON.stringify({ url, extras }))
  await phone.reload()
}

/** `enterAs` and `startOn` in one, for half the work: the main frame doesn't open on the way. */
export async function enterOn(phone: Page, demo: Demo, url: string, extras: object = {}, LoginName = 'admin'): Promise<void> {
  const byHand = button(phone, '正式使用')
  await phone.goto(`/#${new URLSearchParams({ clinic: demo.systemName, LoginName, first: JSON.stringify({ url, extras }) })}`)
  await expect(phone.locator(`[data-page="${url}"]:not(.loading)`).or(byHand)).toBeAttached()
  // The app as it is delivered has no short way.
  if (!await byHand.isVisible()) return
  await enterByHand(phone, demo, LoginName)
  await startOn(phone, url, extras)
}

/** Opens a page from one that keeps what it hears from it. With a clinic the user signs in first. */
export async function openPage(phone: Page, options: OpenOptions, demo?: Demo, LoginName?: string): Promise<{ heard: () => Promise<unknown[]> }> {
  const opener = 'journeys/pages/opener'
  await (demo ? enterOn(phone, demo, opener, options, LoginName) : startOn(phone, opener, options))
  await button(phone, '打开页面').tap()
  return { heard: async () => JSON.parse((await phone.locator('output').first().textContent())!) }
}
