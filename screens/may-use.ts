import type { ButtonName, Step } from '../config/types'
import type { Session } from '../core/session'
import { hasRight } from '../records/rights'

function has(step: Step, button: ButtonName): boolean {
  if (button === 'btn_add') return Boolean(step.addstep)
  if (button === 'list_tap') return Boolean(step.nextstep ?? step.open)
  return Boolean(step[button])
}

/** Whether the button is available: the step has it, and the user has the required right. */
export const mayUse = (step: Step, button: ButtonName, { rights }: Session, right = button): boolean =>
  has(step, button) && hasRight(rights, step.authset?.[right] ?? 'nomaldefault')
