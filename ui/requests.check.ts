import { ask } from '../core/ask'
import { usePagedList } from './paged-list'

// The type check reads this file. A misspelt name that is no error any more fails it.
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
}
