/*
 * Acts out how staff fill in, sign and change a patient's consent form, and how they keep the
 * templates behind it. The tests tap through the phone's pages, then read the demo clinic's rows
 * to see what was stored. A signature is drawn on a canvas, saved, and seen again as an image in
 * its button. Refusals are switched on and cleared between steps, so the order of the lines
 * matters.
 */
import type { Page } from '@playwright/test'
import { enterOn, startOn } from './support/opener'
import { expectSaved } from './support/saves'
import { expectRows, field, onTop, press, row, top } from './support/screens'
import { button, enterAs } from './support/sign-in'
import { expect, test } from './support/test'

async function draw(phone: Page, who: RegExp) {
  await press(phone, who)
  await expect(phone.locator('.window.shown canvas')).toBeVisible()
  // The wait above matters because boundingBox gives null for a canvas that isn't visible.
  const { x, y } = (await phone.locator('canvas').boundingBox())!
  await phone.mouse.move(x + 120, y + 200)
  await phone.mouse.down()
  // Four steps send moves at (135, 255), (150, 310), (165, 365) and (180, 420) from the canvas
  // corner, so the stroke has points between its ends.
  await phone.mouse.move(x + 180, y + 420, { steps: 4 })
  await phone.mouse.up()
}

async function sign(phone: Page, who: RegExp) {
  await draw(phone, who)
  await press(phone, '保存')
  await expect(top(phone).getByRole('button', { name: who }).getByRole('img')).toBeVisible()
}

async function takeTemplate(phone: Page, name: string) {
  await top(phone).locator('.list-row').first().tap()
  await top(phone).getByText(name, { exact: true }).tap()
  await top(phone).locator('.consent-text').tap()
}

const picture = (phone: Page) => top(phone).getByRole('img', { name: '签名', exact: true })
/**
 * These are the image's own pixels, whatever its size on the page. They are 0 until it has loaded,
 * so callers poll.
 */
const sizeOf = (phone: Page) => picture(phone).evaluate((image: HTMLImageElement) => [image.naturalWidth, image.naturalHeight])

test('a consent form needs all its signatures, and new ones after its text changes', async ({ phone, demo }) => {
  const { consents, consentTemplates } = demo.clinic
  const [extraction, canal] = consentTemplates.rows
  // This form belongs to patient 5, while the list below is limited to patient 3, so it must stay
  // hidden.
  consents.add({ PatientID: 5, agreetitle: '别人的同意书' })
  await enterAs(phone, demo)
  const list = { screen: 'defaultlogics.CasePatientRecord.InformedConsentForm_list', fliter: { PatientID: 3 } }
  await startOn(phone, 'app/commless/comm_List', list)
  // The form has to open and ask for a template even when the guest's details are refused.
  demo.faults.refuse('PatientInfo', '002', '无权查看客人')
  await press(phone, '添加')
  await press(phone, /^客人签字/)
  await expect(phone.getByText('请选择模板')).toBeVisible()
  demo.faults.clear()
  await takeTemplate(phone, extraction!.agreetitle)
  await sign(phone, /^客人签字/)
  await press(phone, '确定')
  await expect(phone.getByText('请技师签字')).toBeVisible()
  // As on older iPhones.
  await phone.evaluate(() => Reflect.deleteProperty(PointerEvent.prototype, 'getCoalescedEvents'))
  await sign(phone, /^技师签字/)
  // A signature in the wrong place can be removed.
  await sign(phone, /监护人签字/)
  await press(phone, /监护人签字/)
  await press(phone, '重画')
  // Saving an empty canvas takes the signature away, and the button asks for one again.
  await press(phone, '保存')
  await expect(onTop(phone, /监护人签字/)).toContainText('点击签名')
  // Once a relationship is entered, the guardian has to sign too. Before that, two signatures were
  // asked for.
  await field(phone, '与客人关系').getByRole('textbox').fill('母子')
  await press(phone, '确定')
  await expect(phone.getByText('请监护人签字')).toBeVisible()
  // This drawing is left without saving, so the guardian's signature still has to be made
  // afterwards.
  await draw(phone, /监护人签字/)
  await press(phone, '返回')
  await button(phone, '离开').tap()
  await sign(phone, /监护人签字/)

  // After a refusal the entries stay.
  demo.faults.refuse('patientagreefortreatementnew', '002', '系统维护中')
  await press(phone, '确定')
  await expect(phone.getByText('系统维护中')).toBeVisible()
  demo.faults.clear()
  await press(phone, '确定')
  await expect(onTop(phone, '添加')).toBeVisible()
  await expectRows(phone, { shown: [extraction!.agreetitle], hidden: ['别人的同意书'] })
  const form = consents.rows.at(-1)!
  const { agreetitle, agreedetail } = extraction!
  // The file name is copied now, because the update further down changes the same row object and
  // the two names are compared.
  const { fileesignpic, FileDirectory } = form
  await expectSaved(demo, 'patientagreefortreatementnew', { consents: { PatientID: 3, agreetitle, agreedetail, fileesignpic, FileDirectory } })

  await row(phone, agreetitle).tap()
  // Three signatures give a picture 864 pixels high. The two at the end of the test give half of
  // that, 432.
  await expect.poll(() => sizeOf(phone)).toEqual([1080, 864])
  await takeTemplate(phone, canal!.agreetitle)
  // Cancelling the change of template must keep both the old text and its signatures. Confirming
  // it removes the picture.
  await button(phone, '取消').last().tap()
  await expect(picture(phone)).toBeVisible()
  await expect(top(phone).getByText(agreetitle)).toBeVisible()
  await takeTemplate(phone, canal!.agreetitle)
  await button(phone, '确认').last().tap()
  await expect(picture(phone)).toHaveCount(0)
  await press(phone, '确定')
  await expect(phone.getByText('请客人签字')).toBeVisible()
  await sign(phone, /^客人签字/)
  await sign(phone, /^技师签字/)
  await press(phone, '确定')
  await expect(onTop(phone, '添加')).toBeVisible()
  await expectSaved(demo, 'patientagreefortreatementupdate', {
    consents: { ID: form.ID, agreetitle: canal!.agreetitle, agreedetail: canal!.agreedetail, fileesignpic: form.fileesignpic },
  })
  expect(form.fileesignpic).not.toBe(fileesignpic)
  await row(phone, canal!.agreetitle).tap()
  await expect.poll(() => sizeOf(phone)).toEqual([1080, 432])
})

test('a consent template is added, edited and deleted, and the others remain', async ({ phone, demo }) => {
  const { consentTemplates } = demo.clinic
  // The titles are read before the new template is added. The list is compared with them at the
  // end, in number and order.
  const others = consentTemplates.rows.map(({ agreetitle }) => agreetitle)
  await enterOn(phone, demo, 'app/defaultlogics/InformedConsentForm_mould')
  await press(phone, '添加')
  await field(phone, '标题').getByRole('textbox').fill('正畸知情同意书')
  await press(phone, '确定')
  await expect(phone.getByText('请输入内容')).toBeVisible()
  await field(phone, '内容').getByRole('textbox').fill('矫治期间请每月复诊。\n本人同意。')
  await press(phone, '确定')
  await expectSaved(demo, 'treatementagreetemplenew', { consentTemplates: { agreetitle: '正畸知情同意书', agreedetail: '矫治期间请每月复诊。\n本人同意。' } })
  // The ID ties the later edit and deletion to this one record.
  const { ID } = consentTemplates.rows.at(-1)!

  await top(phone).getByText('正畸知情同意书').tap()
  await press(phone, /^矫治期间/)
  await field(phone, '内容').getByRole('textbox').fill('矫治期间请每四周复诊。')
  await press(phone, '确定')
  await expectSaved(demo, 'treatementagreetempleupdate', { consentTemplates: { ID, agreedetail: '矫治期间请每四周复诊。' } })
  await press(phone, /^矫治期间请每四周/)
  await press(phone, '删除')
  await button(phone, '确认').last().tap()
  await expect(top(phone).getByText('正畸知情同意书')).toHaveCount(0)
  await expect(top(phone).getByRole('tab')).toHaveText(others)
  await expectSaved(demo, 'treatementagreetempledel', { consentTemplates: { ID, deleted: true } })
})
