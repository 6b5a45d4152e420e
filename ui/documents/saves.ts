import { noteSave } from '../../core/fresh'
import { usePage } from '../../core/page'
import { createSaves } from '../../core/saves'
import { stop } from '../../platform/dialogs'
import type { OperationName, Params } from '../../records/catalogue'

type HasCounted = () => boolean

/** Saves for the record that a page or widget shows. `read` reloads it to find out whether a save without a reply succeeded. */
export function useSaves(read: () => Promise<unknown>) {
  /** Tells whether the last save without a reply has counted, until the page shows that it has. */
  let unheard: HasCounted | undefined
  const note = { read: () => (unheard?.() ? undefined : unheard), write: (hasCounted?: HasCounted) => void (unheard = hasCounted) }
  const saveOnce = createSaves<HasCounted>(usePage(), (hasCounted) => read().then(hasCounted))

  return {
    /** `hasCounted` tells from the reloaded record whether the save has succeeded. `first`: checks that run before anything is sent. */
    save: (operation: OperationName, params: Params, hasCounted: HasCounted, first: () => Promise<unknown> = () => Promise.resolve()) => saveOnce(operation, params, {
      note,
      prepare: () => first().then(() => hasCounted),
      isDone: () => hasCounted() || stop('网络中断前的操作已经成功，请核对后继续'),
    }),

    /**
     * Takes note of what the user sees. The returned check reloads the record before a save, and stops with the message if
     * somebody else has changed that. `seen` returns false if the record's state doesn't allow the save.
     */
    makeSure(seen: () => unknown, message: string, reload = read) {
      const before = JSON.stringify(seen())
      return async () => {
        await reload()
        const now = seen()
        if (now !== false && JSON.stringify(now) === before) return
        // The pages below have to read it again, too.
        noteSave()
        stop(message)
      }
    },
  }
}
