import type { ButtonName, Step } from '../../config/types'
import type { RightRecord } from '../../records/right-groups'
import type { Holder } from './staff-rights'

/** The properties that all pages of rights share. */
export interface RightsView {
  step: Step
  may: (button: ButtonName) => boolean
  holder: Holder
  /** The user's own rights, which are read-only. */
  isOwn?: boolean
  group?: { OperationName: string; rights: readonly RightRecord[] }
}
