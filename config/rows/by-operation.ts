import { isOn } from '../../lib/values'
import type { OperationName, Params } from '../../records/catalogue'
import type { ListReply } from '../list-types'
import type { Row } from '../row-types'

interface OfOperation {
  /** Additional texts for a row's layout. */
  row?(row: Row): { dynamic: string; dynamic2?: string }
  /** The text below the list. `suffix` describes in its title which rows are included. */
  footer?(reply: ListReply, suffix: string): string
  /** Added to the title after the user has filtered. */
  filtered?(fliters: Params): string
}

const asMoney = (label: string, amount: unknown) => `${label}￥${amount || 0}`

/** Texts of lists by operation, for steps without functions of their own. */
export const byOperation: Partial<Record<OperationName, OfOperation>> = {
  KeepAccountsList: {
    footer: ({ allTotalMoney }, suffix) => asMoney(`${suffix}合计: `, allTotalMoney),
    filtered: ({ InComeOrExpensesFlag: kind }) => ({ 0: '（收入）', 1: '（支出）' } as Record<string, string>)[String(kind)] ?? '',
  },
  OutmadeList: { footer: ({ totaloutmademoney }, suffix) => asMoney(`${suffix}合计金额: `, totaloutmademoney) },
  CustomerList: { footer: ({ records }) => `记录数: ${records || 0}` },
  OutStorageList: {
    row: ({ OutputStatus, Outputer, ToVoider }) =>
      ({ dynamic: ({ 2: `出库人: ${Outputer ?? ''}`, 3: `处理人: ${ToVoider ?? ''}` } as Record<string, string>)[String(OutputStatus)] ?? '' }),
  },
  PrepayTypeList: {
    row: ({ Discount, FreeMoney }) => ({ dynamic: `(${Discount ?? ''}折${isOn(FreeMoney) ? `送￥${FreeMoney}` : ''})` }),
  },
  PrefertypeList: { row: ({ ExpiredDateFlag, ExpiredDate }) => ({ dynamic: isOn(ExpiredDateFlag) ? `有效期 ${ExpiredDate ?? ''}` : '无有效期' }) },
}

/** The same for the older list. */
export const byOperationBefore: typeof byOperation = {
  PrefertypeList: {
    row: ({ ExpiredDateFlag, ExpiredDate, SaleMoney, PreferValue }) => ({
      dynamic: isOn(ExpiredDateFlag) && ExpiredDateFlag !== '否' ? `有效期至${ExpiredDate ?? ''}` : '无有效期限制',
      dynamic2: `售价：￥${SaleMoney ?? 0}${isOn(PreferValue) ? `（${PreferValue}次）` : '（次数已用尽）'}`,
    }),
  },
}
