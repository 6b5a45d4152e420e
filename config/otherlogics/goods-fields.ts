import { isGiven } from '../../lib/values'
import type { Params } from '../../records/catalogue'
import { lineTotal } from '../../records/stock'
import type { FormItem } from '../form-types'
import { partners } from '../settings/partners'

// The common fields of goods receipts and purchased items: quantity, price, supplier and the details on the package.

/** A quantity with its price and total. Some goods are counted by weight. */
const quantity = (label: string, field_value: string, least: 0 | 0.01, price: string): FormItem => ({
  label,
  field_value,
  showtype: 'inputedit',
  isnumber: true,
  checktype: ['require', `numberRange:${least}-9999999`, 'Maxpoint:2'],
  errorMsg: `${label}: 请输入${least}~9999999之间的数（含边界），小数点后最多2位，不可为空！`,
  together: [price, 'TotalPrice', 'factors'],
  inWords: (number, { [price]: each, TotalPrice }) => `${String(number)}，单价${String(each)}元（总价${String(TotalPrice)}元）`,
})

const money = (label: string, field_value: string): FormItem => ({
  label: `${label}(￥)`,
  field_value,
  showtype: 'inputedit',
  isnumber: true,
  isMoney: true,
  checktype: ['require', 'numberRange:0-999999999', 'Maxpoint:3'],
  errorMsg: `${label}: 请输入大于等于0的数，不可为空！`,
})

const partner = (name: 'Manufactor' | 'Provider'): FormItem => ({
  label: partners[name].label,
  field_value: name,
  field_text: `${name}_Name`,
  showtype: 'datapicker',
  dic_type: 'Apidata',
  dic_name: `${name}List`,
  dic_field: partners[name].listfield,
  extra_field: 'IsValid',
  isnoPaging: true,
  haveNulldata: true,
  followsList: true,
  iconBtn: { partner: name },
})

export const cost = ([label, field_value, least]: [label: string, field_value: string, least: 0 | 0.01], price: string): FormItem[] => [
  quantity(label, field_value, least, price),
  money('进货单价', price),
  money('总价', 'TotalPrice'),
]

export const origin: FormItem[] = [
  { label: '生产批号', field_value: 'ProductCode', showtype: 'inputedit', checktype: ['StrMaxLength:50'], errorMsg: '生产批号: 请输入最多50个字符或者为空！', marginTop: true },
  { label: '有效期', field_value: 'ExpireDate', showtype: 'datepicker' },
  { label: '失效提醒', field_value: 'ExpiredDateFlag', showtype: 'kzswitch', showlink: 'ExpireDate', showvalue: '' },
  { ...partner('Manufactor'), marginTop: true },
  partner('Provider'),
]

/** Updates the total when the quantity or the price changes. Until then a typed or stored one is kept. */
export const totalOf = (quantity: string, price: string) => (data: Params): Params => {
  if (data[quantity] === undefined) return {}
  // As numbers, because a typed 12.50 is the same price as a stored 12.5. An empty price isn't that of free goods.
  const factors = [data[quantity], data[price]].map((factor) => (isGiven(factor) ? Number(factor) || 0 : ''))
  const before = data.factors as string | undefined
  const same = factors.filter((factor, at) => String(factor) === before?.split('×')[at])
  if (same.length === factors.length) return {}
  const isFirst = !isGiven(data.TotalPrice) && !factors.includes('')
  return { factors: factors.join('×'), ...(before && (isFirst || same.every(Boolean)) && { TotalPrice: lineTotal(factors[0], factors[1], 3) }) }
}
