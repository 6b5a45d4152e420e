import type { ButtonName, Step } from '../../config/types'
import type { RightRecord } from '../../records/right-groups'
import type { Holder } from './staff-rights'

/** What the pages of rights have in common. */
export interface RightsView {
  step: Step
  may: (button: ButtonName) => boolean
  holder: Holder
  /** The user looks at his own and changes nothing. */
  isOwn?: boolean
  group?: { OperationName: string; rights: readonly RightRecord[] }
}
