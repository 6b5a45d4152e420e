import { dayOf } from '../lib/dates'
import { formatPrice } from '../lib/money'

/** `RelatedFeeStaticsChoice` */
export const relatedTo = { spending: 0, recharges: 1, members: 2, period: 3, arrears: 4 } as const

/** The number of people whose amount is within a range, and the sum. */
export interface Bracket { StaticsKeyID: number; MinValue?: number; MaxValue?: number; Num?: number; MoneyTotal?: number }

/** One of the people behind a figure. */
export interface Person {
  PatientID?: number
  PatientName?: string
  CustomerName?: string
  Mobile?: string
  MoneyTotal?: number
  PrepayMoneyTotal?: number
  PayMoney1?: number
  CreateTime?: string
  Createtime?: string
}

export const peopleHead = ['姓名', '电话', '金额', '登记时间']

export const personCells = (of: Person): (string | number)[] => [
  of.PatientName ?? of.CustomerName ?? '',
  of.Mobile ?? '',
  formatPrice(of.PayMoney1 ?? of.MoneyTotal ?? of.PrepayMoneyTotal ?? 0, 3),
  dayOf(of.CreateTime ?? of.Createtime),
]

export const bracketName = ({ MinValue = 0, MaxValue = 0 }: Bracket): string => `${MinValue}-${MaxValue}`

/** The totals over all members' accounts. */
export const memberTotals = {
  TotalCustomers: '会员总数',
  TotalPrepayMoney: '充值金额合计（￥）',
  TotalBalance: '现有余额合计（￥）',
  TotalSendMoney: '累积赠送金额合计（￥）',
  TotalPreferMoney: '购买优惠卡累积合计（￥）',
} as const
export type MemberTotals = Partial<Record<keyof typeof memberTotals, number | string>>
