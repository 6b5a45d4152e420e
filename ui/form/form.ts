import { computed, reactive, watch, watchEffect } from 'vue'
import type { Row } from '../../config/row-types'
import { isGiven } from '../../core/values'
import { usePage } from '../../core/page'
import type { Chosen } from '../../core/pickers'
import { useUploads } from '../../core/upload'
import { stop } from '../../platform/dialogs'
import type { Field, FormData } from '../../screens/form-fields'
import type { addForm, recordForm } from '../../screens/form-page'
import type { Save } from '../../screens/form-save'
import { fromList } from '../../screens/form-start'
import { choiceLists } from '../choices'
import { keepDraft } from '../draft'
import { useEntries, type Entry } from '../entries'
import { mayLose } from '../leaving'

type Model = ReturnType<typeof addForm> | ReturnType<typeof recordForm>

/** Saves each field as soon as it is changed. */
export interface FieldSaver {
  /** The record's. */
  ID: number | undefined
  /** Reads the record again. */
  read(): Promise<FormData>
  save(field: Field, values: FormData): Promise<unknown>
}

/** What the user can change, and what travels with it. */
function entriesOf({ fields, rulesOf }: Model): Entry[] {
  const changeable = fields.filter(({ showtype }) => showtype !== 'justshow')
  const own = new Map(changeable.map((field) => [field.field_value, field]))
  for (const { together = [] } of changeable) for (const name of together) own.delete(name)
  return [...own.values()].map(({ label, field_value, field_text, levelparam = [], together = [], showtype, ispassword, inWords }) => {
    const rules = rulesOf(showtype)
    const texts = [field_text, ...levelparam.map(({ fieldname }) => fieldname)].filter((name) => name !== field_value)
    return {
      label: ispassword ? undefined : label,
      fields: [field_value, ...levelparam.map(({ field }) => field), ...together],
      texts: [...texts, ...rules.beside ?? []],
      isLong: rules.isLong,
      ...(rules.inWords && { shown: () => rules.inWords! }),
      ...(inWords && { shown: (values) => inWords(values[field_value], values) }),
    }
  })
}

/**
 * A form on show. Its values are the page's record, which editors and pickers write into. Every row reads its
 * own field only, so that a change draws one row anew.
 */
export function useForm(model: Model, each?: FieldSaver) {
  const page = usePage()
  const { step, fields } = model
  const data: FormData = page.info_data
  const state = reactive({
    /** The fields react to taps. */
    canEdit: false,
    /** The record as it was loaded. */
    record: {} as Row,
    /** What the user has to put right. */
    wrong: undefined as { field?: string } | undefined,
  })
  const choices = choiceLists(page)
  const product = step.selectProduct ? [{ fields: [step.selectProduct.field_value] }] : []
  const entries = useEntries(data, [...entriesOf(model), ...product])
  const { take: fill } = entries
  const bringBack = keepDraft(entries.written, (draft) => Object.assign(data, draft))
  const uploads = useUploads()
  const isChanged = () => entries.isChanged() || uploads.transfers.length > 0

  /** Has a picker's list at hand before the user taps, and starts the field at its first choice where it wants that. */
  async function startPicker(field: Field) {
    if (!model.rulesOf(field.showtype).hasChoices) return
    const list = await choices(field)
    fill({ ...model.firstChoice(field, list), ...fromList(field, data, list) })
  }

  /**
   * A record that was read again, as the form would have started with it: without the fields that a default replaces,
   * and without choices that their lists no longer have.
   */
  async function asStarted(stored: FormData): Promise<FormData> {
    const values = { ...stored }
    for (const field of fields) {
      const list = field.followsList && await choices(field).catch(() => undefined)
      if (list) Object.assign(values, fromList(field, values, list))
      if (field.defaultvalue === undefined) continue
      delete values[field.field_value]
      delete values[field.field_text]
    }
    return { ...values, ...model.total(values) }
  }

  watchEffect(() => Object.assign(data, model.total(data)))

  // What was put right, in the row or on a page of its own, isn't marked any longer.
  const wrong = () => state.wrong?.field
  watch([wrong, () => data[wrong() ?? '']], ([field], [before]) => {
    if (field === before) state.wrong = undefined
  })

  /** What to send. Tells what is wrong where the user has to put something right. */
  function checked(save: Save) {
    if (save.fault === undefined) return save.params
    state.wrong = { field: save.field }
    return stop(save.fault)
  }

  return {
    page,
    step,
    fields,
    data,
    state,
    /** The fields on show in each card. */
    cards: computed(() => model.cards.map((card) => card.filter((field) => model.isShown(field, data)))),
    /** Without it the whole form waits for its button. */
    each,
    choices,
    choose: (field: Field, chosen: Chosen) => model.choose(field, chosen, data),
    start(values: FormData) {
      // First the record as it is stored, with its totals as the values that are unchanged; then the totals of what the
      // user has entered over it.
      fill({ ...values, ...model.total(values) })
      fill(model.total(data))
      bringBack()
      if (state.canEdit) for (const field of fields) void startPicker(field)
    },
    /** Fields that start at their lists' first choices have them, or the user reads why there is none. */
    started: () => Promise.all(fields
      .filter(({ defaultvalue, field_value }) => defaultvalue === 'firstData' && !isGiven(data[field_value]))
      .map(startPicker)),
    /** The user's own change. */
    async change(field: Field, values: FormData) {
      if (!each) return void Object.assign(data, values)
      const release = page.rest()
      try {
        const settled = await entries.settleOne(await asStarted(await each.read()), values)
        await each.save(field, settled)
        Object.assign(data, settled)
        fill(settled)
      } finally {
        release()
      }
    },
    /** Takes over what others have stored meanwhile. */
    async settle(stored: FormData) {
      await entries.settle(await asStarted(stored))
      Object.assign(data, model.total(data))
    },
    checked,
    /** Files on their way, each for its field. */
    uploads,
    /** The user has entered something. */
    isChanged,
    /** Asks before that is lost. */
    mayLeave: async () => !isChanged() || mayLose(),
  }
}

export type Form = ReturnType<typeof useForm>
