/*
 * Requests all of the day's guests at once, as a paged list without further pages.
 */
import { today } from '../../core/today'
import type { DayPatient } from '../../records/patient'
import { usePagedList, type PagedListOptions } from '../paged-list'

/** Who came, is booked or was registered today. */
export function useDayPatients(options?: Pick<PagedListOptions<DayPatient>, 'received'>) {
  // A function, so that the list notices a new day.
  const params = () => ({ CreateTime: `${today.value} 至 ${today.value}`, RelateHeadUserFlag: 1 })
  return usePagedList<DayPatient>('RelatePatientList', params, { rows: 'all', ...options })
}
