/*
 * Describes forms as `Step` objects and opens them in the app's general add and detail pages,
 * which tries out kinds of fields without a screen made for each. `receipt` is filled in and sent,
 * `refund` is read and printed, and a third form is declared inside its test to examine the
 * parameters it sends. The last test uses the guest's own form and shrinks the window as a
 * keyboard would. Results are read from the page, from the demo clinic's rows or from the recorded
 * requests.
 */
import type { Step } from '../config/types'
import { barcodePhoto } from './support/barcode'
import { enterOn, startOn } from './support/opener'
import { choose, field, press, row, top } from './support/screens'
import { expect, test } from './support/test'

/**
 * The `field_value` names return as keys of the saved receipt: ProductID, Num, Provider and Note.
 * The supplier has no `require` check, so the form can still be sent after the chosen one was
 * deleted.
 */
const receipt: Step = {
  title: '入库登记',
  info_edit: true,
  updateApiname: 'InStorageNew',
  selectProduct: { label: '入库产品', field_value: 'ProductID', field_text: 'ProductName' },
  form_item: [
    { label: '数量', field_value: 'Num', showtype: 'inputedit', isnumber: true, checktype: ['require'] },
    {
      label: '供应商',
      field_value: 'Provider',
      field_text: 'Provider_Name',
      showtype: 'datapicker',
      haveNulldata: true,
      dic_type: 'Apidata',
      dic_name: 'ProviderList',
      dic_field: 'ProviderName',
      iconBtn: { partner: 'Provider' },
    },
    { label: '附件', field_value: 'Note', showtype: 'files', group_no: 1 },
  ],
}

test('a form takes a product from its bar code, and a supplier from a list that the user can edit', async ({ phone, demo }) => {
  await enterOn(phone, demo, 'app/common/comm_add', { pagesetting: receipt })
  // Calls `top(phone)` anew for each button, because pages open and close during the test. `exact`
  // keeps a short name from matching a longer label that contains it.
  const button = (name: string) => top(phone).getByRole('button', { name, exact: true })
  await phone.getByPlaceholder('请输入数量').fill('12')

  await phone.getByText('供应商').tap()
  await button('康达医疗器械').tap()
  await expect(phone.locator('.value-row', { hasText: '供应商' })).toContainText('康达医疗器械')

  // A renamed supplier stays selected.
  const supplier = demo.clinic.suppliers.find(1)!
  // The name changes in the clinic and not through the app, so the form has to read the list again
  // to show it.
  supplier.ProviderName = '康达齿科'
  await button('供应商设置').tap()
  await button('返回').tap()
  await expect(phone.locator('.value-row', { hasText: '供应商' })).toContainText('康达齿科')
  // A deleted supplier must be replaced. The other entries stay.
  await button('供应商设置').tap()
  await row(phone, '康达齿科').tap()
  await button('删除').tap()
  await button('确认').tap()
  // A supplier that remains is awaited first. In a list that is still loading, 康达齿科 would be
  // missing as well and the next check would prove nothing.
  await expect(row(phone, '【停用】齿科材料商行')).toBeVisible()
  await expect(row(phone, '康达齿科')).toBeHidden()
  await button('返回').tap()
  await expect(phone.getByText('供应商【康达齿科】已被删除，请重新选择！')).toBeVisible()
  await expect(phone.getByPlaceholder('请输入数量')).toHaveValue('12')
  await expect(phone.locator('.value-row', { hasText: '供应商' })).not.toContainText('康达')

  await button('提交').tap()
  await expect(phone.getByText('您还没有选择产品')).toBeVisible()
  await button('扫码选取产品').tap()
  // The wait starts before the tap that opens the file chooser. Started afterwards, it could miss
  // the event.
  let chooser = phone.waitForEvent('filechooser')
  await button('从相册选择').tap()
  // The picture is drawn from product 1's own code, so scanning it must lead to 软毛牙刷 and, in the
  // saved receipt, to ProductID 1.
  await (await chooser).setFiles({ name: 'code.png', mimeType: 'image/png', buffer: await barcodePhoto(phone, demo.clinic.products.find(1)!.QRCodeKK) })
  await expect(phone.locator('.value-row', { hasText: '入库产品' })).toContainText('软毛牙刷')

  // Commas separate a record's files, so a name can't contain one.
  chooser = phone.waitForEvent('filechooser')
  await phone.getByText('添加附件').tap()
  await (await chooser).setFiles({ name: '发票,三月.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
  // Deleting asks first, and 取消 must keep the file for the submission below.
  await button('删除文件').tap()
  await button('取消').tap()
  await expect(phone.locator('.file')).toHaveText(/发票，三月/)
  await button('提交').tap()
  // Provider is 0 after the deletion. Note joins the file's name and its place with a bar; the
  // name now has the full-width comma, and the pattern accepts it with or without `.pdf`.
  await expect.poll(() => demo.clinic.receipts.rows.at(-1)).toMatchObject({ ProductID: 1, Num: 12, Provider: 0, Note: expect.stringMatching(/^发票，三月(\.pdf)?\|\S+$/) })
})

/**
 * Without `info_edit` and `updateApiname` the page has nothing to submit. The `CustomeLine` entry
 * sets the amount between `prefix` and `Suffix`, so a PrepayMoney of 200 reads 退费200元, and
 * `nulltext` fills in for the missing note.
 */
const refund: Step = {
  title: '会员退费',
  getinfoApiname: 'PrepaySaleInfo',
  btn_print: true,
  printstep: 'prepaid',
  Explain_content: '注：退费后不再享有折扣优惠。',
  form_item: [
    { label: '会员：', showtype: 'CustomeLine', labelfield: ['CustomerName'], rightfield: ['PrepayMoney'], rightbefore: [{ prefix: '退费', Suffix: '元' }] },
    { label: '备注', field_value: 'Note', showtype: 'textedit', nulltext: '无' },
  ],
}

test("a member's refund can be read and printed, but not changed", async ({ phone, demo }) => {
  const { ID } = demo.clinic.prepaySales.add({ CustomerID: 1, PrepayIO: 2, PrepayMoney: 200 })
  await enterOn(phone, demo, 'app/commless/commSelect_info', { pagesetting: refund, fliter: { ID } })
  await expect(phone.locator('.composite')).toHaveText(/会员：.+退费200元/)
  await expect(phone.locator('.value-row')).toHaveText(/备注\s*无/)
  await expect(phone.getByText('注：退费后不再享有折扣优惠。')).toBeVisible()
  // Lists the buttons completely: one without text and 打印. An additional button for editing would
  // fail here.
  await expect(top(phone).getByRole('button')).toHaveText(['', '打印'])

  // Opens a refund through the app's own statistics list as well, where the same note must appear.
  await startOn(phone, 'app/commless/comm_List', { screen: 'statistics.OverallFeeStatics.PrepayStatics_List', fliter: { PrepayIO: 2 } })
  await phone.locator('.list-row').first().tap()
  await expect(top(phone).getByText('退费人')).toBeVisible()
  await expect(phone.getByText('注：退费后不再享有折扣优惠。')).toBeVisible()
})

test('"所有人" is sent as -1, and "无" is left out of the request', async ({ phone, demo }) => {
  const entry: Step = {
    title: '记账', info_edit: true, getinfoApiname: 'KeepAccountsInfo', updateApiname: 'KeepAccountsUpdate',
    form_item: [
      { label: '支付方式', field_value: 'PayType', field_text: 'PayType_Name', showtype: 'datapicker', dic_name: 'PayTypeSales', haveNulldata: true },
      { label: '经手人', field_value: 'Operator', field_text: 'Operator_Name', showtype: 'datapicker', dic_type: 'CustomDic', dic_name: 'GetUserList', selectall: true, selectall_text: '所有人' },
    ],
  }
  const { ID } = demo.clinic.accountEntries.rows[0]!
  await enterOn(phone, demo, 'app/commless/commSelect_info', { pagesetting: entry, fliter: { ID } })
  for (const [label, choice] of [['支付方式', '无'], ['经手人', '所有人']] as const) {
    await field(phone, label).tap()
    await choose(phone, choice)
    await expect(field(phone, label)).toContainText(choice)
  }
  await press(phone, '提交')
  await expect(phone.getByText('更新成功!')).toBeVisible()
  // Compares the parameters as a whole, so PayType has to be absent and not merely empty or 0.
  // Values are text in the request, hence '-1' and the converted ID.
  expect(demo.sent('KeepAccountsUpdate')[0]!.params).toEqual({ ID: String(ID), Operator: '-1' })
})

test('the focused field stays visible above the keyboard', async ({ phone, demo }) => {
  await phone.setViewportSize({ width: 390, height: 740 })
  await enterOn(phone, demo, 'app/defaultlogics/PatientInfo', { fliter: { ID: 1 } })
  const nation = top(phone).locator('.van-cell', { hasText: '民族' }).locator('textarea')
  await nation.tap()
  // Takes 340 of the 740 pixels away, much as an opening keyboard does. The field has the focus by
  // then, so the page must bring it back into view itself and keep 提交 visible too.
  await phone.setViewportSize({ width: 390, height: 400 })
  await expect(nation).toBeInViewport()
  await expect(top(phone).getByRole('button', { name: '提交' })).toBeInViewport()
})
