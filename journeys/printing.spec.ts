/*
 * Prints receipts on a simulated Bluetooth printer and through the browser's own dialog, and
 * compares what arrives with the expected text. The printer fixture stands in for the device:
 * tests set how long it lasts, how slow it is or whether it is in reach, and then read its text,
 * its pieces and how often a device was asked for. addSheet and openSheet prepare the long fee
 * sheet that most of the printing tests share.
 */
import type { LaunchOptions, Page } from '@playwright/test'
import type { Demo } from '../demo'
import { enterOn, openPage, startOn } from './support/opener'
import { bluetoothArgs, setUpPrinter, type Printer } from './support/printer'
import { button, enterAs } from './support/sign-in'
import { expect, test as base } from './support/test'

const test = base.extend<{ printer: Printer }, { launchOptions: LaunchOptions }>({
  launchOptions: [async ({ launchOptions }, use) => use({ ...launchOptions, args: [...launchOptions.args!, ...bluetoothArgs] }), { scope: 'worker' }],
  // Playwright sets up a fixture only for tests that name it. The test without Bluetooth doesn't,
  // so no simulated device is installed there.
  printer: async ({ phone }, use) => {
    const printer = await setUpPrinter(phone)
    await use(printer)
    await printer.takeAway()
  },
})

/** A settled sheet of twelve lines with long names, for a visit at which teeth were treated. */
function addSheet({ clinic }: Demo): number {
  // The amounts agree with each other: 12 lines at 430 make 5160, of which 5000 are paid and 160
  // are left.
  const visit = clinic.visits.add({ PatientID: 1, DoctorID: 2, DepartmentID: 1 })
  // The rare character 𬌗 is here on purpose, as in the item names below. The receipt is expected
  // to spell it as 牙合.
  clinic.visitDetails.add({ ServerRecordID: visit.ID, DetailType: 12, TopRight: '76', BottomLeft: '8', ServiceDetail: '去腐备洞，光固化树脂逐层充填，调𬌗抛光' })
  const { ID } = clinic.fees.add({
    PatientID: 1, ServerRecordID: visit.ID, DoctorID: 2, DepartmentID: 1, PayFlag: 3, TotalFee: 5160, PayMoney: 5000, LeftMoney: 160, Checker: 5, PayTime: '2026-03-02 10:05:00', PayNote: '余款下次付清',
  })
  for (let at = 1; at <= 12; at++) {
    clinic.feeItems.add({ FeeID: ID, FeeItem: `光固化复合树脂充填修复术（后牙邻𬌗面第${at}颗）`, Unit: '颗', Num: 1, UnitPrice: 430, TotalFee: 430 })
  }
  clinic.feePayments.add({ FeeID: ID, PayType: 2, Money: 5000 })
  return ID
}

async function openSheet(phone: Page, demo: Demo): Promise<void> {
  // The note is awaited because it comes with the sheet's data. A print that starts earlier could
  // lack the content.
  await enterOn(phone, demo, 'app/print/receipt', { receipt: 'fee', fliter: { ID: addSheet(demo) } })
  await expect(phone.getByText('余款下次付清', { exact: true })).toBeVisible()
}

const print = (phone: Page) => button(phone, '打印').tap()

test('a fee sheet is printed completely, and the next print goes to the same printer', async ({ phone, demo, printer }) => {
  await openSheet(phone, demo)
  await print(phone)
  await expect(phone.getByText('打印成功')).toBeVisible()
  const receipt = printer.text
  expect(receipt).toMatch(/^ \n收费收据\n━{15}\n张伟 男 13800001001 {2}\n档案号:000001\n/)
  expect(receipt).toContain(`${' '.repeat(13)}76┃${' '.repeat(15)}\n`)
  // The name breaks after 16 wide characters, which are 32 columns. The amounts below it fill the
  // same width: 7 + 8 + 1 + 11 + 5 = 32.
  expect(receipt.match(/^光固化复合树脂充填修复术（后牙邻\n牙合面第\d+颗）\n {2}￥430 {8}1 {11}￥430$/gm)).toHaveLength(12)
  expect(receipt).toMatch(/\n结账备注: 余款下次付清\n[^]+\n联系：0510-00000000\n( {15}\n){5}$/)
  // Replaces each wide character by two narrow ones to measure the columns. The longest line must
  // use the full width of 32 but not exceed it.
  expect(Math.max(...receipt.split('\n').map((line) => line.replace(/[^ -~]/g, 'xx').length))).toBe(32)
  expect(Math.max(...printer.pieces)).toBeLessThanOrEqual(20)

  // Starts a new sheet. Without it the second receipt would follow the first in printer.text and
  // the comparison would fail.
  printer.tearOff()
  await expect(phone.getByText('打印完毕')).toBeVisible()
  await button(phone, '再次打印').tap()
  await expect.poll(() => printer.text).toBe(receipt)
  await button(phone, '返回').last().tap()
  await expect(phone.getByText('您蓝牙已绑定打印机')).toBeVisible()
  printer.tearOff()
  await print(phone)
  await expect.poll(() => printer.text).toBe(receipt)
  // Three prints, but the user had to select the printer only for the first.
  expect(printer.asked).toBe(1)
})

test('a printer that is switched off halfway ends the job', async ({ phone, demo, printer }) => {
  await openSheet(phone, demo)
  printer.lasts = 30
  await print(phone)
  await expect(phone.getByRole('alert')).toHaveText('打印中断，请重试')
  expect(printer.pieces).toHaveLength(30)
})

test('a printer that stops responding ends the job, and the next try prints everything', async ({ phone, demo, printer }) => {
  await openSheet(phone, demo)
  // Unlike in the test above, the app gets no sign that the printer is gone and has to end the job
  // by itself.
  Object.assign(printer, { lasts: 30, isMissed: false })
  await print(phone)
  await expect(phone.getByRole('alert')).toHaveText('打印中断，请重试')

  printer.tearOff()
  printer.lasts = Infinity
  await print(phone)
  await expect(phone.getByText('打印成功')).toBeVisible()
  expect(printer.text).toMatch(/^ \n收费收据\n[^]+联系：/)
  // After a broken job the printer is selected anew, so there are two requests here.
  expect(printer.asked).toBe(2)
})

test('the user reads why nothing is printed if no printer is selected or in reach', async ({ phone, demo, printer }) => {
  await openSheet(phone, demo)
  printer.answer = 'refuse'
  let hasRead = () => {}
  // The promise runs its function at once, so hasRead already resolves it when it is called below.
  // Until then the explanation stays on screen and the printer's refusal can't come first.
  printer.reads = new Promise((resolve) => (hasRead = resolve))
  await print(phone)
  await expect(phone.getByText('需要访问您的位置和蓝牙权限')).toBeVisible()
  hasRead()
  await expect(phone.getByRole('alert')).toHaveText('请选择蓝牙打印机')

  printer.answer = 'choose'
  printer.inReach = false
  await print(phone)
  await expect(phone.getByRole('alert')).toHaveText('蓝牙连接失败')
  expect(printer.text).toBe('')
})

test('leaving the page during a print job needs a confirmation and ends the job', async ({ phone, demo, printer }) => {
  await openSheet(phone, demo)
  printer.slowness = 300
  await print(phone)
  await expect.poll(() => printer.pieces.length).toBeGreaterThan(0)
  await button(phone, '返回').tap()
  await expect(phone.getByText('正在打印中，确定退出吗?')).toBeVisible()
  await button(phone, '确认').tap()
  await expect(button(phone, '打印')).toBeHidden()
  // The number is copied because the list keeps growing. One piece may already be on its way when
  // the user leaves, hence the + 1 below. The fixed wait gives a job that didn't stop the time to
  // show itself.
  const { length } = printer.pieces
  await phone.waitForTimeout(1000)
  expect(printer.pieces.length).toBeLessThanOrEqual(length + 1)
})

test('a browser without Bluetooth prints the same receipt through its own dialog', async ({ phone, demo }) => {
  // Has to be registered before the page opens, because init scripts run ahead of the page's own
  // code. The property sits on the prototype, so deleting it from navigator itself would have no
  // effect.
  await phone.addInitScript(() => {
    Reflect.deleteProperty(Navigator.prototype, 'bluetooth')
    window.print = () => document.body.setAttribute('data-printed', '')
  })
  await openSheet(phone, demo)
  await expect(phone.getByText(/此浏览器不能连接蓝牙打印机/)).toBeVisible()
  await print(phone)
  await expect(phone.locator('body')).toHaveAttribute('data-printed')
  // The page size comes from the style sheet. The file is only written to disk if RECEIPT_PDF is
  // set, but the bytes are returned in any case.
  const pdf = await phone.pdf({ preferCSSPageSize: true, path: process.env.RECEIPT_PDF })
  const [, width] = /MediaBox \[0 0 ([\d.]+)/.exec(pdf.toString('latin1'))!
  // PDF sizes are in points, 72 to an inch of 25.4 mm. A width of about 164.4 points gives 58 mm.
  expect(Math.round(Number(width) / 72 * 25.4)).toBe(58)

  // iPhones print on full pages only. The receipt stands in the middle of the page.
  await phone.emulateMedia({ media: 'print' })
  // An A4 page at 96 pixels per inch. Its middle is at 794 / 2 = 397, where the middle of the text
  // must be, too.
  await phone.setViewportSize({ width: 794, height: 1123 })
  await expect(phone.locator('.paper-sheet')).toBeVisible()
  const { x, width: text } = (await phone.locator('.paper-sheet p').nth(3).boundingBox())!
  expect([Math.round(x + text / 2), Math.round(text)]).toEqual([397, 303])
})

test('every kind of receipt shows the record that it is opened for', async ({ phone, demo }) => {
  const { visits, registrations, cards, fees, feeItems, prepaySales, issues, purchases } = demo.clinic
  const card = cards.rows.at(-1)!
  const use = fees.add({ PatientID: 9, FeeSheetType: 2, PreferID: card.ID, PayFlag: 3, TotalFee: 77 })
  feeItems.add({ FeeID: use.ID, FeeItem: '洁牙年卡', UnitPrice: 77, TotalFee: 77 })
  // Each record carries a text of its own, so a receipt that shows another record fails. The
  // registration number 88 is expected with three digits, as 088.
  const papers = [
    ['visit', visits.add({ PatientID: 9, DoctorID: 3, Problem: '右下6充填' }), '右下6充填'],
    ['consent', visits.add({ PatientID: 9, DoctorID: 3 }), '吴倩'],
    ['registration', registrations.add({ PatientID: 9, RegisterNo: 88, RegisterDoctorID: 3 }), '088'],
    ['cardUse', use, '77'],
    ['cardSale', card, String(card.SaleMoney)],
    ['prepaid', prepaySales.add({ CustomerID: 1, PrepayMoney: 66, OriginalPrepayMoney: 66 }), '66'],
    ['issue', issues.add({ Note: '周六用' }), '周六用'],
    ['purchase', purchases.add({ Note: '月底到货' }), '月底到货'],
  ] as const
  await enterAs(phone, demo)
  for (const [receipt, { ID }, text] of papers) {
    await startOn(phone, 'app/print/receipt', { receipt, fliter: { ID }, PreferID: card.ID })
    await expect(phone.locator('.receipt-row', { hasText: text }).first(), receipt).toBeVisible()
  }
})

test('an older printer is selected from a list once, and then prints at once', async ({ phone, demo, printer }) => {
  await openPage(phone, { url: 'app/print/blueTooth/android/print', extras: {
    contentArr: [{ str: '合计 ￥88' }], PrintNote: { Header: '安和口腔', address: '地址：人民路1号', Telephone: '联系：0510-00000000' },
  } }, demo)
  // Lines end differently on this way of printing. Only the beginning is compared, as more may
  // follow the content.
  const receipt = ` \r\n\r安和口腔\r\n\r \r\n\r${'━'.repeat(15)}\r\n\r合计 ￥88\r\n\r \r\n\r`
  // Also removes the paper and closes the message, so it must be called exactly once after each
  // print.
  async function expectPrinted() {
    await expect(phone.getByText('打印完毕')).toBeVisible()
    expect(printer.text.startsWith(receipt)).toBe(true)
    printer.tearOff()
    await button(phone, '确定').tap()
  }
  printer.inReach = false
  await button(phone, '选择打印机').tap()
  await expect(phone.getByText('未能连接打印机')).toBeVisible()
  printer.inReach = true
  await button(phone, 'Printer58').tap()
  await expectPrinted()
  // Opens the page a second time. It has to print without a tap on a printer, which the single
  // request below confirms.
  await button(phone, '打开页面').tap()
  await expectPrinted()
  expect(printer.asked).toBe(1)
})
