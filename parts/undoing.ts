import { ifPossible, type Ask } from '../core/ask'
import { signedIn } from '../core/user'
import type { AskOptions } from '../core/page'
import { get_currentDate } from '../lib/dates'
import type { Undoing } from '../records/organisation'

/** The period during which records can be undone. `showsFailure`: the user sees a message if it can't be read. */
export async function readUndoing(request: Ask<AskOptions>, { showsFailure = false } = {}): Promise<Undoing> {
  const organisation = await ifPossible(request('OrgInfo', { ID: signedIn().CurrentOrgID }, { quiet: !showsFailure }))
  return { CancelPayDays: organisation?.data.CancelPayDays ?? 0, today: get_currentDate() }
}
