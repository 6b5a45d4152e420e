import { signedIn, storedRights } from '../../core/user'
import { usePage } from '../../core/page'
import { isOn } from '../../lib/values'
import { oneDay, weekFrom, type DaySpan } from '../../records/day-span'
import { hasRight } from '../../records/rights'

/** The initial technician and days of the centre. */
export interface CentreView {
  technician: { value: number; text: string }
  days(today: string): DaySpan
}

export const everybody = { value: -1, text: '全部技师' }

type Setting = Record<string, unknown>

/** Loads the initial view: the clinic's day, or the technician's own week if configured. */
export function useCentreStart() {
  const { request } = usePage()
  const { UserID: ID, UserName } = signedIn()

  return {
    isTechnician: hasRight(storedRights(), 'Doctor'),
    async readSetting(): Promise<Setting> {
      const { data } = await request('UserInfo', { ID })
      try {
        return { ...JSON.parse(data.personalSetting) }
      } catch {
        return {}
      }
    },
    /** Saves the setting. The field also contains settings of other pages. */
    saveSetting: (setting: Setting) => request('UserUpdate', { ID, personalSetting: JSON.stringify(setting) }),
    viewOf: ({ loginUserInPredateCenter }: Setting): CentreView => (isOn(loginUserInPredateCenter)
      ? { technician: { value: ID, text: UserName }, days: weekFrom }
      : { technician: everybody, days: oneDay }),
  }
}
