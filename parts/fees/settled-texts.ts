import { line, lines, small } from '../../config/row-text'
import type { RowContent, RowText } from '../../config/row-types'
import { sheetKind, type FeeItem, type FeeSheet } from '../../records/fee'
import { discountOf, fullPrice } from '../../records/fee-amounts'

interface Texts {
  title: string
  items: string
  /** The label of the price before the discount, for charges only. */
  full?: string
  due: string
  paid: string
  owed?: string
}

const charge: Texts = { title: '收费单详情（已结账）', items: '收费项目', full: '合计', due: '应付', paid: '实付', owed: '欠款' }
const others: Record<'makeUp' | 'refund', Texts> = {
  makeUp: { title: '补交欠款详情（已结账）', items: '欠款项目', due: '应付欠款', paid: '补缴欠款', owed: '本次欠款' },
  refund: { title: '退费单详情（已结账）', items: '退费项目', due: '应退金额', paid: '实退金额' },
}

export function settledTexts(sheet: FeeSheet | undefined): Texts {
  const kind = sheet && sheetKind(sheet)
  return kind === 'makeUp' || kind === 'refund' ? others[kind] : charge
}

/** The amounts of a sheet, from the price to the payment. */
export function settledSums(sheet: FeeSheet, items: readonly FeeItem[]): [label: string, money: number][] {
  const { full, due, paid } = settledTexts(sheet)
  const TotalFeeOver = fullPrice(sheet, items)
  const discount = sheetKind(sheet) === 'refund' ? 0 : discountOf({ ...sheet, TotalFeeOver })
  return [
    ...(full ? [[full, TotalFeeOver]] satisfies [string, number][] : []), [due, sheet.TotalFee], [paid, sheet.PayMoney],
    ...(discount ? [['优惠', discount]] satisfies [string, number][] : []),
  ]
}

/** An amount with a small label. */
export const labelledMoney = (word: string, money: number): RowText[] => [small(word), { text: `￥${money}` }]

/** An item of a settled sheet: the payment, and its calculation below. */
export function settledItem({ FeeItem, UnitPrice, Num, TotalFee, PayMoney, LeftMoney, ReturnFeeID }: FeeItem, sheet: FeeSheet): RowContent {
  const kind = sheetKind(sheet)
  const name: RowText[] = [{ text: FeeItem }, ...(ReturnFeeID > 0 ? [small('（已退）', 'blue')] : [])]
  // On refund sheets `PayMoney` is the refund.
  if (kind === 'refund') return lines(line(name, labelledMoney('退费', PayMoney)))
  const owed = (text: string) => LeftMoney > 0 && small(`${text}￥${LeftMoney}`, 'red')
  if (kind === 'makeUp') return lines(line(name, labelledMoney('补交', PayMoney)), line(`欠款￥${TotalFee}`, owed('仍欠')))
  const price = sheet.NonStandartPayFlag === 1 ? '' : `数量：${Num}\u3000单价￥${UnitPrice}\u3000`
  return lines(line(name, labelledMoney('实付', PayMoney)), line(`${price}小计￥${TotalFee}`, owed('欠款')))
}
