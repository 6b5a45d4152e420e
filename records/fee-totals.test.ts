import { expect, test } from 'vitest'
import { totalsText } from './fee-totals'

test.each([
  [{}, 3, '合计：笔数3'],
  [{ TotalPayMoney: 0, TotalLeftMoney: 0, TotalPayTypeMoney: [] }, 0, '合计：笔数0'],
  [
    { TotalPayMoney: 1200.5, TotalReturnMoney: 80, TotaPreferPay: 124.5, TotalPayTypeMoney: [{ PayTypeName: '现金', TotalMoney: 1200.5 }, { PayTypeName: '微信', TotalMoney: -80 }] },
    7, '合计：笔数7， 实付￥1200.5 / 退费￥80 / 优惠卡￥124.5 / 现金￥1200.5 / 微信￥-80',
  ],
])('the day in one line: %o', (totals, count, text) => {
  expect(totalsText(totals, count)).toBe(text)
})
