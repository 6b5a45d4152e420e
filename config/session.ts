import type { Member } from '../core/member'
import type { Asker, DictionaryList } from '../core/pickers'
import { hasRight, type Rights } from '../records/rights'
import type { ButtonName, Step } from './types'

/** Who looks at a screen, what he may do, where he works, and the clinic's codes. */
export interface Session extends Asker {
  member: Member
  rights: Rights
  dictionary: readonly DictionaryList[]
}

/** A button shows when the step has it and the user holds the right that the step names for it. */
export const mayUse = (step: Step, button: ButtonName, { rights }: Session): boolean =>
  Boolean(step[button]) && hasRight(rights, step.authset?.[button])
