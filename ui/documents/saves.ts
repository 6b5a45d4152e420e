import { ifGiven } from '../../core/ask'
import { noteSave } from '../../core/fresh'
import { usePage } from '../../core/page'
import { createSaves } from '../../core/saves'
import { confirmDeletion, stop, toast } from '../../platform/dialogs'
import type { OperationName, Params } from '../../records/catalogue'

/** Tells whether a save has counted, after `look` has read what it changes. */
interface Sent {
  look: () => Promise<unknown>
  hasCounted: () => boolean
}

export interface Removal {
  question?: string
  title?: string
  /** The message after the deletion; by default the server's. */
  done?: string
}

/** Saves for the record that a page or widget shows. `read` reloads it to find out whether a save without a reply succeeded. */
export function useSaves(read: () => Promise<unknown>) {
  /** The last save without a reply, until the page shows that it has counted. */
  let unheard: Sent | undefined
  const note = { read: () => (unheard?.hasCounted() ? undefined : unheard), write: (sent?: Sent) => void (unheard = sent) }
  const saveOnce = createSaves<Sent>(usePage(), ({ look, hasCounted }) => look().then(hasCounted))

  /** `hasCounted` tells from the reloaded record whether the save has succeeded. `first`: checks that run before anything is sent. */
  const save = (operation: OperationName, params: Params, hasCounted: () => boolean, first = (): Promise<unknown> => Promise.resolve(), look = read) => saveOnce(operation, params, {
    note,
    prepare: () => first().then(() => ({ look, hasCounted })),
    isDone: async () => hasCounted() || await look().then(hasCounted) || stop('网络中断前的操作已经成功，请核对后继续'),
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
      // The pages below have to read it again, too.
      noteSave()
      stop(message)
    }
  }

  return {
    save,
    makeSure,
    /** Asks, then deletes the record, unless somebody else has changed what the user sees. Returns whether it is deleted. */
    async remove(operation: OperationName, params: Params, seen: () => unknown, { question, title, done }: Removal = {}): Promise<boolean> {
      const unchanged = makeSure(seen, '记录刚刚有变化，请核对后再删除')
      if (!(await confirmDeletion(question, title))) return false
      let isGone = false
      const reply = await save(operation, params, () => isGone, unchanged, async () => {
        // A deleted record can't be read, and lists no longer contain it.
        isGone = await ifGiven(read().then(seen)) === undefined
      })
      toast(done ?? reply?.msg ?? '删除成功!')
      return true
    },
  }
}
