/*
 * Keeps the visible tile groups of a menu in a shallow ref, computed from the stored rights and
 * the Assessment setting. The ref has a value at once and is replaced when SettingInfo answers or
 * the allowed tabs change.
 */
import { shallowRef, watch } from 'vue'
import type { TileGroup } from '../../config/menus'
import { freshOnReturn } from '../../core/fresh'
import { allowedTabs } from '../../core/main-tabs'
import { storedRights } from '../../core/user'
import { usePage } from '../../core/page'
import { shownMenu } from '../../screens/menu'

/** A menu with tiles that depend on how the organisation rewards its assistants. */
export function usePerformanceMenu(menu: readonly TileGroup[]) {
  const { request } = usePage()
  let byPerformance = false
  const shown = () => shownMenu(menu, storedRights(), byPerformance)
  const groups = shallowRef(shown())

  async function downLoad() {
    // Applies the current rights without waiting for the request; byPerformance still has its last
    // value here.
    groups.value = shown()
    const { data } = await request('SettingInfo', {}, { quiet: 'refused' })
    byPerformance = data.Assessment === 1
    groups.value = shown()
  }
  freshOnReturn(downLoad, { always: true })
  watch(allowedTabs, () => (groups.value = shown()))
  void downLoad()
  return groups
}
