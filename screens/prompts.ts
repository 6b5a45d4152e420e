import type { Prompt, Step } from '../config/types'
import { faultOf } from '../lib/verify'
import type { Params } from '../records/catalogue'

export interface Asked extends Omit<Prompt, 'field_value'> {
  /** The message for an empty text. */
  emptyText?: string
}

/** The message for an invalid text. Undefined if it is valid. */
export function promptFault(text: string, { checktype, errorMsg, emptyText = '内容为空,所以啥也没做!' }: Asked, step: Step): string | undefined {
  if (!text.trim()) return emptyText
  return faultOf(text, checktype, errorMsg || `请输入正确${step.title ?? ''}`)
}

/** The parameters for saving the text of the add button's prompt. */
export const promptParams = (text: string, { addstep, update_fliter }: Step): Params => ({
  [addstep?.field_value ?? '']: text,
  ...update_fliter,
})
