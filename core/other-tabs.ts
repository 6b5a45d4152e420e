import { restart } from '../platform/app'
import { onChangedElsewhere } from '../platform/storage'
import { showTabs, type TabFlags } from './main-tabs'
import type { SignedInUser } from './user'

const workplace = (kept: string | null) => {
  const { UserID, CurrentOrgID } = JSON.parse(kept ?? '{}') as Partial<SignedInUser>
  return `${UserID} ${CurrentOrgID}`
}

/**
 * Restarts the app if the user or the organisation changes in another browser tab, or if they are gone. The tabs share the
 * sign-in, so this one would otherwise show old data and save it in the wrong place. They also share the user's rights.
 */
export function followOtherTabs(): void {
  onChangedElsewhere('MEMBER', (before, now) => {
    if (!now || workplace(before) !== workplace(now)) void restart()
  })
  onChangedElsewhere('TabBar', (_before, now) => now && showTabs(JSON.parse(now) as TabFlags))
}
