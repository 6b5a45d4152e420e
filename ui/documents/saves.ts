import { outdate } from '../../core/fresh'
import { usePage } from '../../core/page'
import { createSaves } from '../../core/saves'
import { confirmDeletion, stop, toast } from '../../platform/dialogs'
import { isHandled } from '../../platform/handled'
import type { OperationName, Params } from '../../records/catalogue'

/** Whether a save has succeeded. `isExact`: nobody has changed the result since. */
export type HasCounted = (isExact?: boolean) => boolean

/** Stops a save because the record has changed. The pages below have to read it again, too. */
export function stopOutdated(message: string): never {
  outdate()
  return stop(message)
}

export interface Removal {
  question?: string
  title?: string
  /** The message after the deletion; by default the server's. */
  done?: string
}

/** What servers say about a record that no longer exists. They may refuse to read it for other reasons, too. */
const gone = /不存在|已[被经]?删除|[未没]有?找到|找不到|暂无数据/

/** Saves for the record that a page or widget shows. `read` reloads it to find out whether a save without a reply succeeded. */
export function useSaves(read: () => Promise<unknown>) {
  /** The last save without a reply, until the page closes: tells whether it has counted. */
  let unheard: HasCounted | undefined
  /** Whether the record turned out to be deleted. */
  let isGone = false
  const saveOnce = createSaves<HasCounted>(usePage(), async (hasCounted) => {
    isGone = false
    await read().catch((error: unknown) => {
      isGone = isHandled(error) && gone.test(error.text)
      if (!hasCounted()) throw error
    })
    return hasCounted()
  })

  /** `hasCounted` tells from the reloaded record whether the save has succeeded. `check`: checks that run before anything is sent. */
  function save(operation: OperationName, params: Params, hasCounted: HasCounted, check: () => Promise<unknown> = () => Promise.resolve()) {
    /** Whether the user sees that the last save has counted, and now submits something else. */
    const isSettled = () => unheard?.() && !hasCounted(true)
    return saveOnce(operation, params, {
      note: { read: () => (isSettled() ? undefined : unheard), write: (sent) => void (unheard = sent) },
      prepare: () => check().then(() => hasCounted),
      isDone: () => hasCounted(true) || stop('网络中断前的操作已经成功，请核对后继续'),
    })
  }

  /**
   * Takes note of what the user sees. The returned check reloads the record before a save, and stops with the message if
   * somebody else has changed that. `seen` returns false if the record's state doesn't allow the save.
   */
  function makeSure(seen: () => unknown, message: string, reload = read) {
    const before = JSON.stringify(seen())
    return async () => {
      await reload()
      const now = seen()
      if (now !== false && JSON.stringify(now) === before) return
      stopOutdated(message)
    }
  }

  return {
    save,
    makeSure,
    /**
     * Asks, then deletes the record, unless somebody else has changed what the user sees of it. Returns whether it is
     * deleted. `seen` returns undefined for a row that is no longer in its list. Only the record's own fields count, so
     * lists beside it are given as texts.
     */
    async remove(operation: OperationName, params: Params, seen: () => unknown, { question, title, done }: Removal = {}): Promise<boolean> {
      // The server adds other fields, such as the stock or a guest's arrears, which change at any time.
      const { fields } = (await import('../../core/arrival')).recordOf(operation)
      const ownPart = () => seen() && JSON.stringify(seen(), fields.length ? ['ID', ...fields] : undefined)
      const unchanged = makeSure(ownPart, '记录刚刚有变化，请核对后再删除')
      if (!(await confirmDeletion(question, title))) return false
      const reply = await save(operation, params, () => isGone || seen() === undefined, unchanged)
      toast(done ?? reply?.msg ?? '删除成功!')
      return true
    },
  }
}
