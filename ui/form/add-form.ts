import { watch } from 'vue'
import { freshOnReturn } from '../../core/fresh'
import { usePage } from '../../core/page'
import type { Made, MakeOptions } from '../../core/new-record'
import { currentSession } from '../../core/session'
import { today } from '../../core/today'
import { toast } from '../../platform/dialogs'
import type { Params } from '../../records/catalogue'
import type { Whose } from '../../records/patient-record'
import { addForm, type AddFormExtras } from '../../screens/form-page'
import { askBeforeLoss } from '../leaving'
import { useForm } from './form'
import { fieldKind } from './kind'

export type AddExtras = AddFormExtras & { titlenav?: string | Whose }

/** The form's result: the server's reply with the new record's `ID`, and the parameters sent. */
export interface Added {
  response: Made
  postdata: Params
}

/** The form for a new record. The entries are kept until the server has saved them. `more` replaces the page's parameters. */
export function useAddForm(more: Partial<AddExtras> = {}) {
  const page = usePage<AddExtras, Added>()
  const model = addForm({ ...page.extras, ...more } as AddExtras, currentSession(), fieldKind)
  const make = page.newRecord(model.step.updateApiname!, model.owners)
  const form = useForm(model)
  form.state.canEdit = true
  let begun = model.start()
  form.start(begun)
  // Updates the dates of an empty form that was opened the day before. Other values may have been loaded since.
  watch(today, () => {
    const now = model.start()
    if (!form.isChanged()) form.start(Object.fromEntries(Object.entries(now).filter(([name, value]) => value !== begun[name])))
    begun = now
  })
  // First choices that couldn't be loaded appear once the connection is back.
  freshOnReturn(form.started, { lacks: () => true })
  askBeforeLoss(() => model.canSave && form.isChanged())

  async function filled({ later = false } = {}) {
    if (!later) await form.uploads.arrived()
    await form.started()
    return form.checked(model.save(form.data, String(form.data.FileDirectory ?? '')))
  }

  return {
    form,
    title: model.title,
    canSave: model.canSave,
    /** Checks the form and returns the parameters, for pages that add to them. `later`: without waiting for uploads. */
    filled,
    /** Creates the record once, even if the reply is lost and the user tries again. */
    make,
    async save(options?: MakeOptions) {
      const postdata = await filled()
      const response = await make(postdata, options)
      toast(form.step.tellsReply && response.msg || model.successText)
      const next = model.next(response)
      if (next) page.goOn(next)
      else page.handBack({ response, postdata })
    },
  }
}
