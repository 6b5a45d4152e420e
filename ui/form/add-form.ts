import type { Params } from '../../core/catalogue'
import { usePage } from '../../core/page'
import type { Reply } from '../../core/request'
import { currentSession } from '../../core/session'
import { toast } from '../../platform/dialogs'
import type { Whose } from '../../records/patient-record'
import { addForm, type AddFormExtras } from '../../screens/form-page'
import { useForm } from './form'

export type AddExtras = AddFormExtras & { titlenav?: string | Whose }

/** What the form hands back: the server's reply, with the new record's `ID`, and what was sent. */
export interface Added {
  response: Reply
  postdata: Params
}

/** The form for one new record. What was entered stays until the server has taken it. `more` takes the place of the page's own parameters. */
export function useAddForm(more: Partial<AddExtras> = {}) {
  const page = usePage<AddExtras>()
  const model = addForm({ ...page.extras, ...more } as AddExtras, currentSession())
  const form = useForm(model)
  form.state.canEdit = true
  form.start(model.start())
  page.onBack(async () => {
    if (!model.canSave || await form.mayLeave()) page.close()
  })

  async function filled() {
    await form.started()
    return form.checked(model.save(form.data, String(form.data.FileDirectory ?? '')))
  }

  return {
    form,
    title: model.title,
    canSave: model.canSave,
    /** What the form sends, for pages that send it in a way of their own. Tells what is wrong with it. */
    filled,
    async save() {
      const reply = await page.request(form.step.updateApiname!, await filled())
      toast(form.step.tellsReply ? reply.msg : model.successText)
      const next = model.next({ ID: reply.ID })
      if (next) page.goOn(next)
      else page.handBack({ response: reply, postdata: reply.ajaxparams.data } satisfies Added)
    },
  }
}
