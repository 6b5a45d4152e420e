import { computed, reactive } from 'vue'
import type { Row } from '../../config/row-types'
import type { Step } from '../../config/types'
import type { OperationName, Fliter, Params } from '../../core/catalogue'
import type { AnswerOf } from '../../core/catalogue/shapes'
import { changeMember } from '../../core/member'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { confirm, stop, toast } from '../../platform/dialogs'
import type { FormData } from '../../screens/form-fields'
import { recordForm, type RecordButtons, type RecordFormExtras } from '../../screens/form-page'
import { recordID } from '../../screens/form-save'
import { useLoader } from '../loader'
import { useForm, type FieldSaver } from './form'
import { kindOf } from './kind'

export type RecordExtras = RecordFormExtras

/** What the page hands back once the record is changed or gone. */
export interface RecordAnswer {
  deleted: boolean
}

export interface RecordProfile<Own extends Step> {
  /** Where the page always shows the same one. */
  step?: Own
  /** Names the record, where the page's own `fliter` doesn't. */
  fliter?: Fliter
  /** What the form starts with, where that isn't all as the record has it. */
  prepare?(record: Row): Row | Promise<Row>
  /** Sent with every save: something of the record as it is stored by then. */
  sent?: Params | ((stored: RecordOf<Own>) => Params)
  /** Saves what the server keeps elsewhere. Where that is refused, nothing else is saved. */
  saveFirst?(data: FormData): Promise<unknown>
  /** Makes the record that nobody has made yet. */
  makes?: OperationName
  /** What the user is asked before the record is deleted, and the title above it. */
  question?: [text: string, title?: string]
  /** Takes the place of the standard set. */
  headers?(sent: Params): Record<string, string>
  /** Follows a save, in place of leaving the page. */
  saved?(data: FormData): unknown
  /** The record is gone. */
  deleted?(): unknown
}

/** What the step reads, where it is known which one the page shows. */
type RecordOf<Own extends Step> = Own extends { getinfoApiname: infer Name extends OperationName } ? AnswerOf<Name> : Row

/** One stored record on show: loaded, changed, saved and deleted as its step says. */
export function useRecordForm<Own extends Step = Step>({
  fliter, prepare = (record) => record, sent, saveFirst, makes, headers, question = ['确定要删除本记录么?'], saved, deleted, step: own,
}: RecordProfile<Own> = {}) {
  const page = usePage<RecordExtras, RecordAnswer>()
  const { request } = page
  const extras = fliter ? { ...page.extras, fliter } : page.extras
  const leave = (deleted = false) => page.handBack({ deleted })
  const session = currentSession()
  const model = recordForm(own ? { ...extras, screen: undefined, pagesetting: own } : extras, session, kindOf)
  const { step } = model

  async function read(): Promise<Row> {
    const reply = await request<Row>(step.getinfoApiname!, model.params)
    const record = step.getinfoApiname === 'CustomerStatics' ? (reply as unknown as Row) : reply.data
    // Nobody sends blanks in place of settings that nobody has made yet.
    return makes || Object.keys(record).length ? prepare(record) : stop('暂无数据')
  }
  const valuesOf = (record: Row): FormData => ({ ...model.load(record).data, FileDirectory: record.FileDirectory ?? '' })

  const saver: FieldSaver = {
    ID: recordID(step, extras.fliter, session),
    read: async () => valuesOf(await read()),
    async save({ field_value, levelparam }, values) {
      const names = levelparam?.filter(({ refer }) => refer).map(({ field }) => field) ?? [field_value]
      const params = Object.assign({ FileDirectory: values.FileDirectory }, ...names.map((name) => model.saveField(name, values[name])))
      toast((await request(step.updateApiname!, params, { only: true })).msg)
    },
  }
  const form = useForm(model, model.savesWhole ? undefined : saver)
  const buttons = reactive<Partial<RecordButtons>>({})
  let make: ReturnType<typeof page.newRecord> | undefined

  const loader = useLoader(async () => {
    const record = await read()
    if (makes && !record.ID) make ??= page.newRecord(makes)
    Object.assign(buttons, model.load(record).buttons)
    form.state.canEdit = Boolean(buttons.info_edit)
    form.state.record = record
    form.start(valuesOf(record))
  })

  page.onBack(async () => {
    const hasSaved = form.each ? !form.uploads.transfers.length : !buttons.btn_update
    if (hasSaved || await form.mayLeave()) page.close()
  })

  return {
    form,
    title: model.title,
    buttons,
    loader,
    /** The record as it was loaded. */
    stored: computed(() => form.state.record as RecordOf<Own>),

    /** Saves the whole form, with what others have changed in it meanwhile. */
    async save() {
      await form.uploads.arrived()
      const filled = () => form.checked(model.save(form.data, String(form.data.FileDirectory), form.state.record))
      filled()
      form.state.record = await read()
      await form.settle(valuesOf(form.state.record))
      const { record } = form.state
      const params = { ...filled(), ...(typeof sent === 'function' ? sent(record as RecordOf<Own>) : sent) }
      await saveFirst?.(form.data)
      const { msg } = make && !record.ID
        ? await make(params)
        : await request(step.updateApiname!, params, { headers: headers?.(params) })
      toast(step.tellsReply ? msg : step.successMsg || '更新成功!')
      if (step.updateApiname === 'OrgUpdate') renameOrganisation(params.OrgName)
      deleteDroppedFiles()
      if (saved) await saved(form.data)
      else leave()
    },

    async remove() {
      if (!(await confirm(...question))) return
      toast((await request(step.delApiname!, { ID: extras.fliter?.ID }, { isShowWaiting: true })).msg)
      deleted?.()
      leave(true)
    },

    /** Asks why the record is to be void, on a page of its own. */
    cancel: () => step.document && page.openView({
      url: 'app/common/comm_cancel',
      extras: { document: step.document, ID: extras.fliter?.ID ?? 0 },
    }),
  }

  /** What the record named before and doesn't name any more leaves the store. */
  function deleteDroppedFiles() {
    const { record } = form.state
    for (const { showtype, field_value } of form.fields) {
      const [before = '', after = ''] = [record, form.data].map((data: FormData) => String(data[field_value] ?? ''))
      kindOf(showtype).drop?.(record, before, after)
    }
  }
}

export type RecordForm = Omit<ReturnType<typeof useRecordForm>, 'stored'>

/** The pages that are opened from now on show the new name. */
function renameOrganisation(name: unknown) {
  if (name) changeMember({ OrgName: String(name), CurrentOrgName: String(name) })
}
