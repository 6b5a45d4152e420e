import type { FilterAnswer } from '../../config/component-types'
import type { FilterItem } from '../../config/filter-types'
import { faultOf } from '../../lib/verify'
import type { FormData } from '../../screens/form-fields'
import { conditionsOf, fieldFault, isFilterShown } from './conditions'

/** Accepts a name or mobile number, or the beginning of one. */
function keywordFault(typed: unknown): string | undefined {
  const keyword = String(typed ?? '').trim()
  if (!keyword) return '请输入至少3位手机号或两个汉字'
  return parseInt(keyword, 10)
    ? faultOf(keyword, ['int', 'StrMinLength:3', 'StrMaxLength:11'], '手机号: 请输入至少3位,最长11位的数字')
    : faultOf(keyword, 'StrMinLength:4', '会员姓名: 请至少输入两个汉字或8个英文字符')
}

const isTurned = (data: FormData, least: string, most: string) => Number(data[least]) > Number(data[most])

/** Checks the fields that belong to the type of query. */
function queryFault(data: FormData): string | undefined {
  switch (data.QueryType) {
    case 1: return keywordFault(data.KeyWord)
    case 4: return isTurned(data, 'MinPoints', 'MaxPoints') ? '提示: 积分最小值不能大于最大值 !' : undefined
    case 5:
    case 6: return isTurned(data, 'MinMoney', 'MaxMoney') ? '提示: 金额最小值不能大于最大值 !' : undefined
  }
}

/** The member filter's answer, or a message about an invalid value. Hidden items are ignored. */
export function memberFilter(items: readonly FilterItem[], data: FormData): FilterAnswer | string {
  const shown = items.filter((item) => isFilterShown(item, data))
  for (const item of shown) {
    const fault = fieldFault(item, data)
    if (fault) return fault
  }
  return queryFault(data) ?? conditionsOf(shown, data)
}
