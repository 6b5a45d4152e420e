/** The totals over all sheets in a list of payments. */
export interface FeeTotals {
  TotalPayMoney?: number
  TotalLeftMoney?: number
  TotalReturnMoney?: number
  TotaPreferPay?: number
  TotalPayTypeMoney?: readonly { PayTypeName?: string; TotalMoney?: number }[]
}

interface Figure {
  label: string
  money: number
}

const labels = { TotalPayMoney: '实付', TotalLeftMoney: '欠款', TotalReturnMoney: '退费', TotaPreferPay: '优惠卡' } as const

/** The available totals, and the takings by payment method. */
export function feeFigures(totals: FeeTotals): { sums: Figure[]; ways: Figure[] } {
  const sums = Object.entries(labels).map(([name, label]) => ({ label, money: totals[name as keyof typeof labels] ?? 0 }))
  return {
    sums: sums.filter(({ money }) => money > 0),
    ways: (totals.TotalPayTypeMoney ?? []).map(({ PayTypeName = '', TotalMoney = 0 }) => ({ label: PayTypeName, money: TotalMoney })),
  }
}
