import { onMounted, onScopeDispose, watch, type Ref } from 'vue'
import { ownStorage } from '../core/own-storage'
import { usePage } from '../core/page'
import { toast } from '../platform/dialogs'
import type { PageWindow } from '../platform/page-window'

const draftOf = <Written>(name: string) => ownStorage<Written>(`draft:${name}`)
const tell = () => toast('已恢复上次填写的内容')

/** Names a page by its address and parameters. Others may change the guest's data among them. */
export const placeOf = ({ address, extras }: PageWindow): string =>
  JSON.stringify([address, { ...extras, titlenav: undefined }], (name, value) => (name === 'PatientNote' ? value?.PatientID : value))

/**
 * Keeps what the user writes at length on the phone until they leave the page, in case the phone ends the app. It also stays
 * if they leave after a save without a connection. The function returned restores it once.
 */
export function keepDraft<Written>(
  /** Undefined if there is nothing to lose. */
  written: () => Written | undefined,
  restore: (draft: Written) => void,
  name = placeOf(usePage().window),
): () => void {
  const draft = draftOf<Written>(name)
  const { doubt } = usePage()
  let isBack = false
  watch(written, (now) => isBack && draft.write(now), { deep: true })
  onScopeDispose(() => isBack && !doubt.isOpen && draft.write(undefined))

  return () => {
    if (isBack) return
    isBack = true
    const kept = draft.read()
    if (kept === undefined) return
    restore(kept)
    // The server may have received it after all.
    if (written() === undefined) draft.write(undefined)
    else tell()
  }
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
