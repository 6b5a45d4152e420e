import { computed, reactive } from 'vue'
import type { Row } from '../../config/row-types'
import type { Step } from '../../config/types'
import { ifPossible } from '../../core/ask'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { stop, toast } from '../../platform/dialogs'
import type { OperationName, Fliter, Params } from '../../records/catalogue'
import type { AnswerOf } from '../../records/catalogue/shapes'
import type { FormData } from '../../screens/form-fields'
import { recordForm, type RecordButtons, type RecordFormExtras } from '../../screens/form-page'
import { recordID } from '../../screens/form-save'
import { stopOutdated, useSaves, type Removal } from '../documents/saves'
import { askBeforeLoss } from '../leaving'
import { useLoader } from '../loader'
import { useForm, type FieldSaver } from './form'
import { fieldKind } from './kind'

export type RecordExtras = RecordFormExtras

/** The page's answer after the record was changed or deleted. */
export interface RecordAnswer {
  deleted: boolean
}

interface RecordProfile<Own extends Step> {
  /** The step, if the page always shows the same one. */
  step?: Own
  /** The record's parameters, if they aren't the page's own `fliter`. */
  fliter?: Fliter
  /** Converts the loaded record to the form's initial values. */
  prepare?(record: Row): Row | Promise<Row>
  /** Additional parameters of every save. They can depend on the current stored record. */
  sent?: Params | ((stored: RecordOf<Own>) => Params)
  /** Asks whether to save. If it rejects, the form isn't saved. */
  ask?(data: FormData): Promise<unknown>
  /** Saves other records first. If that fails, the form isn't saved. */
  saveFirst?(data: FormData): Promise<unknown>
  /** The operation that creates the record if it doesn't exist yet. */
  makes?: OperationName
  /** The question before deleting the record. */
  removal?: Removal
  /** Replaces the standard headers. */
  headers?(sent: Params): Record<string, string>
  /** Called after a save, instead of leaving the page. */
  saved?(data: FormData): unknown
  /** Called after the record was deleted. */
  deleted?(): unknown
}

/** The type of the record, if the step is known. */
type RecordOf<Own extends Step> = Own extends { getinfoApiname: infer Name extends OperationName } ? AnswerOf<Name> : Row

/** The form of a stored record. Loads, saves and deletes it as its step describes. */
export function useRecordForm<Own extends Step = Step>({
  fliter, prepare = (record) => record, sent, ask, saveFirst, makes, headers, removal, saved, deleted, step: own,
}: RecordProfile<Own> = {}) {
  const page = usePage<RecordExtras, RecordAnswer>()
  const { request } = page
  const extras = fliter ? { ...page.extras, fliter } : page.extras
  const leave = (deleted = false) => page.handBack({ deleted })
  const session = currentSession()
  const model = recordForm(own ? { ...extras, screen: undefined, pagesetting: own } : extras, session, fieldKind)
  const { step } = model

  async function read(): Promise<Row> {
    const reply = await request<Row>(step.getinfoApiname!, model.params)
    const record = step.isWholeReply ? (reply as unknown as Row) : reply.data
    // A missing record is only acceptable if saving creates it. Otherwise empty values would be sent.
    return makes || Object.keys(record).length ? prepare(record) : stop('暂无数据')
  }
  const valuesOf = (record: Row): FormData => ({ ...model.load(record).data, FileDirectory: record.FileDirectory ?? '' })

  const saver: FieldSaver = {
    ID: recordID(step, extras.fliter, session),
    read: async () => valuesOf(await read()),
    async save({ field_value, levelparam }, values) {
      const names = levelparam?.filter(({ refer }) => refer).map(({ field }) => field) ?? [field_value]
      const params = Object.assign({ FileDirectory: values.FileDirectory }, ...names.map((name) => model.saveField(name, values[name])))
      toast((await request(step.updateApiname!, params)).msg)
      // A deletion compares the record as the server has stored it, e.g. 12.5 for a typed 12.50.
      if (step.delApiname) await ifPossible(loader.load())
    },
  }
  const form = useForm(model, model.savesWhole ? undefined : saver)
  const buttons = reactive<Partial<RecordButtons>>({})
  let make: ReturnType<typeof page.newRecord> | undefined

  /** Stops if the record may no longer be changed. What the user has entered stays on the page. */
  const checkOpen = (record: Row) => model.load(record).buttons.info_edit || stopOutdated('该记录已不能修改')

  const loader = useLoader(async () => {
    const record = await read()
    if (form.isChanged()) checkOpen(record)
    if (makes && !record.ID) make ??= page.newRecord(makes)
    Object.assign(buttons, model.load(record).buttons)
    form.state.canEdit = Boolean(buttons.info_edit)
    form.state.record = record
    form.start(valuesOf(record))
  })

  askBeforeLoss(() => (form.each ? form.uploads.transfers.length > 0 : Boolean(buttons.btn_update) && form.isChanged()))

  const { remove } = useSaves(loader.load)

  return {
    form,
    title: model.title,
    buttons,
    loader,
    /** The record as loaded. */
    stored: computed(() => form.state.record as RecordOf<Own>),

    /** Saves the form, merged with the changes of others. */
    async save() {
      await form.uploads.arrived()
      const filled = () => form.checked(model.save(form.data, String(form.data.FileDirectory), form.state.record))
      filled()
      await ask?.(form.data)
      await form.merge(async () => {
        checkOpen(form.state.record = await read())
        return valuesOf(form.state.record)
      })
      const { record } = form.state
      const params = { ...filled(), ...(typeof sent === 'function' ? sent(record as RecordOf<Own>) : sent) }
      await saveFirst?.(form.data)
      const { msg } = make && !record.ID
        ? await make(params)
        : await request(step.updateApiname!, params, { headers: headers?.(params) })
      toast(step.tellsReply ? msg : step.successMsg || '更新成功!')
      deleteDroppedFiles()
      if (saved) await saved(form.data)
      else leave()
    },

    async remove() {
      if (!(await remove(step.delApiname!, { ID: extras.fliter?.ID }, () => form.state.record, removal))) return
      deleted?.()
      leave(true)
    },

    /** Opens the page for voiding the record with a reason. */
    cancel: () => step.document && page.openView({
      url: 'app/common/comm_cancel',
      extras: { document: step.document, ID: extras.fliter?.ID ?? 0 },
    }),
  }

  /** Deletes files from the store that the record no longer uses. */
  function deleteDroppedFiles() {
    const { record } = form.state
    for (const { showtype, field_value } of form.fields) {
      const [before = '', after = ''] = [record, form.data].map((data: FormData) => String(data[field_value] ?? ''))
      fieldKind(showtype).drop?.(record, before, after)
    }
  }
}

export type RecordForm = Omit<ReturnType<typeof useRecordForm>, 'stored'>
