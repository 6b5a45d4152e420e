import type { ReceiptLine } from '../platform/printer/commands'
import type { printSetup } from '../records/organisation'
import { paperWidth, printedWidth } from './receipt'
import { getBLen } from './text'

type PrintTexts = Partial<typeof printSetup>
export type Heading = 'ReceiptTitle' | 'RecordTitle' | 'OrgnizeName'

const doubleRule = { str: '━'.repeat(15) }

function printHeader(title: string | undefined): ReceiptLine[] {
  const fontsize = getBLen(title) < 15 ? 2 : 1
  const heading: ReceiptLine[] = title ? [{ str: title, isStrong: true, align: 'center', fontsize }] : []
  return [{ str: ' ' }, ...heading, ...title && fontsize === 1 ? [{ str: ' ' }] : [], doubleRule]
}

/** How to reach the organisation, where its receipts tell it. */
export const addressLines = ({ ReceiptAddressFlag, PrintAddress = '', PrintTelephone = '' }: PrintTexts = {}): string[] =>
  (ReceiptAddressFlag ? [`地址：${PrintAddress}`, `联系：${PrintTelephone}`] : [])

/** Behind the address blank lines move it past the edge where the paper is torn off. */
function printFooter(texts: PrintTexts): ReceiptLine[] {
  const address = addressLines(texts).map((str) => ({ str }))
  return address.length ? [{ str: ' ' }, doubleRule, ...address, ...Array.from({ length: 5 }, () => ({ str: ' '.repeat(15) }))] : []
}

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

/** Everything that is printed: the organisation's texts around a document's own lines. Without texts these stand alone. */
export function wholeReceipt(lines: readonly string[], texts: PrintTexts = {}, heading: Heading = 'ReceiptTitle'): ReceiptLine[] {
  return [...printHeader(texts[heading]), ...lines.flatMap((line) => line.split(/\r?\n/).flatMap(fold)).map((str) => ({ str })), ...printFooter(texts)]
}
