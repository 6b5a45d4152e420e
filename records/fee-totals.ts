/** What the server counted over all sheets that a list of payments found. */
export interface FeeTotals {
  TotalPayMoney?: number
  TotalLeftMoney?: number
  TotalReturnMoney?: number
  TotaPreferPay?: number
  TotalPayTypeMoney?: readonly { PayTypeName: string; TotalMoney: number }[]
}

const labels = { TotalPayMoney: '实付￥', TotalLeftMoney: '欠款￥', TotalReturnMoney: '退费￥', TotaPreferPay: '优惠卡￥' } as const

export function totalsText(totals: FeeTotals, count: number): string {
  const figures = [
    ...Object.entries(labels).flatMap(([name, label]) => {
      const money = totals[name as keyof typeof labels]
      return Number(money) > 0 ? label + money : []
    }),
    ...(totals.TotalPayTypeMoney ?? []).map(({ PayTypeName, TotalMoney }) => `${PayTypeName}￥${TotalMoney}`),
  ]
  return `合计：笔数${count}${figures.length ? `， ${figures.join(' / ')}` : ''}`
}
