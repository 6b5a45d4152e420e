/*
 * Reads the shifts that match a filter into a shallow ref and returns it with its loader.
 */
import { shallowRef } from 'vue'
import { allRows } from '../../core/all-rows'
import { usePage } from '../../core/page'
import { orderOf, type Params } from '../../records/catalogue'
import type { Shift } from '../../records/duty'
import { useLoader } from '../../ui'

/** All shifts of an organisation. */
export function useShifts(filter: Params) {
  const { request } = usePage()
  const shifts = shallowRef<Shift[]>([])
  // `filter` is spread last, so its properties win over those of the order.
  const loader = useLoader(async () => (shifts.value = await allRows(request, 'JobSchedulingUnitList', { ...orderOf('JobSchedulingUnitList'), ...filter })))
  return { shifts, loader }
}
