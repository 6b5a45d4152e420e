import { checkField } from '../lib/verify'

/** Removes items whose value of `key` occurred before. */
export const ArrayNoRepeat_ToKey = <Item>(list: readonly Item[], key: keyof Item): Item[] =>
  list.filter((item, at) => list.findIndex((other) => other[key] === item[key]) === at)

/** Removes items that equal an earlier one in all fields. */
export function ArrayNoRepeat_ToAll<Item>(list: readonly Item[]): Item[] {
  const texts = list.map((item) => JSON.stringify(item))
  return list.filter((_item, at) => texts.indexOf(texts[at]!) === at)
}

/** Checks of the earlier forms that are drawn from a configuration. */
export function earlierFault(value: unknown, rules: { required?: true; phone?: true }, field: string): string | undefined {
  if (rules.required && !checkField('require', { value })) return `请输入${field}`
  if (rules.phone && !checkField('phone', { value })) return field === 'phone' ? '请输入正确的测试手机号格式' : `${field}必须是11位手机号码`
}
