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
      try {
        // One after the other: no older reply takes the place of a newer one.
        await (newest = newest.catch(() => {}).then(read))
        loader.state = 'ready'
      } catch (error) {
        // What was read before stays on show.
        if (loader.state !== 'ready') loader.state = 'failed'
        loader.why = isTold(error) ? error.text : ''
        throw error
      }
    },
    retry() {
      loader.state = 'loading'
      return loader.load()
    },
  })
  const begins = freshOnReturn(loader.load, options)
  void loader.load()
  return loader
}

export type Loader = ReturnType<typeof useLoader>
