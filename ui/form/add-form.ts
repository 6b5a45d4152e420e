import { watch } from 'vue'
import type { Params } from '../../records/catalogue'
import { usePage } from '../../core/page'
import type { Made } from '../../core/new-record'
import { currentSession } from '../../core/session'
import { today } from '../../core/today'
import { toast } from '../../platform/dialogs'
import type { Whose } from '../../records/patient-record'
import { addForm, type AddFormExtras } from '../../screens/form-page'
import { useForm } from './form'
import { fieldKind } from './kind'

export type AddExtras = AddFormExtras & { titlenav?: string | Whose }

/** What the form hands back: the server's reply, with the new record's `ID`, and what was sent. */
export interface Added {
  response: Made
  postdata: Params
}

/** The form for one new record. What was entered stays until the server has taken it. `more` takes the place of the page's own parameters. */
export function useAddForm(more: Partial<AddExtras> = {}) {
  const page = usePage<AddExtras, Added>()
  const model = addForm({ ...page.extras, ...more } as AddExtras, currentSession(), fieldKind)
  const make = page.newRecord(model.step.updateApiname!, model.whose)
  const form = useForm(model)
  form.state.canEdit = true
  form.start(model.start())
  // Who comes back to an empty form the next morning doesn't date the record yesterday.
  watch(today, () => !form.isChanged() && form.start(model.start()))
  page.onBack(async () => {
    if (!model.canSave || await form.mayLeave()) page.close()
  })

  async function filled({ later = false } = {}) {
    if (!later) await form.uploads.arrived()
    await form.started()
    return form.checked(model.save(form.data, String(form.data.FileDirectory ?? '')))
  }

  return {
    form,
    title: model.title,
    canSave: model.canSave,
    /** What the form sends, for pages that add something to it. Tells what is wrong with it. `later`: files that still go up follow by themselves. */
    filled,
    /** Makes the record, once. */
    make,
    async save() {
      const postdata = await filled()
      const response = await make(postdata)
      toast(form.step.tellsReply && response.msg || model.successText)
      const next = model.next(response)
      if (next) page.goOn(next)
      else page.handBack({ response, postdata })
    },
  }
}
