import type { FormItem } from '../../config/form-types'
import { typedNumber } from '../../lib/money'
import type { RuleText } from '../../lib/verify'
import { plainDigits } from '../../lib/digits'

/** Whether the field needs a value. */
export const isRequired = ({ checktype = [] }: Pick<FormItem, 'checktype'>): boolean =>
  checktype.includes('require') || checktype.includes('checkPicker')

const numeric = /^(int|_int|price|percentage|numberRange|Maxpoint)/

type Typed = Pick<FormItem, 'isnumber' | 'istelephone'> & { checktype?: RuleText }

/** The keyboard for the field's values. */
export function keyboardOf({ checktype = [], isnumber, istelephone }: Typed): 'tel' | 'email' | 'decimal' | undefined {
  const rules = [checktype].flat()
  if (istelephone || rules.includes('phone')) return 'tel'
  if (rules.includes('email')) return 'email'
  return isnumber || rules.some((rule) => numeric.test(rule)) ? 'decimal' : undefined
}

/** Formats typed text: full-width digits become normal ones. */
export function formatterOf(typed: Typed): ((text: string) => string) | undefined {
  if (typed.isnumber) return (text) => typedNumber(text)
  return keyboardOf(typed) && plainDigits
}

/** Moves the focus to the next field on the keyboard's "next" key. After the last one the keyboard closes. */
export function toNextInput(event: KeyboardEvent): void {
  if (event.isComposing) return
  event.preventDefault()
  const input = event.target as HTMLElement
  const inputs = [...input.closest('.form-cards')?.querySelectorAll<HTMLElement>('input, textarea') ?? []]
  const next = inputs[inputs.indexOf(input) + 1]
  if (next) next.focus()
  else input.blur()
}
