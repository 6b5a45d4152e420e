/*
 * Checks the fields of an account form and holds the message of the first invalid one. `passes`
 * tests the named fields in the given order, stops at the first failure and stores its message in
 * `wrong`, which a watcher empties when the form changes.
 */
import { shallowRef, watch } from 'vue'
import { firstFailure, type RuleText } from '../../lib/verify'

interface FieldCheck {
  type: RuleText
  msg: string
}

export const mobileCheck: FieldCheck = { type: ['require', 'phone'], msg: '请输入正确的手机号码，不可为空' }
export const passwordCheck = (msg: string): FieldCheck => ({ type: ['require', 'random_password', 'StrMaxLength:225'], msg })

/** Validates a form's fields. The first invalid one shows its message until the user changes something. */
export function useChecks<Field extends string>(form: Record<Field, string>, checks: Partial<Record<Field, FieldCheck>>) {
  const wrong = shallowRef<{ [field in Field]?: string }>({})
  // Needs a reactive form; watch doesn't accept a plain object.
  watch(form, () => (wrong.value = {}))

  function passes(...fields: Field[]): boolean {
    for (const field of fields) {
      const failure = firstFailure([{ value: form[field], check: checks[field] }])
      if (!failure) continue
      wrong.value = { [field]: failure.message } as typeof wrong.value
      return false
    }
    return true
  }
  return { wrong, passes }
}
