import type { Step } from '../../config/types'
import type { Params } from '../../core/catalogue'
import { looseEq } from '../../core/lists'
import { usePage } from '../../core/page'
import { toast } from '../../platform/dialogs'
import { callState } from '../../records/registration'
import { useSaves } from '../../ui/documents'
import { useAddForm, type AddExtras } from '../../ui/form'

/** The form that gives a guest a number in a technician's queue, and takes the fee for it. */
export function useRegistration(step: Step, extras: Pick<AddExtras, 'fliter' | 'hiddenItem' | 'defaults' | 'PatientselectInfo'>) {
  const { request, close } = usePage()
  const { form, title, filled } = useAddForm({ pagesetting: step, ...extras })
  const services = form.fields.find(({ field_value }) => field_value === 'ServiceID')!

  let sent: Params = {}
  let waits = false
  const { save } = useSaves(async () => {
    const { RegisterDoctorID, PatientID } = sent
    const { data } = await request('RegisterRecordList', { defaultregisterdate: 1, RegisterDoctorID, CallFlag: callState.waiting, page: -1, rows: -1 })
    waits = data.items?.some((one) => looseEq(one.PatientID, PatientID)) ?? false
  })

  async function submit() {
    const params = await filled()
    const service = (await form.choices(services)).find(({ value }) => looseEq(value, params.ServiceID))
    sent = { ...params, RegisterFee: service?.CommonPrice }
    const reply = await save('RegisterRecordNew', sent, () => waits)
    toast(step.successMsg ?? reply?.msg ?? '挂号成功')
    close()
  }

  return { form, title, submit }
}
