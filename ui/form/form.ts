import { computed, shallowRef, watchEffect } from 'vue'
import type { Field, FormData } from '../../config/form-fields'
import type { addForm, recordForm } from '../../config/form-page'
import { choiceLists } from '../choices'
import { looseEq } from '../../core/lists'
import { usePage } from '../../core/page'
import { confirm } from '../../platform/dialogs'
import { copy } from '../../platform/plain-data'
import type { PickerItem } from '../../platform/pickers'

export interface FormOptions {
  /** Saves one field at once. Without it the whole form waits for its button. */
  saveField?: (field: Field, values: FormData) => Promise<unknown>
}

/**
 * A form on show. Its values are the page's record, which editors and pickers write into. Every field reads
 * its own values only, so that a change draws one row anew.
 */
export function useForm(model: ReturnType<typeof addForm> | ReturnType<typeof recordForm>, { saveField }: FormOptions = {}) {
  const page = usePage()
  const { step, fields } = model
  const data: FormData = page.info_data
  const canEdit = shallowRef(false)
  const choices = choiceLists(page)
  /** The values as they stand without the user's own input. */
  const untouched: FormData = {}

  /** Writes what the user hasn't entered: defaults, a loaded record. */
  function fill(values: FormData) {
    Object.assign(data, values)
    Object.assign(untouched, copy(values))
  }

  /** Starts pickers at their first choice, and has the lists of the others at hand before the user taps. */
  async function startPicker(field: Field) {
    if (field.showtype === 'datapicker') fill(model.firstChoice(field, await choices(field)))
  }

  watchEffect(() => Object.assign(data, model.total(data)))

  return {
    page,
    step,
    fields,
    data,
    canEdit,
    fill,
    choices,
    savesEach: Boolean(saveField),
    cards: computed(() => model.cards.map((card) => card.filter((field) => model.isShown(field, data))).filter((card) => card.length)),
    start(values: FormData) {
      fill(values)
      for (const field of fields) void startPicker(field)
    },
    /** The user's own change. */
    async change(field: Field, values: FormData) {
      await saveField?.(field, values)
      Object.assign(data, values)
    },
    choose: (field: Field, chosen: readonly PickerItem[]) => model.choose(field, chosen, data),
    isChanged: () => fields.some(({ showtype, field_value, field_text }) =>
      showtype !== 'justshow' && [field_value, field_text].some((name) => !looseEq(data[name] ?? '', untouched[name] ?? ''))),
  }
}

export type Form = ReturnType<typeof useForm>

/** Asks before what the user has entered is lost. */
export const mayLeave = async (form: Form): Promise<boolean> =>
  !form.isChanged() || confirm('填写的内容还没有提交，确定要离开吗？', '操作提示', ['继续填写', '离开'])
