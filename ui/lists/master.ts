/*
 * Keeps one record in `record` and derives the header and the edit and delete permissions from it.
 * It is loaded at once, again on return to the page, and again just before a rename is sent.
 * Editing goes to the page that `editPage` gives or, without one, to a prompt for a single field.
 * Deleting the record, here or on its edit page, closes this page too.
 */
import { computed, shallowRef } from 'vue'
import type { OpenRequest, Row } from '../../config/row-types'
import type { Step } from '../../config/types'
import { freshOnReturn } from '../../core/fresh'
import { usePage } from '../../core/page'
import { toast } from '../../platform/dialogs'
import type { Fliter, Params } from '../../records/catalogue'
import type { MasterHeader } from '../../screens/master-page'
import { askAndSend } from '../ask-and-send'
import { useSaves } from '../documents/saves'
import type { RecordAnswer } from '../form'
import type { PagedListModel } from '../paged-list'
import { textMerge } from '../stored-text'

interface MasterProfile {
  step: Step
  header(record?: Row): MasterHeader
  buttons: { edit: boolean; delete: boolean }
  editPage(): OpenRequest | undefined
  renameParams(text: string, record?: Row): Params
  /** The message for an empty name. */
  emptyName?: string
}

/** The record (the master) above the list of its children. */
export function useMaster({ step, header, buttons, editPage, renameParams, emptyName }: MasterProfile, children: Pick<PagedListModel, 'rows' | 'refresh'>) {
  const { extras, request, openFor, close } = usePage<{ fliter?: Fliter }>()
  const record = shallowRef<Row>()
  const shown = computed(() => header(record.value))

  // Without `getinfoApiname` nothing is requested, so `record` stays undefined and both
  // permissions stay false.
  async function load() {
    if (step.getinfoApiname) record.value = (await request<Row>(step.getinfoApiname, extras.fliter)).data
  }
  void load()
  freshOnReturn(load)

  async function edit() {
    const next = editPage()
    if (next) {
      const answer = await openFor(next) as RecordAnswer | undefined
      // Only a deletion needs handling here. Reloading after other changes is left to
      // `freshOnReturn`.
      if (answer?.deleted) close()
      return
    }
    const { field_value, ...asked } = step.setstep ?? {}
    const name = String(field_value)
    // Read before the prompt opens, because `load` in `save` replaces the record. Read later, it
    // would be the newly stored text and not the one the user started from.
    const seen = String(record.value?.[name] ?? '')
    const merged = textMerge(request, name, seen)
    const save = async (typed: string) => {
      const operation = step.updateApiname!
      // Its position in the list is sent as well.
      await load()
      const text = await merged(operation, renameParams(typed, record.value), typed)
      await request(operation, renameParams(text, record.value))
      toast('更新成功!')
      // A new object, since a `shallowRef` doesn't notice a changed property and the header would
      // keep the old name.
      record.value = { ...record.value, [name]: text }
      // They contain the master's name, too.
      void children.refresh()
    }
    await askAndSend({ ...asked, emptyText: emptyName }, step, save, seen)
  }

  const { remove } = useSaves(load)

  return {
    load,
    header: shown,
    /** Built-in masters and those that haven't loaded can't be edited. */
    canEdit: computed(() => buttons.edit && Boolean(record.value) && !shown.value.isFixed),
    canDelete: computed(() => buttons.delete && Boolean(record.value) && !shown.value.isFixed),
    edit,
    async remove() {
      if (await remove(step.delApiname!, { ID: extras.fliter?.ID }, () => record.value)) close()
    },
  }
}
