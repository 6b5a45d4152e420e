import { member, signedIn } from '../../core/member'
import { usePage } from '../../core/page'
import { isOn } from '../../core/values'
import { oneDay, weekFrom, type DaySpan } from '../../records/day-span'
import { hasRight } from '../../records/rights'

/** Whose appointments the centre shows, and of which days, until the user chooses others. */
export interface CentreView {
  technician: { value: number; text: string }
  days(today: string): DaySpan
}

export const everybody = { value: -1, text: '全部技师' }

type Setting = Record<string, unknown>

/** What the centre opens with: the day of the whole clinic, or a technician's own week where he has chosen so. */
export function useCentreStart() {
  const { request } = usePage()
  const { UserID: ID, UserName } = signedIn()

  return {
    isTechnician: hasRight(member.GetAuth(), 'Doctor'),
    async readSetting(): Promise<Setting> {
      const { data } = await request('UserInfo', { ID }, { only: true })
      try {
        return { ...JSON.parse(data.personalSetting) }
      } catch {
        return {}
      }
    },
    /** The record holds settings of other pages too. */
    saveSetting: (setting: Setting) => request('UserUpdate', { ID, personalSetting: JSON.stringify(setting) }, { only: true }),
    viewOf: ({ loginUserInPredateCenter }: Setting): CentreView => (isOn(loginUserInPredateCenter)
      ? { technician: { value: ID, text: UserName }, days: weekFrom }
      : { technician: everybody, days: oneDay }),
  }
}
