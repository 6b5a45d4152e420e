import { computed, reactive, watch, watchEffect } from 'vue'
import type { Row } from '../../config/row-types'
import { isGiven, looseEq } from '../../core/lists'
import { usePage } from '../../core/page'
import { stop } from '../../platform/dialogs'
import type { PickerItem } from '../../platform/pickers'
import { copy } from '../../platform/plain-data'
import type { Field, FormData } from '../../screens/form-fields'
import type { addForm, recordForm } from '../../screens/form-page'
import type { Save } from '../../screens/form-save'
import { fromList } from '../../screens/form-start'
import { choiceLists } from '../choices'
import { mayLose } from '../leaving'

type Model = ReturnType<typeof addForm> | ReturnType<typeof recordForm>

/** Saves each field as soon as it is changed. */
export interface FieldSaver {
  /** The record's. */
  ID: unknown
  save(field: Field, values: FormData): Promise<unknown>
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
  /** The values as they stand without the user's own input. */
  const untouched: FormData = {}

  const isTouched = (name: string) => !looseEq(data[name] ?? '', untouched[name] ?? '')

  const isChanged = () => fields.some(({ showtype, field_value, field_text }) =>
    showtype !== 'justshow' && [field_value, field_text].some(isTouched))

  /** Writes defaults and loaded records. What the user has entered meanwhile stays. */
  function fill(values: FormData) {
    for (const [name, value] of Object.entries(values)) {
      if (!isTouched(name)) data[name] = value
      untouched[name] = copy(value)
    }
  }

  /** Has a picker's list at hand before the user taps, and starts the field at its first choice where it wants that. */
  async function startPicker(field: Field) {
    if (field.showtype !== 'datapicker') return
    const list = await choices(field)
    fill({ ...model.firstChoice(field, list), ...fromList(field, data, list) })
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
    choose: (field: Field, chosen: readonly PickerItem[]) => model.choose(field, chosen, data),
    start(values: FormData) {
      fill(values)
      fill(model.total(data))
      if (state.canEdit) for (const field of fields) void startPicker(field)
    },
    /** Fields that start at their lists' first choices have them, or the user reads why there is none. */
    started: () => Promise.all(fields
      .filter(({ defaultvalue, field_value }) => defaultvalue === 'firstData' && !isGiven(data[field_value]))
      .map(startPicker)),
    /** The user's own change. */
    async change(field: Field, values: FormData) {
      await each?.save(field, values)
      Object.assign(data, values)
      if (each) Object.assign(untouched, copy(values))
    },
    checked,
    /** Sends the form, or tells what is wrong with it. A refusal leaves everything as it was entered. */
    send: async (save: Save) => page.request(step.updateApiname!, checked(save)),
    /** The user has entered something. */
    isChanged,
    /** Asks before that is lost. */
    mayLeave: async () => !isChanged() || mayLose(),
  }
}

export type Form = ReturnType<typeof useForm>
