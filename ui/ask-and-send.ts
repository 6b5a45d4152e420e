import type { Step } from '../config/types'
import { prompt, stop, type PromptOptions } from '../platform/dialogs'
import { promptFault, type Asked } from '../screens/prompts'
import { keyboardOf } from './form/typing'

/**
 * Asks for a text and sends it. If the text is invalid or the server refuses it, the dialog stays open. Returns false if
 * the user leaves it.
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

/** Asks for a text with the prompt of a step, then sends it. */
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
