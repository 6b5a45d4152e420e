import type { ButtonName, Step } from '../config/types'
import type { Session } from '../core/session'
import { hasRight } from '../records/rights'

/** A button shows when the step has it and the user holds the right that it needs, if any. */
export const mayUse = (step: Step, button: ButtonName, { rights }: Session): boolean =>
  Boolean(step[button]) && hasRight(rights, step.authset?.[button] ?? 'nomaldefault')
