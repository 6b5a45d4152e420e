import { allRows } from '../../core/all-rows'
import type { usePage } from '../../core/page'

/** The organisation's shifts, in their order in the day. */
export async function readShifts({ request }: Pick<ReturnType<typeof usePage>, 'request'>) {
  const found = await allRows(request, 'JobSchedulingUnitList')
  return found.sort((a, b) => a.ScheduleNo - b.ScheduleNo)
}
