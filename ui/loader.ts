import { reactive } from 'vue'
import { isTold } from '../platform/told'

/** What a page reads before it can show anything. `LoadedContent` shows how far that is. */
export function useLoader(read: () => Promise<unknown>) {
  const loader = reactive({
    state: 'loading' as 'loading' | 'failed' | 'ready',
    /** What the user read of the failure. */
    why: '',
    async load() {
      try {
        await read()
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
  void loader.load()
  return loader
}

export type Loader = ReturnType<typeof useLoader>
