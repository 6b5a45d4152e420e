import { tableOf } from '../../config'
import { addForm, type AddFormExtras } from '../../config/form-page'
import { usePage } from '../../core/page'
import { currentSession } from '../../core/session'
import { toast } from '../../platform/dialogs'
import { useForm } from './form'

export interface AddExtras extends AddFormExtras {
  titlenav?: string
  /** "fireback" answers with the event of that name; anything else is run in the opener. */
  callbackmethods?: string
  /** The event at which the opener goes on to the next page. */
  NEXT_METHOD?: string
}

/** The form for one new record. What was entered stays until the server has taken it. */
export function useAddForm() {
  const page = usePage<AddExtras>()
  const { extras, opener } = page
  const model = addForm(extras, tableOf(page.window.address, page.window.query).allPagesetting, currentSession())
  const form = useForm(model)
  form.state.canEdit = true
  form.start(model.start())
  page.onBack(async () => {
    if (!model.canSave || await form.mayLeave()) page.close()
  })

  return {
    form,
    title: model.title,
    canSave: model.canSave,
    async save() {
      const reply = await form.send(model.save(form.data, String(form.data.FileDirectory ?? '')))
      toast(model.successText)
      const openopt = model.next({ ID: reply.ID })
      if (openopt) {
        // The opener goes on, and closes this form once the next page is there.
        opener.fire(extras.NEXT_METHOD || 'Transfer_Back', { is_downLoad: true, openopt, viewID_Li: [page.window.id] })
        return page.window.result()
      }
      const { callbackmethods } = extras
      if (callbackmethods === 'fireback') opener.fire('fireback', { response: reply, postdata: reply.ajaxparams.data })
      else opener.run(callbackmethods || 'downLoad()')
      page.close()
    },
  }
}
