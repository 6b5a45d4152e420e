/*
 * Checks what the user sees when a page can't be opened, either because it fails while opening or
 * because its script is gone after an update.
 */
import { installNewerBuild } from './support/newer-build'
import { startOn } from './support/opener'
import { press } from './support/screens'
import { button } from './support/sign-in'
import { expect, test } from './support/test'

// Uses `page`, because `phone` fails the test on every error.
test('a page that fails while it opens is replaced by the error page', async ({ page }) => {
  await page.goto('/')
  await startOn(page, 'journeys/pages/broken')
  await expect(page.getByText('这页还没做')).toBeVisible()
  await expect(page.getByText('遇到错误')).toHaveCount(0)
})

test('if an update has removed a page that is still to be opened, the user restarts the app', async ({ phone }) => {
  await phone.goto('/')
  await expect(button(phone, '正式使用')).toBeVisible()
  const removed = '**/assets/*'
  await phone.route(removed, (route) => route.fulfill({ status: 404 }))
  await button(phone, '试用体验').tap()
  await expect(phone.getByText('遇到错误')).toBeVisible()
  // The scripts already give 404 before this step, which alone leads to the general error. Only
  // with a newer build may the app ask for a restart.
  await installNewerBuild(phone)
  await button(phone, '试用体验').tap()
  await expect(phone.getByText('APP已更新')).toBeVisible()
  // The restart loads the scripts again, so they must be available first.
  await phone.unroute(removed)
  await press(phone, '重新打开')
  await expect(button(phone, '试用体验')).toBeVisible()
})
