import { accMul, add_sum, roundMoney } from '../lib/money'
import { faultOf, type RuleText } from '../lib/verify'
import { sheetKind, type FeeItem, type FeeSheet } from './fee'

/** How an amount may be entered. */
export const amountRules = ['require', 'price', 'numberRange:0-9999999', 'Maxpoint:2'] as const satisfies RuleText
export const amountHint = '请输入0~9999999的小数或整数，小数点后最多2位！'

/** What is wrong with an amount that was entered. */
export const amountFault = (label: string, value: unknown): string | undefined =>
  faultOf(value, amountRules, `${label}: ${amountHint}`)

/** A sheet without a rate has no discount; a rate of 0 gives everything away. */
export const discountText = (rate = 1): string => (rate === 1 ? '无折扣' : `优惠折扣：${rate}折`)

/** A line as it is typed, or as it is stored. */
interface Priced {
  UnitPrice: number | string
  Num: number | string
  PreferentialYesOrNo?: number | boolean
}

/** What a line comes to. The sheet's rate counts for lines that take a discount. */
export function subtotal({ UnitPrice, Num, PreferentialYesOrNo }: Priced, rate = 1): number {
  const price = accMul(Number(Num) || 0, Number(UnitPrice) || 0)
  return roundMoney(PreferentialYesOrNo ? accMul(price, rate) : price)
}

export interface Amounts {
  /** Before the discount. */
  TotalFeeOver: number
  /** To be paid. */
  TotalFee: number
  PayMoney: number
  /** Stays owed. */
  LeftMoney: number
}

/** What the user decides of them. */
export type PaidAmounts = Pick<Amounts, 'PayMoney' | 'LeftMoney'>

const sum = <Line>(lines: readonly Line[], amount: (line: Line) => number) =>
  lines.reduce((total, line) => add_sum(total, amount(line) || 0), 0)

type Priceless = Pick<FeeSheet, 'TotalFee' | 'NonStandartPayFlag' | 'PayIO' | 'IsPayLeftMoney' | 'FeeSheetType'>

/** What a sheet comes to before the discount. Where amounts are typed, or are another sheet's, there is no other price. */
export function fullPrice(sheet: Priceless, items: readonly Pick<FeeItem, 'Num' | 'UnitPrice' | 'TotalFee'>[]): number {
  const kind = sheetKind(sheet)
  if (kind === 'makeUp' || kind === 'refund') return sheet.TotalFee || 0
  const isTyped = sheet.NonStandartPayFlag === 1
  return roundMoney(sum(items, ({ Num, UnitPrice, TotalFee }) => (isTyped ? TotalFee : accMul(Number(Num) || 0, Number(UnitPrice) || 0))))
}

/** What is neither paid nor owed. */
export function discountOf({ TotalFeeOver, PayMoney, LeftMoney }: Amounts): number {
  return Math.max(0, roundMoney(add_sum(TotalFeeOver, -add_sum(PayMoney, LeftMoney))))
}

type Payer = Pick<FeeSheet, 'PatientID'> & Partial<Pick<FeeSheet, 'IsPayLeftMoney'>>

/** Only a guest can owe something, and whoever pays what he has left open before. */
export const mayOwe = ({ PatientID, IsPayLeftMoney }: Payer): boolean => PatientID > 0 || IsPayLeftMoney === 1

export const showsArrears = ({ PayMoney, TotalFee }: Pick<Amounts, 'PayMoney' | 'TotalFee'>, sheet: Payer): boolean => mayOwe(sheet) && PayMoney < TotalFee

/** The user changes what is paid: no more than is due. The rest is owed, where it can be. */
export function withPaid({ TotalFee }: Pick<Amounts, 'TotalFee'>, paid: number, sheet: Payer): PaidAmounts {
  const PayMoney = Math.min(paid, TotalFee)
  return { PayMoney, LeftMoney: mayOwe(sheet) ? add_sum(TotalFee, -PayMoney) : 0 }
}

/** What keeps a charge sheet's amounts from being sent. */
export function chargeFault({ TotalFee, PayMoney, LeftMoney }: Amounts, { PatientID }: Pick<FeeSheet, 'PatientID'>): string | undefined {
  const fault = amountFault('实付', PayMoney) ?? amountFault('欠款', LeftMoney)
  if (fault) return fault
  if (PatientID > 0) return add_sum(PayMoney, LeftMoney) > TotalFee ? '实付和欠款相加不能超过合计值!' : undefined
  return PayMoney > TotalFee ? '实付不能超过合计' : undefined
}

/** What keeps the amounts of a sheet that pays arrears from being sent. */
export function makeUpFault({ TotalFee, PayMoney, LeftMoney }: Amounts, PayNote = ''): string | undefined {
  return amountFault('补交金额', PayMoney)
    ?? amountFault('欠款', LeftMoney)
    ?? faultOf(PayNote, 'StrMaxLength:200', '备注: 请输入最长200个字符或者为空！')
    ?? (add_sum(PayMoney, LeftMoney) > TotalFee ? '补缴金额和欠款相加不能超过应付欠款值!' : undefined)
}
