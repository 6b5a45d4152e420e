/*
 * Creates, changes, uses and deletes case templates on a narrow screen. The first test follows one
 * template through its whole life, so its steps depend on each other: the draft outlives a
 * restart, saving copes with a refusal and a lost reply, and the update and the deletion act on
 * that same template. The second test copies a template into a visit and checks that the template
 * itself stays as it was.
 */
import { enterOn, startOn } from './support/opener'
import { category, choose, expectRows, field, press, row, top } from './support/screens'
import { enterAs } from './support/sign-in'
import { expect, narrowPhone, test } from './support/test'

/**
 * `as const` makes this a fixed pair. TypeScript needs that to spread it into the separate
 * arguments of `startOn`.
 */
const settings = ['app/defaultlogics/ServiceCase_mould', { Action: 'edit' }] as const

test.use(narrowPhone)

test('a new template survives a restart, a refusal and lost replies', async ({ phone, demo }) => {
  const { templateRows } = demo.clinic
  await enterAs(phone, demo, 'doctor')
  await startOn(phone, ...settings)
  await press(phone, '新建')
  await press(phone, '确定保存')
  await expect(phone.getByText('请填写模板名称！')).toBeVisible()
  await phone.getByPlaceholder('请输入').fill('楔状缺损')
  await field(phone, '「诊断」').tap()
  await phone.getByText('*深龋').tap()
  // Typed but not confirmed with 确定, so the draft must also keep the text of an editor that is
  // still open.
  await phone.getByPlaceholder('请输入诊断').fill('楔状缺损，')

  // The phone ends the app, e.g. during a call.
  await startOn(phone, ...settings)
  await press(phone, '新建')
  await expect(phone.getByText('已恢复上次填写的内容')).toBeVisible()
  await expect(phone.getByPlaceholder('请输入')).toHaveValue('楔状缺损')
  await expect(field(phone, '「诊断」')).toContainText('楔状缺损，')
  await field(phone, '「诊断」').tap()
  await expect(phone.getByPlaceholder('请输入诊断')).toHaveValue('楔状缺损，')
  await phone.getByPlaceholder('请输入诊断').fill('楔状缺损，深达牙本质')
  await press(phone, '确定')

  demo.faults.refuse('ThesaurusSampleNew', '002', '系统繁忙')
  await press(phone, '确定保存')
  await expect(phone.getByText('系统繁忙')).toBeVisible()
  demo.faults.clear()
  // Going back with unsaved entries brings up a question. 继续填写 returns to the form with the
  // entries in place.
  await phone.goBack()
  await press(phone, '继续填写')
  // The template is stored once, even if the reply is lost.
  demo.faults.loseAnswer('ThesaurusSampleNew')
  await press(phone, '确定保存')
  await row(phone, '楔状缺损').tap()
  await expect(field(phone, '「诊断」')).toContainText('楔状缺损，深达牙本质')

  await field(phone, '收费大类').tap()
  await choose(phone, '口腔修复')
  await field(phone, '「方案」').tap()
  await phone.getByPlaceholder('请输入方案').fill('树脂充填')
  await press(phone, '确定')
  demo.faults.loseAnswer('ThesaurusSampleUpdate')
  await press(phone, '更新模板')
  await expect(top(phone).getByRole('heading', { name: '档案模板设置' })).toBeVisible()
  // The update is stored once although its reply was lost.
  expect(templateRows.rows.filter(({ NameOrDetail }) => NameOrDetail === '树脂充填')).toHaveLength(1)
  // The template was moved to this category above, so it has to be looked up here.
  await category(phone, '口腔修复').tap()
  await row(phone, '楔状缺损').tap()
  await press(phone, '删除')
  await phone.getByText('确认').tap()
  // The prefix covers the name 楔状缺损 as well as the diagnosis 楔状缺损，深达牙本质, so the details must go
  // together with the name.
  await expect.poll(() => templateRows.rows.filter(({ NameOrDetail }) => NameOrDetail.startsWith('楔状缺损'))).toEqual([])
  await expect(row(phone, '楔状缺损')).toBeHidden()
})

test('a template is adjusted for a guest and added to their visit', async ({ phone, demo }) => {
  const { visits, visitDetails, templateRows } = demo.clinic
  const ServerRecordID = visits.rows[0]!.ID
  // Kept as text. The rows may be changed in place, and a reference to them would then still equal
  // itself.
  const before = JSON.stringify(templateRows.rows)
  await enterOn(phone, demo, 'journeys/pages/opener', { url: 'app/defaultlogics/ServiceCase_mould', extras: { fliter: { ServerRecordID } } }, 'doctor')
  await press(phone, '打开页面')
  await row(phone, '深龋充填').tap()
  await top(phone).getByRole('group', { name: '左上' }).getByRole('button', { name: '6', exact: true }).tap()
  await phone.getByLabel('主诉').fill('左上后牙食物嵌塞')
  await phone.getByLabel('方案').fill('')
  demo.faults.refuse('SampleToServiceRecord', '002', '到店记录已锁定')
  await press(phone, '确定使用')
  await expect(phone.getByText('到店记录已锁定')).toBeVisible()
  demo.faults.clear()
  await expect(phone.getByLabel('主诉')).toHaveValue('左上后牙食物嵌塞')
  demo.faults.loseAnswer('SampleToServiceRecord')
  // The page can't read the visit either, so it must admit that the outcome is unknown instead of
  // reporting success or failure.
  demo.faults.unreachable('ServiceRecordDetailList')
  await press(phone, '确定使用')
  await expect(phone.getByText('还不知道刚才的操作是否成功')).toBeVisible()
  demo.faults.clear()
  await press(phone, '确定使用')
  // Both pages have closed.
  await expect(top(phone).getByRole('button', { name: '打开页面' })).toBeVisible()

  // The visit may have older details, so its last six are compared, in the order of storing. The 6
  // tapped under 左上 belongs to the last three, and the first three have no tooth.
  const written = visitDetails.rows.filter((detail) => detail.ServerRecordID === ServerRecordID).slice(-6)
  expect(written.map(({ DetailType, TopLeft }) => [DetailType, TopLeft])).toEqual([[6, ''], [7, ''], [13, ''], [4, '6'], [10, '6'], [12, '6']])
  expect(written[0]!.ServiceDetail).toBe('左上后牙食物嵌塞')
  expect(JSON.stringify(templateRows.rows)).toBe(before)
})

test('a charge category shows its own templates', async ({ phone, demo }) => {
  await enterOn(phone, demo, 'app/defaultlogics/ServiceMould_list', {}, 'doctor')
  await row(phone, '口腔内科').tap()
  await expectRows(phone, { shown: ['深龋充填'], hidden: ['智齿拔除'] })
})
