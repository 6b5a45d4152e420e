import type { Fliter, Params } from '../core/catalogue'
import type { Session } from '../core/session'
import type { Counted } from '../records/operations'
import type { PatientNote, Whose } from '../records/patient-record'

/** What a configured list can be opened with. What else a step's functions read gets a line of its own. */
export interface ListExtras {
  /** Parameters sent with every request, and handed on to the add page. */
  fliter?: Fliter
  pagetitle?: string
  titlenav?: string | Whose
  /** The guest or member that the list belongs to. */
  PatientNote?: PatientNote
  CustomerNote?: { CustomerName?: unknown; Mobile?: unknown; CustomerCode?: unknown }
  /** Handed on to the add page. */
  extras_param?: Record<string, unknown>
  /** Which figure a list of payments belongs to: one way of paying, or all of them. */
  setion?: string
  /** The figure that the user tapped. */
  totalMoney?: unknown
  /** Whose part in the items he tapped. */
  AchievementStaticsChoice?: number
}

/** What a list is filtered by, and the texts that say so. */
export interface ListFilter {
  fliters: Params
  texts: string[]
  /** The user chose it, so that he can drop it. */
  chosen?: boolean
}

/** What a list was opened with, what it shows now, and who looks at it. */
export interface ListContext {
  extras: ListExtras
  session: Session
  filter: ListFilter
}

export type ListReply = Counted & Record<string, unknown>
