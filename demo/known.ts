import type { OperationName } from '../core/catalogue'
import type { Kept } from '../records/kept'
import { parameters, records } from '../records/operations'
import type { Clinic } from './clinic'
import type { Asked } from './query'

const kept: Kept = { ID: 0, OrgID: 0, CreateUser: 0, Createtime: '' }
export const paging = ['page', 'rows', 'sidx', 'sord', 'KeyWord'] as const

const ofRecords: Readonly<Record<string, object>> = records
const own: Readonly<Record<string, readonly string[]>> = parameters
const verb = /(List|Info|New|Update|Delete|list|info|new|update|del)$/

/** A real server would pass over them without a word: misspelt parameters, most likely. */
export function tellUnknown(clinic: Clinic, operation: OperationName, params: Asked): void {
  const record = ofRecords[operation] ?? ofRecords[operation.replace(verb, '')]
  const known = new Set([...Object.keys({ ...record, ...kept }), ...paging, ...(own[operation] ?? [])])
  for (const name of Object.keys(params)) {
    if (!known.has(name)) complain(clinic, `${operation} takes no ${name}: a field of its record, or a name in parameters (records/operations.ts)?`)
  }
}

/** Once for each text. */
export function complain(clinic: Clinic, text: string): void {
  if (clinic.complaints.has(text)) return
  clinic.complaints.add(text)
  clinic.log(text)
}

export function throwComplaints({ complaints }: Clinic): void {
  if (complaints.size) throw new Error([...complaints].join('\n'))
}
