/*
 * Checks what is put around a receipt's lines and how long lines are broken, for both the current
 * and the older printers.
 */
import { expect, test } from 'vitest'
import { olderReceipt, wholeReceipt } from './whole-receipt'

const texts = { OrgnizeName: '安和口腔总院', ReceiptTitle: '安和口腔收费收据', PrintAddress: '梧桐路18号', PrintTelephone: '0510-00000000', ReceiptAddressFlag: 1 }
const rule = { str: '━━━━━━━━━━━━━━━' }

test('the title is large if it fits, and blank paper follows the address', () => {
  // Six Chinese characters are 12 columns, below the limit of 15, so the title gets size 2.
  expect(wholeReceipt(['散客'], texts, 'OrgnizeName')).toEqual([
    { str: ' ' }, { str: '安和口腔总院', isStrong: true, align: 'center', fontsize: 2 }, rule, { str: '散客' },
    { str: ' ' }, rule, { str: '地址：梧桐路18号' }, { str: '联系：0510-00000000' }, ...Array.from({ length: 5 }, () => ({ str: ' '.repeat(15) })),
  ])
  // Eight characters are 16 columns, so size 1 and a blank line below. With the flag at 0 the
  // footer is gone, too.
  expect(wholeReceipt([], { ...texts, ReceiptAddressFlag: 0 }, 'ReceiptTitle')).toEqual([
    { str: ' ' }, { str: '安和口腔收费收据', isStrong: true, align: 'center', fontsize: 1 }, { str: ' ' }, rule,
  ])
  expect(wholeReceipt(['散客'])).toEqual([{ str: ' ' }, rule, { str: '散客' }])
})

// slice(2) skips the blank line and the rule on top. The first text would be 33 columns wide with
// its last amount, one too many, so ￥4000 moves down whole. The 40 letters are wider than a row by
// themselves and stay together.
test.each([
  ['支付方式: 现金￥1000 | 微信￥4000', ['支付方式: 现金￥1000 | 微信', '￥4000']],
  ['张伟 男 13800001001  档案号:000001', ['张伟 男 13800001001  ', '档案号:000001']],
  ['2026-03-02  技师:林晓雯 口腔内科 交费', ['2026-03-02  技师:林晓雯 口腔内科', '交费']],
  ['确定人：陈思远 在前台确认使用 09:45:10', ['确定人：陈思远 在前台确认使用 ', '09:45:10']],
  ['第一行\r\n第二行', ['第一行', '第二行']],
  ['x'.repeat(40), ['x'.repeat(40)]],
])('%j is broken into the lines %j', (line, rows) => expect(wholeReceipt([line]).slice(2).map(({ str }) => str)).toEqual(rows))

test('on older printers only a large title has a blank line below it', () => {
  // Trimming turns blank lines of any width into ''.
  const printed = (Header: string) => olderReceipt([], { Header, address: '地址：人民路1号' }, '补打').map(({ str }) => str.trim())
  expect(printed('安和口腔').slice(0, 5)).toEqual(['', '安和口腔', '', '补打', rule.str])
  // Nine characters are 18 columns, hence the small size and no blank line before 补打.
  expect(printed('安和口腔总院门诊部').slice(0, 7)).toEqual(['', '安和口腔总院门诊部', '补打', rule.str, '', rule.str, '地址：人民路1号'])
})
