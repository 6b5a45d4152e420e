import { computed, watch } from 'vue'
import type { OpenRequest, Row } from '../../config/row-types'
import type { Step } from '../../config/types'
import { outdate } from '../../core/fresh'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { today } from '../../core/today'
import { holds } from '../../lib/values'
import { stop, toast } from '../../platform/dialogs'
import type { Params } from '../../records/catalogue'
import { addForm, recordForm } from '../../screens/form-page'
import { useLoader } from '../../ui'
import { useSaves } from '../../ui/documents'
import { useForm } from '../../ui/form'
import { fieldKind } from '../../ui/form/kind'
import { askBeforeLoss } from '../../ui/leaving'

/** The first states of stock documents. */
const [open, submitted] = [0, 1]

interface Written<Line> {
  document: Row
  lines: readonly Line[]
}

interface DocumentKind<Line> {
  /** The forms for new documents and for those that haven't been submitted. */
  steps: readonly [add: Step, edit: Step]
  /** The fields for the items and the state. */
  fields: readonly [lines: string, state: string]
  read: () => Promise<Written<Line>>
  /** The items as text for saving. */
  text: (lines: readonly Line[]) => string
  /** Waits for items that are still loading. */
  allAdded?: () => Promise<unknown>
  /** Whether there are items that the form doesn't contain yet. */
  awaits?: () => boolean
  /** The page for the submitted document. */
  page: (ID: number) => OpenRequest
  texts: { question?: string; gone: string; submitted: string }
}

/** The form of a stock document that hasn't been submitted. */
export function useDocumentForm<Line extends object>({ steps: [add, edit], fields: [linesField, stateField], texts, ...kind }: DocumentKind<Line>, ID?: number) {
  const { newRecord, close, goOn } = usePage()
  const session = currentSession()
  const isNew = ID === undefined
  const make = isNew ? newRecord(add.updateApiname!) : undefined
  const model = isNew ? addForm({ pagesetting: add }, session, fieldKind) : recordForm({ pagesetting: edit, fliter: { ID } }, session, fieldKind)
  const form = useForm(model)
  form.state.canEdit = true

  const lines = computed({
    get: () => (form.data[linesField] ?? []) as readonly Line[],
    set: (now) => (form.data[linesField] = now),
  })

  let stored: Written<Line>
  const read = async () => (stored = await kind.read())
  /** The items in any order: the form lists them by category, the server puts new ones last. */
  const sorted = (items: readonly Line[]) => items.map((item) => kind.text([item])).sort().join()
  /** The items that were last sent, or restored. The server may have stored them without a reply, in another order and with new IDs. */
  let sent: readonly Line[] | undefined
  const asSent = (items: readonly Line[]) => (sent && sorted(items) === sorted(sent) ? sent : items)
  const valuesOf = ({ document, lines }: Written<Line>) => ({ ...(model as ReturnType<typeof recordForm>).load(document).data, [linesField]: asSent(lines) })
  const isOpen = ({ document }: Written<Line>) => document[stateField] === open

  const loader = useLoader(async () => {
    if (isNew) return
    const now = await read()
    if (!isOpen(now) && !form.isChanged()) return goOn(kind.page(ID))
    form.start(valuesOf(now))
    if (form.isChanged()) sent ??= lines.value
  })
  const begin = () => 'start' in model && form.start({ ...model.start(), [linesField]: [] })
  begin()
  // Updates the date on pages that stay open overnight.
  watch(today, begin)

  askBeforeLoss(() => form.isChanged() || Boolean(kind.awaits?.()))

  const { save, remove } = useSaves(read)

  const filled = (state: number): Params => ({ ...form.checked(model.save(form.data)), OrgID: session.user.CurrentOrgID, [stateField]: state })

  /** Returns a check whether the stored document is what the form contains now. */
  function asWritten(state: number) {
    const { [linesField]: _, ...fields } = filled(state)
    const wanted = sorted(lines.value)
    return () => sorted(stored.lines) === wanted && holds(stored.document, fields)
  }

  async function update(state: number) {
    const isDone = asWritten(state)
    let isSaved = false
    await form.merge(async () => {
      const now = await read()
      if (isOpen(now)) return valuesOf(now)
      // The document's state has changed, so the previous page must reload its list.
      outdate()
      // An earlier save without a reply may have done it.
      isSaved = isDone() || stop(texts.gone)
      return form.data
    })
    sent = lines.value
    if (!isSaved) await save(edit.updateApiname!, filled(state), asWritten(state))
    return ID!
  }

  async function send(state: number) {
    await kind.allAdded?.()
    await form.started()
    return make ? (await make(filled(state), { state: stateField })).ID : update(state)
  }

  return {
    title: model.title,
    isNew,
    form,
    loader,
    lines,
    async save() {
      await send(open)
      toast('保存成功')
      close()
    },
    async submit() {
      const document = await send(submitted)
      toast(texts.submitted)
      goOn(kind.page(document))
    },
    async remove() {
      if (await remove(edit.delApiname!, { ID }, () => [stored.document, kind.text(stored.lines)], { question: texts.question })) close()
    },
  }
}
