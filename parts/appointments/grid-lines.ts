import { computed, shallowRef } from 'vue'
import { usePage } from '../../core/page'
import { signedIn } from '../../core/user'
import { dayLines } from '../../records/day-grid'
import type { Hours } from '../../records/duty'
import { useLoader } from '../../ui/loader'
import type { PagedListModel } from '../../ui/paged-list'

interface Spacing {
  /** Minutes between two lines. */
  interval: number
  lineHeight: number
  every?: number
}

/**
 * The lines of the grid for a list of appointments, undefined while it loads. `spacings` by `PredateViewLength`, which the
 * organisation sets if `viewLength` is -1.
 */
export function useGridLines(list: Pick<PagedListModel, 'reply'>, spacings: readonly [Spacing, ...Spacing[]], viewLength = -1) {
  const { request } = usePage()
  const spacing = shallowRef(spacings[viewLength])
  if (viewLength < 0) {
    useLoader(async () => {
      const { data } = await request('OrgInfo', { ID: signedIn().CurrentOrgID }).finally(() => (spacing.value ??= spacings[0]))
      spacing.value = spacings[data.PredateViewLength] ?? spacings[0]
    })
  }
  return computed(() => {
    const { value: reply } = list.reply
    return reply && spacing.value && { ...spacing.value, lines: dayLines((reply.WorkTimes as Hours[] | undefined)?.[0], spacing.value.interval) }
  })
}
