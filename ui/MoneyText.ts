import { h, type FunctionalComponent } from 'vue'
import './amount.css'

/** A text in which amounts of money stand out: "实付￥320" gets a small sign and bold figures that line up with others. */
const MoneyText: FunctionalComponent<{ text: string | number }> = ({ text }) =>
  // Every second part is an amount.
  String(text).split(/￥(-?\d+(?:\.\d+)?)/).map((part, at) => (at % 2 ? h('b', { class: 'amount' }, [h('i', '￥'), part]) : part))
MoneyText.props = ['text']

export default MoneyText
