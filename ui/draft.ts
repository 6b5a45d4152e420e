import { onMounted, onScopeDispose, watch } from 'vue'
import { ownStorage } from '../core/own-storage'
import { toast } from '../platform/dialogs'

const draftOf = <Written>(name: string) => ownStorage<Written>(`draft:${name}`)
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
  const draft = draftOf<Written>(name)
  onMounted(() => {
    const kept = draft.read()
    if (kept !== undefined) {
      restore(kept)
      tell()
    }
    watch(written, draft.write, { deep: true })
  })
  onScopeDispose(() => draft.write(undefined))
}

/** What was being written on a page above this one when the phone ended the app. */
export function takeDraft<Written>(name: string): Written | undefined {
  const draft = draftOf<Written>(name)
  const kept = draft.read()
  if (kept === undefined) return
  draft.write(undefined)
  tell()
  return kept
}
