import type { OperationName } from '../core/catalogue'
import type { Kept } from '../records/kept'
import { parameters, records } from '../records/operations'
import type { Clinic } from './clinic'
import type { Call } from './operation'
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

/** The lines of a document, which travel as one text. */
export function linesIn<Line extends object>({ clinic, operation, params }: Call, parameter: string, blank: Line): Partial<Line & Kept>[] {
  const lines = JSON.parse(params[parameter] || '[]') as Partial<Line & Kept>[]
  for (const name of lines.flatMap((line) => Object.keys(line))) {
    if (!(name in { ...blank, ...kept })) complain(clinic, `${operation}: a line in ${parameter} has no ${name}`)
  }
  return lines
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
