import type { Page } from '@playwright/test'
import { enterAs, enterByHand, signInButton } from './support/sign-in'
import { expect, test } from './support/test'

/** The plain values in the phone's storage, and the names of the encrypted ones. */
const kept = (phone: Page) => phone.evaluate(() =>
  Object.fromEntries(Object.entries(localStorage).map(([name, text]) => [name, name.startsWith('vault:') ? 'secret' : name === 'loginTime' ? 'now' : text])))

test("the journeys' shortcut stores the same data on the phone as a sign-in by hand", async ({ phone, demo, browser, baseURL }) => {
  await enterAs(phone, demo, 'doctor')
  const other = await browser.newContext({ baseURL })
  const byHand = await other.newPage()
  await enterByHand(byHand, demo, 'doctor')
  await expect.poll(() => kept(phone)).toEqual(await kept(byHand))
  await other.close()

  // The encrypted values work, too: the sign-in page is filled in.
  demo.clinic.sessions.clear()
  await phone.reload()
  await expect(phone.getByPlaceholder('请输入用户名')).toHaveValue('doctor')
  await expect(phone.getByPlaceholder('请输入密码')).toHaveValue('123456')
  await expect(signInButton(phone)).toBeVisible()
})
