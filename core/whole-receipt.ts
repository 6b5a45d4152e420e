import type { ReceiptLine } from '../platform/printer/commands'
import type { printSetup } from '../records/organisation'
import { paperWidth, printedWidth } from './receipt'
import { getBLen } from './text'

type PrintTexts = Partial<typeof printSetup>
export type Heading = 'ReceiptTitle' | 'RecordTitle' | 'OrgnizeName'

const doubleRule = { str: '━'.repeat(15) }

/** `apart`: the size of title that a blank line follows. */
function printHeader(title: string | undefined, apart: 1 | 2 = 1, below: readonly ReceiptLine[] = []): ReceiptLine[] {
  const fontsize = getBLen(title) < 15 ? 2 : 1
  const heading: ReceiptLine[] = title ? [{ str: title, isStrong: true, align: 'center', fontsize }] : []
  return [{ str: ' ' }, ...heading, ...title && fontsize === apart ? [{ str: ' ' }] : [], ...below, doubleRule]
}

/** How to reach the organisation, where its receipts tell it. */
export const addressLines = ({ ReceiptAddressFlag, PrintAddress = '', PrintTelephone = '' }: PrintTexts = {}): string[] =>
  (ReceiptAddressFlag ? [`地址：${PrintAddress}`, `联系：${PrintTelephone}`] : [])

/** Behind the address blank lines move it past the edge where the paper is torn off. */
const printFooter = (address: readonly string[]): ReceiptLine[] =>
  [{ str: ' ' }, doubleRule, ...address.map((str) => ({ str })), ...Array.from({ length: 5 }, () => ({ str: ' '.repeat(15) }))]

/** A guest's file number with its label, amounts, numbers and times; everything else may be parted anywhere. */
const wholeWords = /档案号[:：] ?[!-~]+|￥?[!-9;-~]+(:[!-9;-~]+)*|[^]/gu

/** Breaks a text where the paper ends. The printer would break amounts and numbers in two. */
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

/** Everything that is printed: the organisation's texts around a document's own lines. Without texts these stand alone. */
export function wholeReceipt(lines: readonly string[], texts: PrintTexts = {}, heading: Heading = 'ReceiptTitle'): ReceiptLine[] {
  const address = addressLines(texts)
  return [...printHeader(texts[heading]), ...printBody(lines), ...address.length ? printFooter(address) : []]
}

/** What stands around a receipt's lines. */
export interface ReceiptFrame { Header?: string; address?: string; Telephone?: string }

/** The same for the older printers. They set large titles close to the next line, and tear the paper off where the last line ends. */
export function olderReceipt(lines: readonly string[], { Header, address = '', Telephone = '' }: ReceiptFrame = {}, printTitle = ''): ReceiptLine[] {
  const subtitle: ReceiptLine[] = printTitle ? [{ str: printTitle, align: 'center' }] : []
  return [...printHeader(Header, 2, subtitle), ...printBody(lines), ...printFooter([address, Telephone])]
}
