/*
 * Opens the app in two tabs of one browser context, which share localStorage. The second tab is
 * never touched or reloaded after its start, so what it shows later must come from changes made in
 * the first.
 */
import { top } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test } from './support/test'

test("a browser tab follows when the user changes the organisation in another one, or clears the browser's data", async ({ phone, demo, context }) => {
  await enterAs(phone, demo)
  const other = await context.newPage()
  await other.goto('/')
  await expect(button(other, '安和口腔总院')).toBeVisible()
  await button(phone, '安和口腔总院').tap()
  await top(phone).getByText('安和口腔滨江分院').tap()
  await button(phone, '确认').tap()
  await expect(button(phone, '安和口腔滨江分院').first()).toBeVisible()
  await expect(button(other, '安和口腔滨江分院')).toBeVisible()
  await phone.evaluate(() => localStorage.clear())
  await expect(button(other, '正式使用')).toBeVisible()
})
