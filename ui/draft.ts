import { onMounted, onScopeDispose, watch, type Ref } from 'vue'
import { ownStorage } from '../core/own-storage'
import { usePage } from '../core/page'
import { toast } from '../platform/dialogs'
import type { PageWindow } from '../platform/page-window'
import { showWaiting } from '../platform/waiting'

const draftOf = <Written>(name: string) => ownStorage<Written>(`draft:${name}`)
const tell = () => toast('已恢复上次填写的内容')

/** Names a page by its address and parameters. */
export const placeOf = ({ address, extras }: PageWindow): string => JSON.stringify([address, extras])

interface Draft<Written> {
  name?: string
  /** Whether the draft was saved before the app ended. */
  isSaved?: (draft: Written) => Promise<boolean> | undefined
}

/**
 * Keeps what the user writes at length on the phone until they leave the page, in case the phone ends the app. The function
 * returned restores it, unless it turns out to be saved.
 */
export function keepDraft<Written>(
  /** Undefined if there is nothing to lose. */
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
    // If nobody could find out, the message about that stays.
    if (answer === false) tell()
  }
  return () => void bringBack()
}

/** `keepDraft` for a page that can restore the draft as soon as it is mounted. */
export const useDraft = <Written>(...draft: Parameters<typeof keepDraft<Written>>): void => onMounted(keepDraft(...draft))

/** `useDraft` for a single text. */
export function useTextDraft(text: Ref<string | undefined>): void {
  const start = text.value
  useDraft(() => (text.value === start ? undefined : text.value), (draft) => (text.value = draft))
}

/** The draft of a page that lay above this one when the phone ended the app. */
export function takeDraft<Written>(name: string): Written | undefined {
  const draft = draftOf<Written>(name)
  const kept = draft.read()
  if (kept === undefined) return
  draft.write(undefined)
  tell()
  return kept
}
