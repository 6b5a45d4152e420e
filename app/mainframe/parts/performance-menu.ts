import { shallowRef } from 'vue'
import { shownMenu, type TileGroup } from '../../../config/menus'
import { member } from '../../../core/member'
import { usePage } from '../../../core/page'

/** A menu with tiles that only organisations have which pay their assistants by performance. */
export function usePerformanceMenu(menu: readonly TileGroup[]) {
  const { offer, request } = usePage()
  const groups = shallowRef<ReturnType<typeof shownMenu>>([])
  let byPerformance = false

  async function downLoad() {
    try {
      const { data } = await request<{ Assessment?: number }>('SettingInfo', {}, { silent: true })
      byPerformance = Number(data.Assessment) === 1
    } finally {
      // Without an answer the other tiles are there all the same.
      groups.value = shownMenu(menu, member.GetAuth(), byPerformance)
    }
  }
  offer({ downLoad })
  void downLoad()
  return groups
}
