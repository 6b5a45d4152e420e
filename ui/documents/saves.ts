import { usePage } from '../../core/page'
import { createSaves } from '../../core/saves'
import { stop } from '../../platform/dialogs'

/** Saves for the record that a page or widget shows. `read` reloads it to find out whether a save without a reply succeeded. */
export function useSaves(read: () => Promise<unknown>) {
  return {
    save: createSaves(usePage(), read).save,

    /**
     * Reloads the record before a save, and stops with the message if somebody else has changed what the user sees.
     * `seen` returns that, or false if the record's state doesn't allow the save.
     */
    async makeSure(seen: () => unknown, message: string, reload = read) {
      const before = JSON.stringify(seen())
      await reload()
      const now = seen()
      if (now === false || JSON.stringify(now) !== before) stop(message)
    },
  }
}
