import { startOn } from './support/opener'
import { expect, test } from './support/test'

// Uses `page`, because `phone` fails the test on every error.
test('a page that fails while it opens is replaced by the error page', async ({ page }) => {
  await page.goto('/')
  await startOn(page, 'journeys/pages/broken')
  await expect(page.getByText('这页还没做')).toBeVisible()
  await expect(page.getByText('遇到错误')).toHaveCount(0)
})
