import type { FormItem } from '../../config/form-types'
import { typedNumber } from '../../core/money'
import type { RuleText } from '../../core/verify'
import { plainDigits } from '../../platform/digits'

/** The field can't stay empty, or at its picker's prompt. */
export const isRequired = ({ checktype = [] }: Pick<FormItem, 'checktype'>): boolean =>
  checktype.includes('require') || checktype.includes('checkPicker')

const numeric = /^(int|_int|price|percentage|numberRange|Maxpoint)/

type Typed = Pick<FormItem, 'isnumber' | 'istelephone'> & { checktype?: RuleText }

/** The phone's keyboard that fits what the field takes. */
export function keyboardOf({ checktype = [], isnumber, istelephone }: Typed): 'tel' | 'email' | 'decimal' | undefined {
  const rules = [checktype].flat()
  if (istelephone || rules.includes('phone')) return 'tel'
  if (rules.includes('email')) return 'email'
  return isnumber || rules.some((rule) => numeric.test(rule)) ? 'decimal' : undefined
}

/** What stands in the field for what is typed: full-width digits count as digits. */
export function formatterOf(typed: Typed): ((text: string) => string) | undefined {
  if (typed.isnumber) return (text) => typedNumber(text)
  return keyboardOf(typed) && plainDigits
}

/** The keyboard's "next" goes from field to field; behind the last one it leaves. */
export function toNextInput(event: KeyboardEvent): void {
  if (event.isComposing) return
  event.preventDefault()
  const input = event.target as HTMLElement
  const inputs = [...input.closest('.form-cards')?.querySelectorAll<HTMLElement>('input, textarea') ?? []]
  const next = inputs[inputs.indexOf(input) + 1]
  if (next) next.focus()
  else input.blur()
}
