import { h, type FunctionalComponent } from 'vue'
import './amount.css'

const pieces = /(￥-?\d+(?:\.\d+)?|\d+(?:\.\d+)?元|\d{4}-\d\d-\d\d)/

/**
 * A text in which amounts of money stand out: "实付￥320" gets a small sign and bold figures that line up with others.
 * Browsers would break a day at its hyphens: it stays in one piece.
 */
const MoneyText: FunctionalComponent<{ text?: string | number }> = ({ text = '' }) => {
  const parts = String(text).split(pieces)
  // Most texts hold none: they stay a single piece.
  if (parts.length === 1) return parts[0]
  // Every second part is a day or an amount, every second piece of an amount a sign.
  return parts.map((part, at) => {
    if (at % 2 === 0) return part
    if (/^\d{4}-/.test(part)) return h('span', { class: 'unbroken' }, part)
    return h('b', { class: 'amount' }, part.split(/([￥元])/).map((piece, side) => (side % 2 ? h('i', piece) : piece)))
  })
}
MoneyText.props = ['text']

export default MoneyText
