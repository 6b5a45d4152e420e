import type { OperationName } from '../core/catalogue'
import type { Rights } from '../records/rights'
import type { user } from '../records/user'
import type { Clinic } from './clinic'
import type { Asked } from './query'
import type { Row } from './table'

/** A request from somebody who has not signed in. */
export interface OpenCall {
  operation: OperationName
  params: Asked
  clinic: Clinic
  /** Where the app reached the server. */
  origin: string
}

/** A request of a signed-in user, who works in one organisation at a time. */
export interface Call extends OpenCall {
  user: Row<typeof user>
  orgID: number
  rights: Rights
}

/** What an operation adds to the reply. Without a code of its own it succeeded. */
export type Answer = Readonly<{ data?: unknown; msg?: string; code?: string | number; ID?: number } & Record<string, unknown>>
export type Operation = (call: Call) => Answer
export type OpenOperation = (call: OpenCall) => Answer
export type Operations = Partial<Record<OperationName, Operation>>

/** Ends an operation with a text for the user. */
export class Refusal extends Error {
  constructor(message: string, readonly code: string | number = '002') {
    super(message)
  }
}
