import type { Page } from '@playwright/test'
import { button } from './sign-in'

/** The page on top: those below keep their state, and their texts. */
export const top = (phone: Page) => phone.locator('.window:is(.shown, .entering)').last()
export const row = (phone: Page, name: string | RegExp) => top(phone).locator('.list-row', { hasText: name })
export const field = (phone: Page, label: string) => top(phone).locator('.van-cell', { hasText: label })

export async function openTile(phone: Page, name: string, tab = '设置') {
  await button(phone, tab).tap()
  await button(phone, name).tap()
}
