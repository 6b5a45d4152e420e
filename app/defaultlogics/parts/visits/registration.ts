/*
 * Builds a registration form from a step and, on submit, sends its fields together with the price
 * of the chosen service.
 */
import type { Step } from '../../../../config/types'
import { looseEq } from '../../../../core/lists'
import { usePage } from '../../../../core/page'
import { toast } from '../../../../platform/dialogs'
import { useAddForm, type AddExtras } from '../../../../ui/form'

/** The form that gives a guest a number in the queue. */
export function useRegistration(step: Step, extras: Pick<AddExtras, 'fliter' | 'hiddenItem' | 'defaults' | 'PatientselectInfo'>) {
  const { request, close } = usePage()
  const { form, title, filled } = useAddForm({ pagesetting: step, ...extras })
  const services = form.fields.find(({ field_value }) => field_value === 'ServiceID')!

  async function submit() {
    const params = await filled()
    // The fee comes from the chosen service's own entry; if no choice matches, RegisterFee is
    // undefined.
    const service = (await form.choices(services)).find(({ value }) => looseEq(value, params.ServiceID))
    const { msg } = await request('RegisterRecordNew', { ...params, RegisterFee: service?.CommonPrice })
    toast(step.successMsg ?? msg)
    // Reached only when the request has succeeded: a rejection skips the message and leaves the
    // form open.
    close()
  }

  return { form, title, submit }
}
