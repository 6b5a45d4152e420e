import { onMounted, onScopeDispose, watch, type Ref } from 'vue'
import { ownStorage } from '../core/own-storage'
import { usePage } from '../core/page'
import { toast } from '../platform/dialogs'
import type { PageWindow } from '../platform/page-window'
import { showWaiting } from '../platform/waiting'

const draftOf = <Written>(name: string) => ownStorage<Written>(`draft:${name}`)
const tell = () => toast('已恢复上次没有提交的内容')

/** A page, and what it was opened for. */
export const placeOf = ({ address, extras }: PageWindow): string => JSON.stringify([address, extras])

interface Draft<Written> {
  name?: string
  /** Whether it has been saved after all. */
  isSaved?: (draft: Written) => Promise<boolean> | undefined
}

/**
 * What is written at length outlives the app: the phone may end it while the user takes a call. The function returned
 * brings it back when he comes back to the same place, unless it has been saved. Whoever leaves the page has saved it or
 * given it up.
 */
export function keepDraft<Written>(
  /** Undefined as long as there is nothing to lose. */
  written: () => Written | undefined,
  restore: (draft: Written) => void,
  { name = placeOf(usePage().window), isSaved = usePage().hasArrived }: Draft<Written> = {},
): () => void {
  const draft = draftOf<Written>(name)
  let isAsked = false
  let isBack = false
  watch(written, (now) => isBack && draft.write(now), { deep: true })
  onScopeDispose(() => isBack && draft.write(undefined))

  async function bringBack() {
    if (isAsked) return
    isAsked = true
    const kept = draft.read()
    const asking = kept && isSaved(kept)
    const answer = asking ? await asking.catch(() => undefined).finally(showWaiting('加载中...')) : false
    isBack = true
    if (kept === undefined) return
    if (answer) {
      draft.write(undefined)
      toast('上次提交的内容已经成功')
      return
    }
    restore(kept)
    // Otherwise the user has just read that nobody knows.
    if (answer === false) tell()
  }
  return () => void bringBack()
}

/** The same for a page that needs nothing else for it. */
export const useDraft = <Written>(...draft: Parameters<typeof keepDraft<Written>>): void => onMounted(keepDraft(...draft))

/** For the one text of a page. */
export function useTextDraft(text: Ref<string | undefined>): void {
  const start = text.value
  useDraft(() => (text.value === start ? undefined : text.value), (draft) => (text.value = draft))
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
