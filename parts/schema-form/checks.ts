import { checkField } from '../../lib/verify'

/** An item's checks with their arguments, e.g. `{ required: true, max: 10 }`. */
export interface Rules { required?: true; phone?: true; min?: number; max?: number }

type Check = [passes: (value: unknown, limit: number) => boolean, text: (label: string, limit: number) => string]

const checks: Record<keyof Rules, Check> = {
  required: [(value) => checkField('require', { value }), (label) => `请填写${label}`],
  phone: [(value) => typeof value === 'string' && checkField('phone', { value }), (label) => `${label}必须是11位手机号码`],
  min: [(value, min) => checkField('length', { value, min }), (label, min) => `${label}不得小于${min}个字符`],
  max: [(value, max) => checkField('length', { value, max }), (label, max) => `${label}不得大于${max}个字符`],
}

/** Messages for specific fields. */
const own: Readonly<Record<string, Partial<Record<keyof Rules, string>>>> = {
  telphone: { required: 'telphone不得为空', min: '不得小于3个字符', max: 'telphone不得大于10个字符' },
}

/** The message of the first check that fails, in the item's order. */
export function faultIn(value: unknown, rules: Rules, label: string): string | undefined {
  for (const [name, argument] of Object.entries(rules) as [keyof Rules, number][]) {
    const [passes, text] = checks[name]
    if (!passes(value, argument)) return own[label]?.[name] ?? text(label, argument)
  }
}
