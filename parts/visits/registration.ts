/*
 * Builds the form that puts a guest into a queue, and looks up the number the guest already has
 * today. On submit, the filled values get the fee of the chosen service and go to make, along with
 * a check that asks before a second number is drawn. Once make resolves, a toast appears and the
 * page is handed back with true.
 */
import type { Step } from '../../config/types'
import { ifPossible } from '../../core/ask'
import { allRows } from '../../core/all-rows'
import { usePage, type Page } from '../../core/page'
import { words } from '../../lib/text'
import { confirm, toast } from '../../platform/dialogs'
import { Handled } from '../../platform/handled'
import { orderOf } from '../../records/catalogue'
import { queueNumber } from '../../records/registration'
import { useAddForm, type AddExtras } from '../../ui/form'

/** The guest's number in today's queue. */
export async function numberToday(request: Page['request'], PatientID: unknown) {
  const numbers = await allRows(request, 'RegisterRecordList', { ...orderOf('RegisterRecordList'), defaultregisterdate: 1, PatientID }, { quiet: true })
  // With several rows for the guest the last one counts; with none the result is undefined and no
  // question is asked.
  return numbers.findLast((number) => number.PatientID === PatientID)
}

/** "003 李明轩 排号中" */
export const numberText = ({ RegisterNo, RegisterDoctorName, CallFlag_Name }: NonNullable<Awaited<ReturnType<typeof numberToday>>>) =>
  words(queueNumber(RegisterNo), RegisterDoctorName, CallFlag_Name)

/** The form for registering a guest in a technician's queue, including the fee. */
export function useRegistration(step: Step, extras: Pick<AddExtras, 'fliter' | 'hiddenItem' | 'defaults' | 'PatientselectInfo'>) {
  const page = usePage<object, true>()
  const { form, title, filled, make } = useAddForm({ pagesetting: step, ...extras })
  const services = form.fields.find(({ field_value }) => field_value === 'ServiceID')!

  async function submit() {
    const params = await filled()
    const service = (await form.choices(services)).find(({ value }) => value === params.ServiceID)
    const { msg } = await make({ ...params, RegisterFee: service?.CommonPrice }, { check: async () => {
      const known = await ifPossible(numberToday(page.request, params.PatientID))
      // Leaving the dialog counts as a no. Handled marks the refusal as an error that needs no
      // further message.
      if (known && !await confirm(`该客人今天已挂号：${numberText(known)}。是否再挂一个号？`)) throw new Handled('has a number')
    } })
    toast(step.successMsg ?? msg ?? '挂号成功')
    page.handBack(true)
  }

  return { form, title, submit }
}
