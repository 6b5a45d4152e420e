import { choose, clearToast, stop } from '../platform/dialogs'
import { isHandled } from '../platform/handled'
import { pauseWaiting } from '../platform/waiting'
import type { OperationName, Params } from '../records/catalogue'
import type { Ask } from './ask'
import { NoAnswer, type Reply, type SendOptions } from './request'

/** The time-out of a save. It is long, because a slow reply is better than none. */
const patience = 30_000

interface Sent {
  what: string
  hasCounted: () => boolean
}

export interface Way {
  request: Ask<SendOptions>
  /** Makes the page inert until the returned function is called. */
  rest: () => () => void
  /** Runs when the user gives up finding out whether a save has succeeded. */
  leave: () => void
}

/**
 * Saves that must count only once. They run one at a time, and none is sent before it is known what became of the last one.
 * After a save without a reply, `read` loads what it was to change, and `hasCounted` tells whether it did. `missed` is the
 * same for a save during which the phone ended the app.
 */
export function createSaves({ request, rest, leave }: Way, read: () => Promise<unknown>, missed?: () => boolean) {
  let isSaving = false
  /** The last save, if it got no reply and hasn't succeeded yet. It may still arrive. */
  let unheard: Sent | undefined = missed && { what: '', hasCounted: missed }

  async function hasArrived(sent: Sent): Promise<boolean> {
    unheard = sent
    try {
      await read()
    } catch (error) {
      if (!isHandled(error)) throw error
      if (!(error instanceof NoAnswer)) {
        // Without the right to read there is no way to find out.
        unheard = undefined
        stop('网络中断，刚才的操作可能已经成功，请核对后再继续')
      }
      const resume = pauseWaiting()
      // The question replaces the message about the connection.
      clearToast()
      // The back key doesn't close this question, because leaving the page would discard the user's entries.
      const again = await choose('网络不通，还不知道刚才的操作是否成功。请联网后重新核对，不要重复操作。', '操作提示', ['离开', '重新核对'], { needsAnswer: true })
        .finally(resume)
      if (again) return hasArrived(sent)
      leave()
      throw error
    }
    if (sent.hasCounted()) unheard = undefined
    return !unheard
  }

  /**
   * Returns the reply, or undefined if there was none and the save has succeeded. In all other cases it rejects with `Handled`.
   * `first`: checks that run before anything is sent.
   */
  async function save(
    operation: OperationName, params: Params, hasCounted: () => boolean, first?: () => Promise<unknown>, options: SendOptions = {},
  ): Promise<Reply | undefined> {
    if (isSaving) stop('正在提交，请稍候')
    isSaving = true
    const sent = { what: JSON.stringify([operation, params]), hasCounted }
    const release = rest()
    try {
      // If the page already shows the result of the last save, the same save again is a new one.
      const missed = unheard?.hasCounted() ? undefined : unheard
      if (missed && await hasArrived(missed)) return missed.what === sent.what ? undefined : stop('网络中断前的操作已经成功，请核对后继续')
      await first?.()
      unheard = undefined
      return await (request as Ask<object>)(operation, params, { ...options, quiet: 'unanswered', timeout: patience }).catch(async (error: unknown) => {
        const isRefused = !(error instanceof NoAnswer)
        // The last save may have arrived just before this one and be the reason for the refusal.
        if (isRefused && !missed) throw error
        if (await hasArrived(sent)) return undefined
        if (!isRefused) return stop('网络中断，刚才的操作没有成功，请重试')
        unheard = undefined
        throw error
      })
    } finally {
      release()
      isSaving = false
    }
  }

  return { save, mayStillArrive: () => Boolean(unheard), hasArrived: async () => !unheard || hasArrived(unheard) }
}
