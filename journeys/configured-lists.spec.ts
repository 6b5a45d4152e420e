/*
 * Checks the list pages that are built from a configuration object, a Step, rather than written
 * one by one. Some tests open a configured list through a tile or by its screen name; others pass
 * a Step of their own, which states the server calls, the prompts and the buttons. Around these
 * lists they cover adding, editing, deleting, filtering, paging and reloading. Records removed
 * behind the user's back and refused or held answers show how a list recovers.
 */
import type { Step } from '../config/types'
import { enterOn } from './support/opener'
import { openTile, pullDown, row, top } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test, untilIdle } from './support/test'

test('charge categories are added and renamed in a prompt, which keeps its text after a refusal', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openTile(phone, '收费设置')
  await expect(row(phone, '挂号费【内置】')).toBeVisible()

  await button(phone, '添加').tap()
  const prompt = phone.getByPlaceholder('请填写')
  // Confirming an empty prompt sends nothing and leaves the prompt open, so the next step can type
  // into it.
  await button(phone, '确定').tap()
  await expect(phone.getByText('内容为空,所以啥也没做!')).toBeVisible()
  await prompt.fill('美学修复与口腔种植联合诊疗中心')
  demo.faults.refuse('DepartmentNew', '002', '系统繁忙，请稍后再试')
  await button(phone, '确定').tap()
  await expect(phone.getByText('系统繁忙，请稍后再试')).toBeVisible()
  await expect(prompt).toHaveValue('美学修复与口腔种植联合诊疗中心')
  // The refusal would otherwise hit the second attempt too, which sends the text that the prompt
  // has kept.
  demo.faults.clear()
  await button(phone, '确定').tap()
  await expect(row(phone, '美学修复')).toBeVisible()
  // The category now has a subcategory, which is why its deletion is refused further down. It is
  // added before the card opens, so the page doesn't meet it as a later change.
  demo.clinic.serviceTypes.add({ DepartmentID: demo.clinic.departments.rows.at(-1)!.ID, ServiceTypeName: '瓷贴面' })
  await row(phone, '美学修复').tap()

  // The card shows a shortened text, the dialog all of it.
  await expect(top(phone).locator('.master-title')).toHaveText(/…$/)
  await button(phone, '编辑').tap()
  await expect(prompt).toHaveValue('美学修复与口腔种植联合诊疗中心')
  await prompt.fill('美学中心')
  await button(phone, '确定').tap()
  await expect(top(phone).locator('.master-title')).toHaveText('美学中心')
  // The user's own change doesn't count as a colleague's.
  await untilIdle(phone)
  await button(phone, '删除').tap()
  await button(phone, '确认').tap()
  await expect(phone.getByText('该收费大类下有收费子类，不能删除！')).toBeVisible()
  await button(phone, '返回').last().tap()
  await expect(row(phone, '美学中心')).toBeVisible()

  // Items that are built into the server can't be changed.
  await row(phone, '挂号费').tap()
  // The absence of the two buttons means something only once the page has loaded, so a row is
  // awaited first.
  await expect(row(phone, '门诊挂号')).toBeVisible()
  await expect(button(phone, '编辑')).toBeHidden()
  await expect(button(phone, '删除')).toBeHidden()
})

test('a long list loads as the user scrolls, and keeps its place while a row is edited', async ({ phone, demo }) => {
  // The newest product is listed first, so number 33 stands 58th of these 90 and isn't loaded at
  // the start.
  for (let at = 1; at <= 90; at++) demo.clinic.products.add({ ProductTypeID: 1, ProductName: `牙膏${at}号`, SalePricePerSaleUnit: at })
  await enterAs(phone, demo)
  await openTile(phone, '库存品设置')
  await row(phone, '口腔护理用品').tap()
  await expect(row(phone, '牙膏90号')).toBeVisible()

  const target = row(phone, '牙膏33号')
  // Each round scrolls to the end marker, which loads more rows, and waits half a second for the
  // target. The block repeats until the row exists, however many rounds that takes.
  await expect(async () => {
    await top(phone).locator('.paged-end').scrollIntoViewIfNeeded()
    await expect(target).toBeAttached({ timeout: 500 })
  }).toPass()
  await target.scrollIntoViewIfNeeded()
  // Measured after scrolling and just before the tap, as the reference for the check at the end.
  const place = (await target.boundingBox())!.y
  await target.tap()
  await phone.getByPlaceholder('请输入售价').fill('8.8')
  await button(phone, '提交').tap()
  await expect(target).toContainText('￥8.8')
  // With 0 digits the two positions may differ by less than half a pixel, so a list that jumped by
  // even one row would fail.
  expect((await target.boundingBox())!.y).toBeCloseTo(place, 0)
})

test('a list no longer shows records after the user has come upon their deletion by a colleague', async ({ phone, demo }) => {
  const { patientTips } = demo.clinic
  // Three records for the three moments at which a deletion can be noticed: on saving, on
  // confirming a deletion and on opening.
  const [first, second, third] = ['怕疼', '怕冷', '怕酸'].map((TipTitle) => patientTips.add({ PatientID: 1, TipTitle }))
  const gone = phone.getByText('记录不存在或已被删除！')
  await enterOn(phone, demo, 'app/commless/comm_List', { screen: 'defaultlogics.CasePatient.PatientTips_List', fliter: { PatientID: 1, OrgID: 1 } })
  await row(phone, '怕疼').tap()
  await phone.getByPlaceholder('请输入内容').fill('先打麻药')
  // The editor is already open with text typed in, so only saving can reveal that the record is
  // gone.
  patientTips.remove(first!.ID)
  await button(phone, '确定').tap()
  await expect(gone).toBeVisible()
  await phone.goBack()
  // The typed text is still unsaved, so leaving needs a confirmation. The second case below has no
  // such step because nothing was typed there.
  await button(phone, '离开').tap()
  await expect(row(phone, '怕疼')).toHaveCount(0)
  await expect(gone).toBeHidden()

  await row(phone, '怕冷').tap()
  await button(phone, '删除').tap()
  // Removed while the question is open, so the user's own deletion comes too late.
  patientTips.remove(second!.ID)
  await button(phone, '确认').tap()
  await expect(gone).toBeVisible()
  await phone.goBack()
  await expect(row(phone, '怕冷')).toHaveCount(0)
  await expect(gone).toBeHidden()

  // Removed before the tap, while the list still shows the row from its earlier load.
  patientTips.remove(third!.ID)
  await row(phone, '怕酸').tap()
  // The message may appear more than once on this page, and a locator with several matches would
  // fail the check.
  await expect(gone.first()).toBeVisible()
  await phone.goBack()
  await expect(row(phone, '怕酸')).toHaveCount(0)
})

test('a list that is pulled down says that it reloads', async ({ phone, demo }) => {
  await enterOn(phone, demo, 'app/common/comm_list', { screen: 'settings.Department.page_list' })
  await expect(row(phone, /./).first()).toBeVisible()
  // The answer is held back before the pull, so the loading text stays long enough to be seen.
  // Calling the returned function releases it.
  const answer = demo.faults.hold('DepartmentList')
  await pullDown(phone)
  // Being in the document isn't enough here: the text has to be within the visible part of the
  // screen.
  await expect(top(phone).getByText('刷新中...')).toBeInViewport()
  answer()
  await expect(top(phone).getByText('刷新成功')).toBeInViewport()
})

test('a filtered list shows its filters, and clearing them restores its own conditions', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  await openTile(phone, '角色统计')
  await expect(row(phone, '林晓雯')).toBeVisible()
  await button(phone, '查询').tap()
  await expect(phone.getByText('查询角色统计')).toBeVisible()
  await top(phone).getByText('技师').tap()
  await phone.getByRole('button', { name: '前台' }).tap()
  await button(phone, '确定').tap()
  await expect(row(phone, '王丽娜')).toBeVisible()
  // The filter has to work both ways: it brings in 王丽娜 and removes 林晓雯.
  await expect(row(phone, '林晓雯')).toBeHidden()
  await expect(top(phone).locator('.filter-strip')).toContainText('前台')
  await button(phone, '清除筛选').tap()
  // Clearing goes back to the conditions the list started with, under which 林晓雯 is shown again.
  await expect(row(phone, '林晓雯')).toBeVisible()

  await button(phone, '返回').last().tap()
  await button(phone, '员工管理').tap()
  await button(phone, '查询').last().tap()
  await button(phone, '停用').tap()
  await expect(row(phone, '郑海涛')).toBeVisible()
  // Only 停用 was tapped, and no confirmation was needed. The strip also names 所有机构, so it describes
  // the whole condition and not just the part that was changed.
  await expect(top(phone).locator('.filter-strip')).toContainText('所有机构停用')
})

test('a refused list shows the reason and can be loaded again', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  demo.faults.refuse('PrepayTypeList', '002', '您无权限进行此操作！')
  await openTile(phone, '预付费设置')
  await expect(top(phone).getByText('您无权限进行此操作！').first()).toBeVisible()
  // The fault lasts until it is cleared, so a retry before this line would be refused again.
  demo.faults.clear()
  await phone.getByText('加载失败，点击重试').tap()
  await expect(row(phone, '开业特惠【停用】')).toBeVisible()
})

test("a guest's fee sheets show their total, and another organisation's unsettled sheet can't be viewed", async ({ phone, demo }) => {
  // The guest's number is read from the first sheet, so that both sheets belong to the same person
  // although the second comes from organisation 2.
  const { PatientID } = demo.clinic.fees.add({ PatientID: 5, PayFlag: 3, PayMoney: 317 })
  demo.clinic.fees.add({ PatientID, OrgID: 2, TotalFee: 90 })
  // OrgID -1 lists the sheets of both organisations, which lets the foreign one be tapped below.
  await enterOn(phone, demo, 'app/commless/comm_List', {
    screen: 'defaultlogics.PayFee.PayList_patient', fliter: { PatientID, OrgID: -1 },
    PatientNote: { PatientName: '王芳', Sex_Name: '女', Mobile: '13800001008', DocumentCode: '' },
  })
  await expect(top(phone).getByText('档案号：无')).toBeVisible()
  // The first digit must be 1 to 9, so a total of 0 or a missing one fails.
  await expect(top(phone).locator('.page-footer')).toHaveText(/^累计消费：[1-9]/)

  await row(phone, '￥90').tap()
  await expect(phone.getByText('您无查看权限！')).toBeVisible()
  // The refusal left the user on the list, so the clinic's own sheet can be tapped straight away.
  // It opens, which hides the row until the user returns.
  await row(phone, '￥317').tap()
  await expect(row(phone, '￥317')).toBeHidden()
  await button(phone, '返回').last().tap()
  await expect(row(phone, '￥317')).toBeVisible()
})

/**
 * Plain data that the list page turns into calls and controls. The list, the new entry, the change
 * and the deletion each name their own server call. addstep describes the prompt, which requires a
 * text of at most 30 characters, and nextstep describes the page behind a row. Two tests share
 * this object, so a variation is made from a copy.
 */
const kindsOfExpense: Step = {
  title: '收支类别设置',
  infotitle_add: '记账类型',
  setstep: { field_value: { left: '收支类别', right: '' } },
  listApiname: 'KeepAccountsTypeList',
  list_item: { label: { type: 'field', value: 'KeepAccountsName' } },
  addstep: { Inlayer: true, field_value: 'KeepAccountsName', boxtitle: '添加类型', checktype: ['require', 'StrMaxLength:30'], errorMsg: '请最多输入30个字符，不可为空' },
  NewApiname: 'KeepAccountsTypeNew',
  editApiname: 'KeepAccountsTypeUpdate',
  nextstep: {
    isEdit: true, label: '收支类别设置',
    field_value: 'KeepAccountsName', extras_fields: ['ID'],
    btn_del: true, delOpt: { delApiname: 'KeepAccountsTypeDelete' },
  },
}

test('items below a heading are added, renamed and deleted from their list', async ({ phone, demo }) => {
  // The title goes beside the heading. The flag narrows the list to expenses and is also stored
  // with new entries, although the user never types it.
  await enterOn(phone, demo, 'app/commless/comm_infoList', {
    pagesetting: kindsOfExpense, fliter: { title: '支出' }, extra_fliter: { InComeOrExpensesFlag: 1 },
  })
  await expect(top(phone).locator('.master')).toHaveText(/收支类别\s*支出/)
  await expect(top(phone).getByText('【记账类型】')).toBeVisible()

  await button(phone, /添加/).tap()
  await phone.getByPlaceholder('请填写').fill('设备维修')
  await button(phone, '确定').tap()
  await row(phone, '设备维修').tap()
  expect(demo.clinic.accountTypes.rows.at(-1)).toMatchObject({ KeepAccountsName: '设备维修', InComeOrExpensesFlag: 1 })

  await top(phone).getByRole('textbox').fill('设备保养')
  await button(phone, '确定').tap()
  await row(phone, '设备保养').tap()
  await button(phone, '删除').tap()
  await button(phone, '确认').tap()
  // A neighbouring row shows that the list is back, so the missing row below really is deleted and
  // not just unloaded.
  await expect(row(phone, '水电费')).toBeVisible()
  await expect(row(phone, '设备保养')).toBeHidden()
})

test("rows that don't open a page have buttons to edit and delete them", async ({ phone, demo }) => {
  // The overrides must come after the spread to take effect. Without nextstep a row leads nowhere,
  // and part_edit and part_del give it buttons instead.
  const step: Step = {
    ...kindsOfExpense, nextstep: undefined, headerHidden: true, part_edit: true, part_del: true,
    updatestep: { field_value: 'KeepAccountsName', boxtitle: '修改类型', checktype: ['require'] }, updateApiname: 'KeepAccountsTypeUpdate',
    delApiname: 'KeepAccountsTypeDelete', delfliter_extra: { ID: 'ID' },
  }
  const { ID } = demo.clinic.accountTypes.add({ KeepAccountsName: '设备维修', InComeOrExpensesFlag: 1 })
  await enterOn(phone, demo, 'app/commless/comm_infoList', { pagesetting: step, extra_fliter: { InComeOrExpensesFlag: 1 } })
  // The buttons have the same names in each row, so the search starts from the row that contains
  // the given text.
  const buttonOf = (name: string, action: string) => top(phone).locator('.button-row', { hasText: name }).getByRole('button', { name: action })

  await buttonOf('设备维修', '修改').tap()
  await phone.getByPlaceholder('请填写').fill('设备保养')
  await button(phone, '确定').tap()
  await buttonOf('设备保养', '删除').tap()
  // Checked while the question is still open: asking must not delete anything yet, and the
  // renaming must have kept the flag.
  expect(demo.clinic.accountTypes.find(ID)).toMatchObject({ KeepAccountsName: '设备保养', InComeOrExpensesFlag: 1 })
  await button(phone, '确认').tap()
  await expect(phone.getByText('删除成功')).toBeVisible()
  await expect(top(phone).getByText('设备保养')).toBeHidden()
  await expect(top(phone).getByText('水电费')).toBeVisible()
})

test('a configured list can have fixed rows and a button to another page', async ({ phone, demo }) => {
  // The rows come from list_data, so no list call is named. taskstep adds the button that opens
  // the page given as its template.
  const step: Step = {
    title: '消毒', list_data: [{ name: '手机' }, { name: '口镜' }], isflitersMsg: true, defliters: [{ field_key: 'OrgID', field_value: 'OrgID' }],
    taskstep: { steptemplate: 'app/otherlogics/Sterlize_set' },
  }
  await enterOn(phone, demo, 'app/commless/comm_List', { pagesetting: step })
  // Given an array, the check demands exactly these rows in this order.
  await expect(phone.locator('.list-row')).toHaveText(['手机', '口镜'])
  await button(phone, '任务').tap()
  await expect(top(phone).getByText('消毒方法', { exact: true })).toBeVisible()
})
