/*
 * Drives two forms through a phone page. The first is submitted with bad input, corrected and
 * refreshed; the second shows its values and takes a choice. The choose helper serves both by
 * tapping the first matching option and confirming it.
 */
import type { Page } from '@playwright/test'
import { enterOn, startOn } from './support/opener'
import { field, press, top } from './support/screens'
import { button } from './support/sign-in'
import { expect, test } from './support/test'

async function choose(phone: Page, name: string | RegExp) {
  await phone.locator('.van-picker-column__item', { hasText: name }).first().tap()
  await button(phone, '确认').tap()
}

test('a form is drawn, filled and checked as its configuration says', async ({ phone, demo }) => {
  await enterOn(phone, demo, 'app/common-form/form-info')
  const [name, mobile] = ['机构名称', '手机号'].map((label) => field(phone, label).getByRole('textbox'))
  await expect(name!).toHaveValue('安和口腔总院')
  // 挂号功能 depends on 钉钉授权: it is absent until 已授权 is chosen below.
  await expect(field(phone, '挂号功能')).toHaveCount(0)
  await field(phone, '钉钉授权').tap()
  await expect(phone.getByRole('dialog', { name: '钉钉授权' })).toBeVisible()
  await choose(phone, '已授权')
  await field(phone, '挂号功能').tap()
  await expect(top(phone).getByRole('switch')).not.toBeChecked()

  await name!.fill('')
  await press(phone, '提交')
  await expect(top(phone).getByText('请填写机构名称')).toBeVisible()
  await expect(top(phone).getByText('手机号必须是11位手机号码')).toBeVisible()
  await mobile!.fill('19912345678')
  await field(phone, '编号修改').tap()
  await choose(phone, /---/)
  // The option chosen under 编号修改 also fills the emptied name, which now ends in --- and digits.
  await expect(name!).toHaveValue(/---\d+$/)
  await press(phone, '提交')
  await expect(top(phone).getByText('手机号必须是11位手机号码')).toHaveCount(0)

  // 刷新 empties the name but keeps the mobile number that was typed.
  await press(phone, '刷新')
  await expect(name!).toHaveValue('')
  await expect(mobile!).toHaveValue('19912345678')
  expect(demo.sent('OrgUpdate')).toHaveLength(0)

  await startOn(phone, 'app/mode-text/form')
  await expect(field(phone, '姓名').getByRole('textbox')).toHaveValue('许知远')
  await expect(field(phone, '性别')).toContainText('男')
  await field(phone, '推荐人').tap()
  // The pattern matches any option with text, so the first one is taken.
  await choose(phone, /./)
  await expect(field(phone, '推荐人')).not.toContainText('请选择')
})
