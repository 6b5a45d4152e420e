import { reactive } from 'vue'
import { freshOnReturn } from '../core/fresh'
import { isHandled } from '../platform/handled'

/**
 * Loads the data that a page needs before it can show anything. Use it with `LoadedContent`. Reloads after a save on
 * another page; with `always` whenever the page returns to the front.
 */
export function useLoader(read: () => Promise<unknown>, options?: { always?: boolean }) {
  let newest: Promise<unknown> = Promise.resolve()
  const loader = reactive({
    state: 'loading' as 'loading' | 'failed' | 'ready',
    /** The message of the failure. */
    why: '',
    async load() {
      begins()
      // Requests run one after the other, so that an older reply can't replace a newer one.
      const reading = (newest = newest.catch(() => {}).then(read))
      try {
        await reading
        if (reading === newest) loader.state = 'ready'
      } catch (error) {
        // Data that is already displayed stays.
        if (reading === newest && loader.state !== 'ready') loader.state = 'failed'
        loader.why = isHandled(error) ? error.text : ''
        throw error
      }
    },
    retry() {
      loader.state = 'loading'
      return loader.load()
    },
    /** Loads other data without waiting for the current request. `read` must ignore its late reply. */
    ask() {
      newest = Promise.resolve()
      return loader.retry()
    },
  })
  const begins = freshOnReturn(loader.load, { ...options, lacks: () => loader.state === 'failed' })
  void loader.load()
  return loader
}

export type Loader = ReturnType<typeof useLoader>
