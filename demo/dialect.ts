import { arriving } from '../core/arrival'
import type { Clinic, Dialect } from './clinic'
import { report } from './known'
import { isCode, isReference } from './names'

const isMoney = /(Money|Price|Fee|Balance)$/

/** Formats numbers like databases: 3, and amounts as 3.00 and 12.50. */
function asText(name: string, value: number): string {
  const text = String(value).replace(/\.\d$/, '$&0')
  return Number.isInteger(value) && isMoney.test(name) ? `${text}.00` : text
}

/** A day with or without a time. */
const time = /^(\d{4}-\d\d-\d\d)(?: (\d\d:\d\d:\d\d))?$/
const isTime = /(time|date|day|dayofplay)$/i
const isEmpty = (value: unknown) => value === '' || value === null || (Array.isArray(value) && !value.length)

const always = Symbol('always')

/** The formats of server replies. */
const dialects = {
  /** Numbers are numbers, and empty fields are null. */
  numbers: (_name: string, value: unknown) => (isEmpty(value) ? null : value),
  /** Numbers are texts, times contain a "T", days have a midnight time, and empty fields and references to nothing are missing. */
  texts(name: string, value: unknown) {
    if (isEmpty(value) || (value === 0 && isReference(name))) return undefined
    return typeof value === 'number' ? asText(name, value) : typeof value === 'string' && isTime.test(name) ? value.replace(time, (_, day: string, clock = '00:00:00') => `${day}T${clock}`) : value
  },
  /** All optional fields are empty: records only have ids, codes and states, and counted values have no names. */
  sparse(this: object, name: string, value: unknown) {
    const isRecord = 'ID' in this && !('code' in this)
    const isSaid = (!isRecord && !/name$/i.test(name)) || isCode(name) || (typeof value === 'object' && value !== null)
    return isSaid ? dialects.numbers(name, value) : undefined
  },
  /** There are no records yet: lists and their lengths are missing. */
  empty: (name: string, value: unknown) => (Array.isArray(value) || name === 'records' ? undefined : dialects.numbers(name, value)),
} satisfies Record<Dialect, unknown>

/** Fields that some servers omit, always or for a default value. */
const unsaid: Readonly<Record<string, Readonly<Record<string, unknown>>>> = {
  FeeInfo: { PreferID: always },
  PreferInfo: { ReturnTime: always },
  HealthPlanInfo: { Status: 1 },
  HealthPlanInformList: { Status: 1 },
  OrgInfo: { DocumentCodeType: 0 },
  OutStorageDetailInfo: { Quantity: 0 },
  OutStorateDetailStatics: { StockID: always, NumInFact: always },
  StockInfo: { Quantity: 0 },
  StockList: { Quantity: 0 },
}

export const written = ({ dialect }: Clinic, reply: object, operation = ''): string => JSON.stringify(reply, function (this: object, name, value: unknown) {
  const usual = unsaid[operation]?.[name]
  const isSaid = dialect !== 'texts' || usual === undefined || (usual !== always && usual !== value)
  return isSaid ? dialects[dialect].call(this, name, value) : undefined
})

/** Complains about numbers without a description. The app would receive them as texts from some servers. */
export function tellNumbers(clinic: Clinic, operation: string, reply: object): void {
  // The app understands rights as numbers and as texts.
  if (operation === 'GetAuth') return
  const read = arriving(operation)
  JSON.stringify(reply, (name, value) => {
    if (typeof value === 'number' && !/^\d+$/.test(name) && typeof read(name, '1') !== 'number') {
      report(clinic, `${operation} answers a number ${name}, which the app doesn't read as one: does another record have a text of that name? Describe it in its table, in its \`adds\`, or in \`numbersInReplies\` (records/operations)`)
    }
    return value
  })
}
