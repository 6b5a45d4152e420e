import type { Step } from '../config/types'
import { prompt, stop, type PromptOptions } from '../platform/dialogs'
import { promptFault, type Asked } from '../screens/prompts'
import { keyboardOf } from './form/typing'

/**
 * Asks for one text and sends it. A text with a fault, or that the server refuses, stays in the dialog.
 * Answers false when the user leaves it.
 */
export async function askUntilSent(
  asked: PromptOptions,
  faultOf: (text: string) => string | undefined,
  send: (text: string) => Promise<unknown>,
): Promise<boolean> {
  const check = async (text: string) => {
    const fault = faultOf(text)
    if (fault) stop(fault)
    await send(text)
  }
  return (await prompt({ ...asked, check })) !== undefined
}

/** The prompt that a step describes. */
export const askAndSend = (
  asked: Asked,
  step: Step,
  send: (text: string) => Promise<unknown>,
  value = '',
): Promise<boolean> => askUntilSent(
  { title: asked.boxtitle ?? '', message: asked.boxmsg, placeholder: '请填写', value, keyboard: keyboardOf(asked) },
  (text) => promptFault(text, asked, step),
  send,
)
