import { computed, reactive, watch, watchEffect } from 'vue'
import type { Row } from '../../config/row-types'
import { ifPossible } from '../../core/ask'
import { usePage } from '../../core/page'
import { useUploads } from '../../core/upload'
import { isGiven } from '../../lib/values'
import type { Chosen } from '../../lib/pickers'
import { stop } from '../../platform/dialogs'
import type { Field, FormData } from '../../screens/form-fields'
import type { addForm, recordForm } from '../../screens/form-page'
import type { Save } from '../../screens/form-save'
import { fromList } from '../../screens/form-start'
import { choiceLists } from '../choices'
import { linkText, useEntries, type Entry } from '../entries'

type Model = ReturnType<typeof addForm> | ReturnType<typeof recordForm>

/** Saves every field as soon as it changes. */
export interface FieldSaver {
  /** The record's ID. */
  ID: number | undefined
  /** Reloads the record. */
  read(): Promise<FormData>
  save(field: Field, values: FormData): Promise<unknown>
}

/** The fields that the user can change, with their dependent values. */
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
 * The state of a form. Its values are the page's record, which editors and pickers change. Each row only reads its own
 * field, so a change redraws a single row.
 */
export function useForm(model: Model, each?: FieldSaver) {
  const page = usePage()
  const { step, fields } = model
  const data: FormData = page.info_data
  const state = reactive({
    /** Whether the fields can be edited. */
    canEdit: false,
    /** The record as loaded. */
    record: {} as Row,
    /** The invalid field. */
    wrong: undefined as { field?: string } | undefined,
  })
  const choices = choiceLists(page.request)
  const product = step.selectProduct ? [{ fields: [step.selectProduct.field_value] }] : []
  const visit = step.RelevService_Setion ? [{ label: '到店记录', fields: ['ServerRecordID'], shown: linkText }] : []
  const entries = useEntries(data, [...entriesOf(model), ...product, ...visit], each ? undefined : step.updateApiname && [step.updateApiname, model.about])
  const uploads = useUploads()
  const isChanged = () => entries.isChanged() || uploads.transfers.length > 0

  /** Loads a picker's choices in advance, and selects the first one if the field is configured so. */
  async function startPicker(field: Field) {
    if (!model.rulesOf(field.showtype).hasChoices) return
    const list = await choices(field)
    entries.follow((values) => fromList(field, values, list))
    entries.take(model.firstChoice(field, list))
  }

  /**
   * Converts a reloaded record to the form's initial values: without fields that have a default, and without choices that
   * are no longer in their lists.
   */
  async function asStarted(stored: FormData): Promise<FormData> {
    const values = { ...stored }
    for (const field of fields) {
      // Another user may have added the choice to the list.
      const list = field.followsList && await ifPossible(choices(field, { anew: true }))
      if (list) Object.assign(values, fromList(field, values, list))
      if (field.defaultvalue === undefined) continue
      delete values[field.field_value]
      delete values[field.field_text]
    }
    return { ...values, ...model.total(values) }
  }

  const addTotals = () => entries.follow(model.total)
  watchEffect(addTotals)

  // Removes the mark when the invalid field changes.
  const wrong = () => state.wrong?.field
  watch([wrong, () => data[wrong() ?? '']], ([field], [before]) => {
    if (field === before) state.wrong = undefined
  })

  /** The parameters to send. Stops with a message if a value is invalid. */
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
    /** The visible fields of each card. */
    cards: computed(() => model.cards.map((card) => card.filter((field) => model.isFieldShown(field, data)))),
    /** Undefined if the whole form is saved with its button. */
    each,
    choices,
    choose: (field: Field, chosen: Chosen) => model.choose(field, chosen, data),
    start(values: FormData) {
      entries.take({ ...values, ...model.total(values) }, state.canEdit)
      addTotals()
      if (state.canEdit) for (const field of fields) void startPicker(field)
    },
    /** Resolves when all fields that start with the first choice have one. Rejects after a message if there is none. */
    started: () => Promise.all(fields
      .filter(({ defaultvalue, field_value }) => defaultvalue === 'firstData' && !isGiven(data[field_value]))
      .map(startPicker)),
    /** Applies a change by the user. */
    async change(field: Field, values: FormData) {
      if (!each) return void Object.assign(data, values)
      const release = page.rest()
      try {
        const merged = await entries.mergeOne(() => each.read().then(asStarted), values)
        await each.save(field, merged)
        Object.assign(data, merged)
        entries.take(merged)
      } finally {
        release()
      }
    },
    /** Merges the user's changes with the stored record. */
    async merge(read: () => Promise<FormData>) {
      await entries.merge(() => read().then(asStarted))
      addTotals()
    },
    checked,
    /** The uploads in progress, by field. */
    uploads,
    /** Whether the user has changed anything. */
    isChanged,
  }
}

export type Form = ReturnType<typeof useForm>
