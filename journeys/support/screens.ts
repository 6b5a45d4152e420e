import type { Locator, Page } from '@playwright/test'
import type { PageAddress } from '../../core/page-types'
import type { OperationName } from '../../records/catalogue'
import type { Demo } from '../../demo'
import { button, screen, wholeName } from './sign-in'
import { expect, untilIdle } from './test'

/** The page on top. Covered pages keep their content. */
export const top = (phone: Page) => screen(phone).locator('.window:is(.shown, .entering)').last()
/** All windows with this page, including covered ones. */
export const windowsOf = (phone: Page, address: PageAddress) => phone.locator(`[data-page="${address}"]`)
export const row = (phone: Page, name: string | RegExp) => top(phone).locator('.list-row', { hasText: name })
/** The tab that scrolls to a category of goods. */
export const category = (phone: Page, name: string) => top(phone).getByRole('tab', { name })
export const field = (phone: Page, label: string) => top(phone).locator('.van-cell', { hasText: label })

/** A button of the page on top. A text must match its complete name. */
export const onTop = (phone: Page, name: string | RegExp) => top(phone).getByRole('button', wholeName(name))
export const press = (phone: Page, name: string | RegExp) => onTop(phone, name).tap()
export const title = (phone: Page) => top(phone).locator('h1')
export const keyword = (phone: Page) => top(phone).getByRole('searchbox')
/** Selects an item of a picker. */
export const choose = (phone: Page, name: string) => phone.locator('.list-items').getByRole('button', { name, exact: true }).tap()

/** Selects a day via the calendar's years and months: `chooseDay(phone, '1990', '5月', '5月6日')`. */
export async function chooseDay(phone: Page, ...steps: string[]) {
  for (const name of steps) await phone.locator('.day-picker').getByRole('button', { name, exact: true }).tap()
}

/** Enters a text in the editor that a row opens. */
export async function write(phone: Page, place: Locator, text: string): Promise<void> {
  await place.tap()
  await top(phone).locator('.text-editor').getByRole('textbox').fill(text)
  await press(phone, '确定')
  await expect(place).toContainText(text)
}

/** Enters a short text in a form. */
export const enter = (phone: Page, label: string, text: string) => field(phone, label).getByRole('textbox').fill(text)

/** Answers the dialog with this title, which asks for a text or a number. */
export async function fillPrompt(phone: Page, question: string, text: string): Promise<void> {
  const dialog = phone.getByRole('dialog').filter({ hasText: question })
  await dialog.getByRole('textbox').fill(text)
  await dialog.getByRole('button', { name: '确定' }).tap()
  await expect(dialog).toHaveCount(0)
}

/** Resolves when the phone has loaded these parts of the app. Call it before they are requested. */
export const loadedParts = (phone: Page, ...names: string[]) => Promise.all(names.flatMap((name) => ['.js', '.css'].map((kind) =>
  phone.waitForEvent('requestfinished', (request) => request.url().includes(`/${name}-`) && request.url().endsWith(kind)))))

export async function pullDown(phone: Page) {
  const finger = await phone.context().newCDPSession(phone)
  for (const [type, ...touchPoints] of [['touchStart', 200], ['touchMove', 300], ['touchMove', 450], ['touchEnd']] as const) {
    await finger.send('Input.dispatchTouchEvent', { type, touchPoints: touchPoints.map((y) => ({ x: 200, y })) })
  }
}

export async function openTile(phone: Page, name: string, tab = '设置') {
  await button(phone, tab).tap()
  await button(phone, name).tap()
}

/** Moves the app to the background or back. */
export const setHidden = (phone: Page, hidden: boolean) => phone.evaluate((value) => {
  Object.defineProperty(document, 'hidden', { value, configurable: true })
  document.dispatchEvent(new Event('visibilitychange'))
}, hidden)

/** Leaves the app for two minutes. */
export async function beAway(phone: Page): Promise<void> {
  await setHidden(phone, true)
  await phone.clock.setFixedTime(await phone.evaluate(() => Date.now()) + 120_000)
  await setHidden(phone, false)
}

/** Leaves the app for two minutes and waits until the page has reloaded with this operation. */
export async function reloadLater(phone: Page, demo: Demo, operation: OperationName): Promise<void> {
  const reads = demo.sent(operation).length
  await beAway(phone)
  await expect.poll(() => demo.sent(operation).length).toBeGreaterThan(reads)
  await untilIdle(phone)
}

/** Expects that the list on top shows certain rows and omits others at the same moment. */
export async function expectRows(phone: Page, { shown, hidden }: { shown: string[]; hidden: string[] }): Promise<void> {
  const rows = top(phone).locator('.list-row').filter({ visible: true })
  await expect.poll(async () => {
    const texts = await rows.allTextContents()
    const isListed = (name: string) => texts.some((text) => text.includes(name))
    return { missing: shown.filter((name) => !isListed(name)), unwanted: hidden.filter(isListed) }
  }).toEqual({ missing: [], unwanted: [] })
}
