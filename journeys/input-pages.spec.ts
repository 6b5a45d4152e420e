/*
 * Drives the app's input pages in a browser against a demo server, from a plain text editor to a
 * signature pad. A typical test opens a page through `openPage` with `extras`, operates it by its
 * visible texts, and then polls `heard` for what the page handed back, in order, such as
 * `['result', value]` followed by `['fresh']`. What reached the server is checked through
 * `demo.sent` and the rows in `demo.clinic`. `demo.faults` makes a chosen request fail or wait, so
 * a test has to lift the fault before it expects success.
 */
import type { Locator, Page } from '@playwright/test'
import { barcodePhoto } from './support/barcode'
import { enterOn, openPage } from './support/opener'
import { beAway } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, narrowPhone, test, untilIdle } from './support/test'

/**
 * Filling a locator that matches several fields fails, so this takes the last textbox in the
 * document.
 */
const text = (phone: Page) => phone.getByRole('textbox').last()

test.describe('the single-field editor', () => {
  test('saves at once, and keeps what was typed when it is refused', async ({ phone, demo }) => {
    await enterOn(phone, demo, 'app/common/comm_info', { screen: 'settings.DataControl.page_info', fliter: { ID: 1 } })
    await phone.getByText('数据可取消操作时效').tap()

    // The full-width digit becomes a plain one and the other character is dropped: ３, 0, 0, 0, 1
    // give 30001, one more than the limit of 30000.
    await text(phone).fill('３00天01')
    await expect(text(phone)).toHaveValue('30001')
    await button(phone, '确定').tap()
    await expect(phone.getByText('取消操作时效: 请输入0~30000之间的整数')).toBeVisible()
    // The range is checked on the page, so nothing may have been sent by now.
    expect(demo.sent('OrgUpdate')).toHaveLength(0)

    await text(phone).fill('45')
    demo.faults.refuse('OrgUpdate', '002', '系统维护中')
    // Enter has to save just as the button does, and the refusal must leave 45 in the field.
    await text(phone).press('Enter')
    await expect(phone.getByText('系统维护中')).toBeVisible()
    await expect(text(phone)).toHaveValue('45')
    demo.faults.clear()
    // The same text is saved without being typed again, which only works if the refusal left the
    // editor usable.
    await button(phone, '确定').tap()
    await expect(phone.getByText('更新成功!')).toBeVisible()
    await expect(phone.locator('.value-row', { hasText: '数据可取消操作时效' })).toContainText('45')
    expect(demo.clinic.organisations.find(1)?.CancelPayDays).toBe(45)
  })

  test('saves a percentage as a fraction', async ({ phone, demo }) => {
    // The editor works in percent and the server in fractions: 85 is typed, the opener hears the
    // string '85', and the organisation stores 0.85.
    const { heard } = await openPage(phone, {
      url: 'app/common/modify_edit',
      extras: { ParamName: 'MinFeeDiscountValue', ParamValue: 80, isnumber: true, DiscountNum: true, UpdateOpt: { apiName: 'OrgUpdate', apiData: { ID: 1 } } },
    }, demo)
    await text(phone).fill('85')
    await button(phone, '确定').tap()
    await expect.poll(heard).toEqual([['result', '85'], ['fresh']])
    expect(demo.clinic.organisations.find(1)?.MinFeeDiscountValue).toBe(0.85)
  })

  test('adds phrases to a text, and asks before it is discarded', async ({ phone, demo }) => {
    await enterAs(phone, demo, 'doctor')
    const CaseFlowArr = [{ ID: 3, CaseFlow: '过敏药物', FlowLevel: 0 }, { ID: 12, CaseFlow: '处置', FlowLevel: 2 }]
    // `%41` is the URL encoding of "A". If the text were decoded on its way to the page, it would
    // show 100A instead of 100%41.
    const { heard } = await openPage(phone, {
      url: 'app/common/modify_edit',
      extras: { ParamName: 'AllergyDrugs', ParamValue: '100%41', label: '过敏药物', type: 1, CaseFlowArr, DepartmentID: 1 },
    })
    // They stay in reach while they reload on a slow connection.
    await expect(phone.getByText('*青霉素')).toBeVisible()
    // The list's reply is held back until `answer` is called, so the page stays in the middle of
    // its reload.
    const answer = demo.faults.hold('ThesaurusList')
    // The wait is set up before `beAway` causes the request, or a fast request could be missed.
    const asked = phone.waitForRequest('**/ThesaurusList*')
    await beAway(phone)
    await asked
    await untilIdle(phone)
    // `count` looks once. An assertion that retries could also pass after a loading text had come
    // and gone.
    expect(await phone.getByText('加载中...').count()).toBe(0)
    await phone.getByText('*青霉素').tap()
    // A phrase is appended after a full-width comma and without the asterisk it has in the list.
    await expect(text(phone)).toHaveValue('100%41，青霉素')
    answer()
    await button(phone, '返回').last().tap()
    // Leaving with unsaved text opens a dialog whose highlighted button is the harmless one, to go
    // on writing.
    await expect(phone.locator('.dialog-buttons .primary')).toHaveText('继续填写')
    await button(phone, '继续填写').tap()

    await phone.getByRole('tab', { name: '处置' }).tap()
    await phone.getByText('*垫底后充填').tap()
    await button(phone, '确定').tap()
    await expect.poll(heard).toContainEqual(['result', '100%41，青霉素，垫底后充填'])
  })

  test('saves texts as phrases in the selected category and subclass', async ({ phone, demo }) => {
    await enterAs(phone, demo, 'doctor')
    const CaseFlowArr = [{ ID: 12, CaseFlow: '处置', FlowLevel: 2 }]
    await openPage(phone, { url: 'app/common/modify_edit', extras: { ParamName: 'X', type: 1, CaseFlowArr, DepartmentID: 1 } })
    // The test never taps a subclass, so the new phrase shows which one the page selected by
    // itself: its `ParentID` must be the ID of this row.
    const filling = demo.clinic.phrases.rows.find(({ ThesaurusName }) => ThesaurusName === '充填')!
    // A function, because the last row is a different one after each addition.
    const added = () => demo.clinic.phrases.rows.at(-1)

    await button(phone, '添加为范文').tap()
    await expect(phone.getByText('请先输入内容!')).toBeVisible()
    await text(phone).fill('磨除高点')
    await button(phone, '添加为范文').tap()
    await expect(phone.getByText('*磨除高点')).toBeVisible()
    expect(added()).toMatchObject({ CaseFlow: 12, DepartmentID: 1, ParentID: filling.ID })

    // Another category, which has no subclass yet.
    await button(phone, '口腔内科').tap()
    await button(phone, '口腔修复').tap()
    await expect(phone.getByText('暂无内容')).toBeVisible()
    // Without a subclass there is nothing to put the text under, so the same button now asks for
    // the name of a new one.
    await button(phone, '添加为范文').tap()
    const name = phone.getByPlaceholder('请在此处填写')
    // These 16 characters are refused by a limit of 30, which fits a count of two for each Chinese
    // character: 32.
    await name.fill('一二三四五六七八九十一二三四五六')
    await phone.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
    await expect(phone.getByText('请最多输入30个字符，不可为空！')).toBeVisible()
    await name.fill('冠修复')
    await phone.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
    await expect(button(phone, '冠修复')).toBeVisible()
    // `ParentID` 0 puts the row at the top level: it is the subclass itself, in the department
    // chosen above.
    expect(added()).toMatchObject({ CaseFlow: 12, DepartmentID: 3, ParentID: 0, ThesaurusName: '冠修复' })
  })
})

test.describe('the tooth chart', () => {
  test.use(narrowPhone)
  const quadrant = (phone: Page, name: string) => phone.getByRole('group', { name })
  // Names match by substring unless `exact` is set, so a single digit could also find a button
  // with a longer name.
  const tooth = (phone: Page, name: string, label: string) => quadrant(phone, name).getByRole('button', { name: label, exact: true })

  test('has teeth that are large enough for thumbs, and returns four quadrants', async ({ phone, demo }) => {
    // The four places are upper right, upper left, lower right and lower left, as the result below
    // shows. The fourth is left out here and has to count as empty.
    const { heard } = await openPage(phone, { url: 'app/common/toothlocal', extras: { toothmap: ['', '', '7'] } }, demo, 'doctor')
    await expect(tooth(phone, '右下', '7')).toHaveAttribute('aria-pressed', 'true')
    for (const one of await phone.locator('.tooth').all()) await expectInReach(one)

    // A second tap takes a tooth out again: 6, 5, 6 leaves only 5.
    await tooth(phone, '右上', '6').tap()
    await tooth(phone, '右上', '5').tap()
    await tooth(phone, '右上', '6').tap()
    // The button with the quadrant's own name selects all its teeth, hence 12345678 in the result.
    await button(phone, '左下').first().tap()

    // Other details of a quadrant are selected on the keypad or typed.
    await quadrant(phone, '左上').getByText('未选').tap()
    const panel = phone.locator('.quadrant-panel')
    // The keypad adds digits as they come and doesn't toggle them, so 3, 3, 6 gives 336.
    for (const key of ['3', '3', '6']) await panel.getByRole('button', { name: key }).tap()
    await expect(panel.getByPlaceholder('请输入牙位')).toHaveValue('336')
    await panel.getByRole('button', { name: '确定' }).tap()
    // The button's name includes the current teeth. Confirming an empty field must clear the 7
    // that the page was opened with.
    await button(phone, '右下：7').tap()
    await panel.getByPlaceholder('请输入牙位').fill('')
    await panel.getByRole('button', { name: '确定' }).tap()
    await button(phone, '提交').tap()
    await expect.poll(heard).toEqual([['result', ['5', '336', '', '12345678']]])
  })

  test('is empty after a change to milk teeth', async ({ phone, demo }) => {
    // 65 are permanent teeth in the upper right. If they survived the change, they would turn up
    // in the first place of the result.
    const { heard } = await openPage(phone, { url: 'app/common/toothlocal', extras: { toothmap: ['65', '', '', ''] } }, demo, 'doctor')
    await phone.getByText('是否乳牙').tap()
    await expect(phone.getByText('请选择乳牙牙位')).toBeVisible()
    for (const one of await phone.locator('.tooth').all()) await expectInReach(one)
    // A milk quadrant has five teeth, joined by spaces. In the lower left, the expected text keeps
    // the order of the two taps, Ⅱ before Ⅰ.
    await button(phone, '右上').first().tap()
    await tooth(phone, '左下', 'Ⅱ').tap()
    await tooth(phone, '左下', 'Ⅰ').tap()
    await button(phone, '提交').tap()
    await expect.poll(heard).toEqual([['result', ['Ⅴ Ⅳ Ⅲ Ⅱ Ⅰ', '', '', 'Ⅱ Ⅰ']]])
  })
})

/** Visible without scrolling, and large enough for a thumb. */
async function expectInReach(target: Locator) {
  // A ratio of 1 demands the whole element, so a tooth cut off at the edge fails.
  await expect(target).toBeInViewport({ ratio: 1 })
  // The box is null for an element that isn't visible, which the assertion before has ruled out.
  const { width, height } = (await target.boundingBox())!
  expect(Math.min(width, height)).toBeGreaterThan(38)
}

test('a detail of a visit takes its text from the phrases and its teeth from the chart', async ({ phone, demo }) => {
  const { heard } = await openPage(phone, {
    url: 'app/defaultlogics/toothcheck',
    extras: { fliter: { ServerRecordID: 1, DepartmentID: 1 } },
  }, demo, 'doctor')
  await button(phone, '提交').tap()
  await expect(phone.getByText('内容: 请输入内容，不可为空！')).toBeVisible()

  await phone.getByText('诊疗类型').tap()
  await phone.getByRole('button', { name: '诊断' }).tap()
  await phone.getByText('「内容说明」').tap()
  await phone.getByText('*深龋').tap()
  await button(phone, '确定').tap()
  await phone.getByRole('group', { name: '左下' }).getByRole('button', { name: '6', exact: true }).tap()
  // A diagnosis can be copied to two places. Only the second is ticked, which is sent as
  // `CopyToTreatmentFlag` 1.
  await expect(phone.getByRole('checkbox')).toHaveText(['方案', '处置'])
  await phone.getByRole('checkbox', { name: '处置' }).tap()

  demo.faults.refuse('ServiceRecordDetailNew', '002', '该到店记录已审核')
  await button(phone, '提交').tap()
  await expect(phone.getByText('该到店记录已审核')).toBeVisible()
  demo.faults.clear()
  await button(phone, '提交').tap()
  await expect.poll(heard).toEqual([['result', null], ['fresh']])
  // The last request is the one after the refusal, so this also proves that the form kept its
  // type, text, tooth and tick. All values arrive as strings.
  expect(demo.sent('ServiceRecordDetailNew').at(-1)!.params).toEqual({
    ServerRecordID: '1', DetailType: '10', ServiceDetail: '深龋', ChildFlag: '0',
    TopRight: '', TopLeft: '', BottomRight: '', BottomLeft: '6', CopyToTreatmentFlag: '1',
  })
})

test('a changed detail of a visit still refers to milk teeth', async ({ phone, demo }) => {
  const { ID } = demo.clinic.visitDetails.add({ DetailType: 10, ServiceDetail: '深龋', ChildFlag: 1, TopLeft: 'Ⅳ' })
  await enterAs(phone, demo, 'doctor')
  // `fliter` carries no `ChildFlag`. Among the extras, only the Roman numeral in `toothmap` tells
  // that these are milk teeth.
  const fliter = { ID, DetailType: 10, DetailType_Name: '诊断', ServiceDetail: '深龋' }
  await openPage(phone, { url: 'app/defaultlogics/toothcheck', extras: { isedit: true, fliter, toothmap: ['', 'Ⅳ', '', ''] } })
  await phone.getByRole('group', { name: '左上' }).getByRole('button', { name: 'Ⅴ', exact: true }).tap()
  await expect(phone.getByText('牙位复制到')).toBeHidden()
  await button(phone, '提交').tap()
  await expect(phone.getByText('成功!')).toBeVisible()
  expect(demo.clinic.visitDetails.find(ID)).toMatchObject({ ChildFlag: 1, TopLeft: 'Ⅳ Ⅴ', DetailType: 10, ServiceDetail: '深龋' })
})

test("a stock document is voided with a reason, which isn't lost if the server refuses", async ({ phone, demo }) => {
  const { ID } = demo.clinic.receipts.add({ ProductID: 1, Num: 1, InStatus: 1 })
  const { heard } = await openPage(phone, {
    url: 'app/common/comm_cancel',
    extras: { document: 'InStorage', ID },
  }, demo)
  const cancel = button(phone, '取消入库')
  await cancel.tap()
  await expect(phone.getByText('您还未输入原因')).toBeVisible()
  const reason = phone.getByPlaceholder('请输入取消入库原因')
  await reason.fill('数量有误\n重新入库')
  demo.faults.refuse('InStorageDelete', '002', '该批次已出库')
  await cancel.tap()
  await expect(phone.getByText('该批次已出库')).toBeVisible()
  await expect(reason).toHaveValue('数量有误\n重新入库')
  demo.faults.clear()
  await cancel.tap()
  // The list is compared as a whole, so a message sent during the refused attempt would fail the
  // test.
  await expect.poll(heard).toEqual([['result', true], ['fresh']])
  expect(demo.clinic.receipts.find(ID)).toMatchObject({ InStatus: 2, ToVoidNote: '数量有误\n重新入库' })
})

test('a tap on the cross clears a text and another one restores it, but a swipe does nothing', async ({ phone, demo, context }) => {
  await openPage(phone, { url: 'app/common/modify_edit', extras: { ParamName: 'Note', ParamValue: '一段很长的病历', type: 1 } }, demo)
  // The box is measured once, and the swipe starts 20 pixels inside the button, so that its start
  // alone could be mistaken for a tap.
  const { x, y } = (await button(phone, '清除').boundingBox())!
  const finger = await context.newCDPSession(phone)
  // Playwright's own touchscreen only taps, so moves go through the browser's debugging protocol.
  // It expects an empty list of points at `touchEnd`.
  const touch = (type: string, ...touchPoints: object[]) => finger.send('Input.dispatchTouchEvent', { type, touchPoints } as never)
  await touch('touchStart', { x: x + 20, y: y + 20 })
  await touch('touchMove', { x: x + 20, y: y + 120 })
  await touch('touchEnd')
  await expect(text(phone)).toHaveValue('一段很长的病历')
  // The button changes its name with its task: it clears first, and then offers to restore the
  // text it removed.
  await button(phone, '清除').tap()
  await expect(text(phone)).toHaveValue('')
  await button(phone, '恢复').tap()
  await expect(text(phone)).toHaveValue('一段很长的病历')
})

test("a signature drawn along the phone's long side becomes a landscape picture", async ({ phone, demo, context }) => {
  const first = await openPage(phone, { url: 'app/common/canvas_signature' }, demo, 'doctor')
  const save = button(phone, '保存')
  await expect(save).toBeDisabled()
  // The position of the pad is known once its animation has ended.
  await expect(phone.locator('.window.shown canvas')).toBeVisible()

  // The signature is written along the phone's long side, so down on the screen is right in the picture.
  const finger = await context.newCDPSession(phone)
  // The index serves as the finger's `id`, so the first position in each call continues the same
  // finger.
  const touch = (type: string, ...at: [number, number][]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: at.map(([x, y], id) => ({ x, y, id })) } as never)
  await touch('touchStart', [100, 200])
  await touch('touchMove', [100, 400])
  // A second finger joins while the first is still down. Only the first may draw.
  await touch('touchStart', [100, 400], [300, 400])
  await touch('touchMove', [100, 600], [300, 600])
  await touch('touchEnd')

  // The drawing stays when the phone is turned.
  await phone.setViewportSize({ width: 844, height: 390 })
  await phone.setViewportSize({ width: 390, height: 844 })
  await save.tap()
  await expect.poll(first.heard).toHaveLength(1)
  const [[, canvasValue]] = (await first.heard()) as [[string, string]]
  // A screen point (x, y) lands at (y, 390 - x) in the picture. The first finger passes (100, 300)
  // and (100, 500), which become (300, 290) and (500, 290), both opaque. The second passes (300,
  // 500), which becomes (500, 90) and must stay transparent.
  const drawn = { size: [844, 390], alphaAt: { '300,290': 255, '500,290': 255, '500,90': 0 } }
  expect(await readPicture(phone, canvasValue, drawn.alphaAt)).toEqual(drawn)

  // Saving an unchanged signature has to return exactly the string it was opened with.
  const second = await openPage(phone, { url: 'app/common/canvas_signature', extras: { canvasValue } })
  await save.tap()
  await expect.poll(second.heard).toEqual([['result', canvasValue]])

  const third = await openPage(phone, { url: 'app/common/canvas_signature', extras: { canvasValue } })
  await expect(save).toBeEnabled()
  await button(phone, '重画').tap()
  // An untouched empty pad can't be saved, but here emptiness is a change: the opener gets an
  // empty string in place of the old signature.
  await save.tap()
  await expect.poll(third.heard).toEqual([['result', '']])
})

/** A picture's size, and the opacity at some points. */
const readPicture = (phone: Page, address: string, points: object) =>
  phone.evaluate(async ([src, ...places]) => {
    // This runs inside the page, so it can use only its arguments and not the variables of the
    // test.
    const image = Object.assign(new Image(), { src })
    // Until the image is decoded it may have no size, and drawing it would leave the canvas blank.
    await image.decode()
    const context = Object.assign(document.createElement('canvas'), { width: image.width, height: image.height }).getContext('2d')!
    context.drawImage(image, 0, 0)
    const alpha = (place: string) => {
      const [x, y] = place.split(',').map(Number)
      // A pixel consists of red, green, blue and alpha, so index 3 is the opacity, from 0 to 255.
      return context.getImageData(x!, y!, 1, 1).data[3]
    }
    return { size: [image.width, image.height], alphaAt: Object.fromEntries(places.map((place) => [place, alpha(place)])) }
  }, [address, ...Object.keys(points)] as [string, ...string[]])

test('a scanned code is returned with its kind to the page that opened the scanner', async ({ phone, demo }) => {
  await enterAs(phone, demo)
  const buffer = await barcodePhoto(phone, '6901234567892')
  const { heard } = await openPage(phone, { url: 'app/common/barcode_scan' })
  // The wait has to begin before the tap that opens the file chooser.
  const chooser = phone.waitForEvent('filechooser')
  await button(phone, '从相册选择').tap()
  await (await chooser).setFiles({ name: 'product.png', mimeType: 'image/png', buffer })
  await expect.poll(heard).toEqual([['result', { kind: 'EAN13', text: '6901234567892' }]])
})

test('a payment is limited by what is due and by the balance, a refund only by what is due', async ({ phone, demo }) => {
  const { ID: CustomerID, Balance } = demo.clinic.members.find(1)!
  // The amount due exceeds the balance by 100, which leaves room to break one limit without the
  // other.
  const extras = { sheet: 1, Action: 'prepaid', most: Balance + 100, Money: 0, PayTypeNote: '', CustomerID, guest: { PatientID: 1 } }
  const pay = async (money: number) => {
    await phone.getByLabel('支付金额').fill(String(money))
    await button(phone, '确定').tap()
  }
  await openPage(phone, { url: 'app/defaultlogics/otherPay', extras }, demo)
  await expect(phone.getByText(String(Balance), { exact: true })).toBeVisible()
  // One more than what is due. The next amount, Balance + 1, is within what is due but one more
  // than the account holds.
  await pay(Balance + 101)
  await expect(phone.getByText('您已超付！')).toBeVisible()
  await pay(Balance + 1)
  await expect(phone.getByText('支付金额不能大于账户余额!')).toBeVisible()

  // The amount just refused as a payment passes as a refund, because no balance has to cover it.
  const { heard } = await openPage(phone, { url: 'app/defaultlogics/otherPay', extras: { ...extras, isRefund: true } })
  await pay(Balance + 1)
  await expect.poll(heard).toEqual([['result', { Money: String(Balance + 1), PayTypeNote: '' }]])

  // This kind of payment requires a note, and `PayTypeNote` is still empty.
  await openPage(phone, { url: 'app/defaultlogics/otherPay', extras: { ...extras, Action: 'other' } })
  await pay(1)
  await expect(phone.getByText('支付说明: 请输入支付说明，不可为空！')).toBeVisible()
})
