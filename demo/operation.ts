import type { OperationName } from '../records/catalogue'
import type { Rights } from '../records/rights'
import type { user } from '../records/user'
import type { Clinic } from './clinic'
import type { Asked } from './query'
import type { Row } from './table'

/** A request without a sign-in. */
export interface OpenCall {
  operation: OperationName
  params: Asked
  clinic: Clinic
  /** The address at which the app reached the server. */
  origin: string
}

/** A request of a signed-in user in their current organisation. */
export interface Call extends OpenCall {
  user: Row<typeof user>
  orgID: number
  rights: Rights
}

/** The reply of an operation. Success is the default `code`. */
export type Answer = Readonly<{ data?: unknown; msg?: string; code?: string | number; ID?: number } & Record<string, unknown>>
export type Operation = (call: Call) => Answer
export type OpenOperation = (call: OpenCall) => Answer
export type Operations = Partial<Record<OperationName, Operation>>

/** Refuses a request with a message for the user. */
export class Refusal extends Error {
  constructor(message: string, readonly code: string | number = '002') {
    super(message)
  }
}
