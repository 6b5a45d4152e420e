import type { Session } from '../core/session'
import type { Fliter } from '../records/catalogue'
import type { Counted } from '../records/operations'
import type { PatientNote, Whose } from '../records/patient-record'
import type { Conditions } from '../records/patient-search'

/** The parameters of a configured list. Add a line for further ones that a step's function needs. */
export interface ListExtras {
  /** Parameters of every request. The add page receives them as well. */
  fliter?: Fliter
  pagetitle?: string
  titlenav?: string | Whose
  /** The guest or member whose records the list shows. */
  PatientNote?: PatientNote
  CustomerNote?: { CustomerName?: unknown; Mobile?: unknown; CustomerCode?: unknown }
  /** Parameters for the add page. */
  extras_param?: Record<string, unknown>
  /** The figure that a list of payments belongs to: one payment method or all of them. */
  setion?: string
  /** The figure that the user tapped. */
  totalMoney?: unknown
  /** The employee's role in the items. */
  AchievementStaticsChoice?: number
}

/** The current filter of a list and its texts. */
export interface ListFilter extends Conditions {
  /** Selected by the user, who can clear it. */
  chosen?: boolean
}

/** The list's parameters, its current filter and the user. */
export interface ListContext {
  extras: ListExtras
  session: Session
  filter: ListFilter
}

export type ListReply = Counted & Record<string, unknown>
