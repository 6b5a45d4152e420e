import type { Page } from '@playwright/test'
import type { Demo } from '../../demo'
import { expect } from './test'

/**
 * The visible part of the app. Empty while a page loads: otherwise a tap could wait for a button of the page below, which is
 * covered by then.
 */
export const screen = (phone: Page) => phone.locator('main:not(:has(.window.loading))')
/** Matches a button's complete name, which may be followed by an amount or a number: 完成支付￥320, 确定（3项）. */
export const wholeName = (name: string | RegExp) => ({ name: typeof name === 'string' ? new RegExp(`^${name.replace(/[()+?.]/g, '\\$&')}(（\\d+项）)?(￥[\\d.]+)?$`) : name })
export const button = (phone: Page, name: string | RegExp) => screen(phone).getByRole('button', wholeName(name))
export const signInButton = (phone: Page) => button(phone, /^登录/)

/** Selects the demonstration clinic on a new phone and opens the sign-in page. */
export async function chooseClinic(phone: Page, demo: Demo): Promise<void> {
  await phone.goto('/')
  await button(phone, '正式使用').tap()
  await phone.getByPlaceholder('请输入提供的正式使用的系统名称').fill(demo.systemName)
  await button(phone, '进入系统').tap()
  await expect(signInButton(phone)).toBeVisible()
}

/** Fills in the sign-in page and submits it. All accounts have the same password. */
export async function signIn(phone: Page, LoginName: string, PasswordSalt = '123456'): Promise<void> {
  await phone.getByPlaceholder('请输入用户名').fill(LoginName)
  await phone.getByPlaceholder('请输入密码').fill(PasswordSalt)
  await signInButton(phone).tap()
}

/** Signs in on a new phone, page by page. */
export async function enterByHand(phone: Page, demo: Demo, LoginName = 'admin'): Promise<void> {
  await chooseClinic(phone, demo)
  await signIn(phone, LoginName)
  await expect(button(phone, '首页')).toBeVisible()
}

/** Signs in on a new phone with the shortcut of the journeys' build: see enter.ts. */
export async function enterAs(phone: Page, demo: Demo, LoginName = 'admin'): Promise<void> {
  const byHand = button(phone, '正式使用')
  await phone.goto(`/#${new URLSearchParams({ clinic: demo.systemName, LoginName })}`)
  await expect(button(phone, '首页').or(byHand)).toBeVisible()
  // Only the journeys' build has the shortcut.
  if (await byHand.isVisible()) await enterByHand(phone, demo, LoginName)
}
