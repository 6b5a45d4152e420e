import type { Page } from '@playwright/test'
import type { PageAddress } from '../../core/page-types'
import type { OpenOptions } from '../../platform/windows'
import type { Demo } from '../../demo'
import { button, enterByHand } from './sign-in'
import { expect } from './test'

type Address = PageAddress | `journeys/pages/${string}`

/** Starts the app on a page. The user stays signed in. */
export async function startOn(phone: Page, url: Address, extras: object = {}): Promise<void> {
  await phone.evaluate((first) => sessionStorage.setItem('first-page', first), JSON.stringify({ url, extras }))
  await phone.reload()
}

/** Combines `enterAs` and `startOn`, which is faster because the main frame doesn't open. */
export async function enterOn(phone: Page, demo: Demo, url: Address, extras: object = {}, LoginName = 'admin'): Promise<void> {
  const byHand = button(phone, '正式使用')
  await phone.goto(`/#${new URLSearchParams({ clinic: demo.systemName, LoginName, first: JSON.stringify({ url, extras }) })}`)
  await expect(phone.locator(`[data-page="${url}"]:not(.loading)`).or(byHand)).toBeAttached()
  // Only the journeys' build supports this.
  if (!await byHand.isVisible()) return
  await enterByHand(phone, demo, LoginName)
  await startOn(phone, url, extras)
}

/** Opens a page from one that records its answers. With `demo` the user signs in first. */
export async function openPage(phone: Page, options: OpenOptions, demo?: Demo, LoginName?: string): Promise<{ heard: () => Promise<unknown[]> }> {
  const opener = 'journeys/pages/opener'
  await (demo ? enterOn(phone, demo, opener, options, LoginName) : startOn(phone, opener, options))
  await button(phone, '打开页面').tap()
  return { heard: async () => JSON.parse((await phone.locator('output').first().textContent())!) }
}
