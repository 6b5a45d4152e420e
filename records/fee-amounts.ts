import { accMul, add_sum, roundMoney } from '../lib/money'
import { faultOf, type RuleText } from '../lib/verify'
import { sheetKind, type FeeItem, type FeeSheet } from './fee'

/** The check rules for amounts. */
export const amountRules = ['require', 'price', 'numberRange:0-9999999', 'Maxpoint:2'] as const satisfies RuleText
export const amountHint = '请输入0~9999999的小数或整数，小数点后最多2位！'

/** The message for an invalid amount. */
export const amountFault = (label: string, value: unknown): string | undefined =>
  faultOf(value, amountRules, `${label}: ${amountHint}`)

/** The text for a sheet's rate. No rate means no discount; a rate of 0 makes everything free. */
export const rateText = (rate = 1): string => (rate === 1 ? '无折扣' : `${rate}折`)

export const discountText = (rate = 1): string => (rate === 1 ? '' : '优惠折扣：') + rateText(rate)

/** An item as entered or stored. */
interface Priced {
  UnitPrice: number | string
  Num: number | string
  PreferentialYesOrNo?: number | boolean
}

/** An item's amount. The sheet's rate applies to items with a discount. */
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
  /** The arrears. */
  LeftMoney: number
}

/** The amounts that the user can change. */
export type PaidAmounts = Pick<Amounts, 'PayMoney' | 'LeftMoney'>

const sum = <Line>(lines: readonly Line[], amount: (line: Line) => number) =>
  lines.reduce((total, line) => add_sum(total, amount(line) || 0), 0)

type Priceless = Pick<FeeSheet, 'TotalFee' | 'NonStandartPayFlag' | 'PayIO' | 'IsPayLeftMoney' | 'FeeSheetType'>

/** The sheet's total before the discount. The amount itself for sheets whose amount is entered or comes from another sheet. */
export function fullPrice(sheet: Priceless, items: readonly Pick<FeeItem, 'Num' | 'UnitPrice' | 'TotalFee'>[]): number {
  const kind = sheetKind(sheet)
  if (kind === 'makeUp' || kind === 'refund') return sheet.TotalFee || 0
  const isTyped = sheet.NonStandartPayFlag === 1
  return roundMoney(sum(items, ({ Num, UnitPrice, TotalFee }) => (isTyped ? TotalFee : accMul(Number(Num) || 0, Number(UnitPrice) || 0))))
}

/** The part that is neither paid nor owed. */
export function discountOf({ TotalFeeOver, PayMoney, LeftMoney }: Amounts): number {
  return Math.max(0, roundMoney(add_sum(TotalFeeOver, -add_sum(PayMoney, LeftMoney))))
}

type Payer = Pick<FeeSheet, 'PatientID'> & Partial<Pick<FeeSheet, 'IsPayLeftMoney'>>

/** Whether the sheet can have arrears. Walk-ins can't, except when they pay earlier arrears. */
export const mayOwe = ({ PatientID, IsPayLeftMoney }: Payer): boolean => PatientID > 0 || IsPayLeftMoney === 1

export const showsArrears = ({ PayMoney, TotalFee }: Pick<Amounts, 'PayMoney' | 'TotalFee'>, sheet: Payer): boolean => mayOwe(sheet) && PayMoney < TotalFee

/** The amounts after the user has changed the paid one, which is at most the total. The rest is owed if possible. */
export function withPaid({ TotalFee }: Pick<Amounts, 'TotalFee'>, paid: number, sheet: Payer): PaidAmounts {
  const PayMoney = Math.min(paid, TotalFee)
  return { PayMoney, LeftMoney: mayOwe(sheet) ? add_sum(TotalFee, -PayMoney) : 0 }
}

/** The message for invalid amounts of a charge sheet. */
export function chargeFault({ TotalFee, PayMoney, LeftMoney }: Amounts, { PatientID }: Pick<FeeSheet, 'PatientID'>): string | undefined {
  const fault = amountFault('实付', PayMoney) ?? amountFault('欠款', LeftMoney)
  if (fault) return fault
  if (PatientID > 0) return add_sum(PayMoney, LeftMoney) > TotalFee ? '实付和欠款相加不能超过合计值!' : undefined
  return PayMoney > TotalFee ? '实付不能超过合计' : undefined
}

/** The message for invalid amounts of a sheet that pays arrears. */
export function makeUpFault({ TotalFee, PayMoney, LeftMoney }: Amounts, PayNote = ''): string | undefined {
  return amountFault('补交金额', PayMoney)
    ?? amountFault('欠款', LeftMoney)
    ?? faultOf(PayNote, 'StrMaxLength:200', '备注: 请输入最长200个字符或者为空！')
    ?? (add_sum(PayMoney, LeftMoney) > TotalFee ? '补缴金额和欠款相加不能超过应付欠款值!' : undefined)
}
