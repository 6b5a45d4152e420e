/*
 * Walks through two settings areas of the clinic on a narrow phone: its shifts with the roster
 * switch, and its partner list. The first test is one continuous visit, so each step starts on the
 * page that the previous one left open. It checks the screen after each submission and reads the
 * demo clinic's own record at the end.
 */
import type { Page } from '@playwright/test'
import { field, openTile, row, top } from './support/screens'
import { enterAs } from './support/sign-in'
import { expect, narrowPhone, test } from './support/test'

test.use(narrowPhone)

/**
 * Playwright matches part of a name by default. Exact matching keeps '添加' from also finding a
 * longer name such as '添加供应商'.
 */
const button = (phone: Page, name: string) => top(phone).getByRole('button', { name, exact: true })

test("a shift can't be added twice but can be deleted, and the roster can be switched off", async ({ phone, demo }) => {
  await enterAs(phone, demo)
  // The clinic has never set these hours.
  Object.assign(demo.clinic.organisations.find(1)!, { UseHourBeforeWork: null })
  await openTile(phone, '班次设置')
  // The null set above is shown as 0 hours.
  await expect(phone.getByText('班前可登录0小时')).toBeVisible()
  // Two buttons share this name: the last one leads to the shifts, the first one to the sign-in
  // hours and the roster switch.
  await button(phone, '设置').last().tap()
  await button(phone, '添加').tap()
  await button(phone, '提交').tap()
  await expect(phone.getByText('请输入正确班次')).toBeVisible()
  await field(phone, '班次').first().tap()
  await button(phone, '上午').tap()
  // Both pickers are confirmed untouched, so the times they propose are submitted and only the
  // choice of 上午 clashes.
  for (const label of ['本班次上班时间', '本班次下班时间']) {
    await field(phone, label).first().tap()
    await button(phone, '确定').tap()
  }
  await button(phone, '提交').tap()
  await expect(phone.getByText('该班次已存在！')).toBeVisible()
  await expect(field(phone, '班次').first()).toContainText('上午')
  await phone.goBack()
  // The refused form still holds unsaved input, so going back asks first.
  await button(phone, '离开').tap()

  const evening = top(phone).getByRole('button', { name: '晚班' })
  await evening.tap()
  await field(phone, '本班次上班时间').first().tap()
  // Only the start moves, to 22, which puts it after the shift's end.
  await phone.locator('.van-picker-column').first().getByText('22').tap()
  await button(phone, '确定').tap()
  await button(phone, '提交').tap()
  await expect(phone.getByText('下班时间不得早于上班时间!')).toBeVisible()
  await button(phone, '删除').tap()
  await button(phone, '确认').tap()
  await expect(evening).toBeHidden()
  await button(phone, '返回').tap()
  // The deletion must also show on the page underneath, which was opened before it.
  await expect(evening).toBeHidden()

  await button(phone, '设置').first().tap()
  // 25 is the first whole number above the permitted range of 0 to 24.
  await field(phone, '班前可登录时间').getByRole('textbox').fill('25')
  await button(phone, '提交').tap()
  await expect(phone.getByText('登录时间: 请输入0-24之间的整数，为空则按0处理！')).toBeVisible()
  await field(phone, '班前可登录时间').getByRole('textbox').fill('')
  await button(phone, '提交').tap()
  await expect(phone.getByText('班前可登录0小时')).toBeVisible()
  await button(phone, '设置').first().tap()
  await field(phone, '排班启用状态').tap()
  await expect(field(phone, '班前可登录时间')).toBeHidden()
  await button(phone, '提交').tap()
  await expect(phone.getByText('排班 (已关闭)')).toBeVisible()
  // Hidden fields aren't sent, and the organisation keeps its name.
  expect(demo.clinic.organisations.find(1)).toMatchObject({ DutyFunction: 0, UseHourBeforeWork: 0, UseHourAfterWork: 1, OrgName: '安和口腔总院' })
})

test('a partner that is no longer in use is listed last', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openTile(phone, '合作单位', '业务')
  await phone.getByText('供应商').tap()
  await button(phone, '添加供应商').tap()
  await top(phone).getByPlaceholder('请输入单位名称').fill('瑞康器械')
  await button(phone, '提交').tap()
  await row(phone, '康达医疗器械').tap()
  await field(phone, '在用').tap()
  await button(phone, '提交').tap()
  await expect(row(phone, '【停用】康达医疗器械')).toBeVisible()
  // The new partner comes first although the other one was there before it, because being out of
  // use outweighs age.
  await expect(row(phone, /./).first()).toContainText('瑞康器械')
})
