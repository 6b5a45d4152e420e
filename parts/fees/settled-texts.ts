import { line, lines, small } from '../../config/row-text'
import type { RowContent, RowText } from '../../config/row-types'
import { sheetKind, type FeeItem, type FeeSheet } from '../../records/fee'

interface Words {
  title: string
  items: string
  /** Before the discount, which only a charge knows. */
  full?: string
  due: string
  paid: string
  owed?: string
}

const charge: Words = { title: '收费单详情（已结账）', items: '收费项目', full: '合计', due: '应付', paid: '实付', owed: '欠款' }
const words: Record<'makeUp' | 'refund', Words> = {
  makeUp: { title: '补交欠款详情（已结账）', items: '欠款项目', due: '应付欠款', paid: '补缴欠款', owed: '本次欠款' },
  refund: { title: '退费单详情（已结账）', items: '退费项目', due: '应退金额', paid: '实退金额' },
}

export function settledWords(sheet: FeeSheet | undefined): Words {
  const kind = sheet && sheetKind(sheet)
  return kind === 'makeUp' || kind === 'refund' ? words[kind] : charge
}

/** One item of a settled sheet. */
export function settledItem(item: FeeItem, sheet: FeeSheet): RowContent {
  const { FeeItem, UnitPrice, Num, TotalFee, PayMoney, ReturnFeeID } = item
  const LeftMoney = item.LeftMoney
  const name: RowText[] = [{ text: FeeItem }]
  const owed = (text: string): RowText[] => (LeftMoney > 0 ? [{ text: '，' }, small(`${text}￥${LeftMoney}`, 'red')] : [])

  const kind = sheetKind(sheet)
  // On a refund sheet an item's `PayMoney` is what was given back for it.
  if (kind === 'refund') return lines(line(name, `￥${PayMoney ?? 0}`), line([], '退费'))
  if (ReturnFeeID > 0) name.push(small('（已退）', 'blue'))
  if (kind === 'makeUp') return lines(line(name), line(`欠款￥${TotalFee ?? 0}`, [`补交￥${PayMoney ?? 0}`, ...owed('仍欠')]))
  const paid = [`小计￥${TotalFee ?? 0}，实付￥${PayMoney ?? 0}`, ...owed('欠款')]
  return sheet.NonStandartPayFlag === 1 ? lines(line(name), line(paid)) : lines(line(name, `数量：${Num}`), line(`单价￥${UnitPrice ?? 0}`), line(paid))
}
