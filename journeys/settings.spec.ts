/*
 * Walks through the settings pages as a signed-in user: charge items, stock products, prepaid
 * types, discount cards, staff and phrases. Each test enters data by the labels on the page, often
 * submits something invalid first, and then compares the last row of a table in the demo clinic
 * with what was typed. Faults set on the demo refuse, delay or lose an answer, to show what the
 * forms do meanwhile. The tests rely on new rows being added at the end of their table.
 */
import type { Page } from '@playwright/test'
import { barcodePhoto } from './support/barcode'
import { expectSaved } from './support/saves'
import { expectRows, field, openTile, row, top } from './support/screens'
import { enterAs } from './support/sign-in'
import { expect, test } from './support/test'

/**
 * The label has to be the whole rest of the placeholder: 售价 finds 请输入售价 and no longer text that
 * contains it.
 */
const fill = (phone: Page, label: string, text: string) => top(phone).getByPlaceholder(`请输入${label}`, { exact: true }).fill(text)
/**
 * The exact option counts for strings only; a regular expression such as /从相册/ may still match
 * part of a name.
 */
const button = (phone: Page, name: string | RegExp) => top(phone).getByRole('button', { name, exact: true })
const back = (phone: Page) => button(phone, '返回').tap()

/** Selects an item in a picker. */
async function choose(phone: Page, label: string, choice: string) {
  await field(phone, label).tap()
  await button(phone, choice).tap()
}

async function chooseFile(phone: Page, name: string, buffer: Buffer) {
  // The wait starts before the tap and is awaited after it. Started later it could miss the event,
  // and awaited here it would block the tap that causes it.
  const chooser = phone.waitForEvent('filechooser')
  await button(phone, /从相册/).tap()
  await (await chooser).setFiles({ name, mimeType: 'image/png', buffer })
}

test('a charge category gets a subcategory and an item, which can be edited and deleted', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openTile(phone, '收费设置')
  await button(phone, '添加').tap()
  await phone.getByPlaceholder('请填写').fill('美学修复')
  await button(phone, '确定').tap()
  await row(phone, '美学修复').tap()

  await button(phone, '添加收费子类').tap()
  await fill(phone, '收费子类', '贴面')
  await fill(phone, '技师提成', '0.5')
  await fill(phone, '辅助人员提成', '.3')
  await fill(phone, '洽谈师提成', '0.21')
  // 0.5 + 0.3 + 0.21 = 1.01, just above the limit of 1.00. With 0.2 for the last share the sum is
  // exactly 1.00, which is accepted.
  await expect(field(phone, '合计总提成')).toContainText('1.01')
  await button(phone, '提交').tap()
  await expect(phone.getByText('各提成合计不得大于1.00！')).toBeVisible()
  await fill(phone, '洽谈师提成', '0.2')
  await button(phone, '提交').tap()
  await row(phone, '贴面').tap()

  await button(phone, '添加收费项目').tap()
  await fill(phone, '项目名称', '超薄瓷贴面')
  await fill(phone, '单位', '颗')
  await fill(phone, '项目价格', '2680.505')
  await field(phone, '是否可优惠').tap()
  await button(phone, '提交').tap()
  // The sort order was left empty, so the form is refused until it gets a number.
  await expect(phone.getByText('排序: 请输入1-9999999的整数，不可为空！')).toBeVisible()
  await fill(phone, '显示排序', '1')

  // After a refusal or a lost connection the entries stay. One tap sends one request.
  demo.faults.refuse('ServiceNew', '002', '项目名称已存在')
  await button(phone, '提交').tap()
  await expect(phone.getByText('项目名称已存在')).toBeVisible()
  demo.faults.clear()
  // The answer is held back until answer() is called, so the second tap of the double click falls
  // while the first request is still open.
  const answer = demo.faults.hold('ServiceNew')
  await button(phone, '提交').dblclick()
  answer()
  await expect(row(phone, '超薄瓷贴面')).toContainText('￥2680.5')
  // One request was refused and one came from the double click. A third would mean that both taps
  // were sent.
  expect(demo.sent('ServiceNew')).toHaveLength(2)

  const type = demo.clinic.serviceTypes.rows.at(-1)!
  // The share typed as .3 is stored as the number 0.3.
  expect(type).toMatchObject({ ServiceTypeName: '贴面', CommonCommissionValueForNurse: 0.3, CommonCommissionValueForTalk: 0.2 })
  expect(demo.clinic.services.rows.at(-1)).toMatchObject({ ServiceTypeID: type.ID, CommonPrice: 2680.5, PreferentialYesOrNo: 1, IsUsing: 1 })

  // The fields of an existing item are edited one by one.
  await row(phone, '超薄瓷贴面').tap()
  await field(phone, '启用状态').tap()
  await expect(phone.getByText('更新成功!')).toBeVisible()
  await field(phone, '项目价格').tap()
  // The keyboard types into whatever has the focus, so the text box must have it first. The digits
  // must also replace the old price, since the pattern below allows nothing but 2800 after the
  // label.
  await expect(top(phone).getByRole('textbox')).toBeFocused()
  await phone.keyboard.type('2800')
  await button(phone, '确定').tap()
  await expect(field(phone, '项目价格')).toContainText(/^项目价格2800$/)
  await back(phone)
  await expect(row(phone, '【停用】超薄瓷贴面')).toContainText('￥2800')

  // A subcategory is deleted on its own page, which then closes.
  async function remove(shown: string) {
    // Waiting for a field of the expected page makes sure that 删除 is tapped there and not on the
    // page before it.
    await expect(field(phone, shown)).toBeVisible()
    await button(phone, '删除').tap()
    await button(phone, '确认').tap()
  }
  await row(phone, '超薄瓷贴面').tap()
  await remove('项目价格')
  // The item is deleted first, then its subcategory through 编辑.
  await button(phone, '编辑').tap()
  await remove('技师提成')
  await expect(button(phone, '添加收费子类')).toBeVisible()
  await expect(row(phone, '贴面')).toBeHidden()
})

test('a product is registered with its bar code and a photo, which can be removed again', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openTile(phone, '库存品设置')
  await row(phone, '口腔护理用品').tap()
  await button(phone, '添加库存项目').tap()
  await fill(phone, '库存品名称', '含氟漱口水')
  await button(phone, '扫码').tap()
  await chooseFile(phone, 'code.png', await barcodePhoto(phone, '6901234567892'))
  await expect(top(phone).getByPlaceholder('请输入库存条码')).toHaveValue('6901234567892')
  await fill(phone, '售价', '36')

  // Going back from a form with entries asks first; 继续填写 stays, and the entries must survive for
  // the submission below.
  await phone.goBack()
  await button(phone, '继续填写').tap()

  await button(phone, '添加照片').tap()
  await chooseFile(phone, 'bottle.png', await phone.screenshot())
  // The locator is evaluated anew at each use, so it finds the photo in the form and later in the
  // reopened record.
  const photo = top(phone).getByRole('img', { name: '照片' })
  await expect(photo).toBeVisible()
  await expect(button(phone, '添加照片')).toBeHidden()
  await button(phone, '提交').tap()
  await row(phone, '含氟漱口水').tap()
  await expect(photo).toHaveJSProperty('complete', true)
  // An image that failed to load is complete too, but its natural width is 0.
  await expect(photo).not.toHaveJSProperty('naturalWidth', 0)

  // A removed photo is deleted from the store when the record is saved.
  const { PicFile, FileDirectory, QRCodeKK } = demo.clinic.products.rows.at(-1)!
  expect(QRCodeKK).toBe('6901234567892')
  // Leaving out the first letter catches both token and Token.
  expect(FileDirectory).not.toContain('oken')
  await button(phone, '删除图片').tap()
  await button(phone, '确认').tap()
  await button(phone, '提交').tap()
  await expect(row(phone, '含氟漱口水')).toBeVisible()
  expect(demo.clinic.products.rows.at(-1)!.PicFile).toBe('')
  // The file may disappear a little after the record is saved, hence the poll. Only the part of
  // PicFile after the last slash is compared with the names in the store.
  await expect.poll(() => [...demo.clinic.uploads.keys()].filter((name) => name.includes(PicFile.split('/').pop()!))).toEqual([])
})

test('a recharge type with a bonus and a discount card for a subcategory are added', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openTile(phone, '预付费设置')
  await button(phone, '添加').tap()
  await fill(phone, '类型', '周年庆充值')
  await fill(phone, '要求充值 (元)', '1000')
  await fill(phone, '享有折扣 (%)', '85')
  // The bonus may not exceed the recharge: 1001 is more than 1000 and is refused, 200 passes.
  await fill(phone, '赠送金额 (元)', '1001')
  await button(phone, '提交').tap()
  await expect(phone.getByText('赠送金额: 请输入0~充值金额之间的整数！')).toBeVisible()
  await fill(phone, '赠送金额 (元)', '200')
  await button(phone, '提交').tap()
  await row(phone, '周年庆充值').tap()
  await expect(top(phone).getByPlaceholder('请输入收费折扣 (%)')).toHaveValue('85')
  // The discount is entered and shown as a percentage but stored as a fraction: 85 becomes 0.85.
  expect(demo.clinic.prepayTypes.rows.at(-1)).toMatchObject({ Discount: 0.85, FreeMoney: 200 })
  await back(phone)
  await back(phone)

  await button(phone, '优惠卡设置').tap()
  await button(phone, '添加').tap()
  await expect(field(phone, '收费大类')).toContainText('口腔内科 - ')
  await field(phone, '收费大类').tap()
  await button(phone, '牙周护理').tap()
  await button(phone, '洁治').tap()
  await button(phone, '确定').tap()
  // The name is filled in from the chosen subcategory: 洁治 gives 洁治优惠卡.
  await expect(top(phone).getByPlaceholder('请输入优惠卡名称')).toHaveValue('洁治优惠卡')
  await fill(phone, '可用次数', '3')
  await fill(phone, '售价', '399')
  await fill(phone, '优惠卡明细', '一年内可洁牙三次')
  await choose(phone, '有效期', '一年')
  await button(phone, '提交').tap()
  await expect(row(phone, '洁治优惠卡')).toContainText('售价:￥399 (3次)')
  expect(demo.clinic.cardTypes.rows.at(-1)).toMatchObject({ DepartmentID: 2, ServiceTypeNameID: 3, ExpiredDateFlag: 2, OrgID: 1 })
})

test('a card type submitted before the categories have loaded still gets its category', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openTile(phone, '优惠卡设置')
  // The list must be held before the form is opened, or it could arrive before the submission. The
  // form then has to wait for it to find the default category.
  const answer = demo.faults.hold('ServiceTypeList')
  await button(phone, '添加').tap()
  await fill(phone, '优惠卡名称', '开学洁牙卡')
  await button(phone, '提交').tap()
  answer()
  await expect(row(phone, '开学洁牙卡')).toContainText('口腔内科')
  expect(demo.clinic.cardTypes.rows.at(-1)).toMatchObject({ DepartmentID: 1 })
})

test('a new member of staff is registered', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openTile(phone, '员工管理')
  await button(phone, '添加').tap()
  await button(phone, '提交').tap()
  await expect(phone.getByText('姓名: 请最多输入30个字符，不可为空')).toBeVisible()
  await fill(phone, '姓名', '无双')
  await fill(phone, '密码', 'rain26')
  await fill(phone, '手机', '13712345678')
  await choose(phone, '性别', '女')
  await fill(phone, '邮箱', 'rain')
  await button(phone, '提交').tap()

  // The page scrolls to the invalid field.
  await expect(phone.getByText('邮箱: 请输入正确的邮箱信息，最多50个字符或者为空')).toBeVisible()
  await expect(top(phone).getByPlaceholder('请输入邮箱')).toBeInViewport()
  await fill(phone, '邮箱', 'rain@example.com')
  await button(phone, '提交').tap()
  await expect(phone.getByText('新建成功!')).toBeVisible()
  // No login name was entered, so it is taken from the name. 女 is stored as 2, and the birthday
  // left open as an empty string.
  expect(demo.clinic.users.rows.at(-1)).toMatchObject({ UserName: '无双', LoginName: '无双', Sex: 2, Country: 'CHN', Nation: '01', Birthday: '' })
  // Three taps on 提交 make one request: the empty form and the bad address are stopped on the
  // phone.
  expect(demo.sent('UserNew')).toHaveLength(1)
})

test('a phrase is added to the open subclass and deleted again', async ({ phone, demo }) => {
  const { phrases } = demo.clinic
  // The ID of the open subclass is needed later, as the parent that the new phrase must get.
  const filling = phrases.rows.find(({ ThesaurusName }) => ThesaurusName === '充填')!
  await enterAs(phone, demo)
  await openTile(phone, '范文设置', '业务')
  await row(phone, '处置').tap()
  await row(phone, '口腔内科').tap()
  await row(phone, '充填').tap()
  await expectRows(phone, { shown: ['垫底后充填'], hidden: ['深龋', '充填范文'] })
  await button(phone, '添加').tap()
  await phone.locator('textarea').fill('磨除高点')
  await button(phone, '确定').tap()
  await expectSaved(demo, 'ThesaurusNew', { phrases: { CaseFlow: 12, DepartmentID: 1, ParentID: filling.ID, ThesaurusName: '磨除高点' } })
  const { ID } = phrases.rows.at(-1)!
  await top(phone).locator('.button-row', { hasText: '磨除高点' }).getByRole('button', { name: '删除' }).tap()
  // The deletion must be reported as successful although its answer is lost, and the row stays in
  // the table, marked as deleted.
  demo.faults.loseAnswer('ThesaurusDelete')
  await button(phone, '确认').tap()
  await expect(phone.getByText('删除成功!')).toBeVisible()
  await expectSaved(demo, 'ThesaurusDelete', { phrases: { ID, deleted: true } })
})
