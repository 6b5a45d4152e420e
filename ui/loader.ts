import { reactive } from 'vue'
import { freshOnReturn } from '../core/fresh'
import { isTold } from '../platform/told'

/**
 * What a page reads before it can show anything. `LoadedContent` shows how far that is. Reads anew by itself once
 * something was saved on another page. `always`: whenever the page comes back to the front.
 */
export function useLoader(read: () => Promise<unknown>, options?: { always?: boolean }) {
  let newest: Promise<unknown> = Promise.resolve()
  const loader = reactive({
    state: 'loading' as 'loading' | 'failed' | 'ready',
    /** What the user read of the failure. */
    why: '',
    async load() {
      begins()
      // One after the other: no older reply takes the place of a newer one.
      const reading = (newest = newest.catch(() => {}).then(read))
      try {
        await reading
        if (reading === newest) loader.state = 'ready'
      } catch (error) {
        // What was read before stays on show.
        if (reading === newest && loader.state !== 'ready') loader.state = 'failed'
        loader.why = isTold(error) ? error.text : ''
        throw error
      }
    },
    retry() {
      loader.state = 'loading'
      return loader.load()
    },
    /** Asks something else: nobody waits for the old answer any more. `read` has to drop it when it comes. */
    ask() {
      newest = Promise.resolve()
      return loader.retry()
    },
  })
  const begins = freshOnReturn(loader.load, options)
  void loader.load()
  return loader
}

export type Loader = ReturnType<typeof useLoader>
