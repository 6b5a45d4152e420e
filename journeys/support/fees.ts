/*
 * Carries out the steps of charging a guest through the visible page: choosing items, entering a
 * payment and reading the day's total. `addItems` opens the selection and leaves the rest to
 * `chooseItems`.
 */
import type { Page } from '@playwright/test'
import { onTop, top } from './screens'
import { button } from './sign-in'

export const amount = (phone: Page, label: string) => top(phone).locator('.value-line', { hasText: label })

export async function addItems(phone: Page, ...names: string[]) {
  await onTop(phone, '添加收费项目').tap()
  await chooseItems(phone, ...names)
}

/** Selects items on the page that a new sheet opens. */
export async function chooseItems(phone: Page, ...names: string[]) {
  for (const name of names) {
    await phone.getByPlaceholder('按名称查找').fill(name)
    await top(phone).locator('.offered', { hasText: name }).getByRole('button', { name: '增加' }).tap()
  }
  // The label contains the count, so two names need "确定（2项）". Items that were selected before
  // would change it, and the button wouldn't be found.
  await onTop(phone, `确定（${names.length}项）`).tap()
}

export async function payWith(phone: Page, way: string, money: string) {
  await amount(phone, way).tap()
  await phone.getByPlaceholder('请输入金额').fill(money)
  await button(phone, '确定').last().tap()
}

/** Today's takings on the home tab. */
export async function takingsAtHome(phone: Page): Promise<number> {
  const text = await phone.getByText(/总收费￥/).textContent()
  // "总收费￥320.50" gives 320.5. Text without an amount makes this throw instead of returning 0.
  return Number(/总收费￥([\d.]+)/.exec(text!)![1])
}
