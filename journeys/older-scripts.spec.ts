/*
 * Walks through one test page that calls the functions of the older scripts, and checks what the
 * user sees of them: output, list, pictures, dialogs, a note and a panel. The steps share the page
 * and build on each other, so their order matters; the retry, for instance, raises the number in
 * the output from 0 to 1.
 */
import { enterOn } from './support/opener'
import { onTop, press, top } from './support/screens'
import { expect, test } from './support/test'

test('the functions of the older scripts still work on a page', async ({ phone, demo }) => {
  await enterOn(phone, demo, 'journeys/pages/older')
  const page = top(phone)
  await expect(page.locator('output')).toHaveText('true,false,false 0')
  await expect(onTop(phone, '删除会员')).toBeHidden()
  await expect(page.locator('#head')).toHaveCSS('height', '65px')
  await expect(page.locator('.navbar li')).toHaveText(['1234', '5'])

  await expect(page.locator('#refusal')).toHaveText('连接出错,点击重试')
  await page.locator('#failure').getByText('点击重试').tap()
  await expect(page.locator('output')).toHaveText('true,false,false 1')

  await expect.poll(() => page.locator('img').evaluate((picture: HTMLImageElement) => picture.naturalWidth)).toBe(512)
  await expect(page.locator('q')).toHaveText('data:image/jpeg;base64')
  await press(phone, '问一下')
  await expect(phone.getByRole('dialog').locator('img')).toBeVisible()
  await phone.getByRole('dialog').getByRole('button', { name: '关闭' }).tap()
  await expect(page.locator('q')).toHaveText('12,13')

  await phone.getByText('注', { exact: true }).tap()
  await page.locator('.kzsupbox').tap()
  // The tags are part of the expected text, so this passes only if the note is shown as text and
  // not rendered as markup.
  await expect(phone.getByText('<b>含税</b>')).toBeVisible()
  await phone.getByRole('button', { name: '×' }).tap()
  await expect(phone.getByText('注释说明')).toHaveCount(0)

  await expect(page.getByText('面板', { exact: true })).toBeHidden()
  await press(phone, '打开面板')
  await expect(page.getByText('面板', { exact: true })).toBeVisible()
  // Sends the click straight to the mask, whatever may lie over the point that a tap would hit.
  await page.locator('.kzmaskbox').dispatchEvent('click')
  await expect(page.getByText('面板', { exact: true })).toBeHidden()
})
