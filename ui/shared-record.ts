import { stop } from '../platform/dialogs'
import { keepDraft } from './draft'
import { useEntries, type Entry } from './entries'
import { useLoader } from './loader'

interface Reading<Entered> {
  /** What is stored of the fields. Left out for a record that is still to be made. */
  read?: () => Promise<Partial<Entered>>
  /** What else the page shows, read at the same time. Nothing is read again for a save. */
  beside?: () => Promise<unknown>
  /** What is wrong with the fields, in the user's words. */
  fault?: () => string | undefined
}

/** A page's own fields, entered into `form`, over a stored record that others change, too. */
export function useSharedRecord<Entered extends object>(form: Entered, fields: readonly Entry[], { read, beside, fault }: Reading<Entered>) {
  const entries = useEntries(form, fields)
  const bringBack = keepDraft(entries.written, (draft) => Object.assign(form, draft))
  const loader = useLoader(async () => {
    const [stored] = await Promise.all([read?.(), beside?.()])
    if (stored) entries.take(stored)
    bringBack()
  })

  function check() {
    const why = fault?.()
    if (why) stop(why)
  }

  return {
    loader,
    isChanged: entries.isChanged,
    /** To be called before a save: the form then holds what is to be stored. Where others have changed the same, the user is asked. */
    async settle(): Promise<void> {
      check()
      if (!read) return
      await entries.settle(await read())
      check()
    },
    /** The same for something that is saved as soon as it is `chosen`. Answers what to save. */
    settleOne: async <Chosen extends Partial<Entered>>(chosen: Chosen) => entries.settleOne(await read!(), chosen),
    /** To be called after a save that leaves the page open. */
    saved: () => entries.take({ ...form }),
  }
}
