import type { Subject } from '../core/own-storage'
import { stop } from '../platform/dialogs'
import { useEntries, type Entry } from './entries'
import { useLoader } from './loader'

interface Reading<Entered> {
  /** What the fields are written to. Drafts of long texts belong to it. */
  about?: Subject
  /** Reads the stored values. Omit it for new records. */
  read?: () => Promise<Partial<Entered>>
  /** Reads the page's other data at the same time. It isn't read again before a save. */
  beside?: () => Promise<unknown>
  /** The message about an invalid value. */
  fault?: () => string | undefined
}

/** The fields of a page, entered into `form`, for a stored record that others may change at the same time. */
export function useSharedRecord<Entered extends object>(form: Entered, fields: readonly Entry[], { about, read, beside, fault }: Reading<Entered>) {
  const entries = useEntries(form, fields, about)
  const loader = useLoader(async () => {
    const [stored] = await Promise.all([read?.(), beside?.()])
    entries.take(stored ?? {})
  })

  function check() {
    const why = fault?.()
    if (why) stop(why)
  }

  return {
    loader,
    isChanged: entries.isChanged,
    /** Merges the changes of others into the form. Call it before saving. Asks the user about conflicts. */
    async merge(): Promise<void> {
      check()
      if (!read) return
      await entries.merge(read)
      check()
    },
    /** The same for a value that is saved as soon as it is selected. Returns the values to save. */
    mergeOne: <Chosen extends Partial<Entered>>(chosen: Chosen) => entries.mergeOne(read!, chosen),
    /** Call it after a save if the page stays open. */
    saved: () => entries.take({ ...form }),
  }
}
