/*
 * Loads the StopWorkList rows for a span of days and the signed-in user's CurrentOrgID, and hands
 * out a ref that follows the span. It reads at once, again when the span's text changes, and
 * through freshOnReturn.
 */
import { shallowRef, watch } from 'vue'
import { allRows } from '../../core/all-rows'
import { ifPossible } from '../../core/ask'
import { freshOnReturn } from '../../core/fresh'
import { usePage } from '../../core/page'
import { signedIn } from '../../core/user'
import { orderOf } from '../../records/catalogue'
import type { RowOf } from '../../records/catalogue/shapes'
import { spanText, type DaySpan } from '../../records/day-span'

/** Closures of the clinic and employees on leave within some days. Empty if they can't be read. */
export function useAway(days: () => DaySpan) {
  const { request } = usePage()
  const away = shallowRef<RowOf<'StopWorkList'>[]>([])
  let newest = 0
  async function read() {
    // Reads can overlap. Only the one started last may write, so a slow answer for earlier days is
    // dropped.
    const mine = ++newest
    const items = await ifPossible(allRows(request, 'StopWorkList', { ...orderOf('StopWorkList'), OrgID: signedIn().CurrentOrgID, StartToEndDate: spanText(days()) }, { quiet: true }), [])
    if (mine === newest) away.value = items.sort((a, b) => a.StopWorkType - b.StopWorkType)
  }
  // Watches the text, so a new span object with the same text causes no read.
  watch(() => spanText(days()), read, { immediate: true })
  freshOnReturn(read)
  return away
}
