import { restart } from '../platform/app'
import { onChangedElsewhere } from '../platform/storage'
import type { Member } from './member'

const workplace = (kept: string | null) => {
  const { UserID, CurrentOrgID } = JSON.parse(kept ?? '{}') as Partial<Member>
  return `${UserID} ${CurrentOrgID}`
}

/**
 * The tabs of a browser share the sign-in. When another one changes the user or his organisation, this one starts
 * anew: what it shows belongs to the old place, and what it saves would go to the new one.
 */
export const followOtherTabs = (): void => onChangedElsewhere('MEMBER', (before, now) => {
  if (workplace(before) !== workplace(now)) void restart()
})
