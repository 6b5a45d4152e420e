import { linkRule, type LinkedCheck } from './linked-checks'
import { rule, type CheckRule, type RuleInput } from './rules'

export type { LinkedCheck }

/** One or several rules for a value. */
export type RuleText = CheckRule | readonly CheckRule[]

export interface CheckEntry {
  value: unknown
  check?: {
    type?: RuleText
    msg?: string
    /** Replaces `msg`. */
    errorMsg?: string
  }
}

interface Failure {
  entry: CheckEntry
  message: string
}

type RuleName = keyof typeof rule

const isRule = (name: string): name is RuleName => Object.hasOwn(rule, name)

/**
 * Reads rule names and their arguments. A text can contain several, separated by commas. If a rule occurs twice, the first
 * position and the last argument count.
 */
function readRules(type: unknown): Map<string, string | true> {
  const texts: unknown[] = Array.isArray(type) ? type : [type]
  const calls = texts.flatMap((text) => (text && typeof text === 'string' ? text.split(',') : []))
  return new Map(calls.map((call) => {
    const [name = '', extra = true] = call.split(':')
    return [name, extra]
  }))
}

export const checkField = (name: RuleName, field: RuleInput): boolean => rule[name](field)

/** The first failed rule, in the order of the entries. */
export function firstFailure(entries: readonly CheckEntry[]): Failure | undefined {
  for (const entry of entries) {
    const { type, msg = '', errorMsg } = entry.check ?? {}
    for (const [name, extra] of readRules(type)) {
      if (!isRule(name)) return { entry, message: '校验方式错误' }
      if (!checkField(name, { value: entry.value, extra })) return { entry, message: errorMsg || msg }
    }
  }
}

/** The message for an invalid value. Undefined if it is valid. */
export const faultOf = (value: unknown, type: RuleText | undefined, msg: string): string | undefined =>
  firstFailure([{ value, check: { type, msg } }])?.message

export function firstLinkedFailure(checks: LinkedCheck | readonly LinkedCheck[]): LinkedCheck | undefined {
  const list: readonly LinkedCheck[] = 'Action' in checks ? [checks] : checks
  return list.find((check) => !linkRule(check))
}
