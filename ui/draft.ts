import { onMounted, onScopeDispose, watch } from 'vue'
import { signedIn } from '../core/member'
import { toast } from '../platform/dialogs'
import { storage } from '../platform/storage'

/** Whoever uses the phone next finds none of it. */
const keyOf = (name: string) => `draft:${signedIn().UserID}:${name}`
const tell = () => toast('已恢复上次没有提交的内容')

/**
 * What is written at length outlives the app: the phone may end it while the user takes a call. It stands there again
 * when he comes back to the same place. Whoever leaves the page has saved it or given it up.
 */
export function useDraft<Written>(
  name: string,
  /** Undefined as long as there is nothing to lose. */
  written: () => Written | undefined,
  restore: (draft: Written) => void,
): void {
  const key = keyOf(name)
  onMounted(() => {
    const draft = storage.get(key)
    if (draft) {
      restore(JSON.parse(draft) as Written)
      tell()
    }
    watch(written, (now) => (now === undefined ? storage.remove(key) : storage.set(key, JSON.stringify(now))), { deep: true })
  })
  onScopeDispose(() => storage.remove(key))
}

/** What was being written on a page above this one when the phone ended the app. */
export function takeDraft<Written>(name: string): Written | undefined {
  const draft = storage.get(keyOf(name))
  if (!draft) return
  storage.remove(keyOf(name))
  tell()
  return JSON.parse(draft) as Written
}
