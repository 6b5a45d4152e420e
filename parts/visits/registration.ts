import type { Step } from '../../config/types'
import { looseEq } from '../../core/values'
import { usePage } from '../../core/page'
import { toast } from '../../platform/dialogs'
import { useAddForm, type AddExtras } from '../../ui/form'

/** The form that gives a guest a number in a technician's queue, and takes the fee for it. */
export function useRegistration(step: Step, extras: Pick<AddExtras, 'fliter' | 'hiddenItem' | 'defaults' | 'PatientselectInfo'>) {
  const { handBack } = usePage<object, true>()
  const { form, title, filled, make } = useAddForm({ pagesetting: step, ...extras })
  const services = form.fields.find(({ field_value }) => field_value === 'ServiceID')!

  async function submit() {
    const params = await filled()
    const service = (await form.choices(services)).find(({ value }) => looseEq(value, params.ServiceID))
    const { msg } = await make({ ...params, RegisterFee: service?.CommonPrice })
    toast(step.successMsg ?? msg ?? '挂号成功')
    handBack(true)
  }

  return { form, title, submit }
}
