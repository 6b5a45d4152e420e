import { tableOf } from '../../config'
import { addForm, type AddFormExtras } from '../../config/form-page'
import type { Params } from '../../core/catalogue'
import { usePage } from '../../core/page'
import type { Reply } from '../../core/request'
import { currentSession } from '../../core/session'
import { toast } from '../../platform/dialogs'
import { useForm } from './form'

export interface AddExtras extends AddFormExtras {
  titlenav?: string
  /** Run in the opener after the save, "downLoad()" unless given. "fireback": whoever waits for the `Added` record needs no more. */
  callbackmethods?: string
  /** The event at which the opener goes on to the next page. */
  NEXT_METHOD?: string
}

/** What the form hands back: the server's reply, with the new record's `ID`, and what was sent. */
export interface Added {
  response: Reply
  postdata: Params
}

/** The form for one new record. What was entered stays until the server has taken it. `more` takes the place of the page's own parameters. */
export function useAddForm(more: Partial<AddExtras> = {}) {
  const page = usePage<AddExtras>()
  const { opener } = page
  const extras = { ...page.extras, ...more }
  const model = addForm(extras, tableOf(page.window).allPagesetting, currentSession())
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
      toast(form.step.tellsReply ? reply.msg : model.successText)
      const openopt = model.next({ ID: reply.ID })
      if (openopt) {
        // The opener goes on, and closes this form once the next page is there.
        opener.fire(extras.NEXT_METHOD || 'Transfer_Back', { is_downLoad: true, openopt, viewID_Li: [page.window.id] })
        return page.window.result()
      }
      if (extras.callbackmethods !== 'fireback') opener.run(extras.callbackmethods || 'downLoad()')
      page.handBack({ response: reply, postdata: reply.ajaxparams.data } satisfies Added)
    },
  }
}
