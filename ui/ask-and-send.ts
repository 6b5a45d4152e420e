import { promptFault, type Asked } from '../config/prompts'
import type { Step } from '../config/types'
import { prompt, toast, type DialogAnswer, type PromptOptions } from '../platform/dialogs'
import { isTold } from '../platform/told'

/**
 * Asks for one text and sends it. A text with a fault, or that the server refuses, stays in the dialog.
 * Answers false when the user leaves it.
 */
export async function askUntilSent(
  asked: PromptOptions,
  faultOf: (text: string) => string | undefined,
  send: (text: string) => Promise<unknown>,
): Promise<boolean> {
  async function check({ index, value }: DialogAnswer) {
    if (index !== 0) return true
    const fault = faultOf(value)
    if (fault) {
      toast(fault)
      return false
    }
    try {
      await send(value)
      return true
    } catch (error) {
      if (!isTold(error)) throw error
      return false
    }
  }
  return (await prompt({ ...asked, check }))?.index === 0
}

/** The prompt that a step describes. */
export const askAndSend = (
  asked: Asked,
  step: Step,
  send: (text: string) => Promise<unknown>,
  value = '',
): Promise<boolean> => askUntilSent(
  { title: asked.boxtitle ?? '', message: asked.boxmsg, placeholder: '请填写', value },
  (text) => promptFault(text, asked, step),
  send,
)
