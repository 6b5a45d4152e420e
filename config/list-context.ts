import type { Params } from '../core/catalogue'
import type { Value } from './form-types'
import type { Row } from './row-types'
import type { Session } from './session'
import type { Step } from './types'

/** What the configured list pages can be opened with. */
export interface ListExtras {
  pagesetName: string
  /** The step's name as the opener knows it. */
  stepname?: string
  /** The step itself, in place of the area's own list. */
  pagesetting?: Step
  /** Parameters sent with every request, and handed on to the add page. */
  fliter?: Params
  pagetitle?: string
  titlenav?: string
  /** The guest or member that the list belongs to. */
  PatientNote?: Row
  PatientselectInfo?: Row
  CustomerNote?: Row
  Customer?: Row
  /** Handed on to the add page. */
  extras_param?: Record<string, unknown>
  appPageForm?: string
  formpage?: string
  CustomerInfo?: unknown
  PatientID?: Value
  /** The rows are items of fee sheets: they open their sheet. */
  isFeeID?: boolean
  // Lists behind a figure of the statistics
  AchievementStaticsChoice?: Value
  setion?: 'total' | 'PayType'
  totalMoney?: Value
}

/** A list page: its step, what it was opened with, and who looks at it. */
export interface ListContext {
  step: Step
  extras: ListExtras
  session: Session
}
