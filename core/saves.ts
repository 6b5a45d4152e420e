import { choose, stop } from '../platform/dialogs'
import { isTold } from '../platform/told'
import { pauseWaiting } from '../platform/waiting'
import type { Ask } from './ask'
import type { OperationName, Params } from './catalogue'
import { NoAnswer, type Reply, type SendOptions } from './request'

/** Nobody waits for money for ever, and a slow answer is better than none. */
const patience = 30_000

interface Sent {
  what: string
  hasCounted: () => boolean
}

export interface Way {
  request: Ask<SendOptions & { only?: boolean; silent?: boolean }>
  /** The page stays as it is until the returned function is called. */
  rest: () => () => void
  /** What follows when the user gives up finding out whether something has counted. */
  leave: () => void
}

/**
 * Saves that must count once: one at a time, and nothing more as long as nobody knows whether the last one counted. When
 * an answer never comes, `read` reads again what was to change, and `hasCounted` tells by it. `missed` does so for a save
 * that the phone ended the app over.
 */
export function createSaves({ request, rest, leave }: Way, read: () => Promise<unknown>, missed?: () => boolean) {
  let isSaving = false
  /** What went out last without an answer, and hadn't counted by then. It may still arrive. */
  let unheard: Sent | undefined = missed && { what: '', hasCounted: missed }

  async function hasArrived(sent: Sent): Promise<boolean> {
    unheard = sent
    try {
      await read()
    } catch (error) {
      if (!isTold(error)) throw error
      if (!(error instanceof NoAnswer)) {
        // Whoever may not read it can't find out, however often he tries.
        unheard = undefined
        stop('网络中断，刚才的操作可能已经成功，请核对后再继续')
      }
      const resume = pauseWaiting()
      // The back key doesn't close this question: leaving the page would lose what was typed.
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
   * Answers the reply, or undefined where only `read` told that the save had counted. Otherwise the lines after it
   * don't run. `first`: what has to be made sure before anything is sent.
   */
  async function save(
    operation: OperationName, params: Params, hasCounted: () => boolean, first?: () => Promise<unknown>, options: SendOptions = {},
  ): Promise<Reply | undefined> {
    if (isSaving) stop('正在提交，请稍候')
    isSaving = true
    const sent = { what: JSON.stringify([operation, params]), hasCounted }
    const release = rest()
    try {
      // Where the page already shows that the last one arrived, the same save again means a second one.
      const missed = unheard?.hasCounted() ? undefined : unheard
      if (missed && await hasArrived(missed)) return missed.what === sent.what ? undefined : stop('网络中断前的操作已经成功，请核对后继续')
      await first?.()
      unheard = undefined
      return await (request as Ask<object>)(operation, params, { ...options, only: true, quiet: true, timeout: patience }).catch(async (error: unknown) => {
        const isRefused = !(error instanceof NoAnswer)
        // The last one may have come in just before, and be the reason.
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
