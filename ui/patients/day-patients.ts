import { get_currentDate } from '../../core/dates'
import type { DayPatient } from '../../records/patient'
import { usePagedList, type PagedListOptions } from '../paged-list'

/** Who came, is booked or was registered today. */
export function useDayPatients(options?: Pick<PagedListOptions<DayPatient>, 'received'>) {
  const params = () => {
    const today = get_currentDate()
    return { CreateTime: `${today} 至 ${today}`, RelateHeadUserFlag: 1 }
  }
  return usePagedList<DayPatient>('RelatePatientList', params, { rows: 'all', only: true, ...options })
}
