import { h, type FunctionalComponent } from 'vue'
import './amount.css'

const amount = /(￥-?\d+(?:\.\d+)?|\d+(?:\.\d+)?元)/

/** A text in which amounts of money stand out: "实付￥320" gets a small sign and bold figures that line up with others. */
const MoneyText: FunctionalComponent<{ text?: string | number }> = ({ text = '' }) => {
  const parts = String(text).split(amount)
  // Most texts hold none: they stay a single piece.
  if (parts.length === 1) return parts[0]
  // Every second part is an amount, every second piece of it a sign.
  return parts.map((part, at) => (at % 2 ? h('b', { class: 'amount' }, part.split(/([￥元])/).map((piece, side) => (side % 2 ? h('i', piece) : piece))) : part))
}
MoneyText.props = ['text']

export default MoneyText
