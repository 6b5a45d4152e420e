import { ask } from '../core/ask'
import { usePage } from '../core/page'
import { usePagedList } from './paged-list'

// Verified by the type check: each misspelt name must be an error.
export async function misspelt(): Promise<void> {
  // @ts-expect-error -- no such parameter
  await ask('PatientInfo', { id: 1 })
  // @ts-expect-error -- no such field to save
  await ask('PatientUpdate', { ID: 1, PatientNam: '张伟' })
  const { data } = await ask('PatientInfo', { ID: 1 })
  // @ts-expect-error -- no such field in the reply
  void data.PatientNam
  const list = usePagedList('PredatepList', { DoctorID: -1 })
  // @ts-expect-error -- no such field in a row
  void list.rows.value[0]?.Predatestate

  const { openFor, handBack } = usePage<object, string>()
  // @ts-expect-error -- not what the page hands back
  handBack(1)
  // @ts-expect-error -- not what that page takes
  const user = await openFor({ url: 'app/common/comm_selectdata', extras: { titel: '' } })
  // @ts-expect-error -- not what that page hands back
  void user?.[0]?.PatientName
}
