import { noteSave } from '../../core/fresh'
import { usePage } from '../../core/page'
import { NoAnswer } from '../../core/request'
import { createSaves } from '../../core/saves'
import { confirmDeletion, stop, toast } from '../../platform/dialogs'
import { isHandled } from '../../platform/handled'
import type { OperationName, Params } from '../../records/catalogue'

/** Whether a save has succeeded. `isExact`: nobody has changed the result since. */
export type HasCounted = (isExact?: boolean) => boolean

/** Stops a save because the record has changed. The pages below have to read it again, too. */
export function stopOutdated(message: string): never {
  noteSave()
  return stop(message)
}

export interface Removal {
  question?: string
  title?: string
  /** The message after the deletion; by default the server's. */
  done?: string
}

/** Saves for the record that a page or widget shows. `read` reloads it to find out whether a save without a reply succeeded. */
export function useSaves(read: () => Promise<unknown>) {
  /** Tells whether the last save without a reply has counted. */
  let unheard: HasCounted | undefined
  /** Whether the server refuses to read the record, as it does after a deletion. */
  let isRefused = false
  const saveOnce = createSaves<HasCounted>(usePage(), async (hasCounted) => {
    isRefused = false
    await read().catch((error: unknown) => {
      isRefused = isHandled(error) && !(error instanceof NoAnswer)
      if (!hasCounted()) throw error
    })
    return hasCounted()
  })

  /** `hasCounted` tells from the reloaded record whether the save has succeeded. `check`: checks that run before anything is sent. */
  const save = (operation: OperationName, params: Params, hasCounted: HasCounted, check: () => Promise<unknown> = () => Promise.resolve()) => saveOnce(operation, params, {
    note: {
      // Once the record shows that it has counted, it is only of interest if the user submits the same again.
      read: () => (unheard?.() && !hasCounted(true) ? undefined : unheard),
      write: (sent) => void (unheard = sent),
    },
    prepare: () => check().then(() => hasCounted),
    isDone: () => hasCounted(true) || stop('网络中断前的操作已经成功，请核对后继续'),
  })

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
    /** Asks, then deletes the record, unless somebody else has changed what the user sees. Returns whether it is deleted. */
    async remove(operation: OperationName, params: Params, seen: () => unknown, { question, title, done }: Removal = {}): Promise<boolean> {
      const unchanged = makeSure(seen, '记录刚刚有变化，请核对后再删除')
      if (!(await confirmDeletion(question, title))) return false
      const reply = await save(operation, params, () => isRefused || seen() === undefined, unchanged)
      toast(done ?? reply?.msg ?? '删除成功!')
      return true
    },
  }
}
