import type { Page } from '@playwright/test'
import type { Demo } from '../../demo'
import { expect } from './test'

/**
 * What the user sees. While a page is on its way there is nothing: on a busy machine a tap would wait for a button of
 * the page below, which is covered by then.
 */
export const screen = (phone: Page) => phone.locator('main:not(:has(.window.loading))')
/** A button's whole name. What it comes to may stand behind it: 完成支付￥320, 确定（3项）. */
export const named = (name: string | RegExp) => ({ name: typeof name === 'string' ? new RegExp(`^${name.replace(/[()+?.]/g, '\\$&')}(（\\d+项）)?(￥[\\d.]+)?$`) : name })
export const button = (phone: Page, name: string | RegExp) => screen(phone).getByRole('button', named(name))
export const signInButton = (phone: Page) => button(phone, /^登录/)

/** From a phone that knows nothing to the sign-in page of the demonstration clinic. */
export async function chooseClinic(phone: Page, demo: Demo): Promise<void> {
  await phone.goto('/')
  await button(phone, '正式使用').tap()
  await phone.getByPlaceholder('请输入提供的正式使用的系统名称').fill(demo.systemName)
  await button(phone, '进入系统').tap()
  await expect(signInButton(phone)).toBeVisible()
}

/** Fills the sign-in page's form and sends it. The demonstration's accounts share one password. */
export async function signIn(phone: Page, LoginName: string, PasswordSalt = '123456'): Promise<void> {
  await phone.getByPlaceholder('请输入用户名').fill(LoginName)
  await phone.getByPlaceholder('请输入密码').fill(PasswordSalt)
  await signInButton(phone).tap()
}

/** From a phone that knows nothing to the main frame, page by page. */
export async function enterByHand(phone: Page, demo: Demo, LoginName = 'admin'): Promise<void> {
  await chooseClinic(phone, demo)
  await signIn(phone, LoginName)
  await expect(button(phone, '首页')).toBeVisible()
}

/** From a phone that knows nothing to the main frame, the short way: see enter.ts. */
export async function enterAs(phone: Page, demo: Demo, LoginName = 'admin'): Promise<void> {
  const byHand = button(phone, '正式使用')
  await phone.goto(`/#${new URLSearchParams({ clinic: demo.systemName, LoginName })}`)
  await expect(button(phone, '首页').or(byHand)).toBeVisible()
  // The app as it is delivered has no short way.
  if (await byHand.isVisible()) await enterByHand(phone, demo, LoginName)
}
