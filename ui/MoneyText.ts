import { h, type FunctionalComponent } from 'vue'
import './amount.css'

const pieces = /(￥-?\d+(?:\.\d+)?|\(￥\)：-?\d+(?:\.\d+)?|\d+(?:\.\d+)?元|\d{4}-\d\d-\d\d)/

/**
 * A text with highlighted amounts: "实付￥320" or "合计(￥)：320" has a small currency sign and bold figures of equal width. Dates don't break
 * at their hyphens.
 */
const MoneyText: FunctionalComponent<{ text?: string | number }> = ({ text = '' }) => {
  const parts = String(text).split(pieces)
  // Returns texts without amounts unchanged.
  if (parts.length === 1) return parts[0]
  // Every second part is a date or an amount, and every second piece of an amount is a currency sign.
  return parts.flatMap((part, at) => {
    if (at % 2 === 0) return part
    if (/^\d{4}-/.test(part)) return h('span', { class: 'unbroken' }, part)
    if (part.startsWith('(')) return ['(￥)：', h('b', { class: 'amount' }, part.slice(4))]
    return h('b', { class: 'amount' }, part.split(/([￥元])/).map((piece, side) => (side % 2 ? h('i', piece) : piece)))
  })
}
MoneyText.props = ['text']

export default MoneyText
