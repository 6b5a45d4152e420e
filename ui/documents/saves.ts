import { shallowRef } from 'vue'
import type { Ask } from '../../core/ask'
import type { OperationName, Params } from '../../core/catalogue'
import { usePage } from '../../core/page'
import { NoAnswer, type Reply } from '../../core/request'
import { confirm, stop, toast } from '../../platform/dialogs'
import { isTold } from '../../platform/told'

/** Nobody waits for money for ever, and a slow answer is better than none. */
const patience = 30_000

/**
 * The saves of a document that must count once: one at a time, and nothing more as long as nobody knows whether the last one
 * counted. When an answer never comes, `read` reads the document again, and `hasCounted` tells by it.
 */
export function useSaves(read: () => Promise<unknown>) {
  const { request, close, onBack } = usePage()
  const saving = shallowRef(false)

  async function readAgain(): Promise<void> {
    try {
      await read()
    } catch (error) {
      if (!isTold(error)) throw error
      const again = await confirm('网络不通，还不知道刚才的操作是否成功。请联网后重新核对，不要重复操作。', '操作提示', ['离开', '重新核对'])
      if (again) return readAgain()
      close()
      throw error
    }
  }

  async function send(operation: OperationName, params: Params, hasCounted: () => boolean): Promise<Reply | undefined> {
    try {
      return await (request as Ask<object>)(operation, params, { only: true, quiet: true, timeout: patience })
    } catch (error) {
      if (!(error instanceof NoAnswer)) throw error
      await readAgain()
      if (!hasCounted()) stop('网络中断，刚才的操作没有成功，请重试')
      return undefined
    }
  }

  /**
   * Answers the reply, or undefined where only the document told that the save had counted. Otherwise the lines after it
   * don't run. `first`: what has to be looked up before anything is sent.
   */
  async function save(operation: OperationName, params: Params, hasCounted: () => boolean, first?: () => Promise<unknown>): Promise<Reply | undefined> {
    if (saving.value) stop('正在提交，请稍候')
    saving.value = true
    const release = first && onBack(() => toast('正在提交，请稍候'))
    try {
      await first?.()
      return await send(operation, params, hasCounted)
    } finally {
      release?.()
      saving.value = false
    }
  }

  return { saving, save }
}

export type Saves = ReturnType<typeof useSaves>
