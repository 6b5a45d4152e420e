import { paperWidth, printedWidth, type ReceiptLine } from '../../lib/receipt'
import { getBLen } from '../../lib/text'
import type { printSetup } from '../organisation'

type PrintTexts = Partial<typeof printSetup>
export type Heading = 'ReceiptTitle' | 'RecordTitle' | 'OrgnizeName'

const doubleRule = { str: '━'.repeat(15) }

/** `apart`: the title size that needs a blank line below. */
function printHeader(title: string | undefined, apart: 1 | 2 = 1, below: readonly ReceiptLine[] = []): ReceiptLine[] {
  const fontsize = getBLen(title) < 15 ? 2 : 1
  const heading: ReceiptLine[] = title ? [{ str: title, isStrong: true, align: 'center', fontsize }] : []
  return [{ str: ' ' }, ...heading, ...title && fontsize === apart ? [{ str: ' ' }] : [], ...below, doubleRule]
}

/** The organisation's address and telephone, if its receipts show them. */
export const addressLines = ({ ReceiptAddressFlag, PrintAddress = '', PrintTelephone = '' }: PrintTexts = {}): string[] =>
  (ReceiptAddressFlag ? [`地址：${PrintAddress}`, `联系：${PrintTelephone}`] : [])

/** Blank lines after the address move it past the tear-off edge. */
const printFooter = (address: readonly string[]): ReceiptLine[] =>
  [{ str: ' ' }, doubleRule, ...address.map((str) => ({ str })), ...Array.from({ length: 5 }, () => ({ str: ' '.repeat(15) }))]

/** Text that must not be split: a file number with its label, amounts, numbers and times. */
const wholeWords = /档案号[:：] ?[!-~]+|￥?[!-9;-~]+(:[!-9;-~]+)*|[^]/gu

/** Wraps a text at the paper's width. The printer itself would split amounts and numbers. */
function fold(text: string): string[] {
  const rows = ['']
  for (const word of text.match(wholeWords) ?? []) {
    const fits = printedWidth(rows.at(-1)! + word) <= paperWidth
    if (fits || printedWidth(word) > paperWidth) rows.push(rows.pop() + word)
    else rows.push(word.trimStart())
  }
  return rows
}

const printBody = (lines: readonly string[]): ReceiptLine[] => lines.flatMap((line) => line.split(/\r?\n/).flatMap(fold)).map((str) => ({ str }))

/** The complete receipt: the document's lines and the organisation's texts around them, if there are any. */
export function wholeReceipt(lines: readonly string[], texts: PrintTexts = {}, heading: Heading = 'ReceiptTitle'): ReceiptLine[] {
  const address = addressLines(texts)
  return [...printHeader(texts[heading]), ...printBody(lines), ...address.length ? printFooter(address) : []]
}

/** The texts around a receipt's lines. */
export interface ReceiptFrame { Header?: string; address?: string; Telephone?: string }

/** The same for older printers, which need more space below large titles and less at the end. */
export function olderReceipt(lines: readonly string[], { Header, address = '', Telephone = '' }: ReceiptFrame = {}, printTitle = ''): ReceiptLine[] {
  const subtitle: ReceiptLine[] = printTitle ? [{ str: printTitle, align: 'center' }] : []
  return [...printHeader(Header, 2, subtitle), ...printBody(lines), ...printFooter([address, Telephone])]
}
