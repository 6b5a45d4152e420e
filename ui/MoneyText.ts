import { h, type FunctionalComponent } from 'vue'
import './amount.css'

const amount = /(￥-?\d+(?:\.\d+)?|\d+(?:\.\d+)?元)/

/** A text in which amounts of money stand out: "实付￥320" gets a small sign and bold figures that line up with others. */
const MoneyText: FunctionalComponent<{ text?: string | number }> = ({ text = '' }) =>
  // Every second part is an amount.
  String(text).split(amount).map((part, at) => (at % 2 ? h('b', { class: 'amount' }, part.split(/([￥元])/).map((sign, side) => (side % 2 ? h('i', sign) : sign))) : part))
MoneyText.props = ['text']

export default MoneyText
