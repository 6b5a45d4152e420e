import { arriving } from '../core/arrival'
import type { Clinic, Dialect } from './clinic'
import { complain } from './known'
import { isCode } from './names'

const isMoney = /(Money|Price|Fee|Balance)$/

/** As databases write it: 3, and money as 3.00 and 12.50. */
function asText(name: string, value: number): string {
  const text = String(value).replace(/\.\d$/, '$&0')
  return Number.isInteger(value) && isMoney.test(name) ? `${text}.00` : text
}

/** A time of day, or a day: their columns hold both. */
const time = /^(\d{4}-\d\d-\d\d)(?: (\d\d:\d\d:\d\d))?$/
const isTime = /(time|date|day|dayofplay)$/i
const isEmpty = (value: unknown) => value === '' || value === null || (Array.isArray(value) && !value.length)

const always = Symbol('always')

/** How servers write their replies. */
const dialects = {
  /** Numbers are numbers, and what nobody has filled in is null. */
  numbers: (_name: string, value: unknown) => (isEmpty(value) ? null : value),
  /** Numbers are texts, times have a "T", days a midnight, and what nobody has filled in is missing. */
  texts(name: string, value: unknown) {
    if (isEmpty(value)) return undefined
    return typeof value === 'number' ? asText(name, value) : typeof value === 'string' && isTime.test(name) ? value.replace(time, (_, day: string, clock = '00:00:00') => `${day}T${clock}`) : value
  },
  /** Nobody has filled in anything: of each record there are its ids, codes and states, and of what was counted no name. */
  sparse(this: object, name: string, value: unknown) {
    const isRecord = 'ID' in this && !('code' in this)
    const isSaid = (!isRecord && !/name$/i.test(name)) || isCode(name) || (typeof value === 'object' && value !== null)
    return isSaid ? dialects.numbers(name, value) : undefined
  },
  /** There is nothing yet: lists are missing, and how long they are. */
  empty: (name: string, value: unknown) => (Array.isArray(value) || name === 'records' ? undefined : dialects.numbers(name, value)),
} satisfies Record<Dialect, unknown>

/** What some servers leave out of an answer, always or where it is the usual value: whoever asks knows it, or nobody has said otherwise. */
const unsaid: Readonly<Record<string, Readonly<Record<string, unknown>>>> = {
  FeeInfo: { PreferID: always },
  PreferInfo: { ReturnTime: always },
  HealthPlanInfo: { Status: 1 },
  HealthPlanInformList: { Status: 1 },
}

export const written = ({ dialect }: Clinic, reply: object, operation = ''): string => JSON.stringify(reply, function (this: object, name, value: unknown) {
  const usual = unsaid[operation]?.[name]
  const isSaid = dialect !== 'texts' || usual === undefined || (usual !== always && usual !== value)
  return isSaid ? dialects[dialect].call(this, name, value) : undefined
})

/** Numbers that nobody has described would reach the app as texts, once a server writes them so. */
export function tellNumbers(clinic: Clinic, operation: string, reply: object): void {
  // Rights are flags, however they are written.
  if (operation === 'GetAuth') return
  const read = arriving(operation)
  JSON.stringify(reply, (name, value) => {
    if (typeof value === 'number' && !/^\d+$/.test(name) && typeof read(name, '1') !== 'number') {
      complain(clinic, `${operation} answers a number ${name}: a field of its table, one of its \`adds\`, or one of \`counted\` (records/)?`)
    }
    return value
  })
}
