import { promptFault } from '../config/prompts'
import type { Prompt, Step } from '../config/types'
import { prompt, toast } from '../platform/dialogs'
import { isTold } from '../platform/told'

/**
 * Asks for one text and sends it. A text that doesn't pass its check, or that the server refuses, stays in the
 * dialog. Answers false when the user leaves it.
 */
export async function askAndSend(
  asked: Omit<Prompt, 'field_value'>,
  step: Step,
  send: (text: string) => Promise<unknown>,
  value = '',
): Promise<boolean> {
  const check = ({ index, value: text }: { index: number; value: string }) => {
    const fault = index === 0 && promptFault(text, asked, step)
    toast(fault)
    return !fault
  }
  for (let typed = value; ;) {
    const answer = await prompt({ title: asked.boxtitle ?? '', message: asked.boxmsg, placeholder: '请填写', value: typed, check })
    if (answer?.index !== 0) return false
    typed = answer.value
    try {
      await send(typed)
      return true
    } catch (error) {
      if (!isTold(error)) throw error
    }
  }
}
